/*
 * Lays out the page of games, keeps its tiles informed about downloads, and leads into two extras:
 * a question about a missing birthday and a tutorial. The tiles of the main list and, while they
 * are open, those of the drawers by age share the list gameSelections, with the drawers' tiles at
 * its end. Events of the loader and the app system reach the tiles through that list.
 * CheckAppStatus starts a routine for each downloadable game, and ShowGamesPage is the entry for
 * whoever brings the page up.
 */
#include "app/menu/GameSelectionMenu.h"

#include <algorithm>
#include <map>
#include <tuple>
#include <utility>

#include "app/account/UserAccount.h"
#include "app/menu/GameSelectionButton.h"
#include "app/menu/GamesMenu.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/MenuTutorial.h"
#include "app/menu/PuzzleBonusController.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileAnswers.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Game.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Names.h"
#include "app/shell/Texts.h"
#include "engine/core/Waits.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"
#include "engine/ui/ScrollView.h"

namespace App {

namespace {

constexpr float Gap = 30;
constexpr float ButtonHeight = 120;

bool IsOnTop(const Game& game) {
    return game.IsFeatured && game.IsReady;
}

// Those for the youngest come first, and last what has no level or is still to come.
auto InOrder(const std::vector<Game>& games) {
    std::multimap<std::tuple<bool, bool, bool, DifficultyLevel>, Game> sorted;
    for (const Game& game : games) {
        const bool hasNoLevel = game.Difficulty == DifficultyLevel::NONE;
        // False sorts before true, so featured games lead, then come ready ones by level, ready
        // ones without a level, and those still to come. A multimap keeps games of equal rank, in
        // the order in which they were given.
        sorted.emplace(std::tuple(!IsOnTop(game), !game.IsReady, hasNoLevel, game.Difficulty), game);
    }
    return sorted;
}

}  // namespace

void GameSelectionMenu::OnCreated() {
    const float width = GetBox().GetSize().X;
    const int columns = width > 1300 ? 3 : 2;
    // There is a gap before, between and after the columns: a width of 1000 gives two columns of
    // 455, and 1400 gives three of about 427.
    const float side = (width - Gap * static_cast<float>(columns + 1)) / static_cast<float>(columns);
    mainScroller = &GetBox().Put<ScrollView>(Fill());
    const float banner = UserAccount::Instance()->IsReferralReady() ? 100 : 0;  // an offer for parents hangs there
    float top = Gap + banner;
    SameSize names;
    int index = 0;
    for (const auto& [rank, game] : InOrder(AppScenes::Current().GetGames())) {
        // The sorting puts these before all others, so the wide tiles are done before the grid
        // begins. They don't raise index, and each moves top down by 350.
        if (IsOnTop(game)) {
            constexpr float height = 320;
            Put(game.State,
                {.AnchorMin = Anchor::TopLeft,
                 .AnchorMax = Anchor::TopRight,
                 .Pivot = Anchor::Top,
                 .Position = {0, -top},
                 .Size = {-2 * Gap, height}},
                true);
            top += height + Gap;
            continue;
        }
        const float left = Gap + static_cast<float>(index % columns) * (side + Gap);
        Put(game.State, At(Anchor::TopLeft, {left, -top}, {side, side})).FitName(names);
        // Only a full row moves top down. With five tiles in two columns this happens twice, and
        // the check after the loop adds the third, unfinished row.
        if (++index % columns == 0) top += side + Gap;
    }
    if (index % columns != 0) top += side + Gap;
    PutButton(mainScroller->Content(), At(Anchor::Top, {0, -top}, {460, ButtonHeight}), Key("_GamesMenu_ByAge"),
              Palette::Plum)
        .Clicked.Add(this, &GameSelectionMenu::ShowDrawers);
    mainScroller->SetContentSize({0, top + ButtonHeight + Gap});

    GGame_AssetLoader::Instance()->ProgressChanged.Add(this, &GameSelectionMenu::ShowProgress);
    AppSystem::Instance()->DownloadedGamesChanged.Add(this, &GameSelectionMenu::CheckAppStatus);
    // This comes after all tiles are in the list, as it visits just those that are there.
    CheckAppStatus();
}

GameSelectionButton& GameSelectionMenu::Put(AppState game, const Place& at, bool isFeatured) {
    gameSelections.push_back(&mainScroller->Content().Put<GameSelectionButton>(at, game, isFeatured));
    return *gameSelections.back();
}

void GameSelectionMenu::ShowDrawers() {
    GlobalSoundManager::PlayButtonSound(true);
    mainScroller->Object().SetActive(false);
    drawers = &GetBox().Put<Box>(Fill());
    drawers->Object().Add<BackKey>().Pressed.Add(this, &GameSelectionMenu::CloseDrawers);
    drawers->Put<GamesMenu>(Fill({.Left = Gap, .Bottom = ButtonHeight + 2 * Gap, .Right = Gap}));
    const auto tiles = drawers->Object().GetBelow<GameSelectionButton>();
    // The drawers' tiles must go at the end, because CloseDrawers cuts off as many from there as
    // it finds in the drawers. They missed the first check, so another one follows.
    gameSelections.insert(gameSelections.end(), tiles.begin(), tiles.end());
    CheckAppStatus();
    PutButton(*drawers, At(Anchor::Bottom, {0, Gap}, {460, ButtonHeight}), Key("_GamesMenu_AllGames"), Palette::Plum)
        .Clicked.Add(this, &GameSelectionMenu::CloseDrawers);
}

void GameSelectionMenu::CloseDrawers() {
    if (drawers == nullptr) return;
    // The tiles are counted and dropped from the list while the drawers still exist. Destroying
    // them first would leave pointers to dead tiles, which the next progress event would follow.
    gameSelections.resize(gameSelections.size() - drawers->Object().GetBelow<GameSelectionButton>().size());
    std::exchange(drawers, nullptr)->Object().Destroy();
    mainScroller->Object().SetActive(true);
}

void GameSelectionMenu::CheckAppStatus() {
    for (GameSelectionButton* tile : gameSelections) {
        if (GGame_AssetLoader::IsDownloadable(tile->GetGame())) StartRoutine(CheckDownloadState(tile));
    }
}

// What an earlier account has downloaded is still there, and can be played and deleted.
Task<> GameSelectionMenu::CheckDownloadState(Ref<GameSelectionButton> tile) {
    // The game is noted before the wait, since closing the drawers may destroy the tile meanwhile.
    // The Ref shows that afterwards, and the download state is recorded even if the tile is gone.
    const AppState game = tile->GetGame();
    const auto size = co_await GGame_AssetLoader::Instance()->GetDownloadSize(game);
    if (size == 0) AppSystem::SetGameDownloadState(game, true);
    if (!tile) co_return;
    tile->AllowDelete(GGame_AssetLoader::Instance()->HasFiles(game));
    // A running download keeps its bar; setting the status would hide it.
    if (tile->IsProgressShown()) co_return;
    const bool isKnown = AppSystem::GetDownloadedGames().contains(game);
    // A size of 0 means that nothing is left to load. Without an answer, the list of downloaded
    // games decides. If 500 bytes are left for a known game, it isn't complete but known, and the
    // tile offers an update.
    const bool isComplete = size ? *size == 0 : isKnown;
    tile->SetDownloadStatus(isComplete, isKnown);
}

void GameSelectionMenu::ShowProgress(const GGame_AssetLoader::Progress& progress) {
    for (GameSelectionButton* tile : gameSelections) {
        // The search goes on after a match, because a game can have one tile in the main list and
        // another in the drawers.
        if (tile->GetGame() != progress.Game) continue;
        if (progress.Text.empty()) {
            // An empty text ends the progress. The bar has to be hidden before the routine starts,
            // or the routine would take the download for a running one and leave the tile as it
            // is.
            tile->SetDownloadStatus(false, false);
            StartRoutine(CheckDownloadState(tile));
        } else {
            tile->ShowDownloadProgress(progress.Completion, progress.Text);
        }
    }
}

void GameSelectionMenu::ShowGamesPage() {
    // Closing the drawers brings the main list back and leaves only its tiles to search, so the
    // tile found below is one that mainScroller can scroll to.
    CloseDrawers();
    // Taking the game out of GameToShow makes the page scroll to it once and not on every later
    // visit.
    if (const std::optional<AppState> game = std::exchange(AppSystem::Instance()->GameToShow, {})) {
        const auto tile = std::ranges::find(gameSelections, *game, &GameSelectionButton::GetGame);
        if (tile != gameSelections.end()) mainScroller->ScrollTo((*tile)->GetBox(), 0.5f);
    }
    if (!ProfileMissingBirthdayCheck()) StartRoutine(ExplainGames());
}

// Returns true only if the question is really asked, which holds back the tutorial. Offline, or at
// another moment, it leaves before the session flag is set, so a later visit can still ask.
bool GameSelectionMenu::ProfileMissingBirthdayCheck() {
    const BrusherProfile* child = GameData::Instance()->GetActiveProfile();
    const UserAccount& account = *UserAccount::Instance();
    const bool isMoment = GameData::Instance()->IsPostUpdateFirstRun() || account.WasLoggedInThisSession();
    if (child == nullptr || !isMoment || !AppStartHook::Current().HasInternetConnection()) return false;
    const std::string flag = BirthdayFlag(child->displayName);
    if (AppSystem::GetSessionFlag(flag) != 0) return false;
    // The flag is set before the answer is known, so each child is looked up once a session,
    // whether the birthday is missing or not.
    AppSystem::SetSessionFlag(flag, 1);
    const bool isMissing = std::ranges::any_of(account.GetProfileInfo(), [child](const ProfileInfo& record) {
        return IsSameName(record.name, child->displayName) && !ProfileAnswers(record).Birthday;
    });
    if (!isMissing) return false;
    const Wording text = Wording("<b>%1</b><br><br>%2<br><br>%3")
                             .With("%1", Key("_NewEditProfilePopupname_").With("%#PROFILE#%", child->displayName))
                             .With("%2", Key("_HelpUsEditProfile_"))
                             .With("%3", Key("_Wouldyoulike_"));
    GlobalUIController::ShowConfirmationMessage(text, Receiver(this, &GameSelectionMenu::MissingBirthdayPopupResult),
                                                Key("_UpdateNow_"), Key("_RemindMeLater_"));
    return true;
}

void GameSelectionMenu::MissingBirthdayPopupResult(PopupAnswer answer) {
    // Any other answer leaves things as they are; the session flag keeps the question from coming
    // back on the next visit.
    if (answer != PopupAnswer::Confirm) return;
    GlobalUIController::GenericAgeRequest(Receiver(this, &GameSelectionMenu::EditActiveProfile));
}

void GameSelectionMenu::EditActiveProfile(bool isAdult) {
    if (isAdult) MainMenuController::Instance()->EditActiveProfile();
}

// Points at a game that needs no download, as soon as nothing lies over them any more.
Task<> GameSelectionMenu::ExplainGames() {
    if (IsMenuTutorialViewed(MenuTutorial::Game)) co_return;
    // This takes the first match in the order of the page. A downloadable game counts only once it
    // has been downloaded.
    const auto tile = std::ranges::find_if(gameSelections, [](const GameSelectionButton* each) {
        const AppState game = each->GetGame();
        return AppScenes::Current().IsReady(game) &&
               (!GGame_AssetLoader::IsDownloadable(game) || AppSystem::GetDownloadedGames().contains(game));
    });
    if (tile == gameSelections.end()) co_return;
    // The box is fetched before the wait, because opening the drawers adds to the list and can
    // make the iterator invalid.
    Box& card = (*tile)->GetBox();
    do {
        // The wait comes before the test, so even a free card is pointed at after 300 ms at the
        // earliest. Then it is tried again at that pace until nothing covers it and no puzzle is
        // expected.
        co_await GameTime(300ms);
    } while (!IsReachable(card) || IsPuzzleExpected());
    ShowMenuTutorial(MenuTutorial::Game, card);
}

bool GameSelectionMenu::IsPuzzleExpected() const {
    // The puzzle controllers are looked for from the parent down, so those beside this menu are
    // found as well.
    return std::ranges::any_of(Object().Parent()->GetBelow<PuzzleBonusController>(),
                               &PuzzleBonusController::IsExpected);
}

}  // namespace App
