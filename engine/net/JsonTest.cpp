/*
 * Checks that records survive the way to JSON and back, and what reading does with text that
 * differs from what ToJson writes. The records at the top cover the kinds of member that
 * AppendJson and ReadJson tell apart, and most checks compare whole records or exact text.
 */
#include "engine/net/Json.h"

#include <gtest/gtest.h>

#include <map>
#include <string>
#include <vector>

namespace Engine {
namespace {

// Written as its number, so Right appears as 2.
enum class Side { None, Left, Right };

struct Tooth {
    // Not zero, so that a member left at its default can be told from one that was set to 0.
    int number = 11;
    float pressure = 0;
    bool operator==(const Tooth&) const = default;
};
JSON_RECORD(Tooth, number, pressure)

struct Report {
    std::string name;
    bool done = false;
    Side side = Side::None;
    std::vector<Tooth> teeth;
    std::vector<std::vector<float>> weights;
    std::map<std::string, float> modifiers;
    std::optional<Tooth> worst;
    double total = 0;
    bool operator==(const Report&) const = default;
};
JSON_RECORD(Report, name, done, side, teeth, weights, modifiers, worst, total)

TEST(Json, WritesMembersInOrderAndAsShortAsTheyCanBe) {
    EXPECT_EQ(ToJson(Report()),
              R"({"name":"","done":false,"side":0,"teeth":[],"weights":[],"modifiers":{},"worst":null,"total":0})");
    // Covers escapes, a letter beyond ASCII, a float with an exponent and an empty list within a
    // list.
    const Report report{.name = "\"Zo\xc3\xab\" <a+b/c>\n",
                        .done = true,
                        .side = Side::Right,
                        .teeth = {{21, 0.1f}, {22, 3}},
                        .weights = {{1e-10f}, {}},
                        .modifiers = {{"Up", 1.05f}},
                        .worst = Tooth(),
                        .total = 0.1};
    const std::string json = ToJson(report);
    EXPECT_EQ(json,
              "{\"name\":\"\\\"Zo\xc3\xab\\\" <a+b/c>\\n\",\"done\":true,\"side\":2,"
              "\"teeth\":[{\"number\":21,\"pressure\":0.1},{\"number\":22,\"pressure\":3}],"
              "\"weights\":[[1e-10],[]],\"modifiers\":{\"Up\":1.05},"
              "\"worst\":{\"number\":11,\"pressure\":0},\"total\":0.1}");
    EXPECT_EQ(FromJson<Report>(json), report);
}

struct Single {
    int number = 1;
};
// With a single member nothing is left for JSON_NEXT, so __VA_OPT__ has to drop the next step.
JSON_RECORD(Single, number)

TEST(Json, TakesARecordOfOneMember) {
    EXPECT_EQ(ToJson(Single()), R"({"number":1})");
}

struct Day {
    WallTime start;
    std::chrono::seconds brushed{};
    // Its elements are packed bits without a bool& to read into, hence the local element in
    // ReadJson.
    std::vector<bool> sides;
    bool operator==(const Day&) const = default;
};
JSON_RECORD(Day, start, brushed, sides)

TEST(Json, WritesTimesAsText) {
    // 24 hours after the epoch is the second of January 1970, and 307 s are 5 * 60 + 7.
    const Day day{WallTime(24h), 307s, {true, false}};
    EXPECT_EQ(ToJson(day), R"({"start":"1970-01-02T00:00:00","brushed":"PT5M7S","sides":[true,false]})");
    EXPECT_EQ(FromJson<Day>(ToJson(day)), day);
    // A default start is written as an empty text, which on reading leaves the member at its
    // default.
    EXPECT_EQ(FromJson<Day>(ToJson(Day())), Day());
    // Text that is no time leaves the member alone, while a number in its place, as below, fails
    // the whole record.
    EXPECT_EQ(FromJson<Day>(R"({"start":"soon","brushed":""})"), Day());
    EXPECT_EQ(FromJson<Day>(R"({"start":7})"), std::nullopt);
}

TEST(Json, ReadsWhatAnotherHandWrote) {
    // Unknown names and null are passed over, and names must match in case. 12.0 is whole and
    // fits; 1.5 is not whole, and 3000000000 is beyond an int of 32 bits.
    const struct {
        std::string_view text;
        std::optional<Tooth> tooth;
    } cases[] = {
        {R"({})", Tooth()},
        {R"( {"colour": {"a": [1]}, "pressure": 2, "number": null} )", Tooth{11, 2}},
        {R"({"number": 12.0})", Tooth{12, 0}},
        {R"({"Number": 12})", Tooth()},
        {R"({"number": "12"})", std::nullopt},
        {R"({"number": 3000000000})", std::nullopt},
        {R"({"number": 1.5})", std::nullopt},
        {R"([])", std::nullopt},
        {R"(null)", std::nullopt},
        {R"({"number": 12)", std::nullopt},
        {"", std::nullopt},
    };
    for (const auto& [text, tooth] : cases) EXPECT_EQ(FromJson<Tooth>(text), tooth) << text;
    // The empty object yields a default Tooth, with number 11.
    EXPECT_EQ(FromJson<std::vector<Tooth>>(R"([{"number":1},{}])"), (std::vector<Tooth>{{1, 0}, {}}));
}

}  // namespace
}  // namespace Engine
