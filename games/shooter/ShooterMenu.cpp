/*
 * Builds the menu between rounds and leads from it into a level. Build loads music and pictures,
 * opens the menu as the bottom page of a page stack, fills the strip of places and finally shows
 * at most one piece of news. Sheets, tutorial and tips are opened as further pages on that stack.
 * Controls and pages share the ShooterVisit, which holds the child, the selected place and the
 * news of the last round. On the way to a round, Start may open the tutorial, ShowTip may show a
 * tip, and EnterLevel opens the level scene once.
 */
#include "games/shooter/ShooterMenu.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/account/LanguagePage.h"
#include "app/session/ETB_ModeSelect.h"
#include "app/session/MXConnectUI.h"
#include "app/session/RateAppPopup.h"
#include "app/session/RecommendationSystem.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/motion/Tween.h"
#include "engine/storage/Settings.h"
#include "engine/ui/PageStack.h"
#include "games/frame/ChildSync.h"
#include "games/frame/EmailCapture.h"
#include "games/frame/GameParents.h"
#include "games/frame/LevelStrip.h"
#include "games/frame/LevelTip.h"
#include "games/frame/SiblingAdvert.h"
#include "games/frame/TutorialPages.h"
#include "games/frame/WorldGame.h"
#include "games/shooter/FallingShapes.h"
#include "games/shooter/ShooterDemo.h"

