/*
 * Switches the running app through its languages, collects the faults of the page in each under
 * the language's name, and returns to the first one. It needs a Localization that already exists.
 */
#include "sim/world/EveryLanguage.h"

#include "app/shell/Localization.h"
#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/ui/Visitor.h"

namespace Sim {

std::vector<std::string> FaultsInEveryLanguage() {
    App::Localization& texts = *App::Localization::Instance();
    const App::ELanguage before = texts.GetLanguage();
    std::vector<std::string> faults;
    for (int i = 0; i < static_cast<int>(App::LanguageCount); ++i) {
        const auto language = static_cast<App::ELanguage>(i);
        texts.SwitchLanguage(language);
        // Lets the page take up the new texts before it is judged.
        Engine::Loop::Current().RunFor(std::chrono::milliseconds(100));
        for (const std::string& fault : Engine::FindFaults())
            faults.push_back(Engine::EnumName(language) + ": " + fault);
    }
    texts.SwitchLanguage(before);
    Engine::Loop::Current().RunFor(std::chrono::milliseconds(100));
    return faults;
}

}  // namespace Sim
