/*
 * Splits the input into a length byte, a file name and an image, and parses the image. A refusal
 * by InvalidFirmwareException is a good answer; accepted data must be as long as its header says.
 */
#include <cstddef>
#include <cstdint>
#include <string>

#include "engine/core/Bytes.h"
#include "sdk/firmware/Firmware.h"

// A file name and a firmware image, neither of which may hurt.

using namespace Molarix::Mobile::SDK;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    Engine::ByteReader input({data, size});
    // With a length byte of 200 and 50 bytes left, the name takes all 50 and the image is empty.
    const std::size_t nameLength = std::min<std::size_t>(input.Little<std::uint8_t>().value_or(0), input.Left());
    Firmware firmware{std::string(Engine::ToText(input.Take(nameLength).value_or(Engine::ByteView())))};
    try {
        firmware.ParseFirmwareFile(Engine::Copy(input.Take(input.Left()).value_or(Engine::ByteView())));
        if (firmware.Data().size() != firmware.Header.TotalBytes) __builtin_trap();
    } catch (const InvalidFirmwareException&) {
    }
    return 0;
}
