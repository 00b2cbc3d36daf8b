/*
 * Keeps the coins and the token that lie on the track, and hands them to the cars that come near.
 * AddCoin and PlaceToken lay them down, PickUp takes them for one car at a time, and after Close
 * nothing can be added. The list and the token pointer hold only what can still be taken: a
 * picture leaves them at once, while its object lives on until its tween is done, so nothing
 * counts twice.
 */
#include "games/racing/RaceTreasure.h"

#include <cmath>
#include <utility>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/NewTokenAnimation.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/motion/Tween.h"
#include "engine/scene/GameObject.h"
#include "games/racing/ChunkInfoHolder.h"
#include "games/racing/RaceDrive.h"

namespace App {

namespace {

constexpr Vector2 Reach{1.5f, 1.1f};  // of a car
constexpr int Order = 28;

// A box around the car, without its edges: from x 10 a coin at 11.4 is reached, one at 11.5 is
// not.
bool IsReached(const SpriteRenderer& picture, Vector2 car) {
    const Vector2 way = picture.Object().Transform.Position.Flat() - car;
    return std::abs(way.X) < Reach.X && std::abs(way.Y) < Reach.Y;
}

void FadeAway(SpriteRenderer& picture) {
    // The object is destroyed after the fade, so the caller must let go of its pointer now.
    Tween::Fade(picture, 0, 0.4f).Done.Add(&picture.Object(), &GameObject::Destroy);
}

}  // namespace

void RaceTreasure::Close() {
    if (std::exchange(isClosed, true)) return;
    for (const Coin& coin : coins) FadeAway(*coin.Picture);
    coins.clear();
    if (token != nullptr) FadeAway(*std::exchange(token, nullptr));
}

void RaceTreasure::AddCoin(Vector2 position, int player) {
    if (isClosed) return;
    GameObject& object = Object().AddChild("Coin");
    // The other player's camera leaves this layer out.
    object.Layer = ChunkInfoHolder::PlayersLayers[static_cast<std::size_t>(player)];
    object.Transform.Position = position;
    object.Transform.SetScale(0.8f);
    SpriteRenderer& picture = object.Add<SpriteRenderer>();
    picture.OrderInLayer = Order;
    SpriteSequence& turning = object.Add<SpriteSequence>();
    turning.Sprites = GetFrames("race/coin-", 8);
    turning.Play();
    Tween::PunchScale(object, {0.35f, 0.35f, 0}, 1, 1);
    coins.push_back({&picture, player});
}

void RaceTreasure::PlaceToken(float ramp) {
    if (isClosed || !MiniGameNuboTokenManagement::Instance()->CanCollect()) return;
    // There is one pointer for the token, so one that nobody took has to go before it is replaced.
    if (token != nullptr) token->Object().Destroy();
    token = &Object().AddChild("Nubo_Token").Add<SpriteRenderer>(GetPicture("icons/token"));
    token->OrderInLayer = Order;
    token->Object().Transform.Position = {ramp + 16, RaceDrive::GetHeightInJump(3.2f)};
    token->Object().Add<NewTokenAnimation>();
    Tween::Scale(token->Object(), 1.25f, 0.6f).SetLoops(Tween::Forever, LoopKind::BackAndForth);
}

int RaceTreasure::PickUp(Vector2 car, int player) {
    int found = 0;
    std::erase_if(coins, [&](const Coin& coin) {
        GameObject& object = coin.Picture->Object();
        if (coin.Player != player) return false;
        // More than 20 units behind the car a coin is given up: it leaves the list without being
        // counted.
        if (object.Transform.Position.X < car.X - 20) {
            object.Destroy();
            return true;
        }
        if (!IsReached(*coin.Picture, car)) return false;
        ++found;
        SoundManager::PlaySound(GetSound("race/sfx/Coin Collect 1"), false, 0.5f);
        Tween::MoveY(object, car.Y + 3, 0.4f);
        FadeAway(*coin.Picture);
        return true;
    });
    // The token belongs to nobody, so the player is not compared. The first call that reaches it
    // clears the pointer, and the next one finds none.
    if (token == nullptr || !IsReached(*token, car)) return found;
    MiniGameNuboTokenManagement::Instance()->Collect();
    SoundManager::ContinueSound(GetSound("effects/Token"));
    GameObject& object = std::exchange(token, nullptr)->Object();
    // The pulsing from PlaceToken never ends by itself and would work against the last growing
    // below.
    Tweens::Current().KillAllOf(object);
    Tween::MoveY(object, car.Y + 6, 0.8f);
    Tween::Scale(object, 2, 0.8f).Done.Add(&object, &GameObject::Destroy);
    return found;
}

}  // namespace App
