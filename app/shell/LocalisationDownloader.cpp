#include "app/shell/LocalisationDownloader.h"

#include <string>

#include "app/shell/AppStartHook.h"
#include "app/shell/Localization.h"
#include "app/shell/Services.h"
#include "engine/content/ContentStore.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Resources.h"

namespace App {

Task<> DownloadTranslationFiles() {
    const std::string pack = "Localisation";
    const AppStartHook& app = AppStartHook::Current();
    if (app.GetCurrentApp() != AppType::MOLARIXAPP || !app.HasInternetConnection()) co_return;

    const Services& services = Services::Current();
    ContentStore store(services.Data, Resources::Current(), services.Network, services.BackendUrl + "/content");
    const auto manifest = co_await store.LoadManifest(pack);
    if (!manifest) co_return;
    for (const ContentGroup& group : manifest->group_assets) {
        if (!co_await store.Download(pack, group)) co_return;
    }
    if (!co_await store.Install(*manifest)) co_return;
    Localization::Instance()->UseTables(Resources(store.PathOf(pack)));
}

}  // namespace App
