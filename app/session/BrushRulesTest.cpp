/*
 * Plays the rules for seeking a brush, following a firmware update and scoring a quiz with
 * scripted input, so no device is needed. The search is fed connection states and asked for its
 * news. The update tests bring their own clock, either through Watch, which steps it until an
 * outcome is decided, or through single looks at chosen times.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/session/BrushSearch.h"
#include "app/session/Quiz.h"
#include "app/session/UpdateProgress.h"

// What the connection pages decide, without any page.

namespace App {
namespace {

using News = BrushSearch::News;
using Outcome = UpdateProgress::Outcome;

// A search that ends without a brush.
News Fail(BrushSearch& search) {
    search.Follow(ConnectionState::Scanning, false);
    return search.Follow(ConnectionState::NotFound, false);
}

TEST(BrushSearch, GivesAnotherHintAtEachAttempt) {
    BrushSearch search;
    for (int round = 0; round < 3; ++round) {
        search.BeginQuietly();
        EXPECT_EQ(Fail(search), News::Nothing) << "nobody has asked";
    }
    for (const int attempt : {1, 2, 3}) {
        EXPECT_TRUE(search.BeginByHand());
        EXPECT_EQ(Fail(search), News::NotFound);
        search.BeginQuietly();
        EXPECT_EQ(Fail(search), News::Nothing) << "once is enough";
        EXPECT_EQ(search.GetAttempts(), attempt);
    }
    // The fourth tap: 4 % 4 is 0, which picks MissingDevice. The quiet failures in between did not
    // count as attempts.
    search.BeginByHand();
    EXPECT_EQ(Fail(search), News::MissingDevice);
}

TEST(BrushSearch, ATapTakesOverTheSearchThatIsUnderWay) {
    BrushSearch search;
    search.BeginQuietly();
    search.Follow(ConnectionState::Scanning, false);
    EXPECT_TRUE(search.BeginByHand()) << "it may be content with less";
    EXPECT_FALSE(search.BeginByHand()) << "there is no need for another one";
    EXPECT_EQ(search.GetAttempts(), 1);
    // Follow returns before it clears either flag here, so the next failure can still answer the
    // first tap.
    EXPECT_EQ(search.Follow(ConnectionState::ConnectionError, true), News::Nothing) << "the SDK tries again";
    EXPECT_EQ(search.Follow(ConnectionState::ConnectionError, false), News::NotFound);
}

struct Moment {
    ConnectionState Connection;
    FirmwareUpdateState Update;
    float Share;
    bool IsUnderWay;
    Duration Lasting;
};

// Looks every 100 ms, so a moment of 20 s takes 200 looks, and skips all that follows the first
// outcome other than UnderWay. The clock runs on from one moment to the next, so a wait can span
// several of them.
Outcome Watch(const std::vector<Moment>& moments) {
    UpdateProgress progress;
    SteadyTime now{1h};
    Outcome outcome = Outcome::UnderWay;
    for (const Moment& moment : moments) {
        for (Duration left = moment.Lasting; left > 0s && outcome == Outcome::UnderWay; left -= 100ms) {
            outcome = progress.Look({moment.Connection, moment.Update, moment.Share, moment.IsUnderWay}, now += 100ms);
        }
    }
    return outcome;
}

TEST(UpdateProgress, KnowsAFailureFromASecondTry) {
    using enum ConnectionState;
    using Update = FirmwareUpdateState;
    const Moment restart{Disconnected, Update::None, 0, true, 20s};
    // After one restart, 25 s of giving up is forgiven if the brush turns up in its bootloader,
    // but 61 s is not. After a second restart, 1 s is enough to fail.
    const struct {
        const char* What;
        std::vector<Moment> Moments;
        Outcome Expected;
    } cases[] = {
        {"all is sent, but the new firmware has yet to start",
         {{Ready, Update::Rebooting, 0, true, 5s}, restart, {Bootloader, Update::Success, 1, true, 1s}},
         Outcome::UnderWay},
        {"the new firmware runs", {restart, {Ready, Update::None, 1, false, 1s}}, Outcome::Complete},
        {"it comes back with the old one", {restart, {Ready, Update::Available, 1, false, 1s}}, Outcome::Failed},
        {"a second try",
         {{Bootloader, Update::Updating, 0.9f, true, 25s},
          {Bootloader, Update::Failed, 0.9f, true, 25s},
          restart,
          {Bootloader, Update::Updating, 0.1f, true, 25s}},
         Outcome::UnderWay},
        {"the SDK gives up, but finds the brush again",
         {restart, {Disconnected, Update::None, 0, false, 25s}, {Bootloader, Update::Updating, 0.1f, true, 25s}},
         Outcome::UnderWay},
        {"the SDK gives up", {restart, {Disconnected, Update::None, 0, false, 61s}}, Outcome::Failed},
        {"it gives up again",
         {restart, {Disconnected, Update::None, 0, false, 1s}, restart, {Disconnected, Update::None, 0, false, 1s}},
         Outcome::Failed},
        {"it stands still after everything was sent", {{Bootloader, Update::Updating, 1, true, 61s}}, Outcome::Failed},
    };
    for (const auto& [what, moments, expected] : cases) EXPECT_EQ(Watch(moments), expected) << what;
}

TEST(UpdateProgress, StaysFullWhileTheNewFirmwareStarts) {
    UpdateProgress progress;
    progress.Look({ConnectionState::Bootloader, FirmwareUpdateState::Success, 1, true}, SteadyTime(1h));
    // The reported share drops to 0 with the connection, yet the full one has to be kept.
    progress.Look({ConnectionState::Disconnected, FirmwareUpdateState::None, 0, true}, SteadyTime(1h + 1s));
    EXPECT_EQ(progress.GetShare(), 1);
}

TEST(UpdateProgress, EstimatesByTheLastStep) {
    UpdateProgress progress;
    const auto look = [&progress](float share, Duration at) {
        progress.Look({ConnectionState::Bootloader, FirmwareUpdateState::Updating, share, true}, SteadyTime(1h + at));
        return progress.GetRemainingTime();
    };
    EXPECT_EQ(look(0, 0s), std::nullopt);
    EXPECT_EQ(look(0.3f, 10s), std::nullopt);
    // The last step gained 0.1 in 12 s and 0.6 is left, which makes 72 s. The faster 0.3 before it
    // doesn't enter.
    EXPECT_NEAR(Seconds(*look(0.4f, 22s)), 72, 0.1);
    // A share that falls is no step to measure, so the old estimate stands until the next gain:
    // 0.1 in 1 s with 0.8 left gives 8 s.
    EXPECT_NEAR(Seconds(*look(0.1f, 30s)), 72, 0.1) << "another try begins";
    EXPECT_NEAR(Seconds(*look(0.2f, 31s)), 8, 0.1);

    progress.Interrupt();  // by a call
    // The first look after an interruption only sets a new start. From there 0.1 in 10 s, with
    // 0.69 left, gives 69 s.
    EXPECT_EQ(look(0.21f, 20min), std::nullopt);
    EXPECT_NEAR(Seconds(*look(0.31f, 20min + 10s)), 69, 0.1);
    progress.Look({.Connection = ConnectionState::Disconnected, .IsUnderWay = true}, SteadyTime(1h + 21min));
    // The minutes away must not pass for a slow step, so the estimate stays until 0.1 more has
    // come in 10 s.
    EXPECT_NEAR(Seconds(*look(0.32f, 25min)), 69, 0.1) << "it was away";
    EXPECT_NEAR(Seconds(*look(0.42f, 25min + 10s)), 58, 0.1);
}

TEST(Quiz, CountsWhatWasRightAtOnce) {
    Quiz quiz;
    for (int question = 0; question < Quiz::QuestionCount; ++question) {
        const int right = Quiz::AnswerKey[static_cast<std::size_t>(question)] - 'A';
        // The modulo keeps the wrong option in range. The right answer is still accepted after it,
        // but the question no longer scores.
        if (question % 5 == 0) EXPECT_FALSE(quiz.Answer((right + 1) % Quiz::OptionCount));
        EXPECT_TRUE(quiz.Answer(right));
        quiz.Continue();
    }
    EXPECT_TRUE(quiz.IsOver());
    EXPECT_EQ(quiz.GetScore(), 20);
}

}  // namespace
}  // namespace App
