/*
 * Turns passwords into salted PBKDF2 hashes, hands out login tokens and checks the form of
 * addresses. IsPassword repeats the derivation of SetPassword with the stored salt, so a change to
 * the rounds or the length makes stored hashes useless.
 */
#include "sim/backend/Login.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <algorithm>

#include "engine/core/Encoding.h"
#include "sim/backend/Secret.h"

namespace Sim {

namespace {

std::string Hash(std::string_view password, std::string_view salt) {
    constexpr int rounds = 50'000;
    Engine::Bytes hash(32);
    PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                      reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()), rounds,
                      EVP_sha256(), static_cast<int>(hash.size()), hash.data());
    return Engine::ToHex(hash);
}

}  // namespace

void Login::SetPassword(std::string_view password) {
    salt = NewSecret();
    hash = Hash(password, salt);
}

bool Login::IsPassword(std::string_view password) const {
    const std::string given = Hash(password, salt);
    // The sizes are compared first because CRYPTO_memcmp reads the same number of bytes from both.
    return given.size() == hash.size() && CRYPTO_memcmp(given.data(), hash.data(), hash.size()) == 0;
}

std::string Login::NewToken() {
    constexpr std::size_t mostPhones = 20;
    // The oldest token goes first: a twenty-first login ends the first one.
    if (tokens.size() == mostPhones) tokens.erase(tokens.begin());
    return tokens.emplace_back(NewSecret());
}

bool IsAddress(std::string_view email) {
    const std::size_t at = email.find('@');
    const std::size_t dot = email.rfind('.');
    return at != 0 && at != email.npos && dot != email.npos && dot > at + 1 && dot + 1 < email.size() &&
           std::ranges::none_of(email, [](unsigned char letter) { return letter <= ' '; });
}

}  // namespace Sim
