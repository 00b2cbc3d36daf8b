/*
 * Writes the input over one of the app's files in a fresh folder, then opens the settings and the
 * repositories and reads through them. Results are not compared with anything; a run fails by
 * crashing or by an exception that gets out.
 */
#include <cstddef>
#include <cstdint>
#include <string>

#include "engine/core/Bytes.h"
#include "engine/core/Loop.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Settings.h"
#include "engine/storage/TemporaryFolder.h"
#include "sdk/persistence/Stores.h"

// Files that something else has written over: the app must start and read what is left.

using namespace Molarix::Mobile::SDK;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    constexpr const char* Files[] = {
        "settings",
        "BrushSdk.sqlite",
        "Firmware/AvailableFirmware.dat",
        "Firmware/MXH3~1.0~1.2.3.bin",
        "Firmware/SeenDevices.dat",
        "PressureCalibration/CalibrationData.dat",
        "sensorsData/session_1_2026-06-01.bin",
        "sensorsData/session_1_2026-06-01.tmp",
        "offline/offlineSession_1_2026-06-01.bin",
        "Logs/BrushSdkLog_1.bin",
    };
    if (size == 0) return 0;
    Engine::TemporaryFolder temporary;
    Engine::DataFolder folder(temporary.Path());
    // Written before anything is opened, so that the stores meet the file at their start. A first
    // byte of 23 picks entry 3, as there are ten names.
    folder.Write(Files[data[0] % std::size(Files)], Engine::ByteView(data + 1, size - 1));

    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    Engine::SetLogSink([](Engine::LogLevel, std::string_view) {});
    Engine::Settings(folder).Get("LanguageIndex", 0);
    // The first byte serves twice: 131 picks entry 1 above and passes true here.
    const Repositories stores = Persistence::OpenRepositories(folder, data[0] >= 128);
    stores.BrushingSessions->GetAll();
    stores.Firmware->GetAll();
    stores.SeenDevices->GetAll();
    stores.Logs->GetAll();
    return 0;
}
