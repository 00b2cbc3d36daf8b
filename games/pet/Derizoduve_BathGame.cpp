/*
 * Plays the bath as a chain of stages: scrub, wait for the tap, rinse, drain, dry and end. OnFrame
 * advances stageTime and calls the method of the current stage, which moves things along and
 * starts the next stage when its work is done; only the step to rinsing waits for a click on the
 * tap. Hygiene is added when scrubbing, rinsing and drying end. The tools, the figure and the
 * drops are measured in the box of this widget, so their places can be compared.
 */
#include "games/pet/Derizoduve_BathGame.h"

#include <algorithm>
#include <utility>

#include "app/account/UserAccount.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Services.h"
#include "app/shell/SoundManager.h"
#include "app/shell/UIAnimator.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "engine/core/MoveTowards.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "games/pet/Derizoduve_AccessoriesScript.h"
#include "games/pet/Derizoduve_NuboAnimations.h"
#include "games/pet/Derizoduve_NuboHungerScript.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/pet/Pet.h"
#include "games/pet/PetGrowth.h"
#include "games/pet/PetHud.h"
#include "games/pet/PetRoom.h"
#include "games/pet/PingPong.h"

namespace App {

namespace {

using Figure = Derizoduve_AccessoriesScript;

// A complete bath brings 50 in three portions. Each is added as its stage ends, so leaving early
// keeps what was earned.
constexpr float ForScrubbing = 30;
constexpr float ForRinsing = 10;
constexpr float ForDrying = 10;
constexpr float RinseTime = 4;
constexpr float PauseBeforeDrying = 1;
constexpr float countdowntoEndScreen = 3.5f;
constexpr float ReachOfTool = 150;
constexpr float FaintestDirt = 0.35f;  // nobody scrubs what can't be seen
constexpr Vector2 NuboSize{728, 770};

Random& Dice() {
    return Loop::Current().GetRandom();
}

Settings& Stored() {
    return Services::Current().Settings;
}

}  // namespace

// The step grows as Left shrinks, so a spot goes faster towards its end: 0.1 seconds take 0.05 off
// when Left is 2, and 0.2 when it is 0.5. Alpha sinks by the same step but stops at FaintestDirt
// until the spot is clean. True comes just once, from the rub that finishes it.
bool Derizoduve_BathGame::Dirt::Rub(float seconds) {
    if (IsClean()) return false;
    const float step = seconds / Left;
    Left -= step;
    Alpha = IsClean() ? 0 : std::max(FaintestDirt, Alpha - step);
    return IsClean();
}

void Derizoduve_BathGame::Build(GameObject& root) {
    AddCanvas(root).Put<Derizoduve_BathGame>(Fill());
}

// The order of the Put calls decides what covers what: room, pet, foam, tub, water, tools. PutDirt
// also needs the figure from PutNubo, and PutTub needs foamBox.
void Derizoduve_BathGame::OnStart() {
    sound = &Object().Add<SoundSource>();
    sound->Loops = true;
    PutRoom();
    behindTub = &Put<Box>(Fill());
    PutNubo(true);
    PutDirt();
    foamBox = &Put<Box>(Fill());
    PutTub();
    PutWater();
    PutTools();
    PutWayBack(*this, "Leave bath", [] { ReturnHome(BathScene); });
    endScreen = &Put<GenericPopupController>(Fill());
    SoundManager::PlayMusic(GetSound("pet/bath"), true, 0.35f, 1);
}

// Of the bathroom, what doesn't stand in the way.
void Derizoduve_BathGame::PutRoom() {
    PetRoom& room = Put<PetRoom>(Fill(), PetPage::Bathroom);
    room.DisplayAll();
    for (const itemType type : {itemType::bathroom_sink, itemType::bathroom_pot, itemType::bathroom_tub}) {
        // Has to follow DisplayAll, which would otherwise show these three again.
        room.Display(type, nullptr);
    }
}

// Runs twice: for the tub, and again by StartDrying for the pet outside it. The old pet is
// destroyed first, so anything measured on figure before has to be measured anew.
void Derizoduve_BathGame::PutNubo(bool isInTub) {
    if (nubo) nubo->Destroy();
    // A missing stage counts as Baby, and a stored one out of range is brought to the nearest
    // valid phase, which the tables of the figure depend on.
    const int phase = std::clamp(Stored().Get("EvolutionStage", PetGrowth::Baby), PetGrowth::Baby, PetGrowth::Grown);
    // Cancels the smaller share of younger forms. With a share of 0.8 the box becomes 910 by
    // 962.5, and the figure in it is 728 by 770 again.
    const Vector2 size = NuboSize / Figure::GetShare(phase);
    Box& place = behindTub->Put<Box>(At(Anchor::Bottom, {0, isInTub ? 470.0f : 330.0f}, size));
    nubo = place.Object();
    figure = &place.Object().Add<Figure>(phase);
    place.Object().Add<Derizoduve_NuboAnimations>(Derizoduve_NuboAnimations::Place::Bath);
}

// On what looks out of the tub.
void Derizoduve_BathGame::PutDirt() {
    constexpr std::array<Vector2, 5> shares{
        {{0.16f, 0.68f}, {0.84f, 0.66f}, {0.5f, 0.89f}, {0.2f, 0.4f}, {0.8f, 0.4f}}};
    soapBox = &behindTub->Put<Box>(Fill());  // it hides no mud
    const Rect body = figure->Part("body").AreaIn(GetBox());
    for (std::size_t i = 0; i < dirt.size(); ++i) {
        // The shares run from the lower left corner of the body's area, and there has to be one
        // for every spot in dirt. behindTub fills this widget, so an area measured here is valid
        // in it.
        const Vector2 place = body.Position + body.Size * shares[i];
        dirt[i].Picture = &behindTub->Put<Image>(At(Anchor::Center, place, {120, 120}), GetPicture("pet/things/dirt"),
                                                 Color::Rgb(0x8a6a4c));
        dirt[i].Picture->CatchesTouches = false;
        // Five turns of 72 degrees make the same picture look different on every spot.
        dirt[i].Picture->Object().Transform.SetAngle(72.0f * static_cast<float>(i));
    }
}

// An unknown one is the first.
void Derizoduve_BathGame::PutTub() {
    const Derizoduve_ItemLibrary& library = Derizoduve_PlayerData::Instance()->itemLibrary;
    const Derizoduve_itemDetails* shown = library.Find(Stored().Get("Tub", ""));
    // Needs at least one tub in the library, as front() of an empty list is undefined.
    if (shown == nullptr || shown->type != itemType::bathroom_tub) shown = &library.Of(itemType::bathroom_tub).front();
    tub = &Put<Image>(At(Anchor::Bottom, {0, 250}, {840, 343}), GetPicture(shown->picture));
    tub->CatchesTouches = false;
    constexpr int count = 9;
    for (int i = 0; i < count; ++i) {
        // The nine bubbles lie at x from -288 to 288. With half a width of 75 the outermost reach
        // 363, which leaves 57 to the tub's edge at 420 for the swaying in MoveFoam.
        const float x = 72 * static_cast<float>(i - count / 2);
        const Vector2 middle{x, 515 + 18.0f * static_cast<float>(i % 2)};  // it turns, and stays in the tub
        Image& picture = foamBox->Put<Image>(Place{Anchor::Bottom, Anchor::Bottom, Anchor::Center, middle, {150, 150}},
                                             GetPicture("pet/things/foam"));
        picture.CatchesTouches = false;
        bubbles.push_back({&picture, x, Dice().Range(2.0f, 6.0f), static_cast<float>(Dice().Range(10, 50))});
    }
}

void Derizoduve_BathGame::PutWater() {
    stream = &Put<Image>(At(Anchor::Bottom, {0, 540}, {420, 1380}), GetPicture("pet/things/shower"));
    stream->CatchesTouches = false;
    stream->FillKind = Image::Fill::FromTop;
    // Nothing of the stream is visible until Rince fills it from the top.
    stream->FillAmount = 0;
    for (int i = 0; i < 12; ++i) {
        // The first heights are spread out so that the drops don't fall in one row; later falls
        // begin at 500, in one of the same columns.
        const Vector2 start{Dice().Range(-200.0f, 200.0f), Dice().Range(-300.0f, 500.0f)};
        Image& drop = Put<Image>(At(Anchor::Center, start, {70, 70}), GetPicture("pet/things/drop"));
        drop.CatchesTouches = false;
        drop.Object().SetActive(false);
        waterdrops.push_back(&drop);
        dropStarts.push_back({start.X, 500});
    }
    tap = &PutIconButton(*this, At(Anchor::Center, {0, 610}, {240, 240}), GetPicture("pet/things/tap"), Palette::Sun);
    tap->Object().Name = "Tap";
    tap->Clicked.Add(this, &Derizoduve_BathGame::StartRincing);
    // The bubble is placed by the last image beneath the tap. It stays hidden, like the tap
    // itself, until the scrubbing is done.
    hints[1] = &PutHint(*tap->Object().GetBelow<Image>().back(), "_MenuTutorial_28");
    tap->Object().SetActive(false);
}

void Derizoduve_BathGame::PutTools() {
    Image& sponge = Put<Image>(At(Anchor::Center, {-300, -750}, {230, 230}), GetPicture("pet/things/loofah"));
    Image& cloth = Put<Image>(At(Anchor::Center, {300, -750}, {260, 260}), GetPicture("pet/things/towel"));
    for (Image* tool : {&sponge, &cloth}) tool->CatchesTouches = false;
    loofah = HeldTool(sponge, 0.3f);
    towel = HeldTool(cloth, 0.3f);
    hints[0] = &PutHint(sponge, "_MenuTutorial_30");
    hints[2] = &PutHint(cloth, "_MenuTutorial_31");
    // The one hint shown from the start. AnnounceRinceReady shows the tap's, StartDrying the
    // towel's.
    hints[0]->Object().SetActive(true);
}

// It goes up and down until the tool is used.
Image& Derizoduve_BathGame::PutHint(Image& tool, const char* key) {
    const Vector2 place = tool.Object().GetAbove<Box>()->AreaIn(GetBox()).Center();
    // Keeps the bubble, 440 wide, within 430 of the middle: the loofah at -300 gets its hint at
    // -210.
    const float x = std::clamp(place.X, -210.0f, 210.0f);
    Image& bubble = Put<Image>(At(Anchor::Center, {x, place.Y + 210}, {440, 150}), Shapes::Rounded(50), Palette::Sun);
    bubble.CatchesTouches = false;
    bubble.Put<Label>(Fill(20), Key(key), Texts::Centered).FitBetween(28, 40);
    UIAnimator::Bounce(bubble.GetBox(), {0, 1}, 1.5f, 40);
    bubble.Object().SetActive(false);
    return bubble;
}

void Derizoduve_BathGame::OnFrame() {
    const float seconds = FrameSeconds();
    // Counts on before the stage runs. Rinse, Drain and End read it and are entered with it set to
    // 0; the other stages don't use it.
    stageTime += seconds;
    MoveFoam(seconds);
    switch (stage) {
        case Stage::Scrub:
            return Scrub(seconds);
        case Stage::RinseReady:
            return loofah.GoHome(seconds);
        case Stage::Rinse:
            return Rince(seconds);
        case Stage::Drain:
            return Drain(seconds);
        case Stage::Dry:
            return Dry(seconds);
        case Stage::End:
            towel.GoHome(seconds);
            return Twinkle(seconds);
    }
}

bool Derizoduve_BathGame::Touches(const HeldTool& tool) const {
    const Rect body = figure->Part("body").AreaIn(GetBox());
    // The middle of the tool decides, not its edge: it has to lie within the rectangle around the
    // body.
    return body.Contains(tool.Picture().GetBox().AreaIn(GetBox()).Center());
}

void Derizoduve_BathGame::Hear(const char* name) {
    // Callers repeat the name in every frame while the sound should last. An unchanged name
    // returns here, so the loop isn't started over; null means silence.
    if (std::exchange(heard, name) == name) return;
    sound->Stop();
    if (name == nullptr) return;
    sound->SetClip(GetSound(name));
    sound->Play();
}

void Derizoduve_BathGame::ShowEyes(bool areOpen) {
    figure->SetEyes(areOpen ? Figure::Eyes::Open : Figure::Eyes::Closed);
}

void Derizoduve_BathGame::GainHygiene(float amount) {
    Derizoduve_NuboHungerScript::AddHygiene(Stored(), UserAccount::Instance()->GetActiveProfile(), amount);
}

void Derizoduve_BathGame::Scrub(float seconds) {
    // Follow also moves the loofah, so it has to run in every frame of this stage, held or not.
    const bool isHeld = loofah.Follow(seconds);
    if (isHeld) hints[0]->Object().SetActive(false);
    const bool isScrubbing = isHeld && Touches(loofah);
    ShowEyes(!isScrubbing);
    Hear(isScrubbing ? "pet/scrub" : nullptr);
    // Comes after the eyes and the sound, which have to change back as soon as the scrubbing
    // stops.
    if (!isScrubbing) return;

    const Vector2 place = loofah.GetPlace();
    untilSoap -= seconds;
    if (untilSoap <= 0) {
        // Leaves one bubble for each second of scrubbing, counting no pauses. StartRincing sends
        // them into the foam.
        untilSoap = 1;
        Image& bubble = soapBox->Put<Image>(At(Anchor::Center, place, {110, 110}), GetPicture("pet/things/bubble"));
        bubble.CatchesTouches = false;
        soap.push_back({&bubble, {}});
    }
    for (Dirt& spot : dirt) {
        // Measured from the middle of the spot, so one place of the loofah can clean several spots
        // at once.
        if ((spot.Picture->GetBox().GetPosition() - place).Length() > ReachOfTool) continue;
        const bool isDone = spot.Rub(seconds);
        spot.Picture->Tint.A = spot.Alpha;
        if (isDone) SoundManager::ContinueSound(GetSound("pet/pop"));
    }
    // Once the last spot is clean the stage changes, so the hygiene for scrubbing is added a
    // single time.
    if (std::ranges::all_of(dirt, &Dirt::IsClean)) AnnounceRinceReady();
}

void Derizoduve_BathGame::AnnounceRinceReady() {
    stage = Stage::RinseReady;
    GainHygiene(ForScrubbing);
    Hear(nullptr);
    ShowEyes(true);
    // A grey loofah shows that its work is over; OnFrame takes it home from now on.
    loofah.Picture().Tint = {0.8f, 0.8f, 0.8f, 1};
    tap->Object().SetActive(true);
    hints[1]->Object().SetActive(true);
    UIAnimator::Bounce(tap->GetBox(), {0, 1}, 1, 16);
}

void Derizoduve_BathGame::StartRincing() {
    // Lets the rinsing start once: a second click finds another stage and does nothing.
    if (stage != Stage::RinseReady) return;
    stage = Stage::Rinse;
    stageTime = 0;
    tap->Object().SetActive(false);
    hints[1]->Object().SetActive(false);
    for (Soap& bubble : soap) {
        // Picks one of the foam bubbles, so there must be at least one; StartDrying clears them
        // only after the rinsing. Range has to leave out its upper end for this index to be valid.
        const auto target = static_cast<std::size_t>(Dice().Range(0, static_cast<int>(bubbles.size())));
        // The place is taken once, so the soap heads for where the foam is now and doesn't follow
        // its swaying.
        bubble.Target = bubbles[target].Picture->GetBox().AreaIn(GetBox()).Center();
    }
    for (Image* drop : waterdrops) drop->Object().SetActive(true);
    ShowEyes(false);
    Hear("pet/water");
}

void Derizoduve_BathGame::Rince(float seconds) {
    constexpr float FillSpeed = 3;
    loofah.GoHome(seconds);
    stream->FillAmount = std::min(1.0f, stream->FillAmount + FillSpeed * seconds);
    MoveDrops(waterdrops, 900, -330);
    for (const Soap& bubble : soap) {
        Vector2 place = bubble.Picture->GetBox().GetPosition();
        MoveTowards(place, bubble.Target, 200 * seconds);
        bubble.Picture->GetBox().SetPosition(place);
    }
    // The stream needs 1/3 second to fill, which is added to RinseTime, so the full shower lasts 4
    // seconds and the stage about 4.33.
    if (stageTime >= RinseTime + 1 / FillSpeed) StopRincing();
}

// Drops fall, and begin again somewhere above.
void Derizoduve_BathGame::MoveDrops(std::vector<Image*>& drops, float speed, float lowest) {
    // Used for the shower and for the wet pet, with dropStarts holding the places of the current
    // one. It must not be empty while drops move. The new place is drawn at random, so a drop may
    // go on in another column.
    for (Image* drop : drops) {
        Vector2 place = drop->GetBox().GetPosition();
        place.Y -= speed * FrameSeconds();
        if (place.Y < lowest) {
            place = dropStarts[static_cast<std::size_t>(Dice().Range(0, static_cast<int>(dropStarts.size())))];
        }
        drop->GetBox().SetPosition(place);
    }
}

void Derizoduve_BathGame::StopRincing() {
    stage = Stage::Drain;
    stageTime = 0;
    GainHygiene(ForRinsing);
    // Shrinking now leaves the lower part to the last, as if the tap had been closed and the rest
    // ran down.
    stream->FillKind = Image::Fill::FromBottom;
    for (Image* drop : waterdrops) drop->Object().SetActive(false);
    for (const Soap& bubble : soap) bubble.Picture->Object().Destroy();
    // The pictures were destroyed just before, so the list must not keep its pointers to them.
    soap.clear();
    ShowEyes(true);
    Hear(nullptr);
}

void Derizoduve_BathGame::Drain(float seconds) {
    constexpr float DrainSpeed = 5;
    stream->FillAmount = std::max(0.0f, stream->FillAmount - DrainSpeed * seconds);
    // The stream is gone after 0.2 seconds; then a second passes before the pet comes out.
    if (stageTime >= PauseBeforeDrying + 1 / DrainSpeed) StartDrying();
}

// The pet comes out of the tub, dripping.
void Derizoduve_BathGame::StartDrying() {
    stage = Stage::Dry;
    foamBox->Object().SetActive(false);
    // The foam is hidden for good, and with an empty list MoveFoam has nothing left to move.
    bubbles.clear();
    tub->Object().SetActive(false);
    PutNubo(false);
    ShowEyes(false);
    // The starts of the shower go, so that the drops on the body begin again on the body. The area
    // below is read after PutNubo because the figure is a new one.
    dropStarts.clear();
    const Rect body = figure->Part("body").AreaIn(GetBox());
    for (int i = 0; i < 7; ++i) {
        // i * 3 % 7 gives 0, 3, 6, 2, 5, 1, 4: seven different columns from 0.2 to 0.8 that jump
        // about while the rows rise from 0.25 to 0.79.
        const Vector2 share{0.2f + 0.1f * static_cast<float>(i * 3 % 7), 0.25f + 0.09f * static_cast<float>(i)};
        const Vector2 start = body.Position + body.Size * share;
        Image& drop = behindTub->Put<Image>(At(Anchor::Center, start, {80, 80}), GetPicture("pet/things/drop"));
        drop.CatchesTouches = false;
        dryingwaterdrops.push_back(&drop);
        dropStarts.push_back(start);
    }
    hints[2]->Object().SetActive(true);
}

void Derizoduve_BathGame::Dry(float seconds) {
    const bool isHeld = towel.Follow(seconds);
    if (isHeld) hints[2]->Object().SetActive(false);
    // The eyes close as soon as the towel is held, while the sound and the drying need it on the
    // body.
    ShowEyes(!isHeld);
    // The lower limit is 40 above the body's lower edge and is measured in every frame, so it
    // follows a pet that moves.
    MoveDrops(dryingwaterdrops, 20, figure->Part("body").AreaIn(GetBox()).Position.Y + 40);
    const bool isRubbing = isHeld && Touches(towel);
    Hear(isRubbing ? "pet/towel" : nullptr);
    if (!isRubbing) return;
    // Counts rubbing time alone; a pause doesn't dry the pet.
    countdowndrying -= seconds;
    untilDrop -= seconds;
    if (untilDrop <= 0 && !dryingwaterdrops.empty()) {
        untilDrop = 1;
        dryingwaterdrops.back()->Object().SetActive(false);
        // One drop goes for each second of rubbing. Off the list, MoveDrops no longer touches it.
        dryingwaterdrops.pop_back();
    }
    if (countdowndrying <= 0) FinishDrying();
}

void Derizoduve_BathGame::FinishDrying() {
    stage = Stage::End;
    stageTime = 0;
    GainHygiene(ForDrying);
    Hear(nullptr);
    ShowEyes(true);
    figure->SetMouth(Figure::Mouth::Open);
    // The countdown may end while some drops are left, so the rest are hidden here.
    for (const Image* drop : dryingwaterdrops) drop->Object().SetActive(false);
    const float above = figure->Part("body").AreaIn(GetBox()).End().Y + 330;
    Image& speech = Put<Image>(At(Anchor::Center, {0, above}, {460, 150}), Shapes::Rounded(60), Palette::Paper);
    speech.Put<Label>(Fill(20), Key("_Derizoduve_BathEndGame"), Texts::Heading).FitBetween(28, 50);
    constexpr std::array<Vector2, 5> places{{{-330, 200}, {330, 260}, {-300, -260}, {310, -180}, {-360, -20}}};
    for (const Vector2 place : places) {
        Image& star = Put<Image>(At(Anchor::Center, place, {130, 130}), GetPicture("icons/star"));
        star.CatchesTouches = false;
        // The stars stay invisible until Twinkle gives them their turn.
        star.Tint.A = 0;
        starsEnding.push_back(&star);
    }
    SoundManager::ContinueSound(SoundManager::SFXType::Collect);
}

// One star after the other, and then the question what comes next.
void Derizoduve_BathGame::Twinkle(float seconds) {
    const auto turn = static_cast<std::size_t>(stageTime);
    for (std::size_t i = 0; i < starsEnding.size(); ++i) {
        // The whole seconds of stageTime choose the star: second 0 the first, second 3 the fourth,
        // second 5 the first again. The others are set to 0, so one shows at a time.
        starsEnding[i]->Tint.A = i == turn % starsEnding.size() ? Swing(0, 1, 2 * stageTime) : 0;
    }
    // Passes in the single frame that crosses 3.5 seconds. With 0.02 per frame, 3.51 came from
    // 3.49 and shows the question; the next frame came from 3.51 and returns.
    if (stageTime < countdowntoEndScreen || stageTime - seconds >= countdowntoEndScreen) return;
    // Speech and stars were put after the popup and would cover it.
    endScreen->Object().MoveToFront();
    endScreen->Show({.Text = {},
                     .Picture = GetPicture("pet/things/need-hygiene"),
                     .ConfirmLabel = Key("_Derizoduve_BathEndGame"),
                     .CancelLabel = Key("_NuboPet_MiniGame_ScorePage_ReplayButton")},
                    Receiver(this, &Derizoduve_BathGame::EndScreenPopupResult));
}

void Derizoduve_BathGame::EndScreenPopupResult(PopupAnswer answer) {
    // Any answer but Confirm starts a new bath.
    answer == PopupAnswer::Confirm ? ReturnHome(BathScene) : OpenBath();
}

void Derizoduve_BathGame::MoveFoam(float seconds) {
    const float time = 8 * Seconds(Loop::Current().GameTime());
    for (const Foam& bubble : bubbles) {
        Box& box = bubble.Picture->GetBox();
        // Goes evenly from 0 to Farthest and back. With Farthest at 5, a time of 3 gives 3, a time
        // of 5 gives 5 and a time of 8 gives 2. It is added to the bubble's own X, so the swaying
        // doesn't add up to a drift.
        const float way = bubble.Farthest - std::abs(std::fmod(time, 2 * bubble.Farthest) - bubble.Farthest);
        box.SetPosition({bubble.X + way, box.GetPosition().Y});
        bubble.Picture->Object().Transform.Rotate(bubble.Spin * seconds);
    }
}

}  // namespace App
