/*
 * Builds a child from tinted pictures and bending limbs and poses it anew in each frame. OnCreated
 * makes the parts, and the other methods use the pointers it stores, so a look or a move can be
 * set only after it. In a frame the clocks advance, PoseNow takes the pose from the current move,
 * mirrors it if asked and blends it with the pose left behind, and Show writes it to the parts.
 * Places and lengths of the body are in hundredths of a unit, hence the divisions by 100.
 */
#include "games/figure/PlayerCharacterController.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/graphics/AddPicture.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"

namespace App {

namespace {

// Where the parts belong, in the units of resources/pictures/figure/places.json.
constexpr Vector2 HeadPlace{0, 126};
constexpr Vector2 NeckPlace{0, 92};
constexpr Vector2 TorsoPlace{0, 70};
constexpr Vector2 LogoPlace{0, 72};
// The first is the one at the negative x, and poses list their limbs in the same order.
constexpr std::array Shoulders{Vector2(-18, 84), Vector2(18, 84)};
constexpr std::array Hips{Vector2(-11, 52), Vector2(11, 52)};
// Length of one half of a limb: a straight arm measures 48, or 0.48 units.
constexpr float HalfArm = 24;
constexpr float HalfLeg = 25;
constexpr float ArmWidth = 12;
constexpr float LegWidth = 15;
constexpr Vector2 PhotoSize{0.92f, 0.92f};

constexpr float FadeSeconds = 0.1f;
constexpr float ClosedSeconds = 0.12f;
constexpr int RearLogo = 8;

// Of a half limb that hangs from there.
Vector2 Along(float angle, float length) {
    // An angle of 0 gives (0, -length) and 90 gives (length, 0), so angles grow from hanging down
    // towards the right.
    return Vector2(std::sin(ToRadians(angle)), -std::cos(ToRadians(angle))) * length;
}

// The end lies where the two halves lead: angles 90 and 0 with a half of 25 put it at (0.25,
// -0.25). The elbow or knee is then at (0.25, 0), left of the straight way from joint to end, and
// BendsLeft tells the limb that side. Needs two angles.
void Bend(Limb& limb, GameObject& end, const std::vector<float>& angles, float half) {
    end.Transform.Position = (Along(angles[0], half) + Along(angles[1], half)) / 100;
    limb.Length = 2 * half / 100;
    limb.BendsLeft = angles[0] > angles[1];
}

}  // namespace

void PlayerCharacterController::OnCreated() {
    // The shadow hangs on the object itself and not on whole, so it stays in place when the child
    // jumps, shifts or turns.
    Put(Object(), "figure/shadow", {}, -13);
    PutEffects();

    whole = &Object().AddChild();
    head = &whole->AddChild();
    head->Transform.Position = HeadPlace / 100;
    // Part of the head, so that it turns with it, but drawn behind neck and body. ShowFront uses
    // the same -11 when it brings the hair back from the rear view.
    hair = &Put(*head, "figure/hair-boy-0", {}, -11);
    neck = &Put(*whole, "figure/neck", NeckPlace, -10);
    for (std::size_t i = 0; i < legs.size(); ++i) legs[i] = PutLimb("figure/foot", Hips[i], LegWidth, -9);
    torso = &Put(*whole, "figure/torso", TorsoPlace, -7);
    logo = &Put(*whole, "figure/logo-1", LogoPlace, -6);
    logo->Object().Transform.SetScale(0.7f);
    for (std::size_t i = 0; i < arms.size(); ++i) arms[i] = PutLimb("figure/hand", Shoulders[i], ArmWidth, -5);
    skull = &Put(*head, "figure/head", {}, -4);
    features = &head->AddChild();
    eyes = &Put(*features, "figure/eyes", {}, -3);
    face = &Put(*features, "figure/face-boy", {}, -2);
    lids = &Put(*features, "figure/blink", {}, -1);
    fringe = &Put(*features, "figure/fringe-boy-0", {}, 0);
    photo = &Put(*head, "figure/head", {}, -1);
    photo->Size = PhotoSize;
    photo->Object().SetActive(false);
    // PoseNow reads the move without asking whether there is one, so the moves must hold this name
    // for the first frame.
    PlayCustom("CharacterIdle");
}

SpriteRenderer& PlayerCharacterController::Put(GameObject& parent, const std::string& picture, Vector2 at,
                                               int above) const {
    return AddPicture(parent, GetPicture(picture), at / 100, order + above);
}

PlayerCharacterController::Extremity PlayerCharacterController::PutLimb(const char* end, Vector2 at, float width,
                                                                        int above) const {
    GameObject& joint = whole->AddChild();
    joint.Transform.Position = at / 100;
    // A child of the joint, so that Bend can place it relative to shoulder or hip, and one layer
    // above its limb.
    SpriteRenderer& tip = Put(joint, end, {}, above + 1);
    Limb& limb = joint.Add<Limb>();
    limb.End = tip.Object();
    limb.StartWidth = limb.EndWidth = width / 100;
    limb.Outline = 0.045f;
    limb.OutlineColor = Palette::Ink;
    limb.OrderInLayer = order + above;
    return {&limb, &tip};
}

void PlayerCharacterController::PutEffects() {
    light = &Put(Object(), "figure/glow", TorsoPlace, -14);
    light->Size = Vector2(5, 5);
    light->Material.IsAdditive = true;
    // Invisible until PlaySuper raises the alpha.
    light->Tint = Palette::Sun.WithAlpha(0);

    GameObject& source = Object().AddChild();
    source.Transform.Position = HeadPlace / 100;
    stars = &source.Add<ParticleSystem>();
    stars->OrderInLayer = order - 12;
    stars->Sprite = Shapes::Of(Shapes::Icon::Star);
    stars->StartColor = Palette::Sun;
    stars->PlaysOnStart = false;
    stars->Loops = false;
    stars->Burst = 16;
    stars->Speed = {1, 4};
    stars->Pull = {0, -4};
    stars->LifeTime = {0.5f, 1};
    stars->Size = {0.15f, 0.35f};
    stars->EndSize = 0.3f;
    stars->Spin = {-300, 300};
}

void PlayerCharacterController::SetLook(const CharacterLook& look) {
    const char* gender = look.IsBoy ? "boy" : "girl";
    face->Sprite = GetPicture(fmt::format("figure/face-{}", gender));
    hair->Sprite = GetPicture(fmt::format("figure/hair-{}-{}", gender, look.HairStyle));
    fringe->Sprite = GetPicture(fmt::format("figure/fringe-{}-{}", gender, look.HairStyle));
    hair->Tint = fringe->Tint = look.Hair;
    for (SpriteRenderer* part : {skull, lids, neck, arms[0].End, arms[1].End}) part->Tint = look.Skin;
    eyes->Tint = look.Eyes;
    torso->Tint = arms[0].Limb->Tint = arms[1].Limb->Tint = look.Top;
    legs[0].Limb->Tint = legs[1].Limb->Tint = look.Bottom;
    legs[0].End->Tint = legs[1].End->Tint = look.Shoes;
    logo->Object().SetActive(look.Logo >= 0);
    if (look.Logo >= 0) logo->Sprite = GetPicture(fmt::format("figure/logo-{}", look.Logo));
    // Must be set before ShowFront, which chooses between photo and drawn face by it. Passing the
    // current side on keeps a child that is seen from behind that way.
    hasPhoto = bool(look.Photo);
    if (hasPhoto) photo->Sprite = look.Photo;
    ShowFront(isFrontSeen);
}

void PlayerCharacterController::SetRearView() {
    ShowFront(false);
    // A later SetLook with a logo replaces this picture, so the look has to be set first.
    logo->Sprite = GetPicture(fmt::format("figure/logo-{}", RearLogo));
}

void PlayerCharacterController::ShowFront(bool isSeen) {
    isFrontSeen = isSeen;
    // From the front there is either the photo alone or skull, hair and features; from behind
    // there are skull and hair, even for a child with a photo.
    features->SetActive(isSeen && !hasPhoto);
    photo->Object().SetActive(isSeen && hasPhoto);
    skull->Object().SetActive(!isSeen || !hasPhoto);
    hair->Object().SetActive(!isSeen || !hasPhoto);
    // Seen from behind, the hair moves in front of the other parts of the body and covers the bare
    // skull.
    hair->OrderInLayer = isSeen ? order - 11 : order;
}

void PlayerCharacterController::PlayCustom(std::string_view name, bool repeats, float begin) {
    const FigureMove* found = moves->Find(name);
    // An unknown name leaves the current move running.
    if (found == nullptr) return;
    // Has to be taken before the move is replaced. It is the pose as seen, mirrored and perhaps
    // still blending, so changing moves in the middle of a blend does not make the child jump. The
    // very first move starts from its own first picture.
    leftPose = move != nullptr ? PoseNow() : found->pictures.front();
    // Otherwise it would take back all its somersaults at once.
    leftPose.turn = std::remainder(leftPose.turn, 360.0f);
    // The remainder lies between -180 and 180: 720 becomes 0 and 350 becomes -10, which looks the
    // same but leaves less to unwind.
    leftPose.spin = std::remainder(leftPose.spin, 360.0f);
    move = found;
    isRepeated = repeats;
    moveSeconds = begin;
    fadeSeconds = 0;
}

void PlayerCharacterController::PlaySuper() {
    stars->Play();
    // A fade still running from an earlier call would go on dimming the new light, so it is
    // stopped before the alpha is set.
    Tweens::Current().KillAllOf(*light);
    light->Tint.A = 0.9f;
    Tween::Fade(*light, 0, 1).SetDelay(1);
}

FigurePose PlayerCharacterController::PoseNow() const {
    const FigurePose now = move->At(moveSeconds, isRepeated);
    const FigurePose pose = IsMirrored ? now.Mirrored() : now;
    // The new move already runs while it is blended in: after 0.025 of the 0.1 seconds it has a
    // share of 0.25. It is mirrored before that, since leftPose already is as it was seen.
    return fadeSeconds < FadeSeconds ? FigurePose::Between(leftPose, pose, fadeSeconds / FadeSeconds) : pose;
}

void PlayerCharacterController::OnFrame() {
    moveSeconds += FrameSeconds();
    fadeSeconds += FrameSeconds();
    Blink();
    Show(PoseNow());
}

void PlayerCharacterController::Blink() {
    blinkSeconds -= FrameSeconds();
    // The count runs on below 0 for as long as the eyes are closed, 0.12 seconds, and then starts
    // again with 1.5 to 5 seconds. As it begins at 0, the child starts with a blink.
    if (blinkSeconds < -ClosedSeconds) blinkSeconds = random.Range(1.5f, 5.0f);
    lids->Object().SetActive(blinkSeconds < 0);
}

void PlayerCharacterController::Show(const FigurePose& pose) {
    whole->Transform.Position = Vector2(pose.shift, pose.lift) / 100;
    whole->Transform.SetAngle(pose.turn);
    // In a turn around its own length its back is seen for a moment.
    const float front = std::cos(ToRadians(pose.spin));
    // The width shrinks with the spin but never vanishes: 60 degrees give 0.65, 90 give 0.3 and
    // 180 give 1 again.
    whole->Transform.Scale.X = pose.spin == 0 ? 1 : 0.3f + 0.7f * std::abs(front);
    // Changes parts only when the side changes: at 120 degrees the cosine is -0.5 and the back is
    // shown. A spin of exactly 0 leaves the side alone, so SetRearView holds through moves that do
    // not spin.
    if (pose.spin != 0 && isFrontSeen != front > 0) ShowFront(front > 0);
    head->Transform.SetAngle(pose.head);
    for (std::size_t i = 0; i < arms.size(); ++i) {
        // One loop serves both arrays, which have two entries each, so a pose needs two arms and
        // two legs. Reach scales only the arms.
        Bend(*arms[i].Limb, arms[i].End->Object(), pose.arms[i], HalfArm * pose.reach);
        Bend(*legs[i].Limb, legs[i].End->Object(), pose.legs[i], HalfLeg);
        legs[i].End->FlipX = i == 0;
        // The foot follows the lower leg by four fifths, up to 50 degrees: 40 gives 32, while 80
        // would give 64 and is held at 50.
        legs[i].End->Object().Transform.SetAngle(std::clamp(pose.legs[i][1] * 0.8f, -50.0f, 50.0f));
    }
}

}  // namespace App
