#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace App {

inline constexpr std::size_t LongestName = 11;

// What becomes of a name while it is typed, for children and for brushes: letters and digits of any
// script and a few signs, the first letter large, the others small.
std::string FormatProfileName(std::string_view typed, std::size_t mostLetters = LongestName);

// "anna" and "ANNA" are one child.
bool IsSameName(std::string_view a, std::string_view b);

// In Japanese one's own name comes last.
bool IsFamilyNameFirst();

// For headings; where the script has no large letters, as it is.
std::string ToUpper(std::string_view text);

}  // namespace App
