#include "games/dance/Dance.h"

#include <fmt/format.h>

#include "games/dance/Dance_Curtain.h"
#include "games/dance/Dance_EditMenu.h"
#include "games/dance/Dance_GameData.h"
#include "games/dance/Dance_GameSessionManager.h"
#include "games/dance/Dance_MainMenuUI.h"
#include "games/dance/Dance_RaffleComp.h"
#include "games/frame/WorldGame.h"

namespace App {

namespace {

Dance_BrusherProfile& Own(GameChild& child) {
    return static_cast<Dance_BrusherProfile&>(child);
}
const Dance_BrusherProfile& Own(const GameChild& child) {
    return static_cast<const Dance_BrusherProfile&>(child);
}

// A new child begins with any looks, so that there is something to change.
void PutChoices(Ground box, GameChild& child, std::function<void()> changed) {
    Own(child).RandomiseAppearance(Loop::Current().GetRandom());
    Dance_EditMenu& menu = box.Put<Dance_EditMenu>(Fill(), Own(child), true);
    menu.Changed.Add(&menu, std::move(changed));
    menu.Changed.Raise();
}

}  // namespace

void AddDance(AppScenes& app) {
    AddWorldGame(
        app,
        {.State = AppState::Dance,
         .Name = "_BundlePage_DANCE_AppTitle",
         .Picture = "dance",
         .ScreenName = "GLIMMORA DANCE",
         .Edition = AppType::DANCE,
         .IsLandscape = true},
        {.Login = {.Pictures = {"figure"}},
         .Menu = {.Build = [](GameObject& root) { root.Add<Dance_MainMenuUI>(); }, .Pictures = {"figure", "dance"}},
         .Level = {.Build = [](GameObject& root) { root.Add<Dance_GameSessionManager>(); },
                   .Pictures = {"figure", "dance"}},
         .Music = "dance/pop",
         .Pack = "Dance_AssetPack",
         .Look = {.PutFace = [](Ground box, const GameChild& child) { PutHead(box, Own(child).GetLook()); },
                  .Score = [](const GameChild& child) { return fmt::format("{}", Own(child).WeeklyScore); },
                  .PutChoices = PutChoices,
                  .IsForTwo = true,
                  .IgnoresCase = true},
         .Keep = [](GameObject& kept) {
             kept.Add<Dance_GameData>();
             kept.Add<Dance_RaffleComp>();
             kept.Add<Dance_Curtain>();
         }});
}

}  // namespace App
