/*
 * Gives the same bytes to one parser after the other, as text or as packed data. Versions and
 * Base64 are also written out and read again, and the run traps when the second reading differs
 * from the first; the others have only to come back.
 */
#include <cstddef>
#include <cstdint>
#include <stdexcept>

#include "engine/core/Encoding.h"
#include "engine/core/TimeText.h"
#include "engine/core/Version.h"
#include "sdk/backend/BackendAnswers.h"
#include "sdk/core/host/SdkSettings.h"
#include "sdk/core/logging/LogContext.h"
#include "sdk/persistence/CalibrationJson.h"

// Whatever is read from a text or a packed file.

using namespace Molarix::Mobile::SDK::Core;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const Engine::ByteView bytes(data, size);
    const std::string_view text = Engine::ToText(bytes);
    if (const auto version = Engine::Version::Parse(text)) {
        // Values are compared and not texts, as the input may be spelt otherwise than ToString
        // writes it.
        if (Engine::Version::Parse(version->ToString()) != version) __builtin_trap();
    }
    if (const auto time = Engine::FromIsoText(text)) Engine::ToIsoText(*time);
    if (const auto decoded = Engine::FromBase64(text)) {
        if (Engine::FromBase64(Engine::ToBase64(*decoded)) != decoded) __builtin_trap();
    }
    Engine::Gunzip(bytes, 1 << 20);
    LogContext{{"text", text}}.JSON();
    Engine::FromJson<PressureCalibrationData>(text);
    Engine::FromJson<PressureCoefficients>(text);
    Engine::FromJson<std::vector<LogisticRegressionModel>>(text);
    Molarix::Mobile::SDK::ReadPressureCalibration(text);
    Molarix::Mobile::SDK::ReadRegionCalibration(text);
    Molarix::Mobile::SDK::ReadFirmware(text);
    try {
        SdkSettings::Parse(text);
    } catch (const std::runtime_error&) {
    }
    return 0;
}
