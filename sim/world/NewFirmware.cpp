/*
 * Writes two firmware images into the world's backend folder: one mounted as if it had come with
 * the app, and a higher version beside it for the backend to offer.
 */
#include "sim/world/NewFirmware.h"

#include <string>

#include "engine/core/Version.h"
#include "sim/brush/Firmware.h"
#include "sim/world/World.h"

namespace Sim {

namespace {

std::string NameOf(const Engine::Version& version) {
    return "firmware/MolarixElectric~1.0.0~" + version.ToString();
}

Engine::Bytes ImageOf(const Engine::Version& version) {
    return FirmwareImage{.Model = Model::Kestrel, .Version = version, .Blocks = 200}.GetFile();
}

}  // namespace

void OfferNewFirmware(World& world) {
    // The SDK asks for newer ones than those that came with the app.
    const Engine::Version shipped{1, 0, 0};
    const Engine::Version offered{9, 0, 0};
    const std::string name = NameOf(shipped);
    // The text names the image without its folder, so everything up to the slash is cut off.
    world.BackendData.Write("shipped/firmware.txt", name.substr(name.find('/') + 1));
    world.BackendData.Write("shipped/" + name + ".bin", ImageOf(shipped));
    world.Runtime.Resources.Mount(world.BackendData.PathOf("shipped"));
    // Lies outside the shipped folder, so the mount above doesn't bring it into the app's
    // resources.
    world.BackendData.Write(NameOf(offered), ImageOf(offered));
}

}  // namespace Sim
