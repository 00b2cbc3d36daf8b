/*
 * Describes the dance game to the app in one call of AddWorldGame: its names, pictures and scenes,
 * and the functions through which the common frame asks for a face, a score, a song or the choices
 * of a child. Those functions get a GameChild and turn it into the game's own profile with Own.
 * The song is chosen from the profiles in Dance_GameData, which the Store function adds.
 */
#include "games/dance/Dance.h"

#include <algorithm>
#include <string>

#include "app/shell/Services.h"
#include "app/shell/WallClock.h"
#include "engine/storage/Setting.h"
#include "games/dance/Dance_BackGroundManager.h"
#include "games/dance/Dance_Curtain.h"
#include "games/dance/Dance_EditMenu.h"
#include "games/dance/Dance_FaceCam.h"
#include "games/dance/Dance_GameData.h"
#include "games/dance/Dance_GameSessionManager.h"
#include "games/dance/Dance_MainMenuUI.h"
#include "games/dance/Dance_MolarixOfferManager.h"
#include "games/dance/Dance_RaffleComp.h"
#include "games/dance/Dance_ToolTips.h"
#include "games/frame/SiblingAdvert.h"
#include "games/frame/WorldGame.h"

namespace App {

namespace {

constexpr int FrameRate = 30;

// The cast is not checked at run time, so the child must really be a Dance_BrusherProfile.
Dance_BrusherProfile& Own(GameChild& child) {
    return static_cast<Dance_BrusherProfile&>(child);
}
const Dance_BrusherProfile& Own(const GameChild& child) {
    return static_cast<const Dance_BrusherProfile&>(child);
}

std::string ScoreText(const GameChild& child) {
    // Worked out for the present moment, so a text kept from earlier can be out of date.
    return std::to_string(Own(child).GetWeeklyScore(Now()));
}

// Of the highest stage that one of the children has chosen.
std::string FavouriteSong() {
    // With stages 2, 7 and 4 chosen, the song of stage 7 is played; without children it is that of
    // stage 0. The store must exist by now, as its instance is used without a check.
    const Dance_GameData& store = *Dance_GameData::Instance();
    int stage = 0;
    for (int slot = 0; slot < store.Count(); ++slot) stage = std::max(stage, store.Get(slot).backGroundIndex);
    return Dance_BackGroundManager::GetSong(stage);
}

void PutChoices(Ground box, GameChild& child, std::function<void()> changed) {
    Dance_EditMenu& menu = box.Put<Dance_EditMenu>(Fill(), Own(child), true);
    menu.Changed.Add(&menu, std::move(changed));
}

// The kids' app has the other games itself.
std::vector<ParentsPage> ForParents() {
    std::vector<ParentsPage> pages{
        {"brushing-mode", "_MolarixOffer1", [](Ground page) { page.Put<Dance_MolarixOfferManager>(Fill()); }}};
    // Asked while the game is being added, since AddDance hands over the finished list and not
    // this function. AppStartHook must therefore exist before AddDance is called.
    if (AppStartHook::Current().IsMXKidsApp()) return pages;
    pages.push_back({"other-apps", "_SettingsPage_Main_ButtonLabel_OtherApps", [](Ground page) {
                         page.Put<Image>(Fill(), Palette::Sky);
                         SiblingAdvert::Put(page, 'D', "Dance_");
                     }});
    return pages;
}

// Photos are no settings: they would outlive the family's account on this phone.
class PhotoWatch final : public SingleInstance<PhotoWatch> {
    void OnFirstCreated() override {
        // The list of photos to keep is empty, so none is spared at a logout.
        AppStartHook::Current().LoggingOut.Add(this, [] { Dance_Photos::KeepOnly({}); });
    }
};

}  // namespace

void AddDance(AppScenes& app) {
    app.AddLasting<PhotoWatch>();
    // Designated initialisers must stand in the order in which the fields are declared, and a
    // field left out keeps its default. The three scenes share one frame rate, and the Build
    // functions add a single component each, which sets up the rest of its scene.
    AddWorldGame(app,
                 {.State = AppState::Dance,
                  .Name = "_BundlePage_DANCE_AppTitle",
                  .Picture = "dance",
                  .ScreenName = "GLIMMORA DANCE",
                  .Difficulty = DifficultyLevel::HARD,
                  .Age = 6,
                  .Edition = AppType::DANCE,
                  .IsLandscape = true,
                  .SaveKey = "Dance_GameData"},
                 {.Login = {.Pictures = {"figure", "dance", "players"}, .FrameRate = FrameRate},
                  .Menu = {.Build = [](GameObject& root) { root.Add<Dance_MainMenuUI>(); },
                           .Pictures = {"figure", "dance"},
                           .FrameRate = FrameRate},
                  .Level = {.Build = [](GameObject& root) { root.Add<Dance_GameSessionManager>(); },
                            .Pictures = {"figure", "dance"},
                            .FrameRate = FrameRate},
                  .ChooseMusic = FavouriteSong,
                  .RestartsMusic = true,
                  .Pack = "Dance_AssetPack",
                  .Look = {.Ground = "dance/welcome",
                           .PutFace = [](Ground box, const GameChild& child) { PutHead(box, Own(child).GetLook()); },
                           .Score = ScoreText,
                           .PutChoices = PutChoices,
                           .ShowNewChild = Dance_ToolTips::ShowNewChild,
                           .IsForTwo = true,
                           .IgnoresCase = true},
                  .Store = [](GameObject& kept) { kept.Add<Dance_GameData>(); },
                  .Keep =
                      [](GameObject& kept) {
                          kept.Add<Dance_RaffleComp>();
                          kept.Add<Dance_Curtain>();
                          // The Setting is a local handle to a number stored under this key. It is
                          // read and written back one higher each time Keep is called, so Services
                          // must be there by then.
                          Setting<int> openings(Services::Current().Settings, "Dance_AppOpenTimes");
                          openings = openings + 1;
                      },
                  .ForParents = ForParents()});
}

}  // namespace App
