/*
 * Compares the JSON text of values of many kinds, and of whole contexts, with the exact output
 * expected.
 */
#include "sdk/core/logging/LogContext.h"

#include <gtest/gtest.h>

#include <limits>
#include <vector>

namespace Molarix::Mobile::SDK::Core {
namespace {

enum class Mode { None, Massage, Sensitive, Power };

TEST(LogContext, WritesEveryKindOfValueAsJson) {
    const LogContext inner{{"a", 1}};
    // The texts cover escapes by letter, by four digits and by a surrogate pair. In malformed
    // UTF-8 each bad byte becomes one U+FFFD, so the three bytes ED A0 80 give three.
    const struct {
        LogValue value;
        std::string_view json;
    } cases[] = {
        {Mode::Power, R"("Power")"},
        {3, "3"},
        {0.1f, "0.1"},
        {2.5, "2.5"},
        {std::numeric_limits<float>::infinity(), R"("inf")"},
        {true, "true"},
        {Engine::Vector3(1, -0.5f, 0), "\"(1, -0.5, 0)\""},
        {nullptr, "null"},
        {"a \"b\"\n\\", R"("a \"b\"\n\\")"},
        {"\xc3\xa9", R"("\u00e9")"},
        {"\xf0\x9f\xaa\xa5", R"("\ud83e\udea5")"},
        {"\xff", R"("\ufffd")"},
        {"\xed\xa0\x80", R"("\ufffd\ufffd\ufffd")"},  // half a pair of UTF-16
        {std::vector{1, 2}, "[1,2]"},
        {inner, R"({"a":1})"},
    };
    for (const auto& [value, json] : cases) EXPECT_EQ(value.JSON(), json);
}

TEST(LogContext, KeepsOrderAndTheFirstValueOfAName) {
    EXPECT_EQ(LogContext().JSON(), "{}");
    // The second mode is dropped, and the first stays in front of count.
    EXPECT_EQ((LogContext{{"mode", Mode::Power}, {"count", 3}, {"mode", 0}}).JSON(), R"({"mode":"Power","count":3})");
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
