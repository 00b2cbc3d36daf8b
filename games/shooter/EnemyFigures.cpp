/*
 * Draws the enemies of an Attack without ever changing it. OnCreated loads the pictures and builds
 * one hidden figure for each enemy; from then on figure i stands for enemy i, so the attack's list
 * must not get shorter. OnFrame switches each figure on or off and lets Show copy place, size,
 * picture, tint and life from the enemy. Only the walk's phase and the time of the flight are kept
 * here.
 */
#include "games/shooter/EnemyFigures.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

// In the order of Way, whose values index walks and hurts.
constexpr std::array Names{"up", "down", "side"};
constexpr int WalkPictures = 8;
constexpr float PicturesPerSecond = 21;
constexpr float EndPicturesPerSecond = 16;

constexpr float HeroSize = 0.25f;  // of the screen's width
constexpr float EnemySize = 0.7f * HeroSize;
constexpr float FigureHeight = 1.05f;  // in its picture
constexpr float LargestSwelling = 0.4f;
constexpr float FullBar = 100;  // of life
constexpr Color LastOne{0.3f, 1, 1, 1};

constexpr float BelowTheClock = 2.3f;
constexpr float FlightSpeed = 8;

constexpr int BarOrder = 150;

// An area 20 wide gives 0.175 * 20 / 1.05, a scale of about 3.33.
float ScaleIn(const Rect& area) {
    return EnemySize * area.Size.X / FigureHeight;
}

// Each stripe gets a child of its own, so that ShowLife can shift the life without moving the dark
// strip behind it.
SpriteRenderer& PutBar(GameObject& bar, Vector2 size, Color color, int order) {
    SpriteRenderer& stripe = bar.AddChild().Add<SpriteRenderer>(Shapes::Rounded(8));
    stripe.IsSliced = true;
    stripe.Size = size;
    stripe.Tint = color;
    stripe.OrderInLayer = order;
    return stripe;
}

}  // namespace

// Holds as long as Swelling stays at 1 or below: 3.33 becomes at most 4.67.
float EnemyFigures::GetLargestScale(const Rect& area) {
    return ScaleIn(area) * (1 + LargestSwelling);
}

void EnemyFigures::OnCreated() {
    for (std::size_t i = 0; i < Names.size(); ++i) {
        walks[i] = GetFrames(look.Pictures + "/" + Names[i] + "-", WalkPictures);
        hurts[i] = GetFrames(look.Pictures + "/hurt-" + Names[i] + "-", WalkPictures);
    }
    // As many as there are.
    const float seconds = attack.GetDyingSeconds();
    // Half a second gives 8 pictures. The dying time must be long enough for at least one, since
    // Show falls back on the last.
    ends = GetFrames(look.Pictures + "/gone-", static_cast<int>(std::lround(seconds * EndPicturesPerSecond)));
    // Must be set before the figures are made: MakeFigure scales the shock and the sparkle with
    // it.
    size = ScaleIn(area);
    for (std::size_t i = 0; i < attack.GetEnemies().size(); ++i) figures.push_back(MakeFigure());
}

// The parts hang on one object that is itself never scaled, so the bar keeps its size while the
// body swells.
EnemyFigures::Figure EnemyFigures::MakeFigure() {
    GameObject& object = Object().AddChild("Enemy");
    SpriteRenderer& body = object.AddChild("Body").Add<SpriteRenderer>();
    GameObject& bar = object.AddChild("Life");
    const Vector2 barSize{area.Size.X / 10, 0.2f};
    // The dark strip is 0.08 larger and lies one order lower, which leaves a rim of 0.04 around a
    // full bar.
    PutBar(bar, barSize + Vector2(0.08f, 0.08f), Palette::Ink.WithAlpha(0.6f), BarOrder);
    SpriteRenderer& life = PutBar(bar, barSize, Palette::Leaf, BarOrder + 1);

    GameObject& shock = object.AddChild("Shock");
    // Both sequences are children of the shock, so one SetActive and one SetScale serve for the
    // two.
    const auto put = [](GameObject& parent, const char* pictures, Color tint) {
        GameObject& child = parent.AddChild();
        SpriteRenderer& shown = child.Add<SpriteRenderer>();
        shown.Tint = tint;
        shown.OrderInLayer = BarOrder;
        child.Add<SpriteSequence>().Sprites = GetFrames(pictures, 8);
    };
    put(shock, "shooter-shock/shock-", look.Shock);
    put(shock, "shooter-shock/stars-", Colors::White);
    shock.Transform.SetScale(size);
    GameObject& sparkle = object.AddChild("Sparkle");
    SpriteRenderer& glow = sparkle.Add<SpriteRenderer>(GetPicture("shooter/glow"));
    glow.Tint = LastOne.WithAlpha(0.8f);
    glow.OrderInLayer = 45;
    sparkle.Transform.SetScale(size);
    object.SetActive(false);
    // The random phase keeps a group from walking in step. Show wraps it before it picks a
    // picture.
    return {&object, &body, &bar, &life, &shock, &sparkle, Loop::Current().GetRandom().Range(0.0f, 8.0f)};
}

