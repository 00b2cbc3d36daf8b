/*
 * Plays the phone for an app on a desktop machine. Focus, pause, sleep timeout and permissions are
 * kept as state, and their events are raised from the setters here. Links, messages and editions
 * go to other programs through LetRun once usesPrograms is set; their events follow at once and
 * don't tell whether the program succeeded. The functions at the top gather the machine's
 * description from system files, the kernel and the environment.
 */
#include "engine/device/Phone.h"

#include <arpa/inet.h>
#include <glib.h>
#include <netinet/in.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <systemd/sd-id128.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/device/DesktopMessage.h"

namespace Engine {

namespace {

// A file that is missing or can't be read gives an empty line, which the callers take as "not
// known".
std::string FirstLine(const char* path) {
    std::string line;
    std::getline(std::ifstream(path), line);
    return line;
}

std::string ModelOfThisMachine() {
    const std::string vendor = FirstLine("/sys/class/dmi/id/sys_vendor");
    const std::string product = FirstLine("/sys/class/dmi/id/product_name");
    if (!product.empty()) return vendor.empty() ? product : vendor + " " + product;
    const std::string board = FirstLine("/proc/device-tree/model");
    // The device tree ends its text with a zero byte, which getline keeps. Without one, find gives
    // npos and the whole line stays.
    return board.empty() ? "Unknown" : board.substr(0, board.find('\0'));
}

std::string SystemOfThisMachine() {
    utsname kernel{};
    uname(&kernel);
    const std::string text = std::string(kernel.sysname) + " " + kernel.release;
    std::ifstream release("/etc/os-release");
    for (std::string line; std::getline(release, line);) {
        constexpr std::string_view key = "PRETTY_NAME=\"";
        // The last character is the closing quote: PRETTY_NAME="Linux 9" has 21 characters, and 21
        // - 13 - 1 leaves the 7 of the name.
        if (line.starts_with(key)) return line.substr(key.size(), line.size() - key.size() - 1) + " (" + text + ")";
    }
    return text;
}

// The machine's own id is nobody's business; this one can't be led back to it.
std::string IdOfThisMachine() {
    // The id is derived from the machine's own and this constant; another constant would give
    // every machine a new id.
    constexpr sd_id128_t product = SD_ID128_ARRAY(5b, 0e, 7d, 2a, c1, 94, 4f, 63, 8a, 1d, 36, f0, 9e, 42, b7, 58);
    sd_id128_t id{};
    if (sd_id128_get_machine_app_specific(product, &id) < 0) return {};
    std::array<char, SD_ID128_STRING_MAX> text{};
    return sd_id128_to_string(id, text.data());
}

// Such as "de_AT.UTF-8", as the user has chosen it; "C" stands for none.
std::string LocaleOfThisMachine() {
    // The first that is set and not empty wins, so LC_ALL overrules the others.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (value != nullptr && *value != '\0') return value;
    }
    return {};
}

// Connecting a datagram socket sends nothing; it only looks for a route to the address.
template <typename Address>
bool HasRouteTo(const Address& address) {
    // The family stands at the same place in both kinds of address, so it can be read before the
    // kind is known.
    const int connection = socket(reinterpret_cast<const sockaddr&>(address).sa_family, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    if (connection < 0) return false;
    const bool found = connect(connection, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
    close(connection);
    return found;
}

// The addresses are set aside for documentation: nobody's, but beyond the local network.
bool ThisMachineFindsNetwork() {
    sockaddr_in any4{.sin_family = AF_INET, .sin_port = htons(443), .sin_addr = {}, .sin_zero = {}};
    inet_pton(AF_INET, "192.0.2.1", &any4.sin_addr);
    sockaddr_in6 any6{
        .sin6_family = AF_INET6, .sin6_port = htons(443), .sin6_flowinfo = 0, .sin6_addr = {}, .sin6_scope_id = 0};
    inet_pton(AF_INET6, "2001:db8::1", &any6.sin6_addr);
    return HasRouteTo(any4) || HasRouteTo(any6);
}

// No shell reads the words.
void RunProgram(std::vector<std::string> words) {
    std::vector<char*> arguments;
    // The pointers lead into words, which therefore has to stay unchanged until the program has
    // been started.
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t process = 0;
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0) {
        // Blocks until the program ends and collects it, so that it doesn't remain as a zombie.
        waitpid(process, nullptr, 0);
    }
}

// The program may run after the caller has returned, so it must own what it uses; the lambdas
// below capture copies.
void LetRun(std::function<void()> program) {
    Loop::Current().RunOutside(std::move(program), [] {}, Loop::WorkKind::Waits);
}

}  // namespace

PhoneDescription PhoneDescription::OfThisMachine(std::string productName, std::string appVersion) {
    PhoneDescription description{.ProductName = std::move(productName),
                                 .AppVersion = std::move(appVersion),
                                 .DeviceModel = ModelOfThisMachine(),
                                 .OperatingSystem = SystemOfThisMachine(),
                                 .Id = IdOfThisMachine()};
    const std::string locale = LocaleOfThisMachine();
    // "de_AT.UTF-8" gives "de" and "AT". "C", "POSIX" and languages of three letters don't fit and
    // leave the defaults.
    if (locale.size() >= 5 && locale[2] == '_') {
        description.Language = locale.substr(0, 2);
        description.Region = locale.substr(3, 2);
    }
    return description;
}

// Gaining focus ends a pause first, so "resume" comes before "focus". Setting what is already so
// raises nothing.
void Phone::SetFocus(bool focus) {
    if (focus && paused) SetPaused(false);
    if (std::exchange(focused, focus) != focus) FocusChanged.Raise(focus);
}

// Resuming alone doesn't bring the focus back; that takes SetFocus(true).
void Phone::SetPaused(bool pause) {
    if (pause) SetFocus(false);
    if (std::exchange(paused, pause) == pause) return;
    PauseChanged.Raise(pause);
    Loop::Current().SetPaused(pause);
}

void Phone::Quit() {
    QuitRequested.Raise();
    Quitting.Raise();
    Loop::Current().Quit();
}

void Phone::SetSleepTimeout(int seconds) {
    ChangeTimeout(seconds, 0);
}

// Compares what holds in the end, not the fields. With a timeout of 30, the first HoldAwake raises
// -1 and a second nothing; a change to 60 meanwhile stays silent until the last LetSleep raises
// 60.
void Phone::ChangeTimeout(int seconds, int moreAwake) {
    const int before = GetSleepTimeout();
    sleepTimeout = seconds;
    awakeCount += moreAwake;
    if (GetSleepTimeout() != before) SleepTimeoutChanged.Raise(GetSleepTimeout());
}

Permission Phone::GetPermission(std::string_view name) const {
    const auto found = permissions.find(name);
    return found == permissions.end() ? Permission::Granted : found->second;
}

void Phone::RequestPermission(const std::string& name) {
    // A set, so several requests for one name that are open together get one answer.
    openRequests.insert(name);
    const Permission known = GetPermission(name);
    if (known == Permission::Ask) return;
    // Posted, so that no answer comes inside the request. The Ref tells whether the phone still
    // exists by then.
    Loop::Current().Post([phone = Ref(this), name, known] {
        if (phone) phone->SetPermission(name, known);
    });
}

void Phone::SetPermission(const std::string& name, Permission permission) {
    permissions[name] = permission;
    // Stored before the event, so a handler already reads the new state; and the request is closed
    // before it, so a handler may ask again. Without an open request the change is silent.
    if (openRequests.erase(name) > 0) PermissionAnswered.Raise(name, permission);
}

bool Phone::OpenSettingsPage(std::string_view page) {
    const bool isOpen = !SettingsPages || SettingsPages(page);
    Log(isOpen ? LogLevel::Information : LogLevel::Warning,
        std::string(isOpen ? "Settings page: " : "No settings page: ").append(page));
    return isOpen;
}

void Phone::UseNetworkOfThisMachine() {
    // The function itself is kept, not its result: each IsOnline looks for a route anew, until
    // SetOnline replaces it.
    findsNetwork = ThisMachineFindsNetwork;
}

bool Phone::OpenLink(const std::string& link) {
    constexpr std::array<std::string_view, 5> schemes = {"https://", "http://", "mailto:", "tel:", "market://"};
    const bool isAllowed =
        std::ranges::any_of(schemes, [&](std::string_view scheme) { return link.starts_with(scheme); });
    if (!isAllowed) return false;
    if (usesPrograms) LetRun([link] { RunProgram({"xdg-open", link}); });
    LinkOpened.Raise(link);
    return true;
}

void Phone::Notify(const std::string& title, const std::string& text) {
    if (usesPrograms) LetRun([=] { ShowDesktopMessage(title, text); });
    Notified.Raise(title, text);
}

void Phone::StartEdition(const std::string& name) {
    if (usesPrograms) {
        // Starts this same program again. With --fork, setsid returns at once and leaves the
        // edition in a session of its own, so RunProgram doesn't wait for the edition to end.
        std::vector<std::string> words{"setsid", "--fork", std::filesystem::read_symlink("/proc/self/exe"), "--edition",
                                       name};
        words.insert(words.end(), EditionOptions.begin(), EditionOptions.end());
        LetRun([words = std::move(words)] { RunProgram(words); });
    }
    EditionStarted.Raise(name);
}

bool Phone::SaveToGallery(const std::string& album, const std::string& name, ByteView png) {
    if (usesPrograms) {
        const char* pictures = g_get_user_special_dir(G_USER_DIRECTORY_PICTURES);
        const std::filesystem::path folder =
            (pictures != nullptr ? pictures : std::filesystem::path(g_get_home_dir()) / "Pictures") /
            std::filesystem::path(album).filename();
        std::error_code error;
        std::filesystem::create_directories(folder, error);
        // Only the last part of the name is used: "a/first" is saved as "first.png".
        std::ofstream file(folder / std::filesystem::path(name + ".png").filename(), std::ios::binary);
        // Flushed so that a failed write shows in the check below, which also covers a folder that
        // couldn't be made.
        file << ToText(png) << std::flush;
        if (!file) return false;
    }
    PictureSaved.Raise(name);
    return true;
}

}  // namespace Engine
