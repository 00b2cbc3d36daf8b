#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Task.h"

namespace App {

// Brings the newest texts, while the splash shows: they can change without a new version of the
// app. Offline, or when the download fails or stalls, the app speaks with the texts it came with.
Task<> DownloadTranslationFiles();

}  // namespace App