// Measured from the middle, where the hero stands. In an area 20 wide an enemy from the right goes
// from 7.55 (Way 0) to 3.9 (Way 1), and is at 5.725 halfway.
Vector2 EnemyFigures::GetPlace(std::size_t index) const {
    const Attack::Enemy& enemy = attack.GetEnemies()[index];
    // They stop where they touch the hero.
    const float nearest = (0.5f * HeroSize + 0.4f * EnemySize) * area.Size.X;
    const float across = enemy.Offset * area.Size.X;
    const bool isLevel = enemy.Side == Direction::LEFT || enemy.Side == Direction::RIGHT;
    // Who comes is seen at once: from above, below the clock.
    const float hidden = enemy.Side == Direction::UP ? BelowTheClock : 0.7f * EnemySize * area.Size.X;
    const float farthest = (isLevel ? area.Size.X : area.Size.Y) / 2 - hidden;
    // Fleeing adds to the distance, so each runs back on its own line: after half a second it is 4
    // units farther out.
    const float distance = farthest + (nearest - farthest) * enemy.Way + FlightSpeed * flight;
    const bool isPositive = enemy.Side == Direction::UP || enemy.Side == Direction::RIGHT;
    const float along = isPositive ? distance : -distance;
    return isLevel ? Vector2(along, across) : Vector2(across, along);
}

void EnemyFigures::OnFrame() {
    // One clock for all, so those who flee keep their distances from each other.
    if (isFleeing) flight += FrameSeconds();
    for (std::size_t i = 0; i < figures.size(); ++i) {
        const bool isThere = attack.GetEnemies()[i].IsThere();
        figures[i].Object->SetActive(isThere);
        if (isThere) Show(figures[i], i);
    }
}

void EnemyFigures::Show(Figure& figure, std::size_t index) {
    const Attack::Enemy& enemy = attack.GetEnemies()[index];
    figure.Object->Transform.Position = GetPlace(index);
    figure.Body->OrderInLayer = enemy.Order;
    // Whoever comes from the left walks to the right and is mirrored. In flight everyone turns
    // round, so the choice is reversed.
    figure.Body->FlipX = (enemy.Side == Direction::LEFT) != isFleeing;  // all others look to the left
    figure.Body->Object().Transform.SetScale(size * (1 + LargestSwelling * enemy.Swelling));
    figure.Sparkle->SetActive(enemy.IsLast);
    figure.Shock->SetActive(enemy.IsStunned);

    const bool isDying = enemy.State == Attack::Enemy::State::Dying;
    // Of a whole group only those are of interest that were hit.
    figure.Bar->SetActive(!isDying && enemy.Life < attack.GetFullLife());
    if (isDying) {
        // After 0.25 seconds this is picture 4. The number of pictures was rounded, so the index
        // may run past the end; then the last one stays.
        const auto picture = static_cast<std::size_t>(enemy.DyingSeconds * EndPicturesPerSecond);
        figure.Body->Sprite = ends[std::min(picture, ends.size() - 1)];
        // Takes away the tint of the wounds, which would otherwise stay on the body.
        figure.Body->Tint = Colors::White;
        return;
    }
    // The remainder keeps the index below 8: 7.9 + 0.35 becomes 0.25.
    figure.Phase = std::fmod(figure.Phase + FrameSeconds() * PicturesPerSecond, static_cast<float>(WalkPictures));
    const Direction ahead = isFleeing ? Direction::DOWN : Direction::UP;
    const bool isLevel = enemy.Side == Direction::LEFT || enemy.Side == Direction::RIGHT;
    // The "up" pictures serve for walking down the screen: for those who come from above, and in
    // flight for those who run off below.
    const Way way = isLevel ? Side : enemy.Side == ahead ? Up : Down;
    // Both sets share the phase, so a hit does not break the step.
    const auto& pictures = enemy.HurtSeconds > 0 ? hurts[way] : walks[way];
    figure.Body->Sprite = pictures[static_cast<std::size_t>(figure.Phase)];
    // Clamped, because an enemy may have more than the full life or fall below zero.
    const float lost = std::clamp(1 - enemy.Life / attack.GetFullLife(), 0.0f, 1.0f);
    figure.Body->Tint = enemy.IsLast ? LastOne : Mix(Colors::White, look.Wounded, lost);
    ShowLife(figure, enemy);
}

// Who has more than others also has a longer bar.
void EnemyFigures::ShowLife(const Figure& figure, const Attack::Enemy& enemy) const {
    const float width = area.Size.X / 10;
    // Measured against a fixed 100 and not the full life, so that bars can be compared: a life of
    // 150 is one and a half widths long.
    const float life = std::max(0.0f, enemy.Life / FullBar) * width;
    // Above it; but whoever comes from above has the clock there.
    const float above = enemy.Side == Direction::UP ? -0.62f : 0.62f;
    figure.Bar->Transform.Position = {0, above * size * (1 + LargestSwelling * enemy.Swelling), 0};
    // A little always stays visible, however small the life.
    figure.Life->Size->X = std::max(life, 0.12f);
    // Keeps the left end in place. With a width of 2 and a life of 1 the middle moves to -0.5, so
    // the stripe reaches from -1 to 0.
    figure.Life->Object().Transform.Position.X = (life - width) / 2;
    // The colour, unlike the length, goes by the enemy's share of the full life.
    figure.Life->Tint = Mix(Palette::Berry, Palette::Leaf, std::min(enemy.Life / attack.GetFullLife(), 1.0f));
}

}  // namespace App
