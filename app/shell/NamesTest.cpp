/*
 * Tries tidying, comparing and enlarging of names on several scripts, on signs that are dropped
 * and on a broken byte.
 */
#include "app/shell/Names.h"

#include <gtest/gtest.h>

namespace App {
namespace {

TEST(Names, AreTidiedWhileTheyAreTyped) {
    // "Bartholomew1" has twelve letters and loses the last; " anna" stays small because the blank
    // was first.
    const std::pair<const char*, const char*> cases[] = {
        {"anna", "Anna"},     {"ANNA-MARIA!", "Anna-maria!"},
        {" anna", "anna"},    {"Bartholomew1", "Bartholomew"},
        {"élodie", "Élodie"}, {"ЮЛІЯ", "Юлія"},
        {"さくら", "さくら"}, {"<b>~`", "b"},
        {"\xff", ""},         {"", ""},
    };
    for (const auto& [typed, name] : cases) {
        EXPECT_EQ(FormatProfileName(typed), name);
        EXPECT_EQ(FormatProfileName(name), FormatProfileName(FormatProfileName(name))) << "stays as it is";
    }
    EXPECT_TRUE(IsSameName("Élodie", "ÉLODIE"));
    EXPECT_FALSE(IsSameName("Elodie", "Élodie"));
    EXPECT_EQ(ToUpper("Zeit übrig"), "ZEIT ÜBRIG");
}

}  // namespace
}  // namespace App
