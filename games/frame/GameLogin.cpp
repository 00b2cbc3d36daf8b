/*
 * Runs the first scene of a game: it signs somebody in where needed, has the children synced, and
 * then starts with the active child or shows the list to choose from. OnStart picks the way, and
 * each way passes Begin and StartFor before it ends in ShowChildren or Start. Syncs run beside
 * this: when one ends, EndSync works out whether there is a failure to report, and TellFailure
 * reports it once the list is open. isUnasked describes the sync that is under way, so it is set
 * before that sync starts, and EndSync clears it.
 */
#include "games/frame/GameLogin.h"

#include "app/account/StartLogin.h"
#include "app/account/UserAccount.h"
#include "app/session/RewardPost.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Names.h"
#include "app/shell/PlayerCountChoice.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "app/shell/SoundManager.h"
#include "app/shell/SplashScreen.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Since.h"
#include "engine/core/Waits.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Group.h"
#include "engine/ui/PageStack.h"
#include "games/frame/ChildPicker.h"
#include "games/frame/ChildStore.h"
#include "games/frame/ChildSync.h"
#include "games/frame/GameParents.h"
#include "games/frame/NewChildPage.h"
#include "games/frame/WorldGame.h"

namespace App {

namespace {

constexpr Duration LongestWait = 3s;  // for the backend, when the child is on this phone
// SyncUnasked waits this long before each try, so a sync that OnStart begins has a head start of
// 15 s.
constexpr Duration BetweenSyncs = 15s;

const WorldGameParts& Parts() {
    return WorldGame::Instance()->GetParts();
}

// That of the child that plays in the app, whatever another phone calls it by now; else the last one with its name.
int SlotOfActiveChild() {
    const std::string name = UserAccount::Instance()->GetChosenProfile();
    const std::string id = RewardPost::GetPlayingChild();
    const ChildStore& store = *ChildStore::Instance();
    // Stays -1 when nobody fits, and also when no name is chosen, since the loop then does not
    // run. A match by id returns at once, even after a namesake was found: with a namesake in slot
    // 0 and the right id in slot 2, the answer is 2.
    int namesake = -1;
    for (int slot = 0; slot < store.Count() && !name.empty(); ++slot) {
        if (store.Get(slot).parseID == id) return slot;
        const std::string& childName = store.Get(slot).GetDisplayName();
        if (Parts().Look.IgnoresCase ? IsSameName(childName, name) : childName == name) namesake = slot;
    }
    return namesake;
}

// Says that something happens. Nobody can touch the page meanwhile.
struct Ring {
    // Show and Hide are paired by lifetime. Inside a coroutine the ring is part of its frame, so
    // Hide also runs if the routine is destroyed while it waits. A copy would call Hide twice for
    // one Show, so copying is ruled out.
    Ring() { LoadingOverlay::Show(); }
    Ring(const Ring&) = delete;
    Ring& operator=(const Ring&) = delete;
    ~Ring() { LoadingOverlay::Hide(); }
};

}  // namespace

void BuildGameLogin(GameObject& root) {
    root.Add<GameLogin>();
}

void GameLogin::OnStart() {
    const Canvas& canvas = AddCanvas(Object().AddChild("Login"));
    PutGround(canvas);
    pages = &canvas.Put<PageStack>(Fill());
    pages->Left.Add(this, &GameLogin::GoBack);
    const std::string music = Parts().ChooseMusic ? Parts().ChooseMusic() : Parts().Music;
    if (!music.empty()) StartRoutine(PlayMusic(music));
    ChildSync::Instance()->Synced.Add(this, &GameLogin::EndSync);
    StartRoutine(SyncUnasked());
    if (!WorldGame::Instance()->IsFirstOpening()) return Begin();
    if (!AppStartHook::Current().IsMXKidsApp()) return SignIn();
    ChildSync::Instance()->SyncAllProfiles();
    Begin();
}

void GameLogin::PutGround(const Canvas& canvas) const {
    const std::string& ground = Parts().Look.Ground;
    if (!ground.empty()) {
        const Sprite picture = GetPicture(ground);
        const Vector2 size = picture->Picture->Size();
        const Vector2 page = canvas.GetBox().GetSize();
        // The picture covers the whole page and is never shrunk. On a page of 1920 x 1080 a
        // picture of 1600 x 1200 gives 1.2 and 0.9, so it grows by 1.2 to 1920 x 1440, and 180
        // hang over above and below.
        const float scale = std::max({1.0f, page.X / size.X, page.Y / size.Y});
        canvas.Put<Image>(At(Anchor::Center, {}, size * scale), picture);
        return;
    }
    canvas.Put<Image>(Fill(), GameLoaderSplash::GetColour(WorldGame::Instance()->GetGame()));
}

// The name is taken by value, because the coroutine goes on after OnStart has returned and its
// string is gone.
Task<> GameLogin::PlayMusic(std::string name) {
    const Sound music = co_await LoadSound(std::move(name));
    const auto play = Parts().RestartsMusic ? &SoundManager::PlayMusic : &SoundManager::ContinueMusic;
    play(music, true, Parts().MusicVolume, 1);
}

void GameLogin::Uncover() {
    SplashScreen::Fade();
    GameLoaderSplash::Hide();
}

void GameLogin::SignIn() {
    GameLoaderSplash::Hide();
    pages->Open([this](Box& page) {
        page.Object().Add<BackKey>();  // only the list of children is left by it
        page.Put<StartLogin>(Fill()).SignedIn.Add(this, [this] {
            // The sign-in page goes first, so that the page Begin opens lies at the bottom of the
            // stack and PutHeader gives it no back button.
            pages->CloseAll();
            Sync();
            Begin();
        });
    });
}

void GameLogin::Sync() {
    isUnasked = false;
    ChildSync::Instance()->SyncAllProfiles();
    StartRoutine(ShowSync());
}

// Children who are on this phone can be chosen soon, whatever the backend does.
Task<> GameLogin::ShowSync() {
    const Ring ring;
    co_await UntilSynced([] { return ChildStore::Instance()->Count() > 0; });
}

// Not for long where all is here that somebody needs.
Task<> GameLogin::UntilSynced(bool (*isEnough)()) {
    const SteadyTime start = Loop::Current().Now();
    // With no sync under way the condition holds from the start. Otherwise isEnough counts only
    // after LongestWait: if a sync takes 5 s, the wait ends after 3 s when isEnough is true, and
    // after 5 s when it is not. Coming back therefore does not mean that there is a child.
    co_await Until([start, isEnough] {
        return !ChildSync::Instance()->IsSyncing() || (Since(start) >= LongestWait && isEnough());
    });
}

void GameLogin::EndSync() {
    // A failed sync that nobody asked for is kept quiet, unless an earlier failure still waits to
    // be told. Then the flag is worked out afresh: it stays if there is still no list, and goes if
    // there is one. Somebody who is signed out gets no such message.
    const bool isTold = std::exchange(isUnasked, false) && !hasFailed;
    hasFailed = !isTold && !ChildSync::Instance()->HasList() && UserAccount::Instance()->IsUserLoggedIn();
    // Without the list on screen the flag just waits, and ShowChildren starts TellFailure itself.
    if (!pages->Object().GetBelow<ChildPicker>().empty()) StartRoutine(TellFailure());
}

// Where somebody looks for a child that may be missing. Whoever has been signed out reads that first.
Task<> GameLogin::TellFailure() {
    co_await Until([] { return !GlobalUIController::IsAlertShown(); });
    // Several of these routines can wait for the same alert to go. The first takes the flag and
    // the others end here, so one failure is told once.
    if (!std::exchange(hasFailed, false)) co_return;
    GlobalUIController::ShowConfirmationMessage(Key("_Profile_SyncFailed"), Receiver(this, &GameLogin::SyncAgain),
                                                Key("_GenericText_Yes"), Key("_GenericText_No"));
}

void GameLogin::SyncAgain(PopupAnswer answer) {
    if (answer == PopupAnswer::Confirm) Sync();
}

// An outage ends some time, whatever somebody has answered.
Task<> GameLogin::SyncUnasked() {
    const auto mayAsk = [] {
        return UserAccount::Instance()->IsUserLoggedIn() && !ChildSync::Instance()->IsSyncing() &&
               !GlobalUIController::IsAlertShown();
    };
    while (!ChildSync::Instance()->HasList()) {
        co_await Delay(BetweenSyncs);
        co_await Until(mayAsk);
        if (ChildSync::Instance()->HasList()) co_return;
        isUnasked = true;
        ChildSync::Instance()->SyncAllProfiles();
    }
}

void GameLogin::Begin() {
    Parts().Look.IsForTwo ? AskForPlayers() : StartFor(1);
}

void GameLogin::AskForPlayers() {
    Uncover();
    pages->Open([this](Box& page) {
        page.Put<PlayerCountChoice>(Fill(), Key("_SINGLEPLAYER"), Key("_MULTIPLAYER"))
            .Chosen.Add(this, &GameLogin::StartFor);
        PutHeader(page, Key("_InitialModeSelect_Text1"));
    });
}

// Somebody else may have been chosen for two, and then not have played.
void GameLogin::StartFor(int players) {
    WorldGame::Instance()->BringBackChild();
    // ShowChildren reads this to ask for one child or two, so it is set before.
    AppStartHook::Current().SetSinglePlayer(players == 1);
    starting.Clear();
    const bool startsByItself = AppStartHook::Current().IsMXKidsApp() && WorldGame::Instance()->IsFirstOpening();
    if (players == 2 || !startsByItself) return ShowChildren();
    starting.Start(StartWithActiveChild());
}

Task<> GameLogin::StartWithActiveChild() {
    std::optional<Ring> ring;
    if (pages->Count() > 0) ring.emplace();  // else the splash says it
    co_await UntilSynced([] { return SlotOfActiveChild() >= 0; });
    ring.reset();
    // Asked again after the wait, which can end without the child and may have changed the list.
    const int slot = SlotOfActiveChild();
    if (slot < 0) {
        const std::string name = UserAccount::Instance()->GetActiveProfile();
        co_return ShowChildren(name.empty() ? Wording() : Key("_ChildPicker_Missing").With("%#NAME#%", name));
    }
    ChildStore::Instance()->SetActiveProfile(1, slot);
    Start();
}

void GameLogin::ShowChildren(Wording title) {
    Uncover();
    const Wording question = Key("_GameLoaderSplashScreen_LoadingText_LoadingProfiles");
    // The page is built with references to locals of this call, and title is moved away, so Open
    // has to run this once and before it returns.
    pages->Open([&](Box& page) {
        ChildPicker& picker =
            page.Put<ChildPicker>(Fill({.Top = 150}), AppStartHook::Current().IsSinglePlayer() ? 1 : 2);
        picker.Chosen.Add(this, &GameLogin::Start);
        picker.NewChild.Add(this, [this] { StartRoutine(MakeChild()); });
        Label& heading = PutHeader(page, title.IsEmpty() ? question : std::move(title));
        // The child that is missing may come with the list.
        ChildStore::Instance()->Changed.Add(&heading, [&heading, question] {
            if (SlotOfActiveChild() >= 0) heading.SetText(question);
        });
        GameParents::PutEntry(page);
    });
    StartRoutine(TellFailure());
}

Label& GameLogin::PutHeader(Ground page, Wording title) {
    // An edition of its own is left by the phone's back key.
    if (AppStartHook::Current().IsMXKidsApp() || pages->Count() > 1) {
        Button& back = PutIconButton(page, At(Anchor::TopLeft, {30, -24}, {100, 100}), GetPicture("icons/back"));
        back.Object().Name = "Back";
        back.Clicked.Add(this, [this] { pages->Count() > 1 ? pages->Close() : GoBack(); });
    }
    Label& heading = page.Put<Label>(Along(Anchor::Top, 130, 160), std::move(title), Texts::Title, Palette::Paper);
    heading.GetBox().SetPosition({0, -20});
    heading.Outline = 9;
    heading.FitBetween(32, 84);
    return heading;
}

// First the list has to be known: whom the account has already would get a second record.
Task<> GameLogin::MakeChild() {
    if (!AppStartHook::Current().HasInternetConnection()) {
        GlobalUIController::ShowInternetConnectionError();
        co_return;
    }
    if (UserAccount::Instance()->IsUserLoggedIn() && !ChildSync::Instance()->HasList()) {
        const Ring ring;
        const int before = ChildStore::Instance()->Count();
        isUnasked = false;
        ChildSync::Instance()->SyncAllProfiles();
        co_await Until([] { return !ChildSync::Instance()->IsSyncing(); });
        // Without the list EndSync has noted the failure. With more children than before, the one
        // that is wanted may be among them, so somebody gets to see the list first.
        if (!ChildSync::Instance()->HasList() || ChildStore::Instance()->Count() > before) co_return;
    }
    pages->Open([this](Box& page) {
        page.Put<NewChildPage>(Fill()).Finished.Add(this, [this, before = ChildStore::Instance()->Count()] {
            pages->Close();
            if (ChildStore::Instance()->Count() > before) ShowNewChild();
        });
    });
}

void GameLogin::ShowNewChild() const {
    const ChildStore& store = *ChildStore::Instance();
    if (!Parts().Look.ShowNewChild || store.Get(0).Games > 0) return;
    // A new child stands last: of three children it has tile 2. The picker must still be on the
    // stack, as front() needs one; MakeChild calls this after closing the page that lay above the
    // list.
    const ChildPicker& picker = *pages->Object().GetBelow<ChildPicker>().front();
    Parts().Look.ShowNewChild(picker.GetTile(store.Count() - 1));
}

void GameLogin::Start() {
    if (!Parts().Menu.Build) return GlobalUIController::ShowTextAlert(Key("_GameMenu_ComesLater"));
    // Another finger may still lie on a child, and would send it away.
    if (pages->Object().Get<Group>() == nullptr) pages->Object().Add<Group>().IsInteractable = false;
    WorldGame::Open(WorldScene::Menu);
}

void GameLogin::GoBack() {
    GlobalSoundManager::PlayButtonSound(false);
    if (AppStartHook::Current().IsMXKidsApp()) return WorldGame::Leave();
    ChildStore::Instance()->SAVE();
    Services::Current().Phone.Quit();
}

}  // namespace App
