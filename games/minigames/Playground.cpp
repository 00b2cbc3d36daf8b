/*
 * Sets up the world of a small game and adds the effects that the game asks for. OnCreated has to
 * run first: it makes the camera, the ground and the canvas, and SetLight and ShowPoints use the
 * pointers that it leaves. Pictures and sparks are placed in world units around the middle of the
 * screen, while the words of ShowPoints lie on the canvas, at 100 units for one of the world.
 */
#include "games/minigames/Playground.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/NewTokenAnimation.h"
#include "app/session/Sparks.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/SoundManager.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/Screen.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

constexpr float Height = 19.2f;
constexpr float WidestShape = 0.5625f;  // of a phone held upright
constexpr float CanvasUnits = 100;      // for one of the world

constexpr int GroundOrder = -100;

void DestroyAfter(Tween& tween, GameObject& object) {
    // The handler is registered in the object's own name, because it holds a mere reference to it.
    tween.Done.Add(&object, [&object] { object.Destroy(); });
}

}  // namespace

Rect Playground::Area() {
    const Vector2 screen = Screen::Current().Size();
    // The width follows the screen up to 10.8 units: at 1080 x 2400 it is 19.2 * 0.45 = 8.64, at
    // 3:4 it stays at 19.2 * 0.5625 = 10.8.
    const float width = Height * std::min(screen.X / screen.Y, WidestShape);
    return {{-width / 2, -Height / 2}, {width, Height}};
}

void Playground::OnCreated() {
    GameObject& eye = Object().AddChild("Camera");
    eye.Transform.Position.Z = -10;
    eye.Add<Camera>().HalfHeight = Height / 2;
    if (!groundName.empty()) shownGround = &AddPicture(GetPicture(groundName), {0, 0}, GroundOrder);
    canvas = &AddCanvas(Object().AddChild("Words"));
}

SpriteRenderer& Playground::AddPicture(Sprite picture, Vector2 position, int order) const {
    return Engine::AddPicture(Object(), std::move(picture), position, order);
}

ParticleSystem& Playground::AddRising(const Sprite& picture, const Rect& area, int order) const {
    GameObject& object = Object().AddChild();
    // BirthArea is a size without a place, so the object itself has to stand in the middle of the
    // area.
    object.Transform.Position = area.Center();
    ParticleSystem& rising = object.Add<ParticleSystem>();
    rising.OrderInLayer = order;
    rising.Sprite = picture;
    rising.Rate = 0;
    rising.BirthArea = area.Size;
    rising.Direction = {75, 105};
    rising.Speed = {1, 2.5f};
    rising.LifeTime = {2, 4};
    return rising;
}

void Playground::Burst(Vector2 position, const Sprite& picture, Color tint, int count, float size) const {
    ShowSparks(Object(), position, picture, tint, count, size);
}

void Playground::SetLight(Color light) const {
    // Without a ground name OnCreated leaves the pointer null, and there is nothing to tint.
    if (shownGround != nullptr) shownGround->Tint = light;
}

void Playground::Celebrate() const {
    SoundManager::PlaySoundEffect(SoundManager::SFXType::Cheer);
    const Rect area = Area();
    constexpr std::array places{Vector2(0.2f, 0.62f), Vector2(0.8f, 0.66f), Vector2(0.5f, 0.48f), Vector2(0.25f, 0.3f),
                                Vector2(0.75f, 0.34f)};
    // Read with the same index as the places, so both arrays need the same length.
    constexpr std::array colours{Palette::Sun, Palette::Berry, Palette::Leaf, Palette::Plum, Palette::Sun};
    for (std::size_t i = 0; i < places.size(); ++i) {
        // Places are shares of the area. At a width of 10.8 the first lies at x = -5.4 + 0.2 *
        // 10.8 = -3.24 and y = -9.6 + 0.62 * 19.2 = 2.3.
        Burst(area.Position + places[i] * area.Size, Shapes::Of(Shapes::Icon::Star), colours[i], 18, 0.9f);
    }
    ShowConfetti(Object(), area);
}

void Playground::ShowPoints(Vector2 position, int points) const {
    Label& label = canvas->Put<Label>(At(Anchor::Center, position * CanvasUnits, {400, 120}),
                                      fmt::format("+{}", points), Texts::Title, Palette::Paper);
    label.Outline = 8;
    label.CatchesTouches = false;
    GameObject& object = label.Object();
    object.Transform.SetScale(0.3f);
    Tween::Scale(object, 1, 0.2f);
    label.GetBox().MoveTo(position * CanvasUnits + Vector2(0, 160), 1);
    // Fading waits 0.7 s and takes 0.3 s, so it ends together with the climb of 1 s over 160
    // canvas units, which are 1.6 of the world. Then the label goes; whoever changes one of these
    // times has to adapt the others.
    DestroyAfter(Tween::Fade(label, 0, 0.3f).SetDelay(0.7f), object);
}

SpriteRenderer& Playground::AddToken(int order) const {
    SpriteRenderer& token = AddPicture(GetPicture("icons/token"), {}, order);
    token.Size = Vector2(1.5f, 1.5f);
    token.Object().Add<NewTokenAnimation>();
    token.Object().SetActive(false);
    return token;
}

bool Playground::GiveToken(Vector2 position) const {
    MiniGameNuboTokenManagement& tokens = *MiniGameNuboTokenManagement::Instance();
    // Asked before Collect, so that a refused token is neither counted nor shown.
    if (!tokens.CanCollect()) return false;
    tokens.Collect();
    ShowToken(Object(), position, Height / 2);
    return true;
}

}  // namespace App
