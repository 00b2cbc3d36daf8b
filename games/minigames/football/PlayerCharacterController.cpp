/*
 * Draws a child from separate pictures and bending limbs and moves it by blending between poses
 * read from JSON. OnCreated reads the moves, builds the parts and starts the first move, so the
 * methods that change parts need it to have run. PlayCustom chooses a move and resets its clock;
 * OnFrame advances that clock, lets PoseNow work out the pose and hands it to Show. Places and
 * lift are in hundredths of a unit and divided by 100 on use.
 */
#include "games/minigames/football/PlayerCharacterController.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/storage/Resources.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"

namespace App {

namespace {

// Where the parts belong, in the units of resources/pictures/figure/places.json.
constexpr Vector2 HeadPlace{0, 126};
constexpr Vector2 NeckPlace{0, 92};
constexpr Vector2 TorsoPlace{0, 70};
constexpr Vector2 LogoPlace{0, 72};
constexpr std::array Shoulders{Vector2(-18, 84), Vector2(18, 84)};
constexpr std::array Hips{Vector2(-11, 52), Vector2(11, 52)};
// Of one half: PutLimb gets twice this as the full length, Bend the half itself.
constexpr float HalfArm = 24;
constexpr float HalfLeg = 25;
constexpr float ArmWidth = 12;
constexpr float LegWidth = 15;

constexpr float FadeSeconds = 0.1f;
// Styles 0 to 5 each need a hair and a fringe picture for both girl and boy.
constexpr int StyleCount = 6;
constexpr int FrontLogo = 1;
constexpr int RearLogo = 8;

constexpr std::array EyeColors{0x235fb2, 0x0d6b3b, 0x4b3224, 0x5c2a68, 0x655b26, 0x494949};
constexpr std::array SkinColors{0xffcfa0, 0xffc58d, 0xffbd91, 0xcd7e49, 0x915533, 0x714025};
constexpr std::array HairColors{0xfff54d, 0xf6931f, 0xd3aa1a, 0x543522, 0x141211,
                                0x8a8a8a, 0x009e52, 0xac2a2a, 0x007ce5};
constexpr std::array TopColors{0xb0f3ff, 0x37c852, 0x264f94, 0x9354c8, 0xff524e,
                               0xff569a, 0xfffd4d, 0xacacac, 0x1a1a1e};
constexpr std::array BottomColors{0x9addff, 0x285baf, 0x9663ff, 0xfffd4d, 0xac2a2a,
                                  0x8a8a8a, 0xf6931f, 0xc83ea6, 0x141211};

template <std::size_t Count>
Color Pick(const std::array<int, Count>& colors, Random& random) {
    return Color::Rgb(static_cast<std::uint32_t>(colors[static_cast<std::size_t>(random.Range(0, Count))]));
}

// Of a half limb that hangs from there.
Vector2 Along(float angle, float length) {
    return Vector2(std::sin(ToRadians(angle)), -std::cos(ToRadians(angle))) * length;
}

// Takes its shape from the first pose, so the second needs at least as many limbs and angles.
// Angles are blended straight, not the short way around: halfway from 350 to 10 is 180.
std::vector<std::vector<float>> Between(const std::vector<std::vector<float>>& from,
                                        const std::vector<std::vector<float>>& to, float share) {
    std::vector<std::vector<float>> limbs = from;
    for (std::size_t i = 0; i < limbs.size(); ++i) {
        for (std::size_t k = 0; k < limbs[i].size(); ++k) limbs[i][k] += (to[i][k] - from[i][k]) * share;
    }
    return limbs;
}

}  // namespace

FigurePose FigurePose::Between(const FigurePose& from, const FigurePose& to, float share) {
    return {.arms = App::Between(from.arms, to.arms, share),
            .legs = App::Between(from.legs, to.legs, share),
            .head = std::lerp(from.head, to.head, share),
            .turn = std::lerp(from.turn, to.turn, share),
            .lift = std::lerp(from.lift, to.lift, share)};
}

void PlayerCharacterController::OnCreated() {
    using Moves = std::map<std::string, FigureMove, std::less<>>;
    // The pointer move leads into this map, so it must not be replaced later. std::less<> lets
    // PlayCustom look up a string_view without building a string.
    moves = FromJson<Moves>(Resources::Current().ReadText("pictures/figure/moves").value()).value();
    // Parts take orders from 13 below up to order itself. Shadow and glow hang on the object and
    // not on whole, so the lift and turn of a pose leave them where they are.
    Put("figure/shadow", {}, -12);
    light = &Put("frog/glow", TorsoPlace / 100, -13);
    light->Size = Vector2(5, 5);
    light->Tint = Palette::Sun.WithAlpha(0);

    whole = &Object().AddChild();
    const auto part = [this](const std::string& picture, Vector2 at, int above, GameObject* parent) {
        SpriteRenderer& shown = Put(picture, at / 100, above);
        shown.Object().SetParent(parent);
        return &shown;
    };
    // Hair, skull, eyes, face and fringe hang on this joint, so one angle turns them together.
    head = &whole->AddChild();
    head->Transform.Position = HeadPlace / 100;
    hair = part("figure/hair-boy-0", {}, -10, head);
    neck = part("figure/neck", NeckPlace, -9, whole);
    for (std::size_t i = 0; i < legs.size(); ++i) legs[i] = PutLimb("figure/foot", Hips[i], 2 * HalfLeg, LegWidth, -8);
    torso = part("figure/torso", TorsoPlace, -6, whole);
    logo = part(fmt::format("figure/logo-{}", FrontLogo), LogoPlace, -5, whole);
    for (std::size_t i = 0; i < arms.size(); ++i)
        arms[i] = PutLimb("figure/hand", Shoulders[i], 2 * HalfArm, ArmWidth, -4);
    skull = part("figure/head", {}, -3, head);
    eyes = part("figure/eyes", {}, -2, head);
    face = part("figure/face-boy", {}, -1, head);
    fringe = part("figure/fringe-boy-0", {}, 0, head);
    logo->Object().Transform.SetScale(0.7f);
    // Has to be among the moves: PoseNow reads move without a check, and an unknown name would
    // leave it null.
    PlayCustom("CharacterIdle");
}

SpriteRenderer& PlayerCharacterController::Put(const std::string& picture, Vector2 at, int above) {
    SpriteRenderer& shown = ground.AddPicture(GetPicture(picture), at, order + above);
    shown.Object().SetParent(&Object());
    return shown;
}

PlayerCharacterController::Extremity PlayerCharacterController::PutLimb(const char* end, Vector2 at, float length,
                                                                        float width, int above) {
    // The joint stays at the shoulder or hip; Bend moves only the tip that hangs on it.
    GameObject& joint = whole->AddChild();
    joint.Transform.Position = at / 100;
    SpriteRenderer& tip = Put(end, {}, above + 1);
    tip.Object().SetParent(&joint);
    Limb& limb = joint.Add<Limb>();
    limb.End = tip.Object();
    limb.Length = length / 100;
    limb.StartWidth = limb.EndWidth = width / 100;
    limb.Outline = 0.045f;
    limb.OutlineColor = Palette::Ink;
    limb.OrderInLayer = order + above;
    return {&limb, &tip};
}

void PlayerCharacterController::RandomiseCharacter(Random& random) {
    const char* gender = random.Range(0, 2) == 0 ? "girl" : "boy";
    const int style = random.Range(0, StyleCount);
    face->Sprite = GetPicture(fmt::format("figure/face-{}", gender));
    hair->Sprite = GetPicture(fmt::format("figure/hair-{}-{}", gender, style));
    fringe->Sprite = GetPicture(fmt::format("figure/fringe-{}-{}", gender, style));
    hair->Tint = fringe->Tint = Pick(HairColors, random);
    const Color skin = Pick(SkinColors, random);
    for (SpriteRenderer* part : {skull, neck, arms[0].End, arms[1].End}) part->Tint = skin;
    eyes->Tint = Pick(EyeColors, random);
    torso->Tint = arms[0].Limb->Tint = arms[1].Limb->Tint = Pick(TopColors, random);
    legs[0].Limb->Tint = legs[1].Limb->Tint = Pick(BottomColors, random);
    legs[0].End->Tint = legs[1].End->Tint = Pick(TopColors, random);
}

void PlayerCharacterController::SetRearView() {
    for (SpriteRenderer* part : {eyes, face, fringe}) part->Object().SetActive(false);
    // Lifts the hair from ten below to the front, so that it covers the skull.
    hair->OrderInLayer = order;
    logo->Sprite = GetPicture(fmt::format("figure/logo-{}", RearLogo));
}

void PlayerCharacterController::PlayCustom(std::string_view name, bool repeats) {
    const auto found = moves.find(name);
    if (found == moves.end()) return;
    // Has to come before move and moveSeconds change, since PoseNow reads both. In the middle of a
    // fade it gives the blended pose, so a quick change does not jump. The very first move starts
    // from its own first picture, so a move needs at least one.
    leftPose = move != nullptr ? PoseNow() : found->second.pictures.front();
    move = &found->second;
    isRepeated = repeats;
    moveSeconds = 0;
}

void PlayerCharacterController::PlaySuper() {
    ground.Burst(Object().Transform.Position.Flat() + Vector2(0, 1.5f), Shapes::Of(Shapes::Icon::Star), Palette::Sun,
                 24, 0.6f);
    // An earlier fade still running would pull the new light down too soon.
    Tweens::Current().KillAllOf(*light);
    light->Tint.A = 0.9f;
    Tween::Fade(*light, 0, 1).SetDelay(1);
}

// With three pictures at speed 4, 0.6 seconds give 2.4: a repeated move is then 0.4 of the way
// from the third picture back to the first, while one that is not repeated rests in the third.
FigurePose PlayerCharacterController::PoseNow() const {
    const std::vector<FigurePose>& pictures = move->pictures;
    const float at = moveSeconds * move->speed;
    const auto last = static_cast<float>(pictures.size() - 1);
    if (!isRepeated && at >= last) return pictures.back();
    const auto index = static_cast<std::size_t>(at) % pictures.size();
    const FigurePose now =
        FigurePose::Between(pictures[index], pictures[(index + 1) % pictures.size()], at - std::floor(at));
    // After 0.025 seconds, for example, the figure is a quarter of the way from the pose it left.
    return moveSeconds < FadeSeconds ? FigurePose::Between(leftPose, now, moveSeconds / FadeSeconds) : now;
}

void PlayerCharacterController::OnFrame() {
    moveSeconds += FrameSeconds();
    Show(PoseNow());
}

void PlayerCharacterController::Show(const FigurePose& pose) {
    whole->Transform.Position = {0, pose.lift / 100};
    whole->Transform.SetAngle(pose.turn);
    head->Transform.SetAngle(pose.head);
    for (std::size_t i = 0; i < arms.size(); ++i) Bend(arms[i], pose.arms[i], HalfArm);
    for (std::size_t i = 0; i < legs.size(); ++i) {
        Bend(legs[i], pose.legs[i], HalfLeg);
        legs[i].End->FlipX = i == 0;
        // The foot follows the lower leg at 0.8 of its angle, within 50 degrees: 80 would give 64
        // and becomes 50.
        legs[i].End->Object().Transform.SetAngle(std::clamp(pose.legs[i][1] * 0.8f, -50.0f, 50.0f));
    }
}

void PlayerCharacterController::Bend(const Extremity& limb, const std::vector<float>& angles, float half) {
    // The two halves, laid end to end, give the tip: an arm at 90 and 0 degrees ends at (0.24,
    // -0.24). The same tip can be reached with the limb bent to either side, so BendsLeft has to
    // choose.
    limb.End->Object().Transform.Position = (Along(angles[0], half) + Along(angles[1], half)) / 100;
    limb.Limb->BendsLeft = angles[0] > angles[1];
}

}  // namespace App
