/*
 * Registers the shared parts of the app with AppScenes in one fixed sequence. Localization comes
 * first, followed by DownloadTranslationFiles, which is a function added as a preparation and not
 * a lasting type like the rest. Everything goes through the AppScenes passed in; this function
 * keeps no state of its own.
 */
#include "app/shell/Shell.h"

#include "app/shell/AppScenes.h"
#include "app/shell/AppSystem.h"
#include "app/shell/CountryList.h"
#include "app/shell/GGame_AssetLoader.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/LocalisationDownloader.h"
#include "app/shell/Localization.h"
#include "app/shell/SoundManager.h"
#include "app/shell/SplashScreen.h"
#include "app/shell/ToolTipSystem.h"

namespace App {

void AddShell(AppScenes& app) {
    app.AddLasting<Localization>();
    app.AddPreparation(DownloadTranslationFiles);
    app.AddLasting<SplashScreen>();
    app.AddLasting<GlobalUIController>();
    app.AddLasting<CountryList>();
    app.AddLasting<GlobalSoundManager>();
    app.AddLasting<SoundManager>();
    app.AddLasting<ToolTipSystem>();
    app.AddLasting<GameLoaderSplash>();
    app.AddLasting<LoadingOverlay>();
    app.AddLasting<AppSystem>();
    app.AddLasting<GGame_AssetLoader>();
}

}  // namespace App
