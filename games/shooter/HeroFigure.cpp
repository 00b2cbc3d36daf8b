/*
 * Plays one list of pictures at a time for the hero. Face, Hurt and Cheer choose the list through
 * Show, and OnFrame steps through it and decides at its end what comes next. Cheering goes before
 * being hurt, and being hurt before turning.
 */
#include "games/shooter/HeroFigure.h"

#include "engine/motion/SpriteSequence.h"

namespace App {

namespace {

// In the order of Look, whose values index looks and hurts.
constexpr std::array Names{"idle", "up", "down", "side"};
constexpr int IdlePictures = 12;
constexpr int BrushingPictures = 8;
constexpr int HurtPictures = 6;
constexpr int CheeringPictures = 16;
constexpr int HeroOrder = 200;

// Drawn movements are slower than the pictures change.
std::vector<Sprite> Slowed(const std::string& name, int count) {
    std::vector<Sprite> slowed;
    // Each picture goes in twice, so 12 idle pictures make a list of 24.
    for (const Sprite& sprite : GetFrames(name, count)) slowed.insert(slowed.end(), 2, sprite);
    return slowed;
}

}  // namespace

void HeroFigure::OnCreated() {
    for (std::size_t i = 0; i < Names.size(); ++i) {
        looks[i] = Slowed(pictures + "/" + Names[i] + "/", i == Idle ? IdlePictures : BrushingPictures);
        hurts[i] = Slowed(pictures + "/hurt-" + Names[i] + "/", HurtPictures);
    }
    cheers = Slowed(pictures + "/winner/", CheeringPictures);
    body = &Object().AddChild("Body").Add<SpriteRenderer>();
    body->OrderInLayer = HeroOrder;
    GameObject& stun = Object().AddChild("Shock");
    stun.Transform.SetScale(1.4f);
    shock = &stun.Add<SpriteRenderer>();
    shock->OrderInLayer = HeroOrder + 1;
    SpriteSequence& flashing = stun.Add<SpriteSequence>();
    flashing.Sprites = GetFrames("shooter-shock/shock-", 8);
    stun.SetActive(false);
    Show(looks[Idle]);
}

HeroFigure::Look HeroFigure::LookAt(Direction side) {
    return side == Direction::NONE ? Idle : side == Direction::UP ? Up : side == Direction::DOWN ? Down : Side;
}

void HeroFigure::Face(Direction wanted) {
    // Called with the same side again, it must not start the movement over.
    if (side == wanted) return;
    side = wanted;
    // Up, down and none leave the mirroring as it was.
    if (side == Direction::LEFT || side == Direction::RIGHT) body->FlipX = side == Direction::LEFT;
    // While the hero is hurt only the side is noted; OnFrame shows it once the flinch is over.
    if (!isHurt && !isCheering) Show(looks[LookAt(side)]);
}

void HeroFigure::Hurt(bool isStun) {
    if (isCheering) return;
    isHurt = true;
    if (isStun) shock->Object().SetActive(true);  // until it can move again, whoever else hits it
    // Another hit starts the flinch from its first picture, so the hero is ready again only after
    // a whole one.
    Show(hurts[LookAt(side)]);
}

void HeroFigure::Cheer() {
    isHurt = false;
    // Never taken back: from here on Hurt does nothing and Face changes no pictures.
    isCheering = true;
    shock->Object().SetActive(false);
    Show(cheers);
}

Vector2 HeroFigure::GetTip(Direction side) {
    constexpr std::array tips{Vector2(0.42f, 0.85f), Vector2(0.62f, -1), Vector2(-1.15f, -0.43f),
                              Vector2(1.15f, -0.43f)};
    return ForSide(tips, side);
}

Vector2 HeroFigure::GetAim(Direction aimed) const {
    Vector2 tip = GetTip(aimed);
    // Left and right have tips of their own, but up and down are drawn for a hero who looks right.
    // Mirrored and at scale 1.5, the tip (0.42, 0.85) becomes (-0.63, 1.275).
    if (LookAt(aimed) != Side && LooksLeft()) tip.X = -tip.X;
    return tip * Object().Transform.Scale.X;
}

// Keeps a pointer, so the list must be a member that stays unchanged, and it must not be empty.
void HeroFigure::Show(const std::vector<Sprite>& shown) {
    playing = &shown;
    picture = 0;
    time = 0;
    body->Sprite = shown.front();
}

void HeroFigure::OnFrame() {
    time += FrameSeconds();
    if (time < secondsPerPicture) return;
    // The rest is carried over, so the pace holds on average even if frames and pictures do not
    // match.
    time -= secondsPerPicture;
    if (++picture < playing->size()) {
        body->Sprite = (*playing)[picture];
        return;
    }
    // The flinch and the shock end with the list and not by a clock of their own.
    if (isHurt) {
        isHurt = false;
        shock->Object().SetActive(false);
    }
    // After the cheer it rests.
    Show(isCheering ? looks[Idle] : looks[LookAt(side)]);
}

}  // namespace App
