/*
 * Stores a child as one line of text and keeps its scores, play counts and seen tutorials. Writing
 * and reading go through the same ForEachField, so the two can't disagree about the order.
 * FromDataString ends with Limit, which brings short lists to their least length. The lists by
 * game are reached through EntryOf, which reads without growing them and grows them for writing.
 */
#include "app/profiles/BrusherProfile.h"

#include <algorithm>

#include "app/profiles/ProfileText.h"

namespace App {

namespace {

// Must equal the number of visits in ForEachField; change both together.
constexpr std::size_t FieldCount = 26;

// Visits the fields in the order in which they are stored.
void ForEachField(auto& profile, const auto& visit) {
    // The order is the stored format and differs from that of the members. A field put in between
    // would shift all later ones in lines that are already saved.
    visit(Capitals(profile.Alive));
    visit(profile.profileID);
    visit(profile.userID);
    visit(profile.gameID);
    visit(profile.DeviceIDs);
    visit(profile.Name);
    visit(profile.displayName);
    visit(profile.avatarIndex);
    visit(profile.highScores);
    visit(profile.tutorialViewed);
    visit(profile.GamesPlayed);
    visit(profile.TotalUpTime);
    visit(profile.TotalDownTime);
    visit(profile.TotalLeftTime);
    visit(profile.TotalRightTime);
    visit(profile.miniGame_PlayCount);
    visit(profile.age);
    visit(profile.BH_CarLoadout);
    visit(profile.BH_CoinsCollected);
    visit(profile.BH_CarsUnlocked);
    visit(profile.BH_WheelsUnlocked);
    visit(profile.BH_StickersUnlocked);
    visit(profile.BH_ColorsUnlocked);
    visit(profile.BH_LevelsUnlocked);
    visit(profile.dateofbirth);
    visit(profile.gender);
}

// A game beyond the end of the list reads as 0, and the list keeps its length.
int EntryOf(const std::vector<int>& list, AppState game) {
    const auto index = static_cast<std::size_t>(GameIndex(game));
    return index < list.size() ? list[index] : 0;
}

// Lengthens the list with zeros up to the game. The reference holds only until the list is resized
// again.
int& EntryOf(std::vector<int>& list, AppState game) {
    const auto index = static_cast<std::size_t>(GameIndex(game));
    if (index >= list.size()) list.resize(index + 1);
    return list[index];
}

}  // namespace

std::string BrusherProfile::GetDataString(char decimalSign) const {
    const ProfileWriter writer({.Decimal = decimalSign});
    ForEachField(*this, writer);
    return writer.Line();
}

BrusherProfile BrusherProfile::FromDataString(std::string_view data) {
    BrusherProfile profile;
    ForEachField(profile, ProfileReader(data, {}, "0", FieldCount));
    profile.Limit();
    return profile;
}

void BrusherProfile::Limit() {
    // The index comes from stored text, so it is brought into the range of pictures first.
    avatarIndex = std::clamp(avatarIndex, 0, AppSystem::AvatarCount - 1);
    // A new profile sets the least lengths: seven stored high scores become ten, while twelve stay
    // twelve.
    const BrusherProfile least;
    for (const auto list :
         {&BrusherProfile::highScores, &BrusherProfile::miniGame_PlayCount, &BrusherProfile::tutorialViewed,
          &BrusherProfile::BH_CarsUnlocked, &BrusherProfile::BH_WheelsUnlocked, &BrusherProfile::BH_StickersUnlocked,
          &BrusherProfile::BH_ColorsUnlocked, &BrusherProfile::BH_LevelsUnlocked}) {
        (this->*list).resize(std::max((this->*list).size(), (least.*list).size()));
    }
}

void BrusherProfile::RegisterGameSession(const std::array<float, SideCount>& seconds, AppState game) {
    // Picks seconds by side, so that no total depends on how the array is ordered.
    const auto of = [&seconds](Direction side) { return ForSide(seconds, side); };
    ++GamesPlayed;
    TotalUpTime += of(Direction::UP);
    TotalDownTime += of(Direction::DOWN);
    TotalLeftTime += of(Direction::LEFT);
    TotalRightTime += of(Direction::RIGHT);
    // GamesPlayed counts every session, but only mini games have a count of their own.
    if (IsMiniGame(game)) ++EntryOf(miniGame_PlayCount, game);
}

void BrusherProfile::RegisterMolarix(const std::string& serial) {
    // Each serial number is kept once, and an empty one not at all.
    const bool isKnown = std::ranges::find(DeviceIDs, serial) != DeviceIDs.end();
    if (!serial.empty() && !isKnown) DeviceIDs.push_back(serial);
}

int BrusherProfile::GetHighScore(AppState game) const {
    return EntryOf(highScores, game);
}

bool BrusherProfile::RegisterScore(AppState game, int score) {
    // A game without an entry starts at 0, so a first score must be above 0 to count as a best.
    int& best = EntryOf(highScores, game);
    // An equal score is no new best.
    if (score <= best) return false;
    best = score;
    return true;
}

bool BrusherProfile::HasSeenTutorial(AppState game) const {
    return EntryOf(tutorialViewed, game) != 0;
}

void BrusherProfile::SetTutorialSeen(AppState game) {
    EntryOf(tutorialViewed, game) = 1;
}

}  // namespace App
