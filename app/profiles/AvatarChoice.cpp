/*
 * Shows a large preview between two arrows above a grid of all pictures. Arrows and grid buttons
 * both end in Show, which sets avatar and brings the ring, the preview and the frames in line with
 * it. GetAvatar can be asked at any time, as nothing has to be confirmed here.
 */
#include "app/profiles/AvatarChoice.h"

#include <algorithm>

#include "app/profiles/GameData.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

constexpr int Count = AppSystem::AvatarCount;
constexpr int Columns = 6;

}  // namespace

int AvatarChoice::ForNewChild() {
    for (int avatar = 0; avatar < Count; ++avatar) {
        // Only living profiles count, so the picture of an empty slot is free again.
        const bool isTaken = std::ranges::any_of(GameData::Instance()->Profiles, [avatar](const BrusherProfile& child) {
            return child.Alive && child.avatarIndex == avatar;
        });
        if (!isTaken) return avatar;
    }
    // With every picture taken, children have to share, beginning with the first.
    return 0;
}

void AvatarChoice::OnCreated() {
    const Vector2 size = GetBox().GetSize();
    const float cell = std::min(size.X / Columns, 170.0f);
    // Whole rows only: Count must be a multiple of Columns, or the last buttons would be placed
    // below the bottom.
    const float rows = static_cast<float>(Count / Columns);
    // The circle takes what the rows leave of the height, less a gap of 40, but at most 620.
    const float side = std::min({size.Y - rows * cell - 40, size.X - 100, 620.0f});
    // Height that the circle doesn't use spreads the rows, up to a quarter more than a cell. They
    // can't overlap, as side has left each of them at least one cell.
    const float pitch = std::min((size.Y - side - 40) / rows, cell * 1.25f);

    const Ground top(Put<Box>(At(Anchor::Top, {}, {side, side})));
    top.Put<Image>(Fill(), Shapes::Circle(), Palette::Ink);
    ring = &top.Put<Image>(Fill(8), Shapes::Circle());
    preview = &ring->Put<Image>(Fill());
    const float middle = 130 - side;  // in the corners that the circle leaves
    const auto turn = [this](int step) {
        GlobalSoundManager::PlayButtonSound(true);
        // Adding Count keeps the remainder from going negative: a step back from 0 gives Count -
        // 1.
        Show((avatar + step + Count) % Count);
    };
    PutIconButton(*this, At(Anchor::TopLeft, {0, middle}, {120, 120}), GetPicture("icons/back"))
        .Clicked.Add(this, [turn] { turn(-1); });
    PutIconButton(*this, At(Anchor::TopRight, {0, middle}, {120, 120}), GetPicture("icons/forward"))
        .Clicked.Add(this, [turn] { turn(1); });

    for (int i = 0; i < Count; ++i) {
        // Centres the six columns: column 0 lies 2.5 cells left of the middle and column 5 as far
        // right. Rows are counted from the bottom, so the first gets the greatest height.
        const Vector2 place{(static_cast<float>(i % Columns) - (Columns - 1) / 2.0f) * cell,
                            (rows - 1 - static_cast<float>(i / Columns)) * pitch};
        Button& button = Put<Button>(At(Anchor::Bottom, place, {cell, cell}));
        // Larger than the coloured circle by 8 on each side, so that only a ring of it is seen.
        frames.push_back(&button.Put<Image>(Fill(2), Shapes::Circle(), Palette::Ink));
        Image& colour = button.Put<Image>(Fill(10), Shapes::Circle(), AppSystem::GetProfileColorFromIndex(i));
        colour.Put<Image>(Fill(), AppSystem::GetProfileAvatar(i));
        button.Clicked.Add(this, [this, i] {
            GlobalSoundManager::PlayButtonSound(true);
            Show(i);
        });
    }
    // Must come last, as Show reaches for ring, preview and all the frames.
    Show(avatar);
}

void AvatarChoice::Show(int index) {
    avatar = index;
    ring->Tint = AppSystem::GetProfileColorFromIndex(avatar);
    preview->Sprite = AppSystem::GetProfileAvatar(avatar);
    preview->Object().Transform.SetScale(0.85f);
    Tween::Scale(preview->Object(), 1, 0.2f);
    for (int i = 0; i < Count; ++i) frames[static_cast<std::size_t>(i)]->Object().SetActive(i == avatar);
}

}  // namespace App
