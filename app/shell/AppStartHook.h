#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"

namespace App {

// One program serves seven editions.
enum class AppType { GLIMMORA, MAGIC, SKY, PAINT, DANCE, MOLARIXAPP, ADULTAPP };
enum class AspectType { OTHER, BOOK, WIDE, SUPERWIDE };

// Which edition runs and what the phone offers: everybody who varies by edition asks here, and
// nobody else remembers the answer.
class AppStartHook final : public Tracked {
public:
    AppStartHook();

    static AppStartHook& Current();

    // The edition, or the game world that runs inside the kids' app.
    AppType GetCurrentApp() const;
    void OverrideCurrentApp(AppType app);
    bool IsAdultApp() const { return GetCurrentApp() == AppType::ADULTAPP; }
    // Whether this program is the kids' app, whatever world runs inside it.
    bool IsMXKidsApp() const;

    std::string GetCurrentRegion() const;  // such as "DE"
    bool HasInternetConnection() const;
    bool IsPortrait() const;
    void SetPortrait(bool isPortrait);
    AspectType GetDeviceAspect() const;
    bool IsSinglePlayer() const { return isSinglePlayer; }
    // Going back to one player lets go of the second one's brush.
    void SetSinglePlayer(bool isSingle);

    std::vector<int> GetAppLanguages() const;  // those offered to choose from
    std::string GetCurrencyFormattedString(float amount, int decimals = 0) const;

    bool IsChristmasAvailable() const;
    bool IsEasterAvailable() const;
    bool IsChristmasActive() const;
    void UpdateChristmasActiveState(bool isOn);

    bool IsFirstLaunch() const { return isFirstLaunch; }

    // Starts the app from its first scene, with everything built anew.
    void Reset();
    // The same with all settings gone, as after signing out.
    void LogoutAndReset();

private:
    int currentApp = -1;
    bool isPortrait = true;
    bool isSinglePlayer = true;
    bool isFirstLaunch = false;
};

}  // namespace App
