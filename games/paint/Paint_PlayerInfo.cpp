/*
 * Keeps a player's progress within what the chapters allow and answers questions about the
 * pictures. Limit brings all values into range, and the methods that index Images by level build
 * on that. Levels count from 1, pictures from 0.
 */
#include "games/paint/Paint_PlayerInfo.h"

#include <algorithm>

namespace App {

namespace {

constexpr WallTime FirstDay = std::chrono::local_days(std::chrono::December / 12 / 2012);

}  // namespace

Paint_PlayerInfo::Paint_PlayerInfo() {
    Progress.lastBrushDay = Progress.lastGoodDay = Progress.lastThoroughDay = Progress.firstToday = FirstDay;
    Progress.isSecondAwaited = false;
    Limit();
}

void Paint_PlayerInfo::MakeRoom(std::size_t pictures) {
    constexpr std::size_t most = PaintChapters::Most * PaintChapters::PicturesEach;
    // Only ever grows the list, so entries that are already there are kept even beyond the number
    // asked for.
    Images.resize(std::max(Images.size(), std::min(pictures, most)));
}

void Paint_PlayerInfo::Limit() {
    const auto known = static_cast<std::size_t>(PaintChapters::PictureCount());
    // Sized first, as the ranges below follow from it. There must be at least one full chapter of
    // pictures, or the clamp of the level would have its bounds the wrong way round.
    PaintChapters::AreKnown() ? Images.resize(known) : MakeRoom(known);
    const int count = static_cast<int>(Images.size());
    Images[0].IsUnlocked = true;
    currentImage = std::clamp(currentImage, 0, count - 1);
    Games = std::max(Games, 0);
    for (int& seconds : TotalSeconds) seconds = std::max(seconds, 0);
    Progress.level = std::clamp(Progress.level, 1, count / PaintChapters::PicturesEach);
    Progress.rewards.resize(9);
    Progress.brushDays.resize(100);
    Progress.thoroughRounds = std::max(Progress.thoroughRounds, 0);
}

void Paint_PlayerInfo::LevelUp() {
    if (Progress.level == PaintChapters::Count()) return;
    const int first = Progress.level * PaintChapters::PicturesEach;
    ++Progress.level;
    std::ranges::fill(Progress.rewards, 0);
    // Opens the whole chapter just left and the first picture of the new one, hence the <=. If a
    // chapter had 8 pictures, leaving level 2 would open 8 to 16.
    for (int i = first - PaintChapters::PicturesEach; i <= first; ++i)
        Images[static_cast<std::size_t>(i)].IsUnlocked = true;
}

int Paint_PlayerInfo::FinishedInChapter() const {
    const auto first = Images.begin() + (Progress.level - 1) * PaintChapters::PicturesEach;
    return static_cast<int>(
        std::count_if(first, first + PaintChapters::PicturesEach, [](const Image& image) { return image.IsFinished; }));
}

bool Paint_PlayerInfo::HasGallery() const {
    return std::ranges::any_of(Images, &Image::IsSaved);
}

int Paint_PlayerInfo::NextSaved(int from, int direction) const {
    const int count = static_cast<int>(Images.size());
    // Starts beside from, never at it. direction must not be 0, or the search could stay on one
    // picture for ever.
    for (int i = from + direction; i >= 0 && i < count; i += direction) {
        if (Images[static_cast<std::size_t>(i)].IsSaved) return i;
    }
    return -1;
}

}  // namespace App
