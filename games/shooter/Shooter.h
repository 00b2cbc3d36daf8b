#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/session/ScoreFormula.h"
#include "app/shell/AppScenes.h"
#include "engine/core/Random.h"
#include "engine/scene/SingleInstance.h"
#include "games/frame/BrushingRound.h"
#include "games/frame/LevelRules.h"
#include "games/shooter/Attack.h"
#include "games/shooter/ShooterChild.h"

namespace App {

// What makes one of the two shooting games. All that they do differently stands here or in their
// attack; the rest of the game doesn't know which one it is.
struct Shooter {
    std::string_view Name;    // of its pictures: "magic"
    std::string_view Prefix;  // of its texts and settings: "Magic_"
    std::string_view Music;
    std::string_view Opening = {};  // a sound with which a level begins
    Color MenuShade;                // over the picture behind the menu
    std::string_view TipsKey;       // of the setting for tips, after the child's name
    int TipsOff = 0;                // its value without them
    char AdvertCode = 'G';          // among the sister games
    std::string_view AdvertPrefix;
    std::string_view EmailPrefix;
    std::function<std::unique_ptr<Attack>(Random& random, int level, float stretch)> MakeAttack;

    // Pictures of the places, page by page, and that of the season, which comes last.
    std::vector<std::string_view> Places;
    std::string_view SeasonPlace;
    int BrightPlace = -1;                   // on which what is white has to be dark
    int SecondEnemiesFrom = 1000;           // the page from which others come
    std::vector<std::string_view> Enemies;  // their pictures

    BrushingRound::Rules Rules;
    LevelRules::Setting Levels;
    ScoreFormula Formula;

    Color LateLight;                   // of the place at a round's end
    float HeroPictures = 21;           // a second
    bool DoesHasteStun = false;        // the hero, while the child brushes too fast
    bool NeedsGoodBeam = false;        // else it is only dim at another speed
    std::vector<Color> BeamColors;     // by level, again and again
    std::optional<Color> ChargedBeam;  // after some seconds of good brushing
    Color WoundedEnemy;                // what they turn to as their life goes
    bool HasArrows = false;            // that tell how much is left on each side
    bool HelpsWithSides = false;       // says which side is done, and when to change
    bool AnnouncesRewards = false;     // aloud
    bool CheersForEntries = false;     // says so when the last of a group is beaten
    int TokenKill = 0;                 // the first of five that brings a token: 1, or 0 for the fifth
    bool DoesTokenFly = false;         // from where the enemy fell, else from the hero
    bool FadesScenes = false;
    bool OffersLanguages = false;     // in the menu's settings
    bool AreSidesCapped = false;      // the goals count no side for more than its share
    bool IsScoreByNewLevel = false;   // the highest score there is, else by the level before
    bool IsLevelUpComplete = false;   // on the page with the result: all nine are achieved then
    bool IsBestByRound = false;       // else the enemies of all rounds count
    bool DoShortRoundsCount = false;  // for enemies and rules, not as a round
    bool DashboardTakesAllBrushes = true;

    // How many places there are now: one more in the season.
    int GetPlaceCount() const;
    bool IsSeasonPlace(int place) const;
    std::string GetPlace(int place) const;  // its picture, in a folder of its own
    std::string GetHero(int image) const;   // the folder of its pictures
    LevelRules GetRules() const;
    std::string GetPath(std::string_view name) const { return std::string(Name) + "/" + std::string(name); }
    Wording Say(std::string_view key) const { return Key("_" + std::string(Prefix) + std::string(key)); }
};

// What lasts for the visit to a shooting game: where the child plays, and what the last round has
// brought that the menu still has to show.
class ShooterVisit final : public SingleInstance<ShooterVisit> {
public:
    explicit ShooterVisit(const Shooter& game) : Game(game) {}

    static const Shooter& Current() { return Instance()->Game; }
    static ShooterChild& Child() { return *static_cast<ShooterChild*>(ChildStore::Instance()->GetActiveProfile()); }

    const Shooter& Game;

    int CurrentSelectedLevel = 0;  // the place
    bool NewLevelUnlocked = false;
    bool NewHighScore = false;
    std::vector<int> NewRewards;  // numbers of those that came with the last round
};

// How long the hero cheers before the result.
inline constexpr float ShooterFinale = 2.4f;
// The finale belongs to the round.
inline constexpr float ShooterCountsFrom = BrushingRound::Rules().CountsFrom - ShooterFinale;
// Thresholds by level; brushed days count for so many days.
LevelRules::Setting ShooterLevels(int days, bool countsTwiceDays);

// The registration of either game, but for what is its own.
void AddShooter(AppScenes& app, const Shooter& shooter, Game game, std::string pack,
                std::function<void(GameObject& kept)> addChildren);

}  // namespace App
