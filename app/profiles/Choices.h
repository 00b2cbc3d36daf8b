#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"
#include "engine/ui/Wording.h"

namespace Engine {
class Image;
}

namespace App {

// The answers to a question, side by side: one of them, or as many as apply.
class Choices final : public Widget {
public:
    struct Option {
        int Value;
        Wording Text;
        std::string Picture = {};
    };
    enum class Kind { One, Many };

    // Keeps what is chosen in the list that it is given.
    Choices(std::vector<Option> options, std::vector<int>& chosen, Kind kind)
        : options(std::move(options)), chosen(chosen), kind(kind) {}

    void OnCreated() override;

private:
    void Choose(int value);
    void Refresh();

    const std::vector<Option> options;
    std::vector<int>& chosen;
    const Kind kind;
    std::vector<Image*> faces;
    std::vector<Image*> ticks;
};

}  // namespace App
