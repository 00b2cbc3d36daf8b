#pragma once

#include <string>
#include <string_view>

#include "app/shell/Namespace.h"

namespace App {

// What parents type to sign up for their dashboard, and what becomes of it.
struct DashboardForm {
    std::string FirstName;
    std::string LastName;
    std::string Email;
    std::string Password;
    std::string CountryCode;  // such as "+44"
    std::string Phone;
    bool AcceptsTerms = false;

    // The key of the first thing that is wrong; empty when all is well.
    std::string_view FindFault() const;
    // Both parts together, without the zero that a number has within its country; "0" for none. Who types
    // "+44…" has given the whole number.
    std::string PhoneNumber() const;

    // What a phone number begins with in a country, "DE".
    static std::string_view CountryCodeOf(std::string_view country);
};

}  // namespace App
