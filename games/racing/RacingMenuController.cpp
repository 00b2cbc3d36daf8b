/*
 * Leads from the choice of one or two players through a garage for each to the tracks, and starts
 * the race once the brushes are connected and the motors of electric ones run. Pages lie on a
 * stack, and Back closes the top one. The choices are kept in the shared settings, which later
 * steps read. A step that needs brushes hands a coroutine to the waiting scope, and that coroutine
 * repeats the step from its start, so all its checks are made anew. Going back or choosing anew
 * clears the scope, so a late brush cannot carry out a choice that was dropped.
 */
#include "games/racing/RacingMenuController.h"

#include <fmt/format.h>

#include <utility>

#include "app/profiles/GameData.h"
#include "app/session/GameSessionManager.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/PlayerCountChoice.h"
#include "app/shell/Sdk.h"
#include "app/shell/SoundManager.h"
#include "app/shell/Texts.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/SameSize.h"
#include "games/racing/RaceGarage.h"
#include "games/racing/RaceShop.h"
#include "games/racing/RaceStage.h"
#include "games/racing/RaceTutorial.h"
#include "games/racing/RacerMenuConnectButtons.h"
#include "games/racing/RacerSetProfiles.h"

namespace App {

namespace {

// The instance is used unchecked; BuildRacingMenu adds a holder when there is none.
RacingSettingsHolder& Settings() {
    return *RacingSettingsHolder::Instance();
}

// Tells two players whose brush is meant.
std::string About(int player, std::string_view key) {
    // With two players, player 2 reads "[P2]", an empty line and then the text; a single child
    // reads the text alone.
    return (Settings().IsMultiplayer() ? fmt::format("[P{}]\n\n", player) : "") + Text(key);
}

bool IsReady(int player) {
    return Sdk().GetConnectionState(player) == UIKit::ConnectionState::Ready;
}

// The second brush is asked for only in a race of two, or a single child would be held up by it.
bool AreBrushesReady() {
    return IsReady(1) && (!Settings().IsMultiplayer() || IsReady(2));
}

}  // namespace

std::vector<ScenePictures> RacingMenuPictures() {
    return {"race-garage", "race-cars", "players", "grounds/race-garage-outside", "grounds/race-garage-inside"};
}

void BuildRacingMenu(GameObject& root) {
    // A holder that is already there is kept, and with it the choices it holds. It has to come
    // before the controller, whose steps reach it through Settings().
    if (RacingSettingsHolder::Instance() == nullptr) root.AddChild().Add<RacingSettingsHolder>();
    root.Add<RacingMenuController>();
}

void RacingMenuController::OnStart() {
    instance = this;
    if (Sdk().IsInGameplay()) Sdk().EndOnlineSession(1);
    GameSessionManager::Instance()->Reset();
    stage = &Object().AddChild("Stage").Add<RaceStage>();
    shop = &Object().Add<RaceShop>();
    // A bought car needs nothing here; only a track changes a page of this menu.
    shop->Bought.Add(this, [this](RaceItem kind, int item) {
        if (kind == RaceItem::Level) ShowBoughtTrack(item);
    });
    const Canvas& canvas = AddCanvas(Object().AddChild("Pages"));
    pages = &canvas.Put<PageStack>(Fill());
    pages->Left.Add(this, &AppSystem::ReturnToMain);
    mxButtons = &canvas.Put<RacerMenuConnectButtons>(At(Anchor::TopRight, {-30, -24}, {220, 100}));
    OpenPlayerSelect();
    StartRoutine(PlayMenuMusic());
}

void RacingMenuController::OnFrame() {
    // Nothing here resets the reference to the tutorial: the buttons return when it turns empty
    // because the sheet is gone.
    mxButtons->Object().SetActive(!tutorial);  // they lie over all pages
}

// Runs as a routine, so the first page is open without waiting for the music to load.
Task<> RacingMenuController::PlayMenuMusic() {
    SoundManager::ContinueMusic(co_await LoadSound("race/Menu_Happy Kids 03"), true, 0.5f, 1);
}

// The coins are those of the player who pays on that page.
void RacingMenuController::PutHeader(Ground page, Wording title, int payer) {
    Button& back = PutIconButton(page, At(Anchor::TopLeft, {30, -24}, {100, 100}), GetPicture("icons/back"));
    back.Object().Name = "Back";
    back.Clicked.Add(this, &RacingMenuController::GoBack);
    back.Object().Add<BackKey>().Pressed.Add(this, &RacingMenuController::GoBack);
    Label& heading =
        page.Put<Label>(At(Anchor::Top, {0, -20}, {900, 110}), std::move(title), Texts::Title, Palette::Paper);
    heading.Outline = 9;
    heading.FitBetween(40, 84);
    // Payer 0, the default, leaves the coins out on pages where nothing is sold.
    if (payer != 0) shop->PutCoins(page, At(Anchor::TopLeft, {160, -32}, {230, 84}), payer);
}

void RacingMenuController::GoBack() {
    GlobalSoundManager::PlayButtonSound(false);
    waiting.Clear();
    // The player choice is the lowest page. With it alone left, Back leaves the menu instead of
    // emptying the stack.
    if (pages->Count() > 1) {
        pages->Close();
    } else {
        AppSystem::ReturnToMain();
    }
}

void RacingMenuController::OpenPlayerSelect() {
    pages->Open([this](Box& page) {
        page.Put<PlayerCountChoice>(Fill(), Key("_VevozUdov_OnePlayer"), Key("_VevozUdov_TwoPlayers"))
            .Chosen.Add(this, [this](int players) { StartMenuMode(players == 2); });
        PutHeader(page, Key("_Minigame_Game9_Name"));
    });
}

void RacingMenuController::StartMenuMode(bool isForTwo) {
    waiting.Clear();
    // Set before any page opens, because the player count, the headings and the brush checks all
    // depend on it.
    Settings().SetMultiplayer(isForTwo);
    mxButtons->SetMuliplayerButtons(isForTwo);
    if (!isForTwo) return OpenGarage(1);
    // The search starts while the second profile is still being chosen: for brush 2 if the first
    // is connected, otherwise for brush 1. A single child's brush is not checked until a track is
    // chosen.
    const bool hasFirst = Sdk().GetConnectionState(1) >= UIKit::ConnectionState::Ready;
    RacerMenuConnectButtons::ConnectBrush(hasFirst ? 2 : 1);
    OpenProfileSelect();
}

void RacingMenuController::OpenProfileSelect() {
    pages->Open([this](Box& page) {
        page.Put<RacerSetProfiles>(Fill()).Chosen.Add(this, &RacingMenuController::SetSecondProfile);
        PutHeader(page, Key("_VevozUdov_WhoElse"));
    });
}

void RacingMenuController::SetSecondProfile(int slot) {
    waiting.Clear();
    // The slot travels with the wait, so the same choice is repeated once both brushes are there.
    if (!AreBrushesReady()) return waiting.Start(SeekBrushes([this, slot] { SetSecondProfile(slot); }));
    GameData::Instance()->Player2ActiveProfileIndex = slot;
    OpenGarage(1);
}

void RacingMenuController::OpenGarage(int player) {
    pages->Open([this, player](Box& page) {
        RaceGarage& garage = page.Put<RaceGarage>(Fill(), *stage, *shop, player);
        garage.CarSelected.Add(this, [this, player] { CarSelected(player); });
        PutHeader(page,
                  Key(Settings().IsMultiplayer() ? fmt::format("_VevozUdov_CarSelectPlayer{}", player)
                                                 : "_VevozUdov_ChooseCar"),
                  player);
    });
}

void RacingMenuController::CarSelected(int player) {
    GlobalSoundManager::PlayButtonSound(true);
    // With two players, player 1 leads to the garage of player 2, and player 2 to the tracks. A
    // single child goes to the tracks at once.
    if (player < Settings().GetPlayerCount()) return OpenGarage(player + 1);
    OpenTracks();
    const BrusherProfile* child = GameData::Instance()->GetActiveProfile();
    if (child != nullptr && !child->HasSeenTutorial(AppState::Game9)) ShowTutorial();
}

void RacingMenuController::OpenTracks() {
    pages->Open([this](Box& page) {
        page.Put<Image>(Fill(), Palette::Ink.WithAlpha(0.35f));
        PutHeader(page, Key("_VevozUdov_ChooseTrack"), 1);
        constexpr int above = 4;
        const int count = Settings().GetCount(RaceItem::Level);
        SameSize names;
        for (int track = 0; track < count; ++track) {
            const bool isAbove = track < above;
            const float place = static_cast<float>(isAbove ? track : track - above);
            // Centres each row. The upper one has last = 3, so its cards lie at x = -675, -225,
            // 225 and 675. With seven tracks in all, the lower row would have last = 2 and cards
            // at -450, 0 and 450.
            const float last = static_cast<float>(isAbove ? above : count - above) - 1;
            PutTrack(page, At(Anchor::Center, {450 * (place - last / 2), isAbove ? 140.0f : -210.0f}, {424, 318}),
                     track, names);
        }
    });
}

void RacingMenuController::PutTrack(Ground page, const Place& at, int track, SameSize& names) {
    // The index ties three things together: the entry in this list, the picture named after it,
    // and the text key, which counts from 1, so track 0 is called by "_VevozUdov_TrackName_1".
    const std::string name(RacingSettingsHolder::LevelIDList[static_cast<std::size_t>(track)]);
    Image& card = page.Put<Image>(at, GetPicture("race-garage/track-" + name));
    card.Object().Name = name;
    names.Fit(card.Put<Label>(Along(Anchor::Bottom, 62, 16), Key(fmt::format("_VevozUdov_TrackName_{}", track + 1)),
                              Texts::Heading, Palette::Paper),
              28, 42);
    Button& button = card.Object().Add<Button>();
    // Decided once, when the page is built, so a purchase shows only after the page is opened
    // anew.
    if (Settings().IsAvailable(RaceItem::Level, track, 1)) {
        button.Clicked.Add(this, [this, track] { TrackSelected(track); });
        return;
    }
    card.Tint = {0.5f, 0.5f, 0.6f, 1};
    RaceShop::PutPrice(card, At(Anchor::Center, {0, 24}, {180, 72}), RaceItem::Level, track);
    button.Clicked.Add(this, [this, track] {
        // Otherwise a track chosen earlier, still waiting for a brush, could start its race during
        // the purchase.
        waiting.Clear();
        shop->Unlock(RaceItem::Level, track, 1);
    });
}

// Where nothing but the submarine drives, it comes with the track, for whoever has paid.
void RacingMenuController::ShowBoughtTrack(int track) {
    if (track == RacingSettingsHolder::Underwater) {
        Settings().Give(RaceItem::Car, RacingSettingsHolder::Submarine, 1);
    }
    pages->Close();
    OpenTracks();
}

void RacingMenuController::ShowTutorial() {
    tutorial = pages->OpenOver(
        [this](Box& sheet) { sheet.Put<RaceTutorial>(Fill()).Finished.Add(this, [this] { pages->Close(); }); });
}

// Runs on a click and again after each wait. If two electric brushes are both off, the first pass
// waits for player 1, the next finds that motor running and waits for player 2, and the third
// starts the race.
void RacingMenuController::TrackSelected(int track) {
    GlobalSoundManager::PlayButtonSound(true);
    waiting.Clear();
    if (!AreBrushesReady()) return waiting.Start(SeekBrushes([this, track] { TrackSelected(track); }));
    const int players = Settings().GetPlayerCount();
    for (int player = 1; player <= players; ++player) {
        if (!Sdk().IsElectric(player) || Sdk().IsMotorRunning(player)) continue;
        GlobalUIController::ShowPopup(
            {.Text = About(player, "_VevozUdov_MotorOff"), .Picture = GetPicture("connect/motor-on")},
            Receiver(this, &RacingMenuController::StopWaiting));
        sleeper = player;
        return waiting.Start(StartWhenMotorRuns(player, track));
    }
    Settings().CurrentLevelIndex = track;
    Settings().StartGame();
}

void RacingMenuController::StopWaiting(PopupAnswer) {
    waiting.Clear();
}

void RacingMenuController::SwitchBluetoothOn(PopupAnswer answer) {
    if (answer == PopupAnswer::Confirm) Sdk().EnableBluetooth();
}

Task<> RacingMenuController::SeekBrushes(std::function<void()> goOn) {
    // No motor is awaited during a search, so FindAwaitedMotor must not name the player of an
    // earlier wait.
    sleeper = 0;
    for (int player = 1; player <= Settings().GetPlayerCount(); ++player) {
        const auto isThere = [player] { return IsReady(player); };
        if (isThere()) continue;
        RacerMenuConnectButtons::ConnectBrush(player);
        Tween::PunchScale(mxButtons->Object(), {0.3f, 0.3f, 0}, 0.6f, 3);
        co_await GameTime(500ms);  // the search takes a moment to begin
        // Ends with the brush or with the search given up. Without the pause before it, a search
        // that has not begun yet would count as given up.
        co_await Until([isThere] { return isThere() || !RacerMenuConnectButtons::IsSearching(); });
        if (isThere()) continue;
        if (Sdk().IsBluetoothEnabled()) {
            GlobalUIController::ShowTextAlert(About(player, "_VevozUdov_BrushMissing"));
        } else {
            GlobalUIController::ShowConfirmationMessage(Key("_MolarixConnectionError_BluetoothPermission_Android_12"),
                                                        Receiver(this, &RacingMenuController::SwitchBluetoothOn),
                                                        Key("_GenericText_Yes"), Key("_GenericText_No"));
        }
        // While the alert is up, a search that has ended is started again, but not one still
        // running or with Bluetooth off. A brush that turns up now only takes the alert away: goOn
        // is not called, and the choice has to be made again.
        while (GlobalUIController::IsAlertShown()) {
            co_await NextFrame();
            if (isThere()) co_return GlobalUIController::ForceHideAlertPopup();
            const bool canSeek = Sdk().IsBluetoothEnabled() && !RacerMenuConnectButtons::IsSearching();
            if (canSeek) RacerMenuConnectButtons::ConnectBrush(player);
        }
        co_return;
    }
    // Posted instead of called, because goOn clears the waiting scope to which this very coroutine
    // belongs. The reference is checked as the menu may be gone by then.
    Loop::Current().Post([self = Ref(this), goOn = std::move(goOn)] {
        if (self) goOn();
    });
}

// Or until the brush has gone, which is said instead.
Task<> RacingMenuController::StartWhenMotorRuns(int player, int track) {
    co_await Until([player] { return Sdk().IsMotorRunning(player) || !IsReady(player); });
    GlobalUIController::ForceHideAlertPopup();
    // Both outcomes lead back to TrackSelected: with the motor running it goes on to the next
    // player or the race, and with the brush gone it starts a search.
    Loop::Current().Post([self = Ref(this), track] {
        if (self) self->TrackSelected(track);
    });
}

}  // namespace App
