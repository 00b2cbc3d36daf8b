#pragma once

#include "engine/core/Task.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Resources.h"
#include "sdk/persistence/Repositories.h"

namespace Molarix::Mobile::SDK::Persistence {

// Opens the SDK's records below the data folder: as files, or in the object store, which first
// takes over the sessions and logs that are still files.
Repositories OpenRepositories(Engine::DataFolder& folder, bool useObjectStore);

// Stores the firmware images that come with the app, unless they are stored already. Begins with
// the next frame.
Engine::Task<> StoreInAppFirmware(Engine::Resources resources, IFirmwareRepository& repository);

}  // namespace Molarix::Mobile::SDK::Persistence
