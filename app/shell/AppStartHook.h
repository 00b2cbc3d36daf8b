#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "app/shell/AppState.h"
#include "app/shell/Localization.h"
#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Wording.h"

namespace App {

enum class AspectType { OTHER, BOOK, WIDE, SUPERWIDE };

// Which edition runs and what the phone offers: everybody who varies by edition asks here, and
// nobody else remembers the answer.
//
// The phone's product name decides the edition.
class AppStartHook final : public Tracked {
public:
    AppStartHook();
    ~AppStartHook();

    static AppStartHook& Current();

    // The edition, or the game world that runs inside the kids' app.
    AppType GetCurrentApp() const { return currentApp; }
    // What this program is, whatever runs inside it.
    static AppType GetEdition();
    void OverrideCurrentApp(AppType app) { currentApp = app; }
    bool IsAdultApp() const { return GetCurrentApp() == AppType::ADULTAPP; }
    // Whether this program is the kids' app, whatever world runs inside it.
    bool IsMXKidsApp() const;
    // The settings' key of the e-mail address that the login remembers.
    std::string_view GetSavedEmailKey() const;
    // Where the app is offered in the phone's store.
    std::string GetStoreLink() const;
    bool IsKindle() const;  // which has a store and letters of its own

    std::string GetCurrentRegion() const;  // such as "DE"
    bool HasInternetConnection() const;
    // After how many seconds the screen goes dark where nobody plays.
    int GetDefaultScreenTimeout() const { return defaultScreenTimeout; }

    bool IsPortrait() const { return isPortrait; }
    void SetPortrait(bool isPortrait);  // turns the phone
    AspectType GetDeviceAspect() const;

    bool IsSinglePlayer() const { return isSinglePlayer; }
    // Going back to one player lets go of the second one's brush.
    void SetSinglePlayer(bool isSingle);

    std::vector<ELanguage> GetAppLanguages() const;  // those offered to choose from
    std::string GetCurrencyFormattedString(float amount, int decimals = 0) const;

    bool IsChristmasAvailable() const;
    bool IsEasterAvailable() const;
    bool IsChristmasActive() const;
    void UpdateChristmasActiveState(bool isOn);

    // Notes that the app has come up, once in each run: from now on somebody can sign out.
    void Initialise();

    // Starts the app from its first scene, with everything built anew.
    void Reset();
    // The same with all settings gone, as after signing out. What is given is called in between.
    void LogoutAndReset(std::function<void()> onceCleared = {});
    Event<> LoggingOut;  // for whoever keeps something outside the settings

    // What signing out would lose, as keys of texts: what the backend has not got yet. Who keeps such
    // things names them here, and sends them.
    std::vector<std::string> FindUnsent() const;
    Event<std::vector<std::string>*> FindingUnsent;

private:
    void Restart(std::function<void()> onceCleared);

    AppType currentApp;
    bool isPortrait = true;
    bool isSinglePlayer = true;
    bool mayLogOut = false;
    int defaultScreenTimeout;
};

inline bool IsAdultApp() {
    return AppStartHook::Current().IsAdultApp();
}

// Adults are not spoken to like children: their text has a key of its own.
inline Wording ForReader(const std::string& key) {
    return Key(IsAdultApp() ? key + "_Plover" : key);
}

}  // namespace App
