#pragma once

#include <string_view>

#include "app/shell/Namespace.h"

namespace App {

// Whether there is an e-mail address in the text; there may be more around it.
bool IsValidEmail(std::string_view text);

// What a new password needs, in every edition but the kids' app.
struct PasswordConditions {
    explicit PasswordConditions(std::string_view password);

    bool AreMet() const { return CharacterCount && UpperCase && LowerCase && SpecialCharacters; }

    bool CharacterCount = false;  // 8 or more
    bool UpperCase = false;
    bool LowerCase = false;
    bool SpecialCharacters = false;  // a digit, a blank, @, # or $
};

// The kids' app only wants 6 to 20 characters.
bool IsValidKidsPassword(std::string_view password);

}  // namespace App
