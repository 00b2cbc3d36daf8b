/*
 * A complete small game: a child with its fields, the store that keeps and syncs it, a menu, a
 * level and their registration. AddStarGame hands the scenes and the store to the frame. The menu
 * reads the active child and opens the level; the level counts taps by itself and books them on
 * the child only in Finish, which saves, sends the score and goes back to the menu. StarStore
 * turns a child into the server's record and back, and says how records from several places are
 * joined.
 */
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <vector>

#include "app/shell/AppCanvas.h"
#include "app/shell/Game.h"
#include "app/shell/WallClock.h"
#include "engine/ui/Look.h"
#include "games/frame/ChildSync.h"
#include "games/frame/GameChildren.h"
#include "games/frame/GameParents.h"
#include "games/frame/WorldGame.h"

// The smallest game that stands on this room: an example for the others, and what the tests play.
// A child collects stars; ten of them bring it to the next level, which gives a medal.
namespace App {

// Stars is the total over all rounds and isn't spent on levels. Level counts from 1, and the medal
// for leaving a level lies at Level - 1.
struct StarChild final : GameChild {
    int Stars = 0;
    int Level = 1;
    int Helmet = 0;
    std::vector<int> Medals = std::vector<int>(9);
    WallTime LastDay = Never;

    // In the order in which they are stored.
    static void ForEachField(auto& child, const auto& visit) {
        visit(Capitals(child.Alive));
        visit(child.DeviceIDs);
        visit(child.Name);
        visit(child.Games);
        visit(child.Stars);
        visit(child.Level);
        visit(child.Medals);
        visit(child.LastDay);
        visit(child.parseID);
        visit(child.Age);
        visit(child.Helmet);
    }

