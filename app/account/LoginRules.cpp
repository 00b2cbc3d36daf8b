/*
 * Checks the form of email addresses and passwords. Text is first split into characters, so that
 * letters beyond ASCII count as letters too; the lengths of passwords are then counted in UTF-16
 * units.
 */
#include "app/account/LoginRules.h"

#include <glib.h>

#include <string>

#include "engine/core/Text.h"

namespace App {

namespace {

std::u32string Letters(std::string_view text) {
    std::u32string letters;
    while (!text.empty()) letters += TakeCharacter(text);
    return letters;
}

// Passwords are counted as the backends count them, in units of UTF-16.
std::size_t CountUnits(const std::u32string& letters) {
    std::size_t count = letters.size();
    // Above 0xffff a character takes two units: four of them count as 8.
    for (const char32_t letter : letters) count += letter > 0xffff ? 1 : 0;
    return count;
}

bool IsWordLetter(char32_t letter) {
    return letter == U'_' || g_unichar_isalnum(letter) || g_unichar_ismark(letter);
}

}  // namespace

bool IsValidEmail(std::string_view text) {
    const std::u32string letters = Letters(text);
    for (std::size_t at = letters.find(U'@', 1); at != letters.npos; at = letters.find(U'@', at + 1)) {
        std::size_t dot = at + 1;
        while (dot < letters.size() && (IsWordLetter(letters[dot]) || letters[dot] == U'-')) ++dot;
        if (dot > at + 1 && dot + 1 < letters.size() && letters[dot] == U'.' && IsWordLetter(letters[dot + 1]) &&
            IsWordLetter(letters[at - 1])) {
            return true;
        }
    }
    return false;
}

PasswordConditions::PasswordConditions(std::string_view password) {
    const std::u32string letters = Letters(password);
    CharacterCount = CountUnits(letters) >= 8;
    for (const char32_t letter : letters) {
        UpperCase |= g_unichar_isupper(letter) != 0;
        LowerCase |= g_unichar_islower(letter) != 0;
        // A digit or a space is enough here: Abcdefg1 meets all four conditions.
        SpecialCharacters |= std::u32string_view(U" @#$").contains(letter) || g_unichar_isdigit(letter) != 0;
    }
}

bool IsValidKidsPassword(std::string_view password) {
    const std::size_t count = CountUnits(Letters(password));
    // Both ends are included; which kinds of characters there are doesn't matter.
    return count >= 6 && count <= 20;
}

}  // namespace App
