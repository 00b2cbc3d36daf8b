#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/net/Json.h"

namespace Sim {

// How somebody gets into an account. Of a password only a salted hash is kept; of a login, a token
// that lasts until it is forgotten.
struct Login {
    std::string email;  // in lower case
    std::string salt;
    std::string hash;
    std::vector<std::string> tokens;

    void SetPassword(std::string_view password);
    bool IsPassword(std::string_view password) const;
    std::string NewToken();
};
JSON_RECORD(Login, email, salt, hash, tokens)

// Whether mail could reach it.
bool IsAddress(std::string_view email);

}  // namespace Sim