namespace App {

namespace {

constexpr float CardScale = 0.77f;    // of a place on the card in the middle
constexpr float GroundScale = 1.13f;  // in which the first place shows most of all: when it explains how to play
constexpr float FigureScale = 2;      // of who moves there
constexpr float WinnerScale = 3.3f;   // of the hero who greets there

// Which tip belongs to each reward, and what a new child hears first.
constexpr std::array TipOfReward{6, 7, 8, 9, 2, 4, 3, 1, 5};
// Also the tip when no reward is missing; see ShowTip.
constexpr int FirstTip = 5;

ShooterChild& Child() {
    return ShooterVisit::Child();
}

// The middle of a place, as a card shows it.
Sprite CutCard(const std::string& place) {
    // Works on a copy of the sprite's info, so the whole picture stays as it is for the ground and
    // others who use it.
    const Sprite whole = GetPicture(place);
    SpriteInfo info = *whole.operator->();
    info.Part = {{220, 900}, {1000, 880}};
    return Sprite(std::move(info));
}

// There and back again, without an end.
void PutLivingHero(Ground ground, const Place& at, int image) {
    // The image lets touches through, because it lies on buttons that have to be pressed. The
    // sequence hangs on the same object as the image, so the reference its callback holds stays
    // good for as long as it plays.
    Image& shown = ground.Put<Image>(at, Sprite());
    shown.KeepsAspect = true;
    shown.CatchesTouches = false;
    SpriteSequence& breathing = shown.Object().Add<SpriteSequence>();
    breathing.Sprites = GetFrames(ShooterVisit::Current().GetHero(image) + "/idle/", 12);
    breathing.FramesPerSecond = 11;
    breathing.Show = [&shown](const Sprite& sprite) { shown.Sprite = sprite; };
    breathing.Play();
}

// Tips are stored per child and game, under the child's name followed by the game's key. With
// nothing stored the default of 1 counts, and anything but the game's TipsOff means on.
bool WantsTips(const Shooter& game) {
    return Services::Current().Settings.Get(Child().Name + std::string(game.TipsKey), 1) != game.TipsOff;
}

// Writes the two values WantsTips tells apart, and saves at once rather than waiting for another
// save.
void SetTips(const Shooter& game, bool areOn) {
    Services::Current().Settings.Set(Child().Name + std::string(game.TipsKey), areOn ? 1 : game.TipsOff);
    Services::Current().Settings.Save();
}

}  // namespace

// Puts both heroes side by side and marks the chosen one. The child is held by reference in the
// click handlers, so it must live as long as the buttons. The first marking doesn't call changed;
// a click does, after the new image is stored, so the callback can read it from the child.
void PutHeroChoice(Ground ground, ShooterChild& child, std::function<void()> changed) {
    const auto put = [&](int image, const char* name) -> Button& {
        // The centres are 340 apart and each button is 300 wide, which leaves a gap of 40.
        const Place place = At(Anchor::Center, {image == 0 ? -170.0f : 170.0f, 0}, {300, 320});
        Button& button = PutButton(ground, place, Wording());
        button.Object().Name = name;
        PutLivingHero(button, Fill(16), image);
        return button;
    };
    const std::array<Button*, 2> buttons{&put(0, "Boy"), &put(1, "Girl")};
    // The array of pointers is copied into the lambda, and the lambda into each click handler,
    // because both outlive this call.
    const auto choose = [&child, buttons](int image) {
        child.Image = image;
        for (const int each : {0, 1}) SetColor(*buttons[each], each == image ? Palette::Sun : Palette::Mist);
    };
    choose(child.Image);
    for (const int image : {0, 1}) {
        buttons[image]->Clicked.Add(buttons[image], [choose, image, changed] {
            GlobalSoundManager::PlayButtonSound(true);
            choose(image);
            changed();
        });
    }
}

// Building goes on over several frames, so members such as strip and goals are still unset for a
// while after this returns.
void ShooterMenu::OnStart() {
    ChildSync::Instance()->SendScore();
    StartRoutine(Build());
}

// The places are read first, no larger than they are shown. Whoever is asked how the first round was sees what is new
// afterwards.
Task<> ShooterMenu::Build() {
    // Everything is loaded before the canvas is made. The order further down matters too: pages
    // must exist before PutPage is called, and PutPage must have set strip before PutPlaces fills
    // it. The splash goes only when all of that stands.
    const float volume = WorldGame::Instance()->GetParts().MusicVolume;
    SoundManager::ContinueMusic(co_await LoadSound(std::string(game.Music)), true, volume, 1);
    co_await AppSystem::LoadPictures(game.GetPlace(0), GroundScale);
    co_await AppSystem::LoadPictures(std::string(game.Name) + "-places", CardScale);
    const Canvas& canvas = AddCanvas(Object().AddChild("Menu"));
    const Sprite ground = GetPicture(game.GetPlace(0));
    canvas.Put<Image>(At(Anchor::Center, {}, ground->Picture->Size()), ground);
    canvas.Put<Image>(Fill(), game.MenuShade);
    canvas.Put<FallingShapes>(Fill());
    pages = &canvas.Put<PageStack>(Fill());
    pages->Left.Add(this, &ShooterMenu::Leave);
    pages->Open([this](Box& page) { PutPage(page); });
    PutPlaces();
    GameLoaderSplash::Hide();
    co_await Until([] { return !RecommendationSystem::IsOpen(); });
    ShowNews();
}

// The width follows the canvas up to 1080: there the panel is 1040 wide and the strip 1020, and on
// a canvas of 900 they are 860 and 840.
void ShooterMenu::PutPage(Ground page) {
    const float width = std::min(Object().GetBelow<Canvas>().front()->GetBox().GetSize().X, 1080.0f);
    PutPanel(page, At(Anchor::Center, {0, 30}, {width - 40, 870}), Palette::Paper.WithAlpha(0.88f));
    strip = &page.Put<LevelStrip>(At(Anchor::Center, {0, 30}, {width - 60, 790}));
    // From the first movement until NotePlace hears that the strip has settled, RefusesTap turns
    // down every start.
    strip->Moving.Add(this, [this] { isMoving = true; });
    strip->Settled.Add(this, &ShooterMenu::NotePlace);
    strip->Pressed.Add(this, [this](int place) { TapPlace(place); });
    PutHero(page);
    page.Put<MXConnectUI>(Fill(),
                          MXConnectUI::Menu{.Launch = [this] { Start(); }, .Refuses = [this] { return RefusesTap(); }});
    PutButtons(page);
    goals = &page.Put<GoalsPage>(Fill());
    // Closing the goals counts as having seen the new rewards. The pulse started by ShowNews can
    // be stopped at any size, so the scale is set back to 1 by hand.
    goals->Closed.Add(this, [this] {
        ShooterVisit::Instance()->NewRewards.clear();
        Tweens::Current().KillAllOf(goalsButton->Object());
        goalsButton->Object().Transform.SetScale(1);
    });
    // Needs parentsButton, so it has to come after PutButtons, which gives that button no click
    // handler of its own.
    GameParents::PutEntry(page, parentsButton);
}

// The season can be switched while the menu is open, and a brush can come.
void ShooterMenu::OnFrame() {
    // The flag makes this happen once per menu, though the state is asked for again each frame
    // until a brush is connected.
    if (!isBrushNoted && Sdk().GetConnectionState(1) >= UIKit::ConnectionState::Connected) {
        isBrushNoted = true;
        ChildStore::Instance()->RegisterBrushes();
    }
    // Frames pass while Build is still loading, when there is no strip yet. PutPlaces stores the
    // new season, so one switch rebuilds the strip once.
    if (strip != nullptr && isSeason != AppStartHook::Current().IsChristmasActive()) PutPlaces();
}

void ShooterMenu::PutHero(Ground page) {
    Button& back = PutIconButton(page, At(Anchor::TopLeft, {30, -30}, {110, 110}), GetPicture("icons/back"));
    back.Object().Name = "Leave";
    back.Clicked.Add(this, &ShooterMenu::Leave);
    Button& button = page.Put<Button>(At(Anchor::Top, {0, -60}, {500, 420}));
    button.Object().Name = "Hero";
    button.Clicked.Add(this, &ShooterMenu::OpenEditor);
    // The lowest 90 are kept free for the name sign, which is 84 high.
    hero = &button.Put<Box>(Fill({.Bottom = 90}));
    ShowHero();
    Image& sign = button.Put<Image>(Along(Anchor::Bottom, 84), Shapes::Rounded(42), Palette::Paper.WithAlpha(0.9f));
    sign.CatchesTouches = false;
    sign.Put<Label>(Fill(14), Child().GetDisplayName(), Texts::Heading).FitBetween(28, Texts::Heading.Size);
}

// Used for the first showing and again after the editor has changed the image, so the old figure
// must go before the new one is put. The loop ends when the box is empty or its first child is
// inactive.
void ShooterMenu::ShowHero() {
    while (hero->Object().ChildCount() > 0 && hero->Object().Child(0).IsActiveItself())
        hero->Object().Child(0).Destroy();
    PutLivingHero(*hero, Fill(), Child().Image);
}

// The click sound is played here and not in the methods it opens, because ShowNews calls OpenGoals
// and OpenStats without any tap. OpenEditor and OpenLanguages are bound to their buttons directly
// and play it themselves.
Button& ShooterMenu::PutSign(Ground page, float x, const char* icon, void (ShooterMenu::*open)()) {
    Button& button = PutIconButton(page, At(Anchor::Bottom, {x, 60}, {130, 130}), GetPicture(icon));
    button.Clicked.Add(this, [this, open] {
        GlobalSoundManager::PlayButtonSound(true);
        (this->*open)();
    });
    return button;
}

// Five buttons of 130 stand 160 apart, from -320 to 320, with gaps of 30. Two are remembered: the
// goals button for its pulse and the parents button for GameParents.
void ShooterMenu::PutButtons(Ground page) {
    goalsButton = &PutSign(page, -320, "icons/medal", &ShooterMenu::OpenGoals);
    PutSign(page, -160, "icons/statistics", &ShooterMenu::OpenStats);
    PutSign(page, 0, "icons/question", &ShooterMenu::ShowHowToPlay);
    PutSign(page, 160, "icons/settings", &ShooterMenu::OpenSettings);
    parentsButton = &PutIconButton(page, At(Anchor::Bottom, {320, 60}, {130, 130}), GetPicture("icons/parents"));
}

// Replaces all levels of the strip, so it also serves when the season changes. Names count from
// one: place 0 is shown with the number 1. The strip is handed the last open place along with the
// levels.
void ShooterMenu::PutPlaces() {
    isSeason = AppStartHook::Current().IsChristmasActive();
    std::vector<LevelStrip::Level> levels;
    for (int place = 0; place < game.GetPlaceCount(); ++place) {
        levels.push_back(
            {.Picture = CutCard(game.GetPlace(place)),
             .Name = game.IsSeasonPlace(place)
                         ? Wording(Key("_Shooter_Winter"))
                         : Wording("%1 %2").With("%1", Key("_LevelUp_Level")).With("%2", std::to_string(place + 1)),
             .IsLocked = !IsOpen(place)});
    }
    strip->SetLevels(std::move(levels), GetLastOpenPlace());
}

// The place kept here is the one RefusesTap checks and Start enters.
void ShooterMenu::NotePlace(int place) {
    isMoving = false;
    ShooterVisit::Instance()->CurrentSelectedLevel = place;
}

// Levels count from one and places from zero, so a child on level 3 has places 0, 1 and 2. A
// season place is open at any level.
bool ShooterMenu::IsOpen(int place) const {
    return place < Child().Progress.level || game.IsSeasonPlace(place);
}

// Goes down from the end, so an open season place at the end wins over the child's own level. With
// five places, level 3 and no season place it steps 4, 3, 2 and returns 2. Place 0 is returned
// without being checked.
int ShooterMenu::GetLastOpenPlace() const {
    int place = game.GetPlaceCount() - 1;
    while (place > 0 && !IsOpen(place)) --place;
    return place;
}

// A new level comes before new rewards, these before a high score, and adverts get their turn only
// when there is no news.
void ShooterMenu::ShowNews() {
    ShooterVisit& visit = *ShooterVisit::Instance();
    // Taken and cleared even if something more important is shown, so a high score that loses to a
    // new level isn't announced at a later visit. New rewards stay in the list instead and are
    // still marked when the goals are opened by hand.
    const bool hasHighScore = std::exchange(visit.NewHighScore, false);
    if (std::exchange(visit.NewLevelUnlocked, false)) {
        const int level = Child().Progress.level;
        // In the season the last level opens no place that wasn't open.
        const Wording text = static_cast<std::size_t>(level) <= game.Places.size()
                                 ? Wording(Key("_LevelupPopupText"))
                                 : Key("_Shooter_HigherLevel").With("%#LEVEL#%", std::to_string(level));
        ShowLevelUp(GetPicture(game.GetHero(Child().Image) + "/winner/2"), Receiver(this, &ShooterMenu::AskForStars),
                    text);
    } else if (!visit.NewRewards.empty()) {
        // Runs without an end until the Closed handler in PutPage stops it.
        Tween::Scale(goalsButton->Object(), 1.08f, 0.66f).SetLoops(Tween::Forever, LoopKind::BackAndForth);
        OpenGoals();
    } else if (hasHighScore) {
        OpenStats();
    } else {
        SiblingAdvert::Offer(*pages, game.AdvertCode, std::string(game.AdvertPrefix));
        // A count of 1 means that only the menu itself is open, so the email page isn't offered on
        // top of an advert.
        if (pages->Count() == 1) EmailCapture::Offer(*pages, std::string(game.EmailPrefix));
    }
}

// The answer to the level-up popup makes no difference.
void ShooterMenu::AskForStars(PopupAnswer) {
    RateAppPopup::ShowRateAppPopup();
}

// Only reads the new rewards; they are cleared when the page closes, so each goal can still be
// marked as new here.
void ShooterMenu::OpenGoals() {
    const ShooterChild& child = Child();
    const LevelRules rules = game.GetRules();
    const std::vector<int>& news = ShooterVisit::Instance()->NewRewards;
    const auto goal = [&](LevelRules::Goal which, Sprite picture, Wording text) {
        const int reward = game.Levels.Rewards[which];
        return GoalsPage::Goal{.Picture = std::move(picture),
                               .Text = std::move(text),
                               .Progress = rules.GetProgress(which, child.Progress, child.totalEnemiesKilled),
                               .IsNew = std::ranges::find(news, reward) != news.end()};
    };
    // The text is given one second less than the rules return: 99 if they return 100.
    const std::string seconds = std::to_string(rules.GetSecondsNeeded(child.Progress.level) - 1);
    goals->Show(child.Progress.level, child.Progress.level >= game.GetPlaceCount(),
                {goal(LevelRules::Days, GetPicture("icons/calendar"), Key("_Shooter_RW3")),
                 goal(LevelRules::Rounds, GetPicture("icons/tooth"), Key("_Shooter_RW5").With("%#SECONDS#%", seconds)),
                 goal(LevelRules::Own, GetPicture(std::string(game.Enemies.front()) + "/up-0"), game.Say("RW9"))});
}

// Darkens the page below and puts a titled panel with a close button on it, then lets build add
// the content. The outer lambda refers to this call's parameters and moves the title out, so it
// must run once and before OpenSheet returns. The close handler outlives the call and therefore
// holds only this.
void ShooterMenu::OpenSheet(float height, Wording title, const std::function<void(Box& sheet)>& build) {
    pages->OpenOver([&](Box& page) {
        page.Put<Image>(Fill(), Palette::Ink.WithAlpha(0.6f));
        Image& sheet = PutPanel(page, At(Anchor::Center, {}, {820, height}));
        sheet.Put<Label>(At(Anchor::Top, {0, -50}, {560, 100}), std::move(title), Texts::Title)
            .FitBetween(34, Texts::Title.Size);
        Button& close =
            PutIconButton(sheet, At(Anchor::TopRight, {-24, -24}, {96, 96}), GetPicture("icons/close"), Palette::Mist);
        close.Object().Name = "Close";
        close.Clicked.Add(this, [this] {
            GlobalSoundManager::PlayButtonSound(false);
            pages->Close();
        });
        build(sheet.GetBox());
    });
}

void ShooterMenu::OpenStats() {
    // Where all enemies ever beaten are the record, it says no more than their number.
    const bool hasRecord = game.IsBestByRound;
    // The height leaves 100 below the last row: the first row ends at 190 + 250 = 440 of 540, the
    // second at 470 + 250 = 720 of 820.
    OpenSheet(hasRecord ? 820 : 540, Key("_Shooter_Stats"), [this, hasRecord](Box& sheet) {
        const auto put = [&sheet](float top, Sprite picture, Wording text, int value) {
            Image& row = sheet.Put<Image>(At(Anchor::Top, {0, -top}, {720, 250}), Shapes::Rounded(40), Palette::Mist);
            row.Put<Image>(At(Anchor::Left, {24, 0}, {180, 200}), std::move(picture)).KeepsAspect = true;
            row.Put<Label>(Fill({.Left = 220, .Bottom = 130, .Right = 20, .Top = 20}), std::move(text), Texts::Centered)
                .FitBetween(28, 44);
            row.Put<Label>(Fill({.Left = 220, .Bottom = 16, .Right = 20, .Top = 110}), std::to_string(value),
                           Texts::Title)
                .FitBetween(40, 96);
        };
        put(190, GetPicture(std::string(game.Enemies.front()) + "/up-0"), game.Say("Total"),
            Child().totalEnemiesKilled);
        if (hasRecord) put(470, GetPicture("icons/crown"), Key("_HIGHSCORE"), Child().Score);
    });
}

void ShooterMenu::OpenEditor() {
    GlobalSoundManager::PlayButtonSound(true);
    OpenSheet(1000, Child().GetDisplayName(), [this](Box& sheet) {
        // An age of zero or less is left out instead of being shown.
        if (Child().Age > 0) {
            sheet
                .Put<Label>(At(Anchor::Top, {0, -160}, {600, 70}),
                            Key("_Shooter_Age").With("%#AGE#%", std::to_string(Child().Age)), Texts::Heading)
                .FitBetween(28, Texts::Heading.Size);
        }
        Box& choice = sheet.Put<Box>(At(Anchor::Center, {0, 0}, {760, 380}));
        // The new image is already in the child when this callback runs, so SAVE stores it and
        // ShowHero draws it in the menu beneath the sheet.
        PutHeroChoice(choice, Child(), [this] {
            ChildStore::Instance()->SAVE();
            ShowHero();
        });
        // Only closes, since each choice was saved when it was made. Closing by the cross
        // therefore keeps the choice as well.
        PutButton(sheet, At(Anchor::Bottom, {0, 60}, {440, 130}), Key("_GenericText_OK")).Clicked.Add(this, [this] {
            GlobalSoundManager::PlayButtonSound(true);
            pages->Close();
        });
    });
}

void ShooterMenu::OpenSettings() {
    const bool hasModes = CanSetUpBrush();
    const float below = game.OffersLanguages ? 150 : 0;
    // The brush modes take the bottom 1060 of the sheet. Without languages it is 1580 high, so
    // they begin at 520, below the tips row that ends at 480. The extra 150 moves them to 670, and
    // the language button fits in from 520 to 640.
    OpenSheet((hasModes ? 1580 : 620) + below, Key("_SettingsPage_Header"), [this, hasModes](Box& sheet) {
        const auto put = [&sheet](float top, Wording text, bool isOn) -> Toggle& {
            sheet
                .Put<Label>(At(Anchor::TopLeft, {30, -top}, {430, 110}), std::move(text),
                            TextStyle{.Size = Texts::Heading.Size, .IsBold = true})
                .FitBetween(28, Texts::Heading.Size);
            return PutSwitch(sheet, At(Anchor::TopRight, {-25, -top}, {190, 100}), isOn);
        };
        // Sound is one setting for everybody, while tips are kept for the current child.
        put(210, Key("_Shooter_Sound"), GlobalSoundManager::GetAllowSound()).Changed.Add(this, [](bool isOn) {
            GlobalSoundManager::SetAllowSound(isOn);
        });
        put(370, Key("_Shooter_Tips"), WantsTips(game)).Changed.Add(this, [this](bool isOn) { SetTips(game, isOn); });
        if (game.OffersLanguages) {
            PutButton(sheet, At(Anchor::Top, {0, -520}, {640, 120}), Key("_SettingsPage_General_ButtonLabel_Language"),
                      Palette::Plum)
                .Clicked.Add(this, &ShooterMenu::OpenLanguages);
        }
        if (hasModes) sheet.Put<ETB_ModeSelect>(At(Anchor::Bottom, {0, 20}, {820, 1040}));
    });
}

// Opens over the settings without closing them first.
void ShooterMenu::OpenLanguages() {
    GlobalSoundManager::PlayButtonSound(true);
    OpenSheet(1500, Key("_SettingsPage_General_ButtonLabel_Language"),
              [](Box& sheet) { sheet.Put<LanguagePage>(Fill({.Left = 20, .Bottom = 30, .Right = 20, .Top = 170})); });
}

// The flag covers the time in which pictures are loading, so an impatient second tap doesn't open
// two tutorials. That second call is dropped together with its afterwards.
void ShooterMenu::OpenTutorial(std::function<void()> afterwards) {
    if (!std::exchange(isExplaining, true)) StartRoutine(Explain(std::move(afterwards)));
}

// Loads the pictures, then lists the pages: an introduction, one demonstration per side and a look
// at the next place. Afterwards may be empty; then the tutorial just closes.
Task<> ShooterMenu::Explain(std::function<void()> afterwards) {
    const std::string own = game.GetHero(Child().Image);
    co_await AppSystem::LoadPictures(own + "/winner/2", WinnerScale);
    for (const std::string& folder : {own + "/up", own + "/down", own + "/side", std::string(game.Enemies.front())}) {
        co_await AppSystem::LoadPictures(folder, FigureScale);
    }
    // Loading is over, and from here to the opened page nothing waits, so no tap can come in
    // between.
    isExplaining = false;
    std::vector<TutorialPages::Page> shown{{.Title = game.Say("Intro"),
                                            .Text = game.Say("IntroText"),
                                            .Picture = GetPicture(game.GetHero(Child().Image) + "/winner/2")}};
    constexpr std::array texts{"_Shooter_BrushUp", "_Shooter_BrushDown", "_Shooter_BrushLeft", "_Shooter_BrushRight"};
    // Side is captured by value, because the page is shown long after this loop has ended.
    for (const Direction side : AllSides) {
        shown.push_back({.Text = Key(ForSide(texts, side)), .Show = [this, side](Ground ground) {
                             ground.Put<ShooterDemo>(Fill(), game, Child().Image, side);
                         }});
    }
    // Shows the second place, cut from the card pictures that Build has loaded.
    shown.push_back({.Title = Key("_Shooter_NextPlace"),
                     .Text = Key("_Shooter_NextPlaceText"),
                     .Picture = CutCard(game.GetPlace(1))});
    pages->Open([&](Box& page) {
        page.Put<Image>(Fill(), Palette::Sky);
        // The tutorial must be closed before afterwards runs: Start passes ShowTip, which opens
        // its own page on the same stack, and a later Close would hit that one. The handler keeps
        // its own copy of afterwards, as this routine has ended by then.
        page.Put<TutorialPages>(Fill(), std::move(shown), bool(afterwards)).Finished.Add(this, [this, afterwards] {
            pages->Close();
            if (afterwards) afterwards();
        });
    });
}

// Without a brush there is no other button to play.
void ShooterMenu::TapPlace(int place) const {
    // A locked place takes the same way as a ready brush and so never asks for a brush. An open
    // place without a ready brush plays the sound and asks for one.
    MXConnectUI& brushes = *MXConnectUI::Instance();
    if (!IsOpen(place) || Sdk().GetConnectionState(1) == UIKit::ConnectionState::Ready) return brushes.Play();
    GlobalSoundManager::PlayButtonSound(true);
    brushes.AskForBrush();
}

// A moving strip refuses without a word, because CurrentSelectedLevel still names the place it
// came from. A settled strip on a locked place says why.
bool ShooterMenu::RefusesTap() const {
    if (isMoving) return true;
    if (IsOpen(ShooterVisit::Instance()->CurrentSelectedLevel)) return false;
    GlobalUIController::ShowTextAlert(Key("_Shooter_LevelLocked"));
    return true;
}

// Who switches the brush on has no finger left for another place.
void ShooterMenu::Start() {
    // If the selected place is locked, the round moves to the last open one: on level 2 with no
    // season place, a selected place 4 becomes place 1.
    ShooterVisit& visit = *ShooterVisit::Instance();
    if (!IsOpen(visit.CurrentSelectedLevel)) visit.CurrentSelectedLevel = GetLastOpenPlace();
    GlobalSoundManager::PlayButtonSound(true);
    Child().ForgetLastWeek();
    visit.NewRewards.clear();
    // Once is asked last, so it is reached only by a child without any games and while no brush is
    // running. The name in its text keeps children apart.
    if (Child().Games == 0 && !TutorialPages::IsBrushRunning() &&
        WorldGame::Instance()->Once("How to play, " + Child().Name)) {
        return OpenTutorial([this] { ShowTip(); });
    }
    ShowTip();
}

// Goes straight to the level when tips are off or the brush already runs, so no brushing time is
// lost to reading.
void ShooterMenu::ShowTip() {
    if (!WantsTips(game) || TutorialPages::IsBrushRunning()) return EnterLevel();
    std::vector<int> rewards = Child().Progress.rewards;
    // That for many days promises a new place.
    const bool isLastOpen = Child().Progress.level >= static_cast<int>(game.Places.size());
    // Marks the reward for days as if it were earned, so that MissingReward passes over it. This
    // is done on a copy and leaves the child's progress alone.
    if (isLastOpen) rewards[static_cast<std::size_t>(game.Levels.Rewards[LevelRules::Days])] = 1;
    const std::optional<int> missing = MissingReward(rewards);
    // If the missing reward is number 0, the tip is 6; if it is number 4, the tip is 2. The number
    // completes the text's key, as in _Shooter_TUTORIAL6.
    const int tip = Child().Games == 0 || !missing ? FirstTip : TipOfReward[static_cast<std::size_t>(*missing)];
    pages->Open([&](Box& page) {
        page.Put<LevelTip>(Fill(), GetPicture(game.GetHero(Child().Image) + "/up/2"),
                           Key(fmt::format("_Shooter_TUTORIAL{}", tip)))
            .Done.Add(this, &ShooterMenu::EnterLevel);
    });
}

// Several ways lead here, and a second call while the level is being opened does nothing.
void ShooterMenu::EnterLevel() {
    if (std::exchange(isEntering, true)) return;
    WorldGame::Open(WorldScene::Level);
}

// Serves both the back button and the page stack's Left. New rewards are dropped here too, so they
// aren't announced again at the next visit.
void ShooterMenu::Leave() {
    GlobalSoundManager::PlayButtonSound(false);
    ShooterVisit::Instance()->NewRewards.clear();
    WorldGame::Leave();
}

}  // namespace App
