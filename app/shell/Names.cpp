/*
 * Changes and compares names letter by letter, not byte by byte: TakeCharacter takes one off the
 * front of the UTF-8 text, GLib changes it, and Append writes it back.
 */
#include "app/shell/Names.h"

#include <glib.h>

#include "app/shell/Localization.h"
#include "app/shell/Namespace.h"
#include "engine/core/Text.h"

namespace App {

namespace {

void Append(std::string& text, gunichar letter) {
    // GLib may write up to six bytes and ends them with no zero, so the length it returns is
    // needed.
    char bytes[6];
    text.append(bytes, static_cast<std::size_t>(g_unichar_to_utf8(letter, bytes)));
}

// Each letter changed by the function.
std::string Changed(std::string_view text, gunichar (*change)(gunichar)) {
    std::string changed;
    while (!text.empty()) Append(changed, change(TakeCharacter(text)));
    return changed;
}

// Large first, then small, so that two small forms of one letter meet: both Greek sigmas become
// "σ".
gunichar Fold(gunichar letter) {
    return g_unichar_tolower(g_unichar_toupper(letter));
}

}  // namespace

std::string FormatProfileName(std::string_view typed, std::size_t mostLetters) {
    static constexpr std::u32string_view Signs = U"!£$*()-_+=";
    std::string name;
    std::size_t count = 0;
    for (bool isFirst = true; !typed.empty() && count < mostLetters; isFirst = false) {
        const char32_t letter = TakeCharacter(typed);
        // A dropped sign still uses up the first place, so " anna" becomes "anna", but it doesn't
        // count towards the length.
        if (!g_unichar_isalnum(letter) && !Signs.contains(letter)) continue;
        Append(name, isFirst ? g_unichar_toupper(letter) : g_unichar_tolower(letter));
        ++count;
    }
    return name;
}

bool IsSameName(std::string_view a, std::string_view b) {
    return Changed(a, &Fold) == Changed(b, &Fold);
}

bool IsFamilyNameFirst() {
    return Localization::Instance()->GetLanguage() == ELanguage::ja;
}

std::string ToUpper(std::string_view text) {
    return Changed(text, &g_unichar_toupper);
}

}  // namespace App
