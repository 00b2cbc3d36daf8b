/*
 * Names the services and characteristics by which both the simulated devices and their
 * counterparts address each other, as lower-case text. Being inline, each string is one object
 * shared by all files that include it.
 */
#pragma once

#include <string>

// Where a brush's services and characteristics are found.

namespace Sim::Uuid {

// The standard ones differ only in the first group: 180a, 2a24 and so on are short numbers put
// into the Bluetooth base UUID.
inline const std::string InformationService = "0000180a-0000-1000-8000-00805f9b34fb";
inline const std::string ModelNumber = "00002a24-0000-1000-8000-00805f9b34fb";
inline const std::string SerialNumber = "00002a25-0000-1000-8000-00805f9b34fb";
inline const std::string FirmwareRevision = "00002a26-0000-1000-8000-00805f9b34fb";
inline const std::string SoftwareRevision = "00002a28-0000-1000-8000-00805f9b34fb";  // of the bootloader

inline const std::string StatusService = "54022202-0200-afb1-e511-542660cd3e69";
inline const std::string Status = "5402e628-0200-afb1-e511-542660cd3e69";

// Commands: of the first two generations, and of the later ones.
inline const std::string EarlyCommandService = "00002806-0000-1000-8000-00805f9b34fb";
inline const std::string EarlyCommand = "00000000-0000-1000-8000-00805f9b34fb";
inline const std::string CommandService = "54022806-0200-afb1-e511-542660cd3e69";
inline const std::string Command = "5402e629-0200-afb1-e511-542660cd3e69";

inline const std::string BootloaderService = "54022407-0200-afb1-e511-542660cd3e69";
// Shares no ending with BootloaderService, yet Stranger offers it under that service.
inline const std::string EarlyBootloader = "00060001-f8ce-11e4-abf4-0002a5d5c51b";
inline const std::string Bootloader = "54020001-0200-afb1-e511-542660cd3e69";

}  // namespace Sim::Uuid
