/*
 * Runs the pet's home screen. Once the player's data is ready, it loads the pet's needs, builds
 * the rooms with the pages over them, and picks the first room. ShowDisplayMode is the way into a
 * room: it sets editpage, closes the market and the store, and puts a new pet into the room,
 * except in the kitchen. Evolution, the market and the food store lead back through it. Meanwhile
 * OnFrame lets the needs sink, saves the settings and keeps the gift text up to date.
 */
#include "games/pet/Derizoduve_NavigateGameScript.h"

#include <fmt/format.h>

#include "app/account/UserAccount.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/MXDebug.h"
#include "app/shell/Services.h"
#include "app/shell/SoundManager.h"
#include "app/shell/Texts.h"
#include "app/shell/WallClock.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "games/pet/Derizoduve_AccessoriesScript.h"
#include "games/pet/Derizoduve_KitchenRoomScript.h"
#include "games/pet/Derizoduve_MarketSliderManager.h"
#include "games/pet/Derizoduve_NuboAnimations.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/pet/MainMenu_DailyRewards.h"
#include "games/pet/Pet.h"
#include "games/pet/PetEgg.h"
#include "games/pet/PetEvolutionPage.h"
#include "games/pet/PetFoodStore.h"
#include "games/pet/PetGrowth.h"
#include "games/pet/PetHud.h"
#include "games/pet/PetTips.h"
#include "games/pet/PingPong.h"
#include "games/pet/StrokeArea.h"

