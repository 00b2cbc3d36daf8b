/*
 * Builds a menu for testers above the app's pages. OnCreated lays it out and keeps pointers to the
 * labels that OnFrame refreshes with the state of brush, memory, events and log. SaveOverrides
 * writes another backend or user id to files under config, closes the menu, and then logs out or
 * resets the app. In a production build, Show and AddBuildInfo return without building anything.
 */
#include "app/settings/DebugMenu.h"

#include <fmt/chrono.h>
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <string>

#include "app/account/BackendClient.h"
#include "app/account/UserAccount.h"
#include "app/menu/JigsawCutter.h"
#include "app/settings/Console.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/CloudServices.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Localization.h"
#include "app/shell/LogRecord.h"
#include "app/shell/MailLink.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "app/shell/TestFlags.h"
#include "app/shell/Texts.h"
#include "app/shell/TimeTexts.h"
#include "app/shell/WallClock.h"
#include "engine/core/Build.h"
#include "engine/core/EnumName.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Screen.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Scene.h"
#include "engine/storage/DataFolder.h"
#include "engine/ui/Sender.h"

namespace App {

namespace {

using Molarix::Mobile::UIKit::ConnectionState;

constexpr std::size_t ShownLog = 4000;  // bytes of its end
constexpr TextStyle LogStyle{.Size = 24};
constexpr int MostMegabytes = 250;  // that a phone can well spare

std::string DescribeBuild() {
    return fmt::format("Version: {} | Build Date: {}", Services::Current().Phone.Description().AppVersion, BUILD_DATE);
}

// The system gives the sizes in pages, the resident one second. With pages of 4096 bytes, 25600 of
// them make 100 MB. If the file cannot be read, the result is 0.
int MegabytesInUse() {
    std::ifstream file("/proc/self/statm");
    std::int64_t pages = 0;
    std::int64_t resident = 0;
    file >> pages >> resident;
    return static_cast<int>(resident * sysconf(_SC_PAGESIZE) / (1 << 20));
}

void ShowMemory(Label& label) {
    const int megabytes = MegabytesInUse();
    label.SetText(fmt::format("MEMORY: {} MB", megabytes));
    // Exactly 250 still counts as fine.
    label.Tint = megabytes > MostMegabytes ? CorporateColors::brivonRed : CorporateColors::vantrelGreen;
}

std::string DescribeEvents() {
    const auto& events = CloudServices::Current().GetEvents();
    // The test for an empty list must stay, as back() may not be called on one.
    return fmt::format("EVENTS: {}, LAST: {}", events.size(), events.empty() ? "" : events.back().Name);
}

std::string DescribeBrush() {
    const ConnectionState state = Sdk().GetConnectionState(1);
    std::string calibration;
    std::string direction;
    std::string speed;
    // Only a brush that is ready is asked for details. Otherwise the values stay empty, but their
    // four lines remain, so the text keeps its shape.
    if (state == ConnectionState::Ready) {
        if (const auto data = Sdk().GetPressureCalibrationData(Sdk().GetSerial(1))) calibration = data->Version;
        direction = EnumName(Sdk().GetDirection(1));
        speed = EnumName(Sdk().GetSpeed(1));
    }
    return fmt::format("CONNECTION STATE: {}\nCALIBRATION VERSION: {}\nCURRENT DIRECTION: {}\nSPEED: {}",
                       EnumName(state), calibration, direction, speed);
}

std::string RootInUse() {
    return GetAPIRoot(IsAdultApp() ? API::Adults : API::Kids);
}

// Without a text there is no file.
void WriteOverride(const std::string& file, const std::string& text) {
    DataFolder& data = Services::Current().Data;
    if (text.empty()) {
        data.Delete("config/" + file);
    } else {
        data.Write("config/" + file, text);
    }
}

void SaveLogs() {
    // The time goes down to the second, so a save in another second gets a file of its own.
    const std::string name = fmt::format("Logs/MolarixApp_Logs_{:%d_%m_%Y_[%H_%M_%S]}.txt", ToCalendar(Now()));
    DataFolder& data = Services::Current().Data;
    data.Write(name, LogRecord::Current().GetText());
    GlobalUIController::ShowTextAlert("Debug Log Saved: " + data.PathOf(name).native());
}

void SaveJigsawSizes() {
    constexpr const char* name = "25PieceLookup.txt";
    DataFolder& data = Services::Current().Data;
    data.Write(name, CalculateAgain());
    GlobalUIController::ShowTextAlert("Saved: " + data.PathOf(name).native());
}

// Leaves the sending to the tester's own mail program.
void MailLogs() {
    const PhoneDescription& phone = Services::Current().Phone.Description();
    const std::string& log = LogRecord::Current().GetText();
    // Sends only the end of the log. Of 10000 bytes it takes those from 6000 on, and of 1500 it
    // takes all. Without the min, the unsigned subtraction would wrap for a short log and substr
    // would throw.
    const std::string body =
        fmt::format("Molarix App Log for: {}\n{}\n{}\n\n ==============={}", UserAccount::Instance()->GetUserId(),
                    phone.DeviceModel, phone.OperatingSystem, log.substr(log.size() - std::min(log.size(), ShownLog)));
    const std::string subject = fmt::format("{} Debug Log {:%d/%m/%Y}", phone.ProductName, ToCalendar(Now()));
    Services::Current().Phone.OpenLink(MailLink(Text("_ContactEmailAddress_SendDebugLogs"), subject, body));
    GlobalUIController::ShowTextAlert("Debug Log Email created");
}

}  // namespace

void DebugMenu::Show(Scene& scene) {
    if (IsProductionBuild()) return;
    scene.Build(nullptr, [](GameObject& root) {
        root.Name = "DebugMenu";
        AddCanvas(root, Cover::Loader).Put<DebugMenu>(Fill());
    });
}

// The label stays through changes of scene. Its text is made once, which is enough because a build
// does not change while it runs.
void DebugMenu::AddBuildInfo(AppScenes& app) {
    if (IsProductionBuild()) return;
    app.AddLasting([](GameObject& root) {
        root.Name = "BuildInfo";
        root.KeepAcrossScenes();
        // The float in 1 / 3.0f matters: with two whole numbers the division would give 0 and the
        // label could not be seen.
        AddCanvas(root, Cover::Loader)
            .Put<Label>(Along(Anchor::Bottom, 40), DescribeBuild(),
                        TextStyle{.Size = 24, .Alignment = TextAlignment::Center},
                        CorporateColors::ZendaRebrandColours::grey.WithAlpha(1 / 3.0f));
    });
}

void DebugMenu::OnCreated() {
    Image& sheet = Put<Image>(Fill(), Palette::Paper);
    sheet.Put<Label>(Along(Anchor::Top, 110), "DEBUG MENU", Texts::Heading);
    Button& close = PutIconButton(sheet, At(Anchor::TopRight, {-20, -5}, {100, 100}), GetPicture("icons/close"));
    close.Clicked.Add(this, [this] { Close(); });

    Form form(sheet.Put<Box>(Fill({.Top = 120})));
    // Read once, when the menu opens. The button below keeps its own copy, since it is tapped long
    // after this method has ended.
    const std::string token = CloudServices::Current().GetPushToken();
    // BUILD_CREATOR has to be a string literal, because it is joined to the text before it at
    // compile time.
    form.PutText(DescribeBuild() + "\nBuilt by: " BUILD_CREATOR, Texts::Small);
    form.PutText("PUSH TOKEN\n" + token, Texts::Small);
    PutButton(form, form.Next(90), "Copy token", Palette::Plum).Clicked.Add(this, [token] {
        Screen::Current().SetClipboard(token);
    });
    // This label and those for memory, events and log must be set before the first frame, as
    // OnFrame uses them without a check.
    brush = &form.PutText(DescribeBrush(), Texts::Small);
    PutButton(form, form.Next(90), "Connect or let go", Palette::Plum).Clicked.Add(this, [] {
        Sdk().ToggleMolarix(1);
    });
    memory = &form.PutText("MEMORY", Texts::Small);
    events = &form.PutText(DescribeEvents(), Texts::Small);
    PutButton(form, form.Next(90), "Send myself a message", Palette::Plum).Clicked.Add(this, [] {
        CloudServices::Current().Deliver(
            {.Title = "Hello", .Text = "This is what a message looks like.", .Data = {{"show_popup", "true"}}});
    });
    PutButton(form, form.Next(90), "Log out now", Palette::Plum).Clicked.Add(this, [] {
        AppStartHook::Current().LogoutAndReset();
    });
    PutCheckBox(form, form.Next(90), "Show the keys of texts").Changed.Add(this, [](bool show) {
        Localization::Instance()->DisplayKeys(show);
    });
    // Each call takes the next free place in the form, so moving one moves its part of the menu.
    PutOverrides(form);
    PutLog(form);
    PutCheckBox(form, form.Next(90), "Change speeds in the mix game", AppSystem::GetSessionFlag(MixSpeedsFlag) == 1)
        .Changed.Add(this, [](bool show) { AppSystem::SetSessionFlag(MixSpeedsFlag, show ? 1 : 0); });
    PutButton(form, form.Next(90), "List picture sizes for 25 pieces", Palette::Plum)
        .Clicked.Add(this, SaveJigsawSizes);
    log = &Ground(form).Put<Label>(form.Next(1200), "", LogStyle);
    log->Stands = Label::Row::Top;
}

// Other backends are for the makers' own people.
void DebugMenu::PutOverrides(Form& form) {
    // Others get no such field. SaveOverrides then takes the root in use, which counts as
    // unchanged.
    if (UserAccount::Instance()->IsMolarixStaff()) {
        apiRoot = &PutInputField(form, form.Next(100), "API root");
        apiRoot->SetText(RootInUse());
    }
    userId = &PutInputField(form, form.Next(100), "User id, only to look");
    userId->Object().Name = "User id";
    userId->SetText(UserAccount::Instance()->GetUserId());
    PutSender(form, form.Next(90), "Save overrides").Clicked.Add(this, &DebugMenu::SaveOverrides);
}

void DebugMenu::PutLog(Form& form) {
    // Both boxes start from the present state, because the recording and the console go on after
    // the menu has closed.
    PutCheckBox(form, form.Next(90), "Record the log", LogRecord::Current().IsRecording())
        .Changed.Add(this, [](bool record) { LogRecord::Current().SetRecording(record); });
    PutCheckBox(form, form.Next(90), "Show the log over the pages", Console::Instance() != nullptr)
        .Changed.Add(this, [this](bool show) { Console::Show(GetScene(), show); });
    // Holds a plain function pointer, so only functions and lambdas without captures fit. An
    // action that needs the menu itself has to get its own button.
    struct Action {
        const char* Name;
        void (*Do)();
    };
    static constexpr Action Actions[] = {
        {"Copy log", [] { Screen::Current().SetClipboard(LogRecord::Current().GetText()); }},
        {"Save log", SaveLogs},
        {"Mail log", MailLogs},
        {"Clear log", [] { LogRecord::Current().Clear(); }},
    };
    for (const Action& action : Actions) {
        PutButton(form, form.Next(90), action.Name, Palette::Plum).Clicked.Add(this, action.Do);
    }
}

void DebugMenu::OnFrame() {
    brush->SetText(DescribeBrush());
    ShowMemory(*memory);
    events->SetText(DescribeEvents());
    // The short texts are renewed with each frame, but the log only about once a second, since up
    // to 4000 bytes would have to be laid out anew each time.
    sinceLogRead += FrameSeconds();
    if (sinceLogRead < 1) return;
    sinceLogRead = 0;
    const std::string& text = LogRecord::Current().GetText();
    // The same cut as for the mail: a log shorter than the limit is shown whole.
    log->SetText(text.substr(text.size() - std::min(text.size(), ShownLog)));
}

// Another backend has other accounts, so that it begins with signing out.
void DebugMenu::SaveOverrides() {
    const std::string root = apiRoot != nullptr ? apiRoot->GetText() : RootInUse();
    // An empty root skips the test because it names no backend: WriteOverride then deletes the
    // file.
    if (!root.empty() && !IsTamperProof(root)) {
        return GlobalUIController::ShowTextAlert("Only https, or http on this machine");
    }
    // Both are settled before anything is written or closed. After Close only these two flags are
    // read, not the fields of the menu.
    const bool hasNewRoot = root != RootInUse();
    const bool hasNewUser = userId->GetText() != UserAccount::Instance()->GetUserId();
    // A file is touched only when its value differs, so saving without a change just closes the
    // menu.
    if (hasNewRoot) WriteOverride("ApiRootFile.txt", root);
    if (hasNewUser) WriteOverride("API_UserID_Override.txt", userId->GetText());
    Close();
    // When both are new, the logout alone runs. A new user id by itself needs only the reset.
    if (hasNewRoot) {
        AppStartHook::Current().LogoutAndReset();
    } else if (hasNewUser) {
        AppStartHook::Current().Reset();
    }
}

void DebugMenu::Close() const {
    // Takes away the parent that Show set up for the menu. Destroying this object alone would
    // leave that parent behind, empty.
    Object().Parent()->Destroy();
}

}  // namespace App