    // One round can pass several levels. With 9 stars at level 1, 12 more make 21: that passes 10
    // and 20, sets Medals[0] and Medals[1] and ends at level 3, which asks for 30. At level 9 the
    // loop stops, so the last medal isn't given here.
    void RegisterGame(int stars) {
        ++Games;
        Stars += stars;
        LastDay = Today();
        while (Level < 9 && Stars >= 10 * Level) Medals[static_cast<std::size_t>(Level++ - 1)] = 1;
    }
};

class StarStore final : public GameChildren<StarChild, MXAPI_GameDataModel::GlimmoraSky> {
public:
    // AddStarGame gives the same key as SaveKey, so the two have to change together.
    StarStore() : GameChildren({.Key = "Star_GameData", .ListName = "StarGame"}) {}

private:
    int GetScore(const StarChild& child) const override { return child.Stars; }
    // One list of pairs for both directions: ToRecord fills the record from the child, FromRecord
    // the child from the record. A field added here goes both ways, and auto& lets either side be
    // const.
    static void ForEachPair(auto& child, auto& record, const auto& copy) {
        copy(child.Stars, record.Star);
        copy(child.Level, record.CharacterNum);
        copy(child.Helmet, record.HelmetNum);
        copy(child.Medals, record.reward);
        copy.Day(child.LastDay, record.lastBrushDay);
    }
    void buildGameData(const StarChild& child, Record& record) const override {
        ForEachPair(child, record, ToRecord());
        // These two are only written. ConvertOnlineData doesn't read them back, as the child has
        // no fields of its own for them.
        record.brushArray = {1};
        record.firstBrushToday = ToServerDate(child.LastDay);
    }
    void ConvertOnlineData(const Record& record, StarChild& child) const override {
        ForEachPair(child, record, FromRecord());
    }
    // Each field is joined in the way that suits it. Stars is a running total, so changes are
    // added; the helmet is a choice. The brushed days go together with the last day, and the
    // rewards with the level, since one means little without the other.
    void Merge(const ChangesSince<Record>& changes) const override {
        changes.Add(&Record::Star);
        changes.Raise(&Record::firstBrushToday);
        changes.Choose(&Record::HelmetNum);
        MergeDays(changes, &Record::brushArray, &Record::lastBrushDay);
        MergeLevel(changes, &Record::CharacterNum, &Record::reward);
    }
    void CountReached(const Record& record, Milestones& reached) const override {
        reached.Totals = {static_cast<double>(record.Star)};
    }
    // Keeps what RegisterGame relies on: nine medals and a level from 1 to 9. A level of 0 would
    // make it write before the start of Medals.
    void Limit(StarChild& child) const override {
        child.Medals.resize(9);
        child.Level = std::clamp(child.Level, 1, 9);
        child.Stars = std::max(child.Stars, 0);
    }
};

// The menu says what the child has reached; a tap begins a round.
class StarMenu final : public Component {
    void OnStart() override {
        const Canvas& canvas = AddCanvas(Object().AddChild());
        // The active child is used unchecked, so one must have been chosen before the menu opens.
        const StarChild& child = *StarStore::GetActiveProfile();
        canvas.Put<Label>(At(Anchor::Center, {0, 300}, {900, 200}),
                          fmt::format("{}: {} stars, level {}", child.GetDisplayName(), child.Stars, child.Level));
        PutButton(canvas, At(Anchor::Center, {}, {500, 140}), "Begin").Clicked.Add(this, [] {
            WorldGame::Open(WorldScene::Level);
        });
        PutButton(canvas, At(Anchor::Center, {0, -200}, {500, 140}), "Children").Clicked.Add(this, [] {
            WorldGame::Open(WorldScene::Login);
        });
        PutButton(canvas, At(Anchor::Center, {0, -400}, {500, 140}), "Leave").Clicked.Add(this, &WorldGame::Leave);
        GameParents::PutEntry(canvas);
    }
};

// Each tap is a star.
class StarLevel final : public Component {
    void OnStart() override {
        const Canvas& canvas = AddCanvas(Object().AddChild());
        PutButton(canvas, At(Anchor::Center, {}, {500, 140}), "Star").Clicked.Add(this, [this] { ++stars; });
        PutButton(canvas, At(Anchor::Center, {0, -200}, {500, 140}), "Done").Clicked.Add(this, &StarLevel::Finish);
    }
    void Finish() {
        // The stars are booked before the save and the sending, so that both have them, and the
        // menu opens last, as it reads the child only once, in OnStart.
        StarStore::GetActiveProfile()->RegisterGame(stars);
        hold.reset();
        ChildStore::Instance()->SAVE();
        ChildSync::Instance()->SendScore();
        WorldGame::Open(WorldScene::Menu);
    }

    // Taken when the level is made and let go in Finish, after the booking and before SAVE. If the
    // level goes away without Finish, the hold ends with it and the stars are not booked.
    std::optional<ChildStore::Hold> hold{std::in_place};
    int stars = 0;
};

// Takes the level from outside, so that another one can be played with the same menu and store. In
// the DANCE app the game lies in landscape and is for two; otherwise it stands as a SKY game.
// Score casts to StarChild, which holds because the store registered here keeps no other kind.
inline void AddStarGame(AppScenes& app, AppScene level) {
    const bool liesDown = AppStartHook::Current().GetCurrentApp() == AppType::DANCE;
    AddWorldGame(
        app,
        {.State = liesDown ? AppState::Dance : AppState::Sky,
         .Name = "_BundlePage_SKY_AppTitle",
         .Picture = "sky",
         .ScreenName = "STARS",
         .Edition = liesDown ? AppType::DANCE : AppType::SKY,
         .IsLandscape = liesDown,
         .SaveKey = "Star_GameData"},
        {.Menu = {.Build = [](GameObject& root) { root.Add<StarMenu>(); }},
         .Level = std::move(level),
         .Look = {.Score =
                      [](const GameChild& child) { return std::to_string(static_cast<const StarChild&>(child).Stars); },
                  .IsForTwo = liesDown},
         .Store = [](GameObject& kept) { kept.Add<StarStore>(); },
         .DashboardTakesAllBrushes = false});
}
inline void AddStarGame(AppScenes& app) {
    AddStarGame(app, {.Build = [](GameObject& root) { root.Add<StarLevel>(); }});
}

}  // namespace App