namespace App {

namespace {

using Shape = ToolTipSystem::maskShape;

// The same number ends the text key of the tip in ShowDisplayMode, so the two change together.
constexpr int BathTip = 29;
constexpr float PettingGain = 0.1f;  // of happiness in a second
constexpr float RubbingGain = 0.2f;

// OnStart creates the instance if there is none, before anything here calls this.
Derizoduve_PlayerData& Player() {
    return *Derizoduve_PlayerData::Instance();
}

Settings& Stored() {
    return Services::Current().Settings;
}

// A page that is built when it is opened for the first time.
template <typename T, typename... Args>
T& PutClosed(const Canvas& canvas, Args&&... args) {
    // The object is switched off before its component is added, so that the page is not built yet.
    // The reference can already be used to connect its events, as BuildHome does.
    GameObject& page = canvas.Put<Box>(Fill()).Object();
    page.SetActive(false);
    return page.Add<T>(std::forward<Args>(args)...);
}

// Where the pet stands in a room, as the rooms are furnished.
Place PlaceIn(PetPage room) {
    if (room == PetPage::Bathroom) return At(Anchor::Bottom, {-170, 230}, {494, 522});
    return At(Anchor::Bottom, {0, 280}, {624, 660});
}

}  // namespace

void Derizoduve_NavigateGameScript::OnStart() {
    // Whoever plays here touches the screen, and may forget it.
    Services::Current().Phone.SetSleepTimeout(AppStartHook::Current().GetDefaultScreenTimeout());
    canvas = &AddCanvas(Object());
    if (Derizoduve_PlayerData::Instance() == nullptr) {
        AppSystem::KeepForGame(GetScene().Build(nullptr, [](GameObject& root) { root.Add<Derizoduve_PlayerData>(); }));
    }
    // The handlers are connected before the refresh is asked for, so that its answer finds them.
    // If the data is ready already, FinishSetup is called directly and nothing is refreshed.
    Player().Ready.Add(this, &Derizoduve_NavigateGameScript::FinishSetup);
    Player().Failed.Add(this, &Derizoduve_NavigateGameScript::ShowFailure);
    Player().Changed.Add(this, &Derizoduve_NavigateGameScript::ShowChanges);
    if (MXDebug::IsOn()) Input::Current().KeyPressed.Add(this, &Derizoduve_NavigateGameScript::HelpTester);
    if (Player().IsReady()) return FinishSetup();
    Player().RefreshProfileData();
}

// Only outside production builds: Home brings ten tokens, End shows how the egg hatches.
void Derizoduve_NavigateGameScript::HelpTester(KeyCode key) {
    // Until BuildHome has run there is no hud, and keys are ignored.
    if (hud == nullptr) return;
    if (key == KeyCode::Home) Player().AddCoins();
    if (key == KeyCode::End) {
        auto& page = canvas->Put<PetEvolutionPage>(Fill(), PetGrowth::Baby);
        page.Closed.Add(this, [&page] { page.Object().Destroy(); });
    }
}

void Derizoduve_NavigateGameScript::ShowFailure(std::string_view code) {
    GameLoaderSplash::SetText("<color=#ff0000>" + GlobalUIController::GetServerFailedText(code).Text() + "</color>",
                              true);
}

void Derizoduve_NavigateGameScript::FinishSetup() {
    // Must come before BuildHome, which hands this very object to the kitchen. OnFrame also takes
    // a filled needs as the sign that the home is set up.
    needs.emplace(Stored(), UserAccount::Instance()->GetActiveProfile(), Now());
    BuildHome();
    ShowChanges();
    // After a bath the way leads back to the bathroom, and only then.
    const std::string last = Stored().Get("LastScene", "");
    // Forgotten as soon as it is read, so that the next visit starts in the living room again.
    Stored().Delete("LastScene");
    // Set before ShowDisplayMode, since PutNubo reads it there: a pet that comes from the bath or
    // from brushing is not put to bed.
    isAwake = last == BathScene || last == TeethScene;
    ShowDisplayMode(isAwake ? PetPage::Bathroom : PetPage::LivingRoom);
    StartRoutine(PlayMusic("music/Minigame_10_BGM"));
    // Needs the room to be chosen already: ShowFirstTips looks at editpage, and an evolution
    // replaces the pet that ShowDisplayMode has just put there.
    RefreshCurrentState();
    StartRoutine(Uncover());
}

// All rooms are drawn once, one after the other, while the cover hides them, so that none keeps a child waiting later.
Task<> Derizoduve_NavigateGameScript::Uncover() {
    for (const PetRoom* room : rooms) {
        room->Object().SetActive(true);
        co_await EndOfFrame();
    }
    // Every room was switched on above, so this leaves just the current one on before the cover
    // goes.
    ShowRoom();
    co_await NextFrame();
    GameLoaderSplash::Hide();
}

// The name is taken by value because the coroutine goes on after its caller has returned; a
// reference to a temporary would be dangling by then.
Task<> Derizoduve_NavigateGameScript::PlayMusic(std::string name) {
    SoundManager::PlayMusic(co_await LoadSound(std::move(name)), true, 0.35f, 1);
}

void Derizoduve_NavigateGameScript::BuildHome() {
    for (std::size_t i = 0; i < rooms.size(); ++i) {
        // The index is the value of PetPage, and Room() relies on that when it looks a room up.
        rooms[i] = &canvas->Put<PetRoom>(Fill(), static_cast<PetPage>(i));
    }
    // Needs the rooms, since it lays a touch area over the tub in the bathroom.
    PutBathroomPlay();
    kitchen = &PutClosed<Derizoduve_KitchenRoomScript>(*canvas, Room(PetPage::Kitchen), *needs);
    // The hud does not exist yet at this point; it is read when the event comes, not when it is
    // connected.
    kitchen->NeedsChanged.Add(this, [this] { hud->ShowNeeds(*needs); });
    kitchen->StoreWanted.Add(this, &Derizoduve_NavigateGameScript::OpenFoodStore);

    hud = &canvas->Put<PetHud>(Fill());
    hud->QuitWanted.Add(this, &AppSystem::ReturnToMain);
    hud->EditWanted.Add(this, &Derizoduve_NavigateGameScript::GotoEdit);
    hud->GiftWanted.Add(this, &Derizoduve_NavigateGameScript::OpenDailyRewards);
    hud->RoomWanted.Add(this, [this](PetPage room) {
        GlobalSoundManager::PlayButtonSound(true);
        ShowDisplayMode(room);
    });
    hud->CoinsTouched.Add(this, [this] { ShowTips({{19, hud->GetCoins()}}, true); });
    hud->GaugeTouched.Add(this, &Derizoduve_NavigateGameScript::ShowEvoBarTooltip);

    store = &PutClosed<PetFoodStore>(*canvas);
    store->Left.Add(this, [this] { ShowDisplayMode(PetPage::Kitchen); });
    market = &PutClosed<Derizoduve_MarketSliderManager>(*canvas, rooms);
    market->Left.Add(this, &Derizoduve_NavigateGameScript::LeaveEdit);
}

void Derizoduve_NavigateGameScript::ShowChanges() {
    // Changed is connected in OnStart, so it may be raised before there is a home to show it in.
    if (hud == nullptr) return;
    // There stands what is being chosen, until the market has its answer.
    if (!market->Object().IsActive()) {
        for (PetRoom* room : rooms) room->DisplayAll();
    }
    hud->ShowCoins();
    hud->ShowNeeds(*needs);
    hud->ShowGrowth();
    // An egg has no such figure, and in the kitchen or the market there is no pet here at all;
    // then there is nothing to dress.
    if (auto* figure = nubo ? nubo->Get<Derizoduve_AccessoriesScript>() : nullptr) figure->ChangeClothesOnNubo();
}

// Evolves one phase at a time. When the evolution page closes it calls this again, so brushings
// that suffice for two phases show two pages in turn. Rooms and tips are settled after the last
// one.
void Derizoduve_NavigateGameScript::RefreshCurrentState() {
    const bool isGrown = Player().GetHighestPhase() >= PetGrowth::Grown;
    if (!isGrown && Player().GetValidBrushings() >= Player().GetBrushingsNeeded()) {
        Player().Evolve();
        return OpenNuboEvopage();
    }
    // While the pet is an egg, the hud keeps the other rooms shut.
    hud->EnableRooms(Player().GetPhase() > PetGrowth::Egg);
    ShowFirstTips();
}

void Derizoduve_NavigateGameScript::OpenNuboEvopage() {
    // ShowDisplayMode puts in a new one, in the new phase, when the page closes.
    if (nubo) nubo->Destroy();  // as it was, and perhaps asleep
    auto& page = canvas->Put<PetEvolutionPage>(Fill(), Player().GetPhase());
    page.Closed.Add(this, [this, &page] {
        page.Object().Destroy();
        hud->ShowGrowth();
        isAwake = true;  // nobody sleeps on such a day
        ShowDisplayMode(PetPage::LivingRoom);
        RefreshCurrentState();
    });
}

// Tips for the living room, until the pet has once been grown. An egg gets 117, 118, 19 and 20. A
// baby is first offered 23, 24 and 25, then 18, 19 and 20 in a second call.
void Derizoduve_NavigateGameScript::ShowFirstTips() {
    const int highest = Player().GetHighestPhase();
    if (editpage != PetPage::LivingRoom || highest >= PetGrowth::Grown) return;
    const int phase = Player().GetPhase();
    if (phase > PetGrowth::Baby) return;
    if (phase == PetGrowth::Baby) {
        ShowTips({{23, hud->GetTab(PetPage::Bathroom), Shape::CIRCLE},
                  {24, hud->GetGauge()},
                  {25, hud->GetTab(PetPage::Kitchen), Shape::CIRCLE}});
    }
    // While the others show, these wait for another visit.
    const bool isEgg = phase == PetGrowth::Egg;
    std::vector<PetTip> tips{{isEgg ? 118 : 18, hud->GetTab(PetPage::LivingRoom), Shape::CIRCLE},
                             {19, hud->GetCoins()},
                             {20, hud->GetEditButton()}};
    // The gauge goes first for an egg, before the tab of the living room.
    if (isEgg) tips.insert(tips.begin(), {117, hud->GetGauge()});
    ShowTips(tips);
}

void Derizoduve_NavigateGameScript::ShowEvoBarTooltip() {
    const int tip = Player().GetPhase() == PetGrowth::Egg ? 117 : 24;
    ShowTips({{tip, hud->GetGauge()}}, Player().GetHighestPhase() <= PetGrowth::Baby);
}

void Derizoduve_NavigateGameScript::ShowDisplayMode(PetPage room) {
    // Comes first, because ShowRoom and PutNubo take the room from editpage and not from a
    // parameter.
    editpage = room;
    market->Object().SetActive(false);
    store->Object().SetActive(false);
    hud->Object().SetActive(true);
    hud->ShowRoom(room);
    ShowRoom();
    bathroomPlay->Object().SetActive(room == PetPage::Bathroom);
    // GotoEdit switches the tub's touch area off; each way back to a room switches it on again.
    tub->SetActive(true);
    kitchen->Object().SetActive(false);  // it begins anew each time
    kitchen->Object().SetActive(room == PetPage::Kitchen);
    // The pet belongs to the room it stands in, so it is built anew for each room. This also ends
    // a sleep that is still going on, as WakeNuboUp finds its sleeper gone.
    if (nubo) nubo->Destroy();
    if (room != PetPage::Kitchen) PutNubo();
    // Showing this tip does not note it here. OpenMiniGame does so when the bath is opened, so the
    // tip comes back on later visits until then.
    if (room == PetPage::Bathroom && !WasTipShown(BathTip)) {
        ToolTipSystem::ShowTooltip({{.Text = Key("_MenuTutorial_29"),
                                     .Target = bathButton->GetBox(),
                                     .Shape = Shape::SQUARE,
                                     .ShowPointer = true,
                                     .PressesTarget = true}});
    }
    // The kitchen must be switched on by now, since the tip points at its food.
    if (room == PetPage::Kitchen) ShowTips({{26, kitchen->GetFood()}});
}

void Derizoduve_NavigateGameScript::ShowRoom() {
    for (const PetRoom* room : rooms) room->Object().SetActive(room == &Room(editpage));
}

// Puts the pet, or its egg, into the room of editpage. Whoever calls this destroys the former one
// first; otherwise it would stay in the room with nothing pointing to it.
void Derizoduve_NavigateGameScript::PutNubo() {
    Box& place = Room(editpage).GetMiddle().Put<Box>(PlaceIn(editpage));
    nubo = place.Object();
    const int phase = Player().GetPhase();
    if (phase == PetGrowth::Egg) {
        auto& egg = nubo->Add<PetEgg>();
        egg.ShowStage(Player().GetEggPicture());
        // Rubbing fills an empty happiness in five seconds, since 0.2 is added each second and 1
        // is full. Petting, further down, takes ten.
        egg.GetShell().Stroked.Add(this, [this](float seconds) { GainHappiness(RubbingGain * seconds); });
        return;
    }
    // Must be added before the animations, which look for this figure on the same object when they
    // are created.
    auto& figure = nubo->Add<Derizoduve_AccessoriesScript>(phase);
    figure.ChangeClothesOnNubo();
    figure.SetDirtDisplay(needs->GetHygieneAmount());
    using Animations = Derizoduve_NuboAnimations;
    // The exchange comes first in the condition, so the flag is used up even by a grown pet. From
    // then on no pet is put to bed until the home is opened again. An egg returns earlier and
    // leaves the flag as it is.
    if (!std::exchange(isAwake, true) && phase < PetGrowth::Grown) {
        nubo->Add<Animations>(Animations::Place::Bed);
        return StartRoutine(WakeNuboUp());
    }
    nubo->Add<Animations>(Animations::Place::Room).GetFur().Stroked.Add(this, [this](float seconds) {
        GainHappiness(PettingGain * seconds);
    });
}

// The young ones are asleep when somebody comes home.
Task<> Derizoduve_NavigateGameScript::WakeNuboUp() {
    // Remembers this one sleeper. If the child goes to another room meanwhile, nubo already means
    // a new pet, which must not be destroyed; the checks after each wait see that the sleeper is
    // gone and stop.
    const Ref<GameObject> sleeping = nubo;
    // The snoring and its two seconds begin once the cover is gone, so that they can be seen and
    // heard.
    co_await Until([] { return !GameLoaderSplash::IsShown(); });
    if (!sleeping) co_return;
    sleeping->Add<SoundSource>(GetSound("pet/snore")).Play();
    co_await GameTime(2s);
    if (!sleeping) co_return;
    nubo->Destroy();
    // isAwake is true by now, so this one stands in the room and can be petted.
    PutNubo();
}

void Derizoduve_NavigateGameScript::GainHappiness(float amount) {
    // Limited to between 0 and 1 there, so stroking a happy pet changes nothing. The value goes
    // into the settings at once, and OnFrame saves them.
    needs->SetHappinessAmount(needs->GetHappinessAmount() + amount, Now());
    hud->ShowNeeds(*needs);
}

// In the bathroom a plant dances, and the brush would like to be used.
void Derizoduve_NavigateGameScript::SwingPlant() {
    const Box& plant = Room(PetPage::Bathroom).GetArea(itemType::bathroom_pot);
    plant.Object().Transform.SetAngle(PingPong(-10, 10, 0.5f));
    brushIcon->Object().Transform.SetScale(PingPong(1, 1.2f, 0.5f));
}

void Derizoduve_NavigateGameScript::OnFrame() {
    // Frames also pass while the player's data is loading; the pages used below do not exist then.
    if (!needs) return;
    if (bathroomPlay->Object().IsActive()) SwingPlant();
    const bool hasUsedUp = needs->Step(FrameSeconds(), Now());
    untilSaved -= FrameSeconds();
    // Petting changes the settings in every frame, so they are saved about once a second rather
    // than each time. The gift text counts seconds and keeps the same pace.
    if (untilSaved <= 0) {
        untilSaved = 1;
        Stored().Save();
        UpdateRewardText();
    }
    // Most frames end here. Gauges and dirt are drawn anew when the needs have sunk, which is
    // about once a minute, or after a long pause.
    if (!hasUsedUp) return;
    hud->ShowNeeds(*needs);
    if (auto* figure = nubo ? nubo->Get<Derizoduve_AccessoriesScript>() : nullptr) {
        figure->SetDirtDisplay(needs->GetHygieneAmount());
    }
}

// Until midnight, or that a present waits. A list of another day says nothing about today.
void Derizoduve_NavigateGameScript::UpdateRewardText() {
    const DerizoduveGetRewardList& rewards = Player().GetRewards();
    // Days count from 1. A current_day of 0 turns into a huge index here, which fails the size
    // check below and so counts as not claimed.
    const auto day = static_cast<std::size_t>(rewards.current_day - 1);
    const bool isClaimed = Player().AreRewardsOfToday() && day < rewards.collected_rewards.size() &&
                           !rewards.collected_rewards[day].empty() && rewards.collected_rewards[day].front().claimed;
    if (!isClaimed) return hud->ShowGift(Text("_Derizoduve_ClaimYourReward"), true);
    // The time left until tomorrow begins, split up: at 21:30:15 it reads 2h 29min 45s.
    const std::chrono::hh_mm_ss left(Today() + std::chrono::days(1) - Now());
    hud->ShowGift(fmt::format("{}h {}min {}s", left.hours().count(), left.minutes().count(), left.seconds().count()),
                  false);
}

void Derizoduve_NavigateGameScript::GotoEdit() {
    GlobalSoundManager::PlayButtonSound(true);
    StartRoutine(PlayMusic("pet/market"));
    hud->Object().SetActive(false);
    bathroomPlay->Object().SetActive(false);
    // This switches off the touch area alone; the tub itself stays visible in the room.
    tub->SetActive(false);
    kitchen->Object().SetActive(false);
    if (nubo) nubo->Destroy();
    // Switched on before ChangeSection, because the page is built when it is opened for the first
    // time.
    market->Object().SetActive(true);
    market->ChangeSection(editpage);
    if (editpage == PetPage::LivingRoom) market->ShowEditPageTutorialSequence();
}

void Derizoduve_NavigateGameScript::LeaveEdit(PetPage section) {
    StartRoutine(PlayMusic("music/Minigame_10_BGM"));
    // Puts back what the player really has, in place of things that were only tried on in the
    // market. ShowChanges leaves the rooms alone while the market is open.
    for (PetRoom* room : rooms) room->DisplayAll();
    // The wardrobe is a section of the market but no room to come home to, so it leads to the
    // living room.
    ShowDisplayMode(section == PetPage::Wardrobe ? PetPage::LivingRoom : section);
}

void Derizoduve_NavigateGameScript::OpenFoodStore() {
    GlobalSoundManager::PlayButtonSound(true);
    hud->Object().SetActive(false);
    kitchen->Object().SetActive(false);
    // No pet needs to be removed, since ShowDisplayMode puts none in the kitchen. Leaving the
    // store goes through it again, which brings back the hud and a fresh kitchen.
    store->Object().SetActive(true);
}

void Derizoduve_NavigateGameScript::OpenDailyRewards() {
    GlobalSoundManager::PlayButtonSound(true);
    auto& gifts = canvas->Put<MainMenu_DailyRewards>(Fill(), MainMenu_DailyRewards::Home::PetGame);
    gifts.Closed.Add(this, [&gifts] { gifts.Object().Destroy(); });
}

void Derizoduve_NavigateGameScript::PutBathroomPlay() {
    bathroomPlay = &canvas->Put<Box>(Fill());
    Image& panel = bathroomPlay->Put<Image>(Place{{0.72f, 0}, {0.72f, 0}, Anchor::Bottom, {0, 930}, {390, 270}},
                                            Shapes::Rounded(50), Palette::Paper);
    panel.Put<Label>(Along(Anchor::Top, 70, 16), Key("_StartScreen_PlayHeader"), Texts::Heading).FitBetween(28, 48);
    // The teeth come first, on the left at -88, and the bath on the right at 88.
    for (const bool isBath : {false, true}) {
        const Sprite picture =
            GetPicture(isBath ? Player().itemLibrary.DefaultOf(itemType::bathroom_tub)->picture : "icons/brush");
        Button& button =
            PutIconButton(panel, At(Anchor::Bottom, {isBath ? 88.0f : -88.0f, 24}, {160, 160}), picture, Palette::Sun);
        button.Object().Name = isBath ? "Bath" : "Teeth";
        button.Clicked.Add(this, [this, isBath] { OpenMiniGame(isBath); });
        // The last image below the button is taken as its icon, so an image added after it would
        // be scaled instead.
        Image* icon = button.Object().GetBelow<Image>().back();
        if (isBath) {
            bathButton = &button;
            icon->Object().Transform.SetScale(1.5f);  // it is wide, and low
        } else {
            brushIcon = icon;
        }
    }
    // A second way into the bath: touching the tub in the room does the same as the button.
    TouchArea& touch = Room(PetPage::Bathroom).GetArea(itemType::bathroom_tub).Put<TouchArea>(Fill());
    touch.Clicked.Add(this, [this] { OpenMiniGame(true); });
    tub = &touch.Object();
    tub->Name = "Tub";
}

void Derizoduve_NavigateGameScript::OpenMiniGame(bool isBath) {
    GlobalSoundManager::PlayButtonSound(true);
    // The next scene gets its facts through the settings, so phase and tub are stored and saved
    // before it is opened.
    Stored().Set("EvolutionStage", Player().GetPhase());
    if (isBath) {
        NoteTip(BathTip);
        // This local tub is the item that is shown, and hides the member of the same name, which
        // is the touch area. Without an item an empty name is stored.
        const Derizoduve_itemDetails* tub = Player().GetShown(itemType::bathroom_tub);
        Stored().Set("Tub", std::string_view(tub != nullptr ? tub->name : ""));
    }
    Stored().Save();
    isBath ? OpenBath() : OpenTeeth();
}

void Derizoduve_NavigateGameScript::OnDestroyed() {
    // Keeps what has changed since the last save in OnFrame.
    Stored().Save();
}

}  // namespace App
