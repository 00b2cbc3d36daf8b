/*
 * Collects keys into tracks and tells where a track stands at a given time. Turn and Change put
 * their single numbers into X, so that At can treat all kinds alike.
 */
#include "engine/motion/AnimationClip.h"

#include <algorithm>

namespace Engine {

namespace {

std::vector<AnimationClip::Place> AsPlaces(const std::vector<AnimationClip::Number>& numbers) {
    std::vector<AnimationClip::Place> places;
    for (const auto& [time, value] : numbers) places.push_back({time, {value, 0}});
    return places;
}

}  // namespace

AnimationClip& AnimationClip::Move(std::string part, const std::vector<Place>& places) {
    return Add(std::move(part), Kind::Place, places);
}

AnimationClip& AnimationClip::Turn(std::string part, const std::vector<Number>& degrees) {
    return Add(std::move(part), Kind::Angle, AsPlaces(degrees));
}

AnimationClip& AnimationClip::Scale(std::string part, const std::vector<Place>& factors) {
    return Add(std::move(part), Kind::Scale, factors);
}

AnimationClip& AnimationClip::Change(std::string value, const std::vector<Number>& numbers) {
    return Add(std::move(value), Kind::Number, AsPlaces(numbers));
}

AnimationClip& AnimationClip::Call(float time, std::string event) {
    events.push_back({time, std::move(event)});
    return *this;
}

AnimationClip& AnimationClip::Add(std::string part, Kind kind, std::vector<Place> keys) {
    // At reads the first and the last key, so a track without keys isn't kept.
    if (!keys.empty()) tracks.push_back({std::move(part), kind, std::move(keys)});
    return *this;
}

Vector2 AnimationClip::Track::At(float time) const {
    // The keys have to be in order of time. Where two share a time the later one counts from then
    // on, so the division below is not by zero.
    const auto next = std::ranges::upper_bound(Keys, time, {}, &Place::Time);
    if (next == Keys.begin()) return Keys.front().Offset;
    if (next == Keys.end()) return Keys.back().Offset;
    const Place& last = *(next - 1);
    const float share = (time - last.Time) / (next->Time - last.Time);
    // Between 0 at 0 s and 100 at 0.4 s, a time of 0.1 s gives a share of 0.25, which is eased to
    // 0.156, so about 15.6.
    return last.Offset + (next->Offset - last.Offset) * (share * share * (3 - 2 * share));
}

}  // namespace Engine
