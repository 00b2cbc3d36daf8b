/*
 * Loads the manifest of the text pack, downloads its groups one after another, installs them and
 * hands the new tables to Localization. When a step before that fails, the task ends without an
 * error for its caller and the texts in use stay.
 */
#include "app/shell/LocalisationDownloader.h"

#include <string>

#include "app/shell/AppStartHook.h"
#include "app/shell/Localization.h"
#include "app/shell/Services.h"
#include "engine/content/ContentStore.h"
#include "engine/core/Log.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Resources.h"

namespace App {

namespace {

// The manifest is taken by value, so it lives in the coroutine while group refers into it across
// each wait. The store is only referred to and must outlive the task.
Task<bool> DownloadAll(ContentStore& store, ContentBundleGroupManifest manifest) {
    try {
        for (const ContentGroup& group : manifest.group_assets) {
            if (!co_await store.Download(manifest.group_name, group)) co_return false;
        }
        // Awaited inside the try, so that a FileError from installing also becomes false.
        co_return co_await store.Install(manifest);
    } catch (const FileError& error) {
        Log(LogLevel::Warning, error.what());
        co_return false;
    }
}

}  // namespace

Task<> DownloadTranslationFiles() {
    const std::string pack = "Localisation";
    const AppStartHook& app = AppStartHook::Current();
    if (app.GetCurrentApp() != AppType::MOLARIXAPP || !app.HasInternetConnection()) co_return;

    const Services& services = Services::Current();
    ContentStore store(services.Data, Resources::Current(), services.Network, services.BackendUrl + "/content");
    const auto manifest = co_await store.LoadManifest(pack);
    if (!manifest || !co_await DownloadAll(store, *manifest)) co_return;
    Localization::Instance()->UseTables(Resources(store.PathOf(pack)));
}

}  // namespace App
