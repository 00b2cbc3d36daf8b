/*
 * Runs a room where the pet is fed by dragging food from a table to its mouth. Each time the room
 * is enabled it builds a fresh pet figure, lays out the owned food page by page and, if the pet is
 * hungry enough, shows a wish in a speech bubble. A press makes a loose copy of the food, which
 * OnFrame moves with the finger until it is lifted; the drop then either feeds the pet or sends
 * the copy back. The optional piece is the shared state: while it is set, no second piece can be
 * taken and changes in the player data do not redraw the table.
 */
#include "games/pet/Derizoduve_KitchenRoomScript.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Services.h"
#include "app/shell/UIAnimator.h"
#include "app/shell/WallClock.h"
#include "engine/core/Waits.h"
#include "engine/motion/Tween.h"
#include "engine/storage/Settings.h"
#include "games/pet/Derizoduve_AccessoriesScript.h"
#include "games/pet/Derizoduve_HeartEffects.h"
#include "games/pet/Derizoduve_NuboAnimations.h"
#include "games/pet/Derizoduve_NuboEatingAnimation.h"
#include "games/pet/PetGrowth.h"

namespace App {

namespace {

constexpr int foodItemsPerPage = 3;
constexpr float foodAreaWidth = 512;
constexpr float returnAnimTime = 0.3f;
constexpr float HungryBelow = 0.9f;
constexpr float ForWish = 0.1f;  // of happiness
constexpr Vector2 FoodSize{204, 156};
constexpr float TableTop = 440;
// Of the speech bubble: beside the ears of a baby, a child and a grown pet.
constexpr std::array<Vector2, 3> SpeechPlaces{{{150, 170}, {225, 190}, {250, 330}}};

}  // namespace

void Derizoduve_KitchenRoomScript::OnCreated() {
    emptyplate = &Put<Image>(At(Anchor::Bottom, {0, TableTop - 75}, {250, 250}), GetPicture("pet/things/plate"));
    emptyplate->CatchesTouches = false;
    // Wide enough for a full page: the outer pictures are centred at -256 and 256 and reach 102
    // further, so 716 in all.
    table = &Put<Box>(At(Anchor::Bottom, {0, TableTop}, {foodAreaWidth + FoodSize.X, FoodSize.Y}));
    for (const int way : {-1, 1}) {
        Button& arrow = PutIconButton(*this, At(Anchor::Bottom, {390.0f * static_cast<float>(way), 330}, {100, 100}),
                                      GetPicture(way < 0 ? "icons/back" : "icons/forward"), Palette::Sun);
        arrow.Object().Name = way < 0 ? "Previous food" : "Next food";
        arrow.Clicked.Add(this, [this, way] { TurnPage(way); });
        arrows[way < 0 ? 0 : 1] = &arrow;
    }
    store =
        &PutIconButton(*this, At(Anchor::Right, {-30, 20}, {170, 170}), GetPicture("pet/things/basket"), Palette::Sun);
    store->Object().Name = "Food store";
    store->Object().GetBelow<Image>().back()->Object().Transform.SetScale(1.6f);
    store->Clicked.Add(this, [this] { StoreWanted.Raise(); });

    speechBubble = &Put<Image>(At(Anchor::Center, {250, 330}, {320, 300}), GetPicture("pet/things/speech"));
    speechBubble->CatchesTouches = false;
    speechBubble->Object().Transform.SetScale(1);
    wishedFood = &speechBubble->Put<Image>(At(Anchor::Center, {0, 36}, {170, 130}));
    wishedFood->CatchesTouches = false;
    wishedFood->KeepsAspect = true;
    fullText =
        &speechBubble->Put<Label>(At(Anchor::Center, {0, 36}, {220, 140}), Key("_Derizoduve_Imfull"), Texts::Centered);
    fullText->FitBetween(28, 44);
    // A redraw while a piece is out would put its hidden picture back on the table beside the
    // copy. The skipped change is caught up when the piece is gone, as ReturnFoodToOrigin ends
    // with a redraw.
    Derizoduve_PlayerData::Instance()->Changed.Add(this, [this] {
        if (Object().IsActive() && !piece) SetUpFoodOwned();
    });
}

// The bubble is closed before SetUpKitchen runs, since that may open it again with a new wish.
void Derizoduve_KitchenRoomScript::OnEnabled() {
    page = 0;
    CloseSpeechBubble();
    PutNubo();
    SetUpFoodOwned();
    StartRoutine(SetUpKitchen());
}

// Leaving ends whatever runs here.
void Derizoduve_KitchenRoomScript::OnDisabled() {
    // A piece on its way back loses the routine that would have cleaned it up. Left set, it would
    // make EatFood refuse every touch on the next visit.
    if (piece && piece->Picture) piece->Picture->Object().Destroy();
    piece.reset();
    if (kitchenNubo) kitchenNubo->Destroy();
}

Task<> Derizoduve_KitchenRoomScript::SetUpKitchen() {
    const auto food = Derizoduve_PlayerData::Instance()->GetFood();
    if (!food.empty() && needs.FeedingCompletion() < HungryBelow) {
        const int wished = Loop::Current().GetRandom().Range(0, static_cast<int>(food.size()));
        IwantThisFood(*food[static_cast<std::size_t>(wished)].first);
    }
    // Read on the first visit and then kept, as OnDisabled does not drop the group.
    if (!pictures) pictures = co_await LoadPictures("pet-items/food");
}

void Derizoduve_KitchenRoomScript::PutNubo() {
    // However young it is, it looks over the table.
    const int phase = Derizoduve_PlayerData::Instance()->GetPhase();
    // Dividing by the share makes the box larger for a smaller pet: a share of 0.5 would give 1196
    // by 1264.
    const Vector2 size = Vector2(598, 632) / Derizoduve_AccessoriesScript::GetShare(phase);
    Box& place = room.GetMiddle().Put<Box>(At(Anchor::Bottom, {20, 440}, size));
    kitchenNubo = place.Object();
    auto& figure = place.Object().Add<Derizoduve_AccessoriesScript>(phase);
    figure.ChangeClothesOnNubo();
    figure.HidePacifier();
    // The phase counted from Baby picks one of three places, so the pet must have hatched before
    // this room is enabled.
    speechBubble->GetBox().SetPosition(SpeechPlaces[static_cast<std::size_t>(phase - PetGrowth::Baby)]);
    place.Object().Add<Derizoduve_NuboAnimations>(Derizoduve_NuboAnimations::Place::Kitchen);
    eating = &place.Object().Add<Derizoduve_NuboEatingAnimation>();
    hearts = &place.Put<Derizoduve_HeartEffects>(Fill());
    // Both handlers hang on the figure of this visit, which OnDisabled destroys, so they do not
    // pile up from visit to visit.
    eating->ChewingEnded.Add(this, &Derizoduve_KitchenRoomScript::SetUpFoodOwned);
    eating->ShakingEnded.Add(this, &Derizoduve_KitchenRoomScript::CloseSpeechBubble);
}

void Derizoduve_KitchenRoomScript::SetUpFoodOwned() {
    Clear(*table);
    const auto food = Derizoduve_PlayerData::Instance()->GetFood();
    const int count = static_cast<int>(food.size());
    // Rounds up: 7 kinds give (7 + 2) / 3 = 3 pages. With no food the sum gives 0, and the minimum
    // of 1 keeps the range of the clamp below valid.
    const int pages = std::max(1, (count + foodItemsPerPage - 1) / foodItemsPerPage);
    // The page may have vanished since the last call: on the second page of 4 kinds, eating up the
    // fourth leaves one page, and this goes back to it.
    page = std::clamp(page, 0, pages - 1);
    emptyplate->Object().SetActive(food.empty());
    arrows[0]->Object().SetActive(page > 0);
    arrows[1]->Object().SetActive(page < pages - 1);
    const int first = page * foodItemsPerPage;
    const int shown = std::min(count - first, foodItemsPerPage);
    for (int i = 0; i < shown; ++i) {
        // Centres what is shown: three kinds get slots -1, 0 and 1, that is x = -256, 0 and 256;
        // two get -128 and 128; a single one stands in the middle.
        const float slot = static_cast<float>(i) - static_cast<float>(shown - 1) / 2;
        PutFood(food[static_cast<std::size_t>(first + i)], slot * foodAreaWidth / 2);
    }
}

void Derizoduve_KitchenRoomScript::PutFood(const Food& food, float x) {
    const Derizoduve_itemDetails& item = *food.first;
    Image& picture = table->Put<Image>(At(Anchor::Center, {x, 0}, FoodSize), GetPicture(item.picture));
    picture.Object().Name = item.name;
    Image& badge = picture.Put<Image>(At(Anchor::BottomRight, {0, -30}, {64, 64}), Shapes::Circle(), Palette::Sun);
    badge.CatchesTouches = false;
    badge.Put<Label>(Fill(8), std::to_string(food.second), Texts::Centered).FitBetween(28, 40);
    // Reacts to the press, not to a finished click, because the same finger goes on to drag the
    // piece. The handler keeps the item itself, not the pair, which is only borrowed from the
    // caller.
    picture.Object().Add<TouchArea>().Pressed.Add(
        this, [this, &item, &picture](const Finger& finger) { EatFood(item, picture, finger); });
}

// Needs no bounds check, as SetUpFoodOwned clamps the page.
void Derizoduve_KitchenRoomScript::TurnPage(int by) {
    GlobalSoundManager::PlayButtonSound(true);
    page += by;
    SetUpFoodOwned();
}

// The wish outlives the bubble and is not cleared when it is met, so a later piece of the same
// food pleases the pet too.
void Derizoduve_KitchenRoomScript::IwantThisFood(const Derizoduve_itemDetails& food) {
    wish = food.name;
    wishedFood->Sprite = GetPicture(food.picture);
    wishedFood->Object().SetActive(true);
    speechBubble->Object().SetActive(true);
    UIAnimator::Pop(speechBubble->GetBox(), 0.4f, 0.3f, 1.1f);
}

void Derizoduve_KitchenRoomScript::ImFull() {
    // OnFrame calls this on every frame while food is held before a full pet; the visible text
    // keeps the animation from starting over each time.
    if (fullText->Object().IsActive()) return;
    wishedFood->Object().SetActive(false);
    fullText->Object().SetActive(true);
    speechBubble->Object().SetActive(true);
    eating->NotHungryAnim();
}

void Derizoduve_KitchenRoomScript::CloseSpeechBubble() {
    speechBubble->Object().SetActive(false);
    wishedFood->Object().SetActive(false);
    fullText->Object().SetActive(false);
}

// Takes a piece off the table.
void Derizoduve_KitchenRoomScript::EatFood(const Derizoduve_itemDetails& food, Image& picture, const Finger& finger) {
    // One piece at a time: a second finger is ignored, also while the first piece is still flying
    // back.
    if (piece || eating->IsChewing() || !Derizoduve_PlayerData::Instance()->CanChange()) return;
    const Vector2 origin = picture.GetBox().AreaIn(GetBox()).Center();
    const Vector2 touched = GetBox().FromScreen(finger.Position);
    // The copy hangs on the room and not on the table, so clearing the table leaves it alone, and
    // its places are all measured in the room's own box.
    Image& copy = Put<Image>(At(Anchor::Center, origin, FoodSize), picture.Sprite);
    copy.CatchesTouches = false;
    copy.Object().Transform.SetScale(food.name == "Stew" ? 1.3f : 1.1f);
    picture.Object().SetActive(false);
    // Grip keeps the piece from jumping under the finger: touched 20 to the right of its middle,
    // it gets a grip of -20, which Drag adds to each new finger place.
    piece = Piece{.Food = &food,
                  .Picture = copy,
                  .Finger = finger.Id,
                  .Grip = origin - touched,
                  .Last = touched,
                  .Origin = origin};
}

void Derizoduve_KitchenRoomScript::OnFrame() {
    if (!piece || !piece->IsHeld) return;
    const auto& fingers = Input::Current().Fingers();
    const auto finger = std::ranges::find(fingers, piece->Finger, &Finger::Id);
    // The last movement is applied before the lift is looked at, so the drop is judged where the
    // finger ended. A finger missing from the list counts as lifted.
    if (finger != fingers.end()) Drag(*finger);
    const bool isLifted =
        finger == fingers.end() || finger->Phase == TouchPhase::Ended || finger->Phase == TouchPhase::Cancelled;
    if (isLifted) return DropFood();
    if (needs.IsBellyFull()) return ImFull();
    eating->OpenMouth();
}

// A jump within one frame may be another finger; it counts with the next one.
void Derizoduve_KitchenRoomScript::Drag(const Finger& finger) {
    const Vector2 now = GetBox().FromScreen(finger.Position);
    // Last moves on even if the step is refused. In a box 1000 wide, a jump of 300 leaves the
    // piece where it is, but a following step of 10 is accepted and brings it to the finger.
    const Vector2 way = now - std::exchange(piece->Last, now);
    const float farthest = GetBox().GetSize().X / 10;
    if (std::abs(way.X) >= farthest || std::abs(way.Y) >= farthest) return;
    piece->Picture->GetBox().SetPosition(now + piece->Grip);
}

void Derizoduve_KitchenRoomScript::DropFood() {
    piece->IsHeld = false;
    const Rect mouth = eating->GetBox().Object().Get<Derizoduve_AccessoriesScript>()->GetMouth().AreaIn(GetBox());
    const Vector2 reach{90, 80};
    // The mouth is widened by 90 at each side and 80 above and below, so one of 100 by 60 takes
    // pieces whose position lies within 280 by 220.
    const bool isInMouth =
        Rect{mouth.Position - reach, mouth.Size + reach * 2}.Contains(piece->Picture->GetBox().GetPosition());
    if (isInMouth && !eating->IsChewing()) {
        if (!needs.IsBellyFull()) return FillBelly();
        // No return here: a full pet refuses, and the piece then flies back like one that missed.
        ImFull();
    }
    StartRoutine(ReturnFoodToOrigin());
}

void Derizoduve_KitchenRoomScript::FillBelly() {
    // Refers to the item and not to the piece, so it stays usable after the reset below. The piece
    // has to be gone before Eat, or a change that Eat announces would not redraw the table.
    const Derizoduve_itemDetails& food = *piece->Food;
    piece->Picture->Object().Destroy();
    piece.reset();
    eating->StartEatingAnimation();
    CloseSpeechBubble();
    needs.SetCurrentBellyState(needs.GetCurrentBellyState() + static_cast<float>(food.fillsbelly), Now());
    if (food.name == wish) {
        hearts->StartHearts();
        needs.SetHappinessAmount(needs.GetHappinessAmount() + ForWish, Now());
    }
    Services::Current().Settings.Save();  // before the food is gone, whatever happens to the app
    NeedsChanged.Raise();
    Derizoduve_PlayerData::Instance()->Eat(food, Receiver(this, &Derizoduve_KitchenRoomScript::FoodhasbeenEaten));
}

// What was not eaten is there again.
void Derizoduve_KitchenRoomScript::FoodhasbeenEaten(bool hasHappened) {
    if (!hasHappened) SetUpFoodOwned();
}

Task<> Derizoduve_KitchenRoomScript::ReturnFoodToOrigin() {
    eating->CloseMouth();
    Tween::Value(
        *piece->Picture, [box = &piece->Picture->GetBox()] { return box->GetPosition(); },
        [box = &piece->Picture->GetBox()](Vector2 place) { box->SetPosition(place); }, piece->Origin, returnAnimTime);
    // The tween is not awaited itself, so this waits just as long. Until then the piece stays set,
    // which blocks new touches and redraws.
    co_await GameTime(std::chrono::duration_cast<Duration>(std::chrono::duration<float>(returnAnimTime)));
    piece->Picture->Object().Destroy();
    piece.reset();
    SetUpFoodOwned();
}

}  // namespace App
