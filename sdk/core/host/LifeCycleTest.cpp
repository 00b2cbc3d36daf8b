/*
 * Drives a phone's focus, pause and quit on a virtual clock and checks which states listeners
 * hear, which log files are left and what stands in them. A Run is one start of the app; its end
 * is a kill, since nothing closes the open log, and the next Run on the same folder finds what was
 * left. One more test follows the screen's sleep timeout.
 */
#include <gmock/gmock.h>

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Encoding.h"
#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/core/host/AppStateController.h"
#include "sdk/core/host/LoggingGateway.h"
#include "sdk/core/host/ScreenTimeout.h"
#include "sdk/core/logging/Logger.h"

// The app's life as the SDK sees it, and the logs that it leaves behind.

namespace Molarix::Mobile::SDK::Core {
namespace {

using namespace std::chrono_literals;

class LifeCycleTest : public testing::Test {
protected:
    // One run of the app; a new one on the same folder is a restart.
    struct Run {
        explicit Run(Engine::DataFolder& folder, LoggingGateway::Store store = nullptr)
            : logging(folder, phone, {.TargetConsoleLevel = LogLevel::Off}, appState, users, std::move(store)) {
            appState.AppStateChanged.Add(
                &appState, [this](const AppStateChange& change) { heard += Engine::EnumName(change.AppState) + " "; });
            logging.Start({.AppId = "app"});
        }
        // Empties what was heard, so that each check sees only the states since the last one.
        std::string Heard() { return std::exchange(heard, {}); }

        std::string heard;
        // The gateway comes last because its constructor uses the phone, the state and the users;
        // it is also destroyed first.
        Engine::Phone phone;
        AppStateController appState{phone};
        UserInfoProvider users{"anna"};
        LoggingGateway logging;
    };

    std::vector<std::string> Logs() const { return folder.List("Logs"); }

    // Every line of every closed log.
    std::string AllLines() const {
        std::string lines;
        for (const std::string& name : Logs()) {
            // The open ".tmp" is plain text and is left out here.
            if (name.ends_with(".bin")) lines += Engine::ToText(Engine::Gunzip(folder.Read("Logs/" + name)).value());
        }
        return lines;
    }

