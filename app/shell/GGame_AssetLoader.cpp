/*
 * Downloads, installs, mounts and deletes the packs of games that this edition does not bring
 * along. Prepare lets one game through at a time and leads through PrepareNow to Fetch and
 * Download, which report to the tiles through ProgressChanged. The store compares a manifest with
 * the files at hand, and a size of 0 stands for a pack with nothing left to fetch. AppSystem
 * records which games are downloaded, and its event leads to their packs being mounted. Deleting
 * waits for an answer and respects the game that Prepare is working on.
 */
#include "app/shell/GGame_AssetLoader.h"

#include <fmt/format.h>

#include <utility>

#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Game.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/KeepAwake.h"
#include "app/shell/MXDebug.h"
#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "engine/content/PackMaker.h"
#include "engine/storage/FileError.h"
#include "engine/storage/Resources.h"

namespace App {

namespace {

std::string ProgressText(float completion, std::uint64_t size) {
    // A completion of 0.75 with 13107200 bytes gives "75% / 12.50MB". The percentage is cut, not
    // rounded, and the size is that of the whole download.
    return fmt::format("{}% / {:.2f}MB", static_cast<int>(completion * 100), static_cast<double>(size) / (1 << 20));
}

}  // namespace

GGame_AssetLoader::GGame_AssetLoader()
    : store(Services::Current().Data, Resources::Current(), Services::Current().Network,
            Services::Current().BackendUrl + "/content") {}

bool GGame_AssetLoader::IsDownloadable(AppState game) {
    const AppScenes& app = AppScenes::Current();
    // Has is asked before Get, and the game that this edition is made for never counts as
    // downloadable.
    return app.Has(game) && !app.Get(game).Pack.empty() && game != app.GetGameOf(AppStartHook::GetEdition());
}

// The files lie beside the others here, but count only once they have been downloaded.
void GGame_AssetLoader::OnFirstCreated() {
    Resources& resources = Resources::Current();
    const auto packs = ReadPackList(resources.ReadText("packs").value());
    for (int state = 0; state < static_cast<int>(AppState::Count); ++state) {
        const auto game = static_cast<AppState>(state);
        if (!IsDownloadable(game)) continue;
        const auto pack = packs.find(AppScenes::Current().Get(game).Pack);
        if (pack == packs.end()) continue;
        for (const std::string& folder : pack->second) resources.LeaveOut(folder);
    }
    AppSystem::Instance()->DownloadedGamesChanged.Add(this, &GGame_AssetLoader::MountDownloaded);
}

// The menu shows something of a game, too: the presents of the pet.
void GGame_AssetLoader::MountDownloaded() {
    for (const AppState game : AppSystem::GetDownloadedGames()) {
        if (IsDownloadable(game)) store.Mount(AppScenes::Current().Get(game).Pack);
    }
}

Task<bool> GGame_AssetLoader::Prepare(AppState game) {
    if (atWork) co_return false;
    // Stays set while PrepareNow is suspended, so that a second call returns false at once and
    // ContinueAssetDelete can spare this game.
    atWork = game;
    const bool canStart = co_await PrepareNow(game);
    atWork.reset();
    co_return canStart;
}

Task<std::optional<std::uint64_t>> GGame_AssetLoader::GetDownloadSize(AppState game) {
    const auto manifest = co_await store.LoadManifest(AppScenes::Current().Get(game).Pack);
    // Nothing means that the size is unknown, which differs from 0, where no download is needed.
    if (!manifest) co_return std::nullopt;
    co_return co_await store.GetDownloadSize(*manifest);
}

Task<bool> GGame_AssetLoader::PrepareNow(AppState game) {
    const bool isOnline = AppStartHook::Current().HasInternetConnection();
    const std::string pack = AppScenes::Current().Get(game).Pack;
    GlobalUIController::ShowLoadingLayer();
    // Offline, the manifest kept from before can still show whether the pack is complete.
    const auto manifest = co_await (isOnline ? store.LoadManifest(pack) : store.LoadKeptManifest(pack));
    // The size is also 0 without a manifest, so the checks below look at the manifest as well.
    const std::uint64_t size = manifest ? co_await store.GetDownloadSize(*manifest) : 0;
    GlobalUIController::HideLoadingLayer();

    // Offline, a game goes on only with a known manifest and no file missing.
    if (!isOnline && (!manifest || size > 0)) {
        GlobalUIController::ShowTextAlert(Key("_MainMenu_GameDownload_NoInternet"));
        co_return false;
    }
    const Outcome outcome = manifest ? co_await Fetch(game, *manifest, size) : Outcome::Failed;
    const bool isComplete = outcome == Outcome::Complete;
    // When a renewal fails, the pack from before may still be whole: its kept manifest then has
    // nothing left to fetch, and the game can start with it.
    const auto kept = isComplete ? std::nullopt : co_await store.LoadKeptManifest(pack);
    const bool hasOlderPack = kept && co_await store.GetDownloadSize(*kept) == 0;
    // Sends 0 and no text, which clears the progress on the tile.
    if (!isComplete) ProgressChanged.Raise({game});
    if (!isComplete && !hasOlderPack) {
        GlobalUIController::ShowTextAlert(Key(outcome == Outcome::PhoneIsFull ? "_MainMenu_GameDownload_NoSpace"
                                                                              : "_MainMenu_GameDownload_DownloadFail"));
        co_return false;
    }
    AppSystem::SetGameDownloadState(game, true);
    store.Mount(pack);
    // A fresh download has a size above 0 and no older pack to fall back on, so it yields false;
    // the next call finds a size of 0 and yields true.
    co_return size == 0 || hasOlderPack;
}

// The manifest is taken by value, so the coroutine holds its own copy while it is suspended.
Task<GGame_AssetLoader::Outcome> GGame_AssetLoader::Fetch(AppState game, ContentBundleGroupManifest manifest,
                                                          std::uint64_t size) {
    try {
        // With nothing to fetch it goes straight on to Install, which runs for a complete pack
        // too.
        if (size > 0 && !co_await Download(game, manifest, size)) co_return Outcome::Failed;
        co_return co_await store.Install(manifest) ? Outcome::Complete : Outcome::Failed;
    } catch (const FileError& error) {
        MXDebug::LogWarning(error.what());
        // Covers downloading and installing alike; a full disk is kept apart because it has an
        // alert of its own.
        co_return error.GetReason() == FileError::Reason::DiskFull ? Outcome::PhoneIsFull : Outcome::Failed;
    }
}

Task<bool> GGame_AssetLoader::Download(AppState game, ContentBundleGroupManifest manifest, std::uint64_t size) {
    // Lives until the coroutine ends, whether the download succeeds or not.
    const KeepAwake screen;
    const auto count = static_cast<float>(manifest.group_assets.size());
    float done = 0;
    for (const ContentGroup& group : manifest.group_assets) {
        if (!co_await store.Download(manifest.group_name, group)) break;
        // Counts groups, not bytes: the third of four gives 0.75, however large each one is.
        const float completion = ++done / count;
        ProgressChanged.Raise({game, completion, ProgressText(completion, size)});
    }
    // A break leaves done below count. A manifest without groups skips the loop and counts as
    // done, with no division by zero.
    co_return done == count;
}

bool GGame_AssetLoader::HasFiles(AppState game) const {
    return store.HasFiles(AppScenes::Current().Get(game).Pack);
}

void GGame_AssetLoader::DeleteGameAssets(AppState game) {
    // Kept here because the popup's answer does not say which game it is about.
    deleteTarget = game;
    const Wording name = Key(std::string(AppScenes::Current().GetGame(game).Name));
    GlobalUIController::AskToDelete(Wording("<b>%1</b>\n\n%2")
                                        .With("%1", Key("_GameMenu_DeleteGameAlert_Header").With("%#GAMENAME#%", name))
                                        .With("%2", Key("_GameMenu_DeleteGameAlert_Text")),
                                    Receiver(this, &GGame_AssetLoader::ContinueAssetDelete));
}

void GGame_AssetLoader::ContinueAssetDelete(PopupAnswer answer) {
    // Takes the target and clears it whatever the answer is, so a later answer can't delete the
    // same game again.
    const std::optional<AppState> game = std::exchange(deleteTarget, {});
    if (answer != PopupAnswer::Confirm || !game) return;
    // Checked after the answer, since a game may have been started or fetched while the popup was
    // open.
    if (game == atWork || game == AppSystem::GetCurrentState()) {
        return GlobalUIController::ShowTextAlert(Key("_GameMenu_DeleteGameAlert_InUse"));
    }
    // The game stays marked as downloaded if the store could not delete it; the tiles are told in
    // both cases.
    if (store.Delete(AppScenes::Current().Get(*game).Pack)) AppSystem::SetGameDownloadState(*game, false);
    ProgressChanged.Raise({*game});
}

}  // namespace App
