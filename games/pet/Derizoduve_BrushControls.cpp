/*
 * Runs the tooth-brushing game. OnStart builds the page and waits for the start button, which
 * leads, by way of a tutorial on the first run, into a coroutine that opens the mouth and puts a
 * bacterium on each tooth point. Only then does startgame let OnFrame work: it moves the brush and
 * tells each bacterium whether it is being brushed. Bacteria answer through their Gone event, and
 * BacteriumGone counts them until OnFrame ends the round and a popup offers another.
 */
#include "games/pet/Derizoduve_BrushControls.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <map>

#include "app/account/UserAccount.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Services.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/net/Json.h"
#include "engine/storage/Resources.h"
#include "engine/storage/Settings.h"
#include "games/pet/Derizoduve_AccessoriesScript.h"
#include "games/pet/Derizoduve_BacteriaScript.h"
#include "games/pet/Derizoduve_NuboAnimations.h"
#include "games/pet/Derizoduve_NuboHungerScript.h"
#include "games/pet/Pet.h"
#include "games/pet/PetGrowth.h"
#include "games/pet/PetHud.h"

namespace App {

struct ToothPoint {
    float x = 0;
    float y = 0;
};
JSON_RECORD(ToothPoint, x, y)

namespace {

// A round ends only when this many are gone, so the points file has to hold at least as many
// places.
constexpr int Wanted = 10;
// Added for each bacterium as it goes, so ten of them bring 50.
constexpr float ForEach = 5;  // hygiene
constexpr Vector2 MouthPage{660, 480};
// Enlarges the page and the tooth points alike, which keeps bacteria on their teeth; 660 by 480
// becomes 858 by 624.
constexpr float MouthScale = 1.3f;
constexpr int MouthFrames = 35;
constexpr float ReachOfBrush = 90;

Settings& Stored() {
    return Services::Current().Settings;
}

// On the page of the mouth, from its upper left corner.
std::vector<Vector2> TeethPositions() {
    using Points = std::map<std::string, ToothPoint>;
    // A missing or unreadable file gives no places and so no bacteria. The map sorts by name as
    // text, "10" before "2", and that order decides both when a place is filled and with which
    // kind.
    const std::string text = Resources::Current().ReadText("pictures/pet/teeth/points").value_or("");
    std::vector<Vector2> places;
    for (const auto& [name, point] : FromJson<Points>(text).value_or(Points())) places.push_back({point.x, point.y});
    return places;
}

// Kinds come in pairs and start over after six: 0 and 1 are Static, 2 and 3 Tougher, 4 and 5
// Jumping, 6 and 7 Static again.
Derizoduve_BacteriaScript::Kind KindOf(std::size_t index) {
    using enum Derizoduve_BacteriaScript::Kind;
    constexpr std::array kinds{Static, Tougher, Jumping};
    return kinds[index / 2 % kinds.size()];
}

}  // namespace

void Derizoduve_BrushControls::Build(GameObject& root) {
    AddCanvas(root).Put<Derizoduve_BrushControls>(Fill());
}

void Derizoduve_BrushControls::OnStart() {
    burshAudioSource = &Object().Add<SoundSource>(GetSound("pet/scrub"));
    burshAudioSource->Loops = true;
    Put<Image>(Fill(), Palette::Sky);
    PutHead();
    Image& picture = Put<Image>(At(Anchor::Center, {290, -560}, {150, 400}), GetPicture("brushes/kestrel"));
    picture.CatchesTouches = false;
    picture.KeepsAspect = true;
    // The finger holds it at its bristles.
    picture.GetBox().SetPivot({0.5f, 0.85f});
    brush = HeldTool(picture, 0);
    // It stands in there.
    Put<Image>(At(Anchor::Bottom, {290, 40}, {230, 270}), GetPicture("brushes/beaker")).CatchesTouches = false;
    PutProgress();
    PutWayBack(*this, "Leave teeth", [] { ReturnHome(TeethScene); });
    gameOverPopupControl = &Put<GenericPopupController>(Fill());
    SoundManager::PlayMusic(GetSound("pet/bath"), true, 0.35f, 1);

    Button& start = PutButton(*this, At(Anchor::Bottom, {0, 520}, {520, 150}), Key("_START_GAME"));
    start.Object().Name = "Start";
    // Holds whichever page stands before the game: this button first, later the tutorial's ground.
    startPage = start.Object();
    start.Clicked.Add(this, &Derizoduve_BrushControls::StartButtonGame);
}

// So near that it fills the screen.
void Derizoduve_BrushControls::PutHead() {
    const int phase = std::clamp(Stored().Get("EvolutionStage", PetGrowth::Baby), PetGrowth::Baby, PetGrowth::Grown);
    // Dividing by the share makes the box larger for a phase that fills less of it; a share of 0.5
    // would double both sides. The box hangs on its bottom edge, so that edge stays put whatever
    // the size.
    const Vector2 size = Vector2(3498, 3700) / Derizoduve_AccessoriesScript::GetShare(phase);
    Box& head = Put<Box>(Place{Anchor::Center, Anchor::Center, Anchor::Bottom, {0, -1209}, size});
    figure = &head.Object().Add<Derizoduve_AccessoriesScript>(phase);
    head.Object().Add<Derizoduve_NuboAnimations>(Derizoduve_NuboAnimations::Place::Teeth);
    mouthAnim = &Put<Box>(At(Anchor::Center, {0, -130}, MouthPage * MouthScale));
    mouthAnim->Put<Image>(Fill(), GetPicture("pet/teeth/mouth")).CatchesTouches = false;
    teethImage = &mouthAnim->Put<Image>(Fill(), GetPicture("pet/teeth/dirt"));
    teethImage->CatchesTouches = false;
    // Hidden until OpenMouthAnimation, which swaps it for the figure's own mouth.
    mouthAnim->Object().SetActive(false);
}

void Derizoduve_BrushControls::PutProgress() {
    Image& pill = Put<Image>(At(Anchor::Top, {40, -30}, {560, 92}), Shapes::Rounded(46), Palette::Sky);
    fillImage = &PutProgressBar(pill, Fill({.Left = 30, .Bottom = 24, .Right = 150, .Top = 24}));
    percentagecompletetext = &pill.Put<Label>(At(Anchor::Right, {-16, 0}, {130, 70}), "0/10", Texts::Heading);
    percentagecompletetext->FitBetween(28, 46);
}

void Derizoduve_BrushControls::StartButtonGame() {
    GlobalSoundManager::PlayButtonSound(true);
    startPage->Destroy();
    constexpr char SeenKey[] = "Derizoduve_SeenTutorial";
    if (Stored().Get(SeenKey, 0) == 1) return CloseTutorialPage();
    // Stored before the page is shown, so the tutorial counts as seen even if the player leaves
    // without pressing OK.
    Stored().Set(SeenKey, 1);
    const PopupPanel page = PutPopupPanel(*this, {PopupWidth(GetBox()), 620});
    startPage = page.Ground.Object();
    page.Panel.Put<Image>(At(Anchor::Top, {0, -50}, {200, 200}), GetPicture("bacteria/0-0")).KeepsAspect = true;
    page.Panel
        .Put<Label>(Fill({.Left = 50, .Bottom = 190, .Right = 50, .Top = 260}), Key("_Derizoduve_Minigame_Tutorial"),
                    Texts::Centered)
        .FitBetween(28, 44);
    PutButton(page.Panel, At(Anchor::Bottom, {0, 40}, {400, 120}), Key("_GenericText_OK"))
        .Clicked.Add(this, &Derizoduve_BrushControls::CloseTutorialPage);
}

// Reached from the tutorial's OK button with the page still up, or straight from StartButtonGame,
// which has already destroyed the start button; hence the check.
void Derizoduve_BrushControls::CloseTutorialPage() {
    if (startPage) startPage->Destroy();
    SoundManager::ContinueSound(SoundManager::SFXType::Cheer);
    StartRoutine(OpenMouthAnimation());
}

Task<> Derizoduve_BrushControls::OpenMouthAnimation() {
    figure->GetMouth().Object().SetActive(false);
    mouthAnim->Object().SetActive(true);
    // Takes 35 steps of 30 ms, about a second. Width starts near 0.4 and height near 0, so a slit
    // opens: at step 7 the scale is 0.52 by 0.2, at the last exactly 1 by 1. The first step sets
    // its scale before any wait, so the mouth doesn't flash up at full size.
    for (int frame = 1; frame <= MouthFrames; ++frame) {
        const float open = static_cast<float>(frame) / MouthFrames;
        mouthAnim->Object().Transform.Scale = {0.4f + 0.6f * open, open, 1};
        co_await GameTime(30ms);
    }
    co_await SpawnBacteria();
}

Task<> Derizoduve_BrushControls::SpawnBacteria() {
    for (const Vector2 point : TeethPositions()) {
        // Points count downwards from the upper left corner while Y here grows upwards, hence the
        // minus: (100, 50) lands at (130, -65).
        const Vector2 place = Vector2(point.X, -point.Y) * MouthScale;
        const Engine::Place at{Anchor::TopLeft, Anchor::TopLeft, Anchor::Center, place, {130, 130}};
        // The size before push_back is this bacterium's own index.
        auto& bacterium = mouthAnim->Put<Derizoduve_BacteriaScript>(at, KindOf(bacteriaList.size()));
        bacterium.Gone.Add(this, &Derizoduve_BrushControls::BacteriumGone);
        bacteriaList.push_back(&bacterium);
        co_await GameTime(100ms);
    }
    rubbing.Begin(brush.GetPlace());
    // Set last: until now OnFrame returns at once, so the brush stays put and nothing is scrubbed
    // while bacteria are still appearing.
    startgame = true;
}

void Derizoduve_BrushControls::OnFrame() {
    if (!startgame) return;
    const float seconds = FrameSeconds();
    const bool isHeld = brush.Follow(seconds);
    // Move stands before the && so that it runs on every frame of the game, held or not, and keeps
    // up with the brush.
    const bool isMoving = rubbing.Move(brush.GetPlace(), seconds) && isHeld;
    // Acts only on a change, so the looping sound isn't started anew each frame.
    if (isHeld != burshAudioSource->IsPlaying()) isHeld ? burshAudioSource->Play() : burshAudioSource->Pause();
    for (Derizoduve_BacteriaScript* bacterium : bacteriaList) {
        // Bacteria lie inside the scaled mouth, so their centres are brought into this widget's
        // space, where the brush is measured. All within reach are brushed at once, not just the
        // nearest.
        const Vector2 place = bacterium->GetBox().AreaIn(GetBox()).Center();
        if (isHeld && (place - brush.GetPlace()).Length() < ReachOfBrush) {
            if (bacterium->BrushingTooth(isMoving, seconds)) ++score;
        } else {
            bacterium->LeaveAlone();
        }
    }
    // Counts those gone rather than the score, which runs ahead while some still burst. Several
    // may go between two checks, hence >= instead of ==.
    if (currentamount >= Wanted) EndGame();
}

void Derizoduve_BrushControls::BacteriumGone() {
    ++currentamount;
    percentagecompletetext->SetText(fmt::format("{}/{}", currentamount, Wanted));
    fillImage->SetValue(static_cast<float>(currentamount) / Wanted);
    // The dirt fades faster than the count rises: 0.4 is left after five, 0.04 after eight, and
    // from the ninth on the limit holds it at 0.
    teethImage->Tint.A = std::max(0.0f, 1 - 0.12f * static_cast<float>(currentamount));
    Derizoduve_NuboHungerScript::AddHygiene(Stored(), UserAccount::Instance()->GetActiveProfile(), ForEach);
}

void Derizoduve_BrushControls::EndGame() {
    // Keeps OnFrame from ending the round again on the next frame. It also no longer pauses the
    // scrubbing sound, which is why that is stopped here.
    startgame = false;
    burshAudioSource->Stop();
    SoundManager::ContinueSound(SoundManager::SFXType::HighScore);
    gameOverPopupControl->Show(
        {.Text = Key("_NuboPet_MiniGame_ScorePage_Header").With("%#SCORE#%", std::to_string(score)),
         .ConfirmLabel = Key("_NuboPet_MiniGame_ScorePage_ReplayButton"),
         .CancelLabel = Key("_NuboPet_MiniGame_ScorePage_QuitButton")},
        Receiver(this, &Derizoduve_BrushControls::GameOverPopupResult));
}

void Derizoduve_BrushControls::GameOverPopupResult(PopupAnswer answer) {
    // Any answer but Confirm leads home.
    answer == PopupAnswer::Confirm ? OpenTeeth() : ReturnHome(TeethScene);
}

}  // namespace App
