#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Event.h"
#include "engine/device/FrontCamera.h"

namespace Engine {

struct PhoneDescription {
    std::string ProductName = "Zenda Molarix";
    std::string AppVersion = "1.0.0";
    std::string DeviceModel;
    std::string OperatingSystem;
    std::string Id;  // the same for all of the product's editions on it; empty where it has none
    int ApiLevel = 33;
    std::string Language = "en";
    std::string Region = "GB";

    // With the model and the system of the machine that this runs on.
    static PhoneDescription OfThisMachine(std::string productName, std::string appVersion);
};

// Where a permission stands. Denied is for good: asking again changes nothing.
enum class Permission { Ask, Granted, Denied };

// The phone that the app runs on, as far as a desktop machine is one.
//
// What a desktop lacks (a compass, permissions to ask for) has a sound default and can be
// set by tests and by the simulation. The window says when the app gains or loses focus.
class Phone final : public Tracked {
public:
    explicit Phone(PhoneDescription description = {}) : description(std::move(description)) {}

    const PhoneDescription& Description() const { return description; }

    // Focus is lost before a pause and comes back after it.
    Event<bool> FocusChanged;
    Event<bool> PauseChanged;
    Event<> QuitRequested;
    Event<> Quitting;

    void SetFocus(bool focus);
    void SetPaused(bool paused);  // also pauses the main loop
    void Quit();                  // also ends the main loop

    // After how many seconds without a touch the screen goes dark.
    static constexpr int NeverSleep = -1;
    static constexpr int SystemSleepTimeout = -2;
    Event<int> SleepTimeoutChanged;
    int GetSleepTimeout() const { return awakeCount > 0 ? NeverSleep : sleepTimeout; }
    void SetSleepTimeout(int seconds);

    // Keeps the screen on, whatever the timeout, until as many have let go as have asked.
    void HoldAwake() { ChangeTimeout(sleepTimeout, 1); }
    void LetSleep() { ChangeTimeout(sleepTimeout, -1); }

    // In degrees clockwise from magnetic north; nothing without a compass.
    std::optional<float> GetMagneticHeading() const { return magneticHeading; }
    void SetMagneticHeading(std::optional<float> degrees) { magneticHeading = degrees; }

    // Nothing where there is no such camera.
    std::function<std::unique_ptr<FrontCamera>()> OpenFrontCamera = [] { return nullptr; };

    // Permissions go by the system's names, such as "android.permission.BLUETOOTH_SCAN", and are
    // granted unless set otherwise. The answer to a request comes later: at once after the
    // present event where it is known, else when the user has answered. Ask as an answer
    // means: not now, but the user may be asked again.
    Event<std::string, Permission> PermissionAnswered;
    Permission GetPermission(std::string_view name) const;
    void RequestPermission(const std::string& name);
    void SetPermission(const std::string& name, Permission permission);

    // Opens a page of the phone's settings, by the system's name for it. False when the phone has no
    // such page. A desktop has none of them: there it is only logged.
    bool OpenSettingsPage(std::string_view page);
    std::function<bool(std::string_view page)> SettingsPages;

    // Whether there is a way to the internet; not whether any server answers.
    bool IsOnline() const { return findsNetwork(); }
    void SetOnline(bool online) {
        findsNetwork = [online] { return online; };
    }
    void UseNetworkOfThisMachine();

    // Hands a link to the browser, the mail program, the telephone or the store. Links of any other kind are
    // refused; nothing opens until the programs of this machine may be used.
    bool OpenLink(const std::string& link);
    Event<std::string> LinkOpened;
    // A message that is seen also while other programs are in front.
    void Notify(const std::string& title, const std::string& text);
    Event<std::string, std::string> Notified;
    // Starts another of the product's editions beside this one, by its name on the command line. Further words
    // there are the same for all.
    void StartEdition(const std::string& name);
    Event<std::string> EditionStarted;
    std::vector<std::string> EditionOptions;
    // Keeps a picture among the user's own, in an album. The name has no extension. False when it failed.
    bool SaveToGallery(const std::string& album, const std::string& name, ByteView png);
    Event<std::string> PictureSaved;  // by its name
    void UseProgramsOfThisMachine() { usesPrograms = true; }

private:
    void ChangeTimeout(int seconds, int moreAwake);

    PhoneDescription description;
    bool focused = false;
    bool paused = false;
    int sleepTimeout = SystemSleepTimeout;
    int awakeCount = 0;
    std::optional<float> magneticHeading;
    std::map<std::string, Permission, std::less<>> permissions;
    std::set<std::string> openRequests;
    bool usesPrograms = false;
    std::function<bool()> findsNetwork = [] { return true; };
};

}  // namespace Engine
