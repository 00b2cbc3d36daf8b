/*
 * Takes 16 random bytes from OpenSSL and returns them as 32 hex digits, or throws if there are
 * none.
 */
#include "sim/backend/Secret.h"

#include <openssl/rand.h>

#include <stdexcept>

#include "engine/core/Encoding.h"

namespace Sim {

std::string NewSecret() {
    Engine::Bytes secret(16);
    if (RAND_bytes(secret.data(), static_cast<int>(secret.size())) != 1) {
        throw std::runtime_error("This machine gives no random numbers");
    }
    return Engine::ToHex(secret);
}

}  // namespace Sim
