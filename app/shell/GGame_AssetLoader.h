#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "app/shell/AppState.h"
#include "app/shell/GenericPopupController.h"
#include "engine/content/ContentStore.h"
#include "engine/core/Event.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// Brings games onto this phone that are not part of the installed app, one at a time.
//
// The first launch of a game downloads it and stays where it is; the next one starts it. What was
// lost, damaged or renewed since then is fetched again.
class GGame_AssetLoader final : public SingleInstance<GGame_AssetLoader> {
public:
    GGame_AssetLoader();

    // Whether the game has a pack that is not part of this edition.
    static bool IsDownloadable(AppState game);
    // Whether the game can start now. When it can't, people have been told why.
    Task<bool> Prepare(AppState game);
    bool IsAtWork() const { return atWork.has_value(); }
    // In bytes; nothing when it cannot be found out.
    Task<std::optional<std::uint64_t>> GetDownloadSize(AppState game);
    // Whether something of it can be deleted.
    bool HasFiles(AppState game) const;

    // For the game's tile: from 0 to 1, and "75% / 12.50MB". A download that has failed ends with 0
    // and no text.
    struct Progress {
        AppState Game;
        float Completion = 0;
        std::string Text = {};
    };
    Event<Progress> ProgressChanged;

    // Asks first. What is being fetched, started or played stays.
    void DeleteGameAssets(AppState game);

private:
    void OnFirstCreated() override;

    void MountDownloaded();
    Task<bool> PrepareNow(AppState game);
    enum class Outcome { Complete, Failed, PhoneIsFull };
    Task<Outcome> Fetch(AppState game, ContentBundleGroupManifest manifest, std::uint64_t size);
    Task<bool> Download(AppState game, ContentBundleGroupManifest manifest, std::uint64_t size);
    void ContinueAssetDelete(PopupAnswer answer);

    ContentStore store;
    std::optional<AppState> atWork;
    std::optional<AppState> deleteTarget;
};

}  // namespace App
