/*
 * Tests the backend's services as an app meets them: requests go through Backend::Answer, and the
 * replies are read as JSON. Each test starts with a fresh folder, a loop in virtual time and one
 * registered family, whose token goes along with later requests. For states that requests alone do
 * not bring about, tests turn to the kids' service, the files or the clock.
 */
#include "sim/backend/Backend.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Loop.h"
#include "engine/net/JsonValue.h"
#include "engine/storage/TemporaryFolder.h"
#include "sim/backend/Clock.h"

namespace Sim {
namespace {

using namespace std::chrono_literals;
using Kind = Engine::HttpRequest::Kind;

std::string Member(const Engine::HttpResponse& response, std::string_view name) {
    return std::string(Engine::JsonDocument::Parse(response.Body)->Root().Member(name).AsText().value());
}

// A family of the kids' app.
class BackendTest : public testing::Test {
protected:
    // Registers through Ask while token is still empty; what comes back signs the later requests.
    BackendTest() {
        const Engine::HttpResponse account =
            Ask(Kind::Post, "account/register?game_name=MiniGames",
                R"({"first_name":"Ada","last_name":"Moore","email":"ada@example.org","password_input":"secret7"})");
        token = Member(account, "token");
        id = Member(account, "user_id");
    }

    Engine::HttpResponse Ask(Kind method, std::string path, std::string body = {}) {
        return backend.Answer({.Method = method,
                               .Url = "http://localhost/kids/api/v2/" + std::move(path),
                               .Headers = {{"Content-Type", "application/json"}, {"Auth", token}},
                               .Body = std::move(body)});
    }

    const Engine::TemporaryFolder temporary;
    Engine::DataFolder folder{temporary.Path()};
    // Declared before the backend and so destroyed after it; Now and Today read the clock of the
    // current Loop.
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    Backend backend{folder};
    std::string token;
    std::string id;
};

TEST_F(BackendTest, KnowsAFamilyThatWritesItsAddressInCapitals) {
    const char* login = R"({"username":"Ada@Example.org","password":"secret7"})";
    EXPECT_EQ(Member(Ask(Kind::Post, "account/login?game_name=MiniGames", login), "user_id"), id);
}

TEST_F(BackendTest, CountsTheCharactersOfAPasswordAndOnlyTheKidsAppLimitsThem) {
    // The counter gives each sign-up its own address, so that a refusal is about the password and
    // not about a taken address.
    auto signUp = [this, family = 0](std::string game, std::string password) mutable {
        return Ask(Kind::Post, "account/register?game_name=" + game,
                   R"({"first_name":"Ida","last_name":"Moore","email":")" + std::to_string(++family) +
                       R"(@example.org","password_input":")" + password + R"("})")
            .Status;
    };
    // 13 characters in 25 bytes pass. The next one has 4 characters in 8 bytes and must not,
    // though the fixture's password of 7 bytes was long enough. The sentence has 27 characters.
    EXPECT_EQ(signUp("MiniGames", "пароль пароль"), 200);
    EXPECT_EQ(signUp("MiniGames", "ключ"), 400);
    const std::string sentence = "three frogs on a green leaf";
    EXPECT_EQ(signUp("MiniGames", sentence), 400);
    EXPECT_EQ(signUp("GlimmoraSky", sentence), 200);
}

TEST_F(BackendTest, KeepsTheAgeOfAChildThatAGameHasMade) {
    const char* made = R"([{"display_name":"Mia","age":6,"scores_data":{}}])";
    const Engine::HttpResponse scores = Ask(Kind::Post, "data/scores?game_id=GlimmoraSky", made);
    EXPECT_EQ(Engine::JsonDocument::Parse(scores.Body)->Root().Items().at(0).Member("age").AsInteger(), 6);
}