    Engine::TemporaryFolder temporary;
    Engine::DataFolder folder{temporary.Path()};
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
};

TEST_F(LifeCycleTest, AnnouncesOnlyLossesOfFocusThatLast) {
    Run run(folder);
    // One frame brings Started; the Focused that follows it is not announced.
    loop.RunFor(100ms);
    run.phone.SetFocus(true);
    EXPECT_EQ(run.Heard(), "Started ");

    run.phone.SetFocus(false);
    loop.RunFor(700ms);
    run.phone.SetFocus(true);
    loop.RunFor(2s);
    EXPECT_EQ(run.Heard(), "DelayingDefocus ") << "a short look at the notifications";

    run.phone.SetFocus(false);
    loop.RunFor(2s);
    run.phone.SetFocus(true);
    EXPECT_EQ(run.Heard(), "DelayingDefocus Defocused Focused ");

    // From the first loss to the last return 1000 ms pass, but the second loss restarts the count,
    // so no delay reaches 800 ms.
    run.phone.SetFocus(false);
    loop.RunFor(500ms);
    run.phone.SetFocus(true);
    run.phone.SetFocus(false);
    loop.RunFor(500ms);
    run.phone.SetFocus(true);
    loop.RunFor(2s);
    EXPECT_EQ(run.Heard(), "DelayingDefocus DelayingDefocus ") << "two short looks are no long one";

    // The pause cuts into the delay, so Defocused is announced just ahead of Paused.
    run.phone.SetFocus(false);
    run.phone.SetPaused(true);
    loop.RunFor(1min);
    run.phone.SetPaused(false);
    run.phone.SetFocus(true);
    loop.RunFor(2s);
    EXPECT_EQ(run.Heard(), "DelayingDefocus Defocused Paused Resumed Focused ") << "sent to the background and back";

    bool typing = true;
    run.appState.RegisterInputField([&] { return typing; });
    run.phone.SetFocus(false);
    loop.RunFor(5s);
    run.phone.SetFocus(true);
    EXPECT_EQ(run.Heard(), "InputFieldFocused ") << "the keyboard has the focus";

    run.phone.Quit();
    EXPECT_EQ(run.Heard(), "Quitting Quitting ");
}

TEST_F(LifeCycleTest, LeavesExactlyTheExpectedLogsAndLosesNoLine) {
    {
        Run run(folder);
        loop.RunFor(100ms);
        run.phone.SetFocus(true);
        LogDebug("Line one.");
        run.phone.SetFocus(false);
        loop.RunFor(500ms);
        run.phone.SetFocus(true);  // a short loss closes nothing
        loop.RunFor(1s);
        EXPECT_EQ(Logs().size(), 1u);

        run.phone.SetFocus(false);
        // The first file is closed 800 ms after the loss; until the next focus no file is open.
        loop.RunFor(1s);
        LogDebug("Nobody writes this down.");
        run.phone.SetFocus(true);
        LogDebug("Line two.");
        run.users.SetUserInfo({"berta", ""});
        run.users.SetUserInfo({"berta", "child"});  // the same user keeps the file
        LogDebug("Line three.");
        // Two packed files and the open one: the loss of focus closed the first, the new user the
        // second.
        EXPECT_EQ(Logs().size(), 3u);
    }  // killed
    folder.Write("Logs/ZEDudaZaz_1.tmp", "old");
    // A new gateway does not know the last name given out, so the clock must move for a new one.
    loop.RunFor(1s);
    Run run(folder);
    LogDebug("Line four.");
    run.phone.Quit();
    LogDebug("Nobody writes this down.");

    // The new run packed the third file and deleted the "ZEDudaZaz" one, then opened the fourth,
    // which Quit left as it was.
    const std::vector<std::string> logs = Logs();
    ASSERT_EQ(logs.size(), 4u);
    EXPECT_EQ(logs[0].substr(0, 23), "BrushSdkLog_2026-06-01T");
    EXPECT_TRUE(logs[3].ends_with(".tmp")) << "handed over at the next start";
    const std::string lines = AllLines() + folder.ReadText("Logs/" + logs[3]);
    for (const char* line : {"Line one.", "Line two.", "Line three.", "Line four."}) {
        EXPECT_NE(lines.find(line), lines.npos) << line;
    }
    EXPECT_EQ(lines.find("Nobody"), lines.npos);
}

// The result type has parentheses of its own, so a search for the first "(" would cut the name
// wrongly.
std::vector<std::function<int(int)>>* LogFromAHiddenPlace(std::string_view text) {
    LogWarning(text, {{"brush", "A1"}});
    return nullptr;
}

TEST_F(LifeCycleTest, EachLineSaysWhenWhereAndWhat) {
    Run run(folder);
    LogFromAHiddenPlace("Brush \"lost\".");
    const std::string lines = folder.ReadText("Logs/" + Logs().at(0));
    // The first line describes the app; the warning is the second and last.
    const std::string line = lines.substr(lines.find('\n') + 1);
    EXPECT_THAT(line, testing::StartsWith(R"({"Timestamp":"2026-06-01T)"));
    EXPECT_THAT(line, testing::HasSubstr(R"("Level":"Warn","Callsite":"Core.LogFromAHiddenPlace",)"
                                         R"("Message":"Brush \"lost\".","SessionId":")"));
    EXPECT_THAT(line, testing::EndsWith(R"("Context":"{\"brush\":\"A1\"}","Exception":""})"
                                        "\n"));
}

TEST_F(LifeCycleTest, ALogThatNobodyCouldTakeIsOfferedAgain) {
    std::vector<std::string> taken;
    bool full = true;
    const auto store = [&](const std::string& name, Engine::ByteView) {
        if (full) throw std::runtime_error("disk full");
        taken.push_back(name);
    };
    {
        Run run(folder, store);
    }
    loop.RunFor(1s);
    {
        // The store throws on the first run's log, which stays as ".tmp" and does not stop this
        // run.
        Run run(folder, store);
    }
    full = false;
    loop.RunFor(1s);
    // Now both left logs are taken and deleted, and only this run's own file remains.
    Run run(folder, store);
    EXPECT_EQ(taken.size(), 2u);
    EXPECT_EQ(Logs().size(), 1u);
}

TEST_F(LifeCycleTest, TheScreenSleepsAgainWhenTheLastOneIsDone) {
    Engine::Phone phone;
    phone.SetSleepTimeout(30);
    ScreenTimeout screen(phone);
    bool isPlaying = true;
    bool isUpdating = true;
    screen.DisableWhile([&isPlaying] { return isPlaying; });
    screen.DisableWhile([&isUpdating] { return isUpdating; });
    isPlaying = false;
    // One condition still holds, so the screen stays on; 30 comes back only after both have ended.
    loop.RunFor(1s);
    EXPECT_EQ(phone.GetSleepTimeout(), Engine::Phone::NeverSleep);
    isUpdating = false;
    loop.RunFor(1s);
    EXPECT_EQ(phone.GetSleepTimeout(), 30);
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
