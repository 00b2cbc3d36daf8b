/*
 * Hashes content and names each pack file by its hash, so that files with equal content share one
 * address and changed content gets a new one.
 */
#include "engine/content/ContentManifest.h"

#include <openssl/evp.h>

#include <array>

#include "engine/core/Encoding.h"

namespace Engine {

std::string Sha256(ByteView content) {
    std::array<Byte, 32> hash{};
    EVP_Digest(content.data(), content.size(), hash.data(), nullptr, EVP_sha256(), nullptr);
    return ToHex(hash);
}

std::string ManifestPath(std::string_view pack) {
    return std::string(pack) + "_Manifest.json";
}

std::string FilePath(const ContentFile& file) {
    return "files/" + file.Sha256;
}

}  // namespace Engine
