/*
 * Registers the paint game with the app: AddPaint ties log-out to the deletion of the save file
 * and then hands AddWorldGame one description with the menu, level, store and parents' pages. The
 * store named there is what PutOtherGame later takes from ChildStore::Instance() and casts to
 * Paint_SaveDataManager, so the two have to stay the same type. ForParents is asked once, while
 * the description is put together, so its answer stays fixed from then on.
 */
#include "games/paint/Paint.h"

#include "app/shell/AppStartHook.h"
#include "app/shell/Texts.h"
#include "games/frame/SiblingAdvert.h"
#include "games/frame/WorldGame.h"
#include "games/paint/Paint_GameColor.h"
#include "games/paint/Paint_LevelSceneManager.h"
#include "games/paint/Paint_SaveDataManager.h"
#include "games/paint/Paint_UIManager.h"

namespace App {

namespace {

void PutOtherGame(Ground page) {
    SiblingAdvert& advert = SiblingAdvert::Put(page, 'P', "Paint_");
    // The letter is stored as its place in the list: G is 0, S is 1, M is 2. Another order would
    // change what numbers saved earlier mean.
    advert.Accepted.Add(&advert, [](char game) {
        auto& children = *static_cast<Paint_SaveDataManager*>(ChildStore::Instance());
        children.SetAdShowed(std::string_view("GSM").find(game));
        children.SAVE();
    });
}

// The kids' app has the other games itself.
std::vector<ParentsPage> ForParents() {
    if (AppStartHook::Current().IsMXKidsApp()) return {};
    return {{"other-apps", "_SettingsPage_Main_ButtonLabel_OtherApps", PutOtherGame}};
}

}  // namespace

void AddPaint(AppScenes& app) {
    // The file lies outside of the settings, which a log-out clears.
    AppStartHook::Current().LoggingOut.Add(&app, &Paint_SaveDataManager::DeleteData);
    AddWorldGame(app,
                 {.State = AppState::Paint,
                  .Name = "_BundlePage_PAINT_AppTitle",
                  .Picture = "paint",
                  .ScreenName = "GLIMMORA PAINT",
                  .Difficulty = DifficultyLevel::EASY,
                  .Edition = AppType::PAINT,
                  .SaveKey = Paint_SaveDataManager::ReadyKey},
                 {.Menu = {.Build = BuildPaintMenu},
                  .Level = {.Build = BuildPaintLevel, .Pictures = {"paint/tool"}},
                  .Music = "paint/Colours",
                  .Pack = "Paint_AssetPack",
                  .Look = {.Ground = "paint/grounds/1/ground",
                           .Score =
                               [](const GameChild& child) {
                                   // The cast is unchecked, so a child that comes here has to be a
                                   // Paint_PlayerInfo.
                                   const auto& painter = static_cast<const Paint_PlayerInfo&>(child);
                                   return Text("_CHAPTER") + " " + std::to_string(painter.Progress.level);
                               }},
                  .Store = [](GameObject& kept) { kept.Add<Paint_SaveDataManager>(); },
                  .Keep = [](GameObject& kept) { kept.Add<Paint_GameColor>(); },
                  .ForParents = ForParents(),
                  .DashboardNeedsGame = true});
}

}  // namespace App