TEST_F(BackendTest, ABrushThatIsHandedOnLeavesTheFirstChild) {
    // Counts the brushes of each child by name. The maps are compared whole, so a third child
    // would fail the test too.
    const auto owners = [this] {
        std::map<std::string, std::size_t> brushes;
        const auto reply = Engine::JsonDocument::Parse(Ask(Kind::Get, "account/profiles").Body);
        for (const Engine::JsonValue child : reply->Root().Member("profiles").Items()) {
            brushes[std::string(*child.Member("name").AsText())] = child.Member("profile_ids").Items().size();
        }
        return brushes;
    };
    const std::map<std::string, std::size_t> onlyTom{{"Mia", 0}, {"Tom", 1}};
    Ask(Kind::Post, "account/profiles/Mia", R"({"profile_ids":["offline-mxc7"]})");
    Ask(Kind::Post, "account/profiles/Tom", R"({"profile_ids":["offline-MXC7"]})");
    EXPECT_EQ(owners(), onlyTom);

    // A changed copy goes into the family's file, so that on disk both children have the brush.
    // After Refresh it has to be with Tom alone, whose id is in capitals.
    Family family = *backend.Kids.FindFamily("ada@example.org");  // as it used to be kept
    family.Find("Mia")->profile_ids = {"offline-mxc7"};
    folder.Write("families/" + id + ".json", Engine::ToJson(family));
    backend.Kids.Refresh();
    EXPECT_EQ(owners(), onlyTom);
}

TEST_F(BackendTest, ReportsABrushingOnceThoughItsLinkWasLost) {
    // Each of the four sides gets eachSide seconds, so 15 makes a piece of 60 s and 30 one of 120
    // s. The id joins child and start, such as Mia90, and differs for each piece.
    const auto brush = [this](const std::string& child, std::chrono::seconds start, float eachSide) {
        Ask(Kind::Post, "account/profiles/" + child, "{}");
        backend.Kids.Take({.id = child + std::to_string(start.count()),
                           .user = id,
                           .profile = child,
                           .molarix_id = "MXC7",
                           .start = Today() + 7h + start,
                           .up = eachSide,
                           .down = eachSide,
                           .left = eachSide,
                           .right = eachSide});
    };
    // Mia's pieces are 30 s apart and count as one brushing of 120 s. Tom starts 30 s after her
    // second one has ended and must not be added to hers.
    brush("Mia", 0s, 15);
    brush("Mia", 90s, 15);
    brush("Tom", 3min, 30);  // with the same brush
    const auto week = Engine::JsonDocument::Parse(Ask(Kind::Get, "report/summary/week/0").Body);
    for (const Engine::JsonValue child : week->Root().Member("profiles").Items()) {
        EXPECT_EQ(child.Member("times_brushed").AsInteger(), 1);
        const auto days = child.Member("daily_frequencies").Items();
        EXPECT_EQ(std::ranges::count(days, 1, [](const auto& day) { return day.Member("frequency").AsInteger(); }), 1)
            << "long enough";
    }
    const auto points = Engine::JsonDocument::Parse(Ask(Kind::Get, "rewards/statement").Body);
    EXPECT_EQ(points->Root().Member("earned").AsInteger(), 1) << "for whole brushings only";
}

TEST_F(BackendTest, TakesBackWhatAFullDiskDoesNotKeep) {
    const std::string path = "account/current_molarix_id";
    ASSERT_EQ(Ask(Kind::Post, path, R"({"molarix_id":"MXR8","molarix_name":"first"})").Status, 200);
    // Writing fails only from here on, so the first name is on disk. After the 500, the service
    // has to answer with what the disk holds.
    temporary.LeaveNoSpaceFor("families/" + id + ".json");
    EXPECT_EQ(Ask(Kind::Post, path, R"({"molarix_id":"MXR8","molarix_name":"second"})").Status, 500);
    EXPECT_EQ(Member(Ask(Kind::Get, path), "molarix_name"), "first");
}

TEST_F(BackendTest, TheNextPuzzleComesThoughTheClockWasYearsAhead) {
    const Engine::Instant today = loop.UtcNow();
    // 2000 days are about five and a half years. The reward is fetched at that time, and with the
    // clock set back the next date must not stay out there. Dates compare as text because the year
    // comes first.
    loop.SetUtc(today + 24h * 2000);
    ASSERT_EQ(Ask(Kind::Get, "data/puzzle_reward").Status, 200);
    EXPECT_GT(Member(Ask(Kind::Get, "data/puzzle_pics"), "upcoming_puzzle_date"), "2031");
    loop.SetUtc(today);
    EXPECT_LT(Member(Ask(Kind::Get, "data/puzzle_pics"), "upcoming_puzzle_date"), "2027");
}

}  // namespace
}  // namespace Sim
