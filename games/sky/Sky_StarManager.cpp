/*
 * Places the stars for a whole flight in advance and switches each on only while it is near the
 * view. The stars lie in one list, a block of MaxStar for each colour, so a star's index divided
 * by MaxStar gives its colour and the number of stars it asks for. A single token object is used
 * over and over: it is laid ahead of the flight, then either collected or left behind, and both
 * start the countdown anew. Positions are compared with the world's origin, which moves along with
 * the flight.
 */
#include "games/sky/Sky_StarManager.h"

#include <algorithm>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/GameObject.h"
#include "games/sky/Sky_StarController.h"
#include "games/sky/Sky_TerrainGenerator.h"
#include "games/sky/Sky_TerrainManager.h"

namespace App {

namespace {

constexpr float UpdateDelay = 0.2f;  // in a boost half a picture goes by in half a second
constexpr float FieldLength = 800;
constexpr std::array Colours{"yellow", "blue", "red"};
// In the same order as Colours, and looked up with the same index.
constexpr std::array StarsNeeded{0, 5, 10};

constexpr float SecondsPerCoin = 20;
constexpr float CoinDistance = 30;
constexpr float CoinSize = 1.4f;
constexpr float CoinHeight = 1.5f;  // at least, over the ground

}  // namespace

void Sky_StarManager::OnStart() {
    MiniGameNuboTokenManagement::Instance()->VerifyDateAndCoinsCollected();
    const std::vector<Vector2> places = GetPos();
    for (std::size_t i = 0; i < places.size(); ++i) {
        GameObject& object = Object().AddChild("Star");
        object.Transform.Position = places[i];
        // With 33 of each colour, star 40 gives 40 / 33 = 1 and is blue.
        auto& star = object.Add<Sky_StarController>(Colours[i / MaxStar], world.StarHeight);
        star.Touched.Add(this, [this] { StarCollected.Raise(); });
        object.SetActive(false);
        stars.push_back(&star);
    }
    token = &Object().AddChild("Token");
    auto& picture = token->Add<SpriteRenderer>(GetPicture("icons/token"));
    picture.Size = Vector2(CoinSize, CoinSize);
    picture.OrderInLayer = 59;
    token->Add<Collider>(CircleShape{CoinSize / 2}, true).Entered.Add(this, &Sky_StarManager::AddCoinsToDatabase);
    token->SetActive(false);
}

// In groups of three, one of each colour.
std::vector<Vector2> Sky_StarManager::GetPos() const {
    Random& random = Loop::Current().GetRandom();
    const auto height = [&] { return random.Range(world.StarMinAltitude, world.StarMaxAltitude); };
    const float first = 0.75f * world.ScreenSize.X;
    // With a screen 20 wide and a Relativity of 1, first is 15 and the step (800 - 15) / 33, about
    // 23.8. The first yellow star then lies at about 38.8.
    const float step = world.Relativity * (FieldLength - first) / MaxStar;
    std::vector<Vector2> places(3 * MaxStar);
    for (int i = 0; i < MaxStar; ++i) {
        places[static_cast<std::size_t>(i)] = {first + step * static_cast<float>(i + 1), height()};
    }
    for (std::size_t i = 0; i < MaxStar; ++i) {
        for (std::size_t colour = 1; colour < Colours.size(); ++colour) {
            // Each colour is placed from the one before it, so the colours have to be filled in
            // rising order. Blue lies a tenth of a step after yellow, and red a tenth after blue.
            const float x = places[i + (colour - 1) * MaxStar].X + step / 10;
            places[i + colour * MaxStar] = {x, height()};
        }
    }
    return places;
}

void Sky_StarManager::OnFrame() {
    updateTimer += FrameSeconds();
    if (updateTimer >= UpdateDelay) {
        updateTimer -= UpdateDelay;
        UpdateStars();
    }
    countdownToCoin -= FrameSeconds();
    UpdateToken();
}

void Sky_StarManager::UpdateStars() {
    const float origin = world.Origin.X;
    const float width = world.ScreenSize.X;
    for (std::size_t i = 0; i < stars.size(); ++i) {
        Sky_StarController& star = *stars[i];
        const float x = star.Object().Transform.Position.X;
        const bool isActive = star.Object().IsActiveItself();
        if (x < origin - width) {
            // Being switched off here doesn't end a star's life, but it lies behind the stretch in
            // which stars wake up.
            if (isActive) star.Object().SetActive(false);
        } else if (!isActive && star.IsAlive() && x <= origin + width && x > origin + width / 2 &&
                   world.StarNum >= StarsNeeded[i / MaxStar]) {
            // Stars wake up between half a width and a whole width ahead: with the origin at 100
            // and a width of 20, from just over 110 up to 120. The origin mustn't cross that
            // stretch between two updates, or a star would be passed over.
            star.Glow();
        }
    }
}

void Sky_StarManager::UpdateToken() {
    if (token->IsActiveItself()) {
        if (token->Transform.Position.X >= world.Origin.X - world.ScreenSize.X) return;
        token->SetActive(false);
        // The countdown also runs while a token lies on the way, so it has to be set again when
        // the token goes.
        countdownToCoin = SecondsPerCoin;
        return;
    }
    // Who is about to take off would fly over it.
    const bool isFlying = world.Origin.Y > world.PlayerMaxAltitude / 2;
    if (countdownToCoin <= 0 && isFlying && MiniGameNuboTokenManagement::Instance()->CanCollect()) LayToken();
}

void Sky_StarManager::LayToken() {
    const float x = world.Origin.X + CoinDistance;
    const float lowest = terrain.GetGround().GetHeight(x - CoinSize, x + CoinSize) + CoinHeight;
    // The token lies at the height of the origin unless the ground is too close. With ground at 3
    // and the origin at 2 it lies at 3 + 1.5 = 4.5.
    token->Transform.Position = {x, std::max(world.Origin.Y, lowest)};
    token->SetActive(true);
}

void Sky_StarManager::AddCoinsToDatabase(Collider& /*other*/) {
    // A contact reported after the token has gone must not count a second time.
    if (!token->IsActiveItself()) return;
    token->SetActive(false);
    countdownToCoin = SecondsPerCoin;
    MiniGameNuboTokenManagement::Instance()->Collect();
    SoundManager::PlaySound(GetSound("effects/Token"));
    TokenCollected.Raise(token->Transform.Position.Flat());
}

}  // namespace App
