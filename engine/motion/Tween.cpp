/*
 * Changes values over time. Functions such as Move and Turn make a tween with a track and hand it
 * to the current Tweens, which owns it and steps it in the loop's Motion phase. A step adds to the
 * tween's time, and Seek and Show turn this into a share of the way for the track. A sequence has
 * no track: it takes other tweens out of that list and seeks them along its own time. A Tweens has
 * to exist before any tween is made, and tweens that are over leave the list at the end of its
 * step.
 */
#include "engine/motion/Tween.h"

#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/graphics/Watched.h"
#include "engine/scene/GameObject.h"

namespace Engine {

namespace {

// Set while a Tweens lives. Tweens::Current follows it without a test.
Tweens* current = nullptr;

}  // namespace

// Swings around the value, less and less, and ends on it. Whatever else moves it meanwhile, another
// trembling too, adds to that.
class Tween::Trembling final : public Track {
public:
    // Keeps a reference to the value, not a copy, so the value has to outlive the track.
    Trembling(Vector3& value, std::vector<Vector3> swings) : value(value), swings(std::move(swings)) {}

    static std::vector<Vector3> AlongLine(Vector3 strength, int count) {
        std::vector<Vector3> swings(static_cast<std::size_t>(std::max(count, 1)));
        for (std::size_t i = 0; i < swings.size(); ++i) {
            // To one side and the other, weaker each time: four swings have 1, -0.75, 0.5 and
            // -0.25 of the strength.
            swings[i] = strength * ((i % 2 == 0 ? 1.0f : -1.0f) * Fading(i, swings.size()));
        }
        return swings;
    }

    // Each swing goes back the way of the last one, but for a random angle.
    static std::vector<Vector3> Random(float strength, int count, float randomDegrees) {
        Engine::Random& random = Loop::Current().GetRandom();
        std::vector<Vector3> swings(static_cast<std::size_t>(std::max(count, 1)));
        float angle = random.Range(0.0f, 360.0f);
        for (std::size_t i = 0; i < swings.size(); ++i) {
            const float way = ToRadians(angle);
            swings[i] = Vector3(std::cos(way), std::sin(way)) * (strength * Fading(i, swings.size()));
            // With randomDegrees at 0 all swings lie on one line.
            angle += 180 + random.Range(-randomDegrees, randomDegrees);
        }
        return swings;
    }

    void Begin() override { rest = shown = value; }

    void Show(float amount) override {
        // With the way out and the way home, n swings make n + 1 stretches. For four of them, an
        // amount of 0.3 is place 1.5, half way from the first swing to the second. Places before
        // the first and after the last count as no offset, so it begins and ends at rest.
        const float place = amount * static_cast<float>(swings.size() + 1);
        const auto step = static_cast<std::size_t>(std::max(place, 0.0f));
        const auto swing = [this](std::size_t i) { return i > 0 && i <= swings.size() ? swings[i - 1] : Vector3(); };
        const Vector3 from = swing(step);
        Swing(from + (swing(step + 1) - from) * (place - static_cast<float>(step)));
    }

    // Takes the present offset away, so that a trembling killed half way leaves nothing behind.
    void Leave() override { Swing({}); }

private:
    static float Fading(std::size_t i, std::size_t count) {
        return 1 - static_cast<float>(i) / static_cast<float>(count);
    }

    void Swing(Vector3 offset) {
        // What others have changed since the last showing goes into rest. If 5 was shown and the
        // value is now 7, rest moves by 2 and the swing goes on around it.
        rest += value - shown;
        value = shown = rest + offset;
    }

    Vector3& value;
    const std::vector<Vector3> swings;
    Vector3 rest;
    Vector3 shown;
};

TweenTarget::TweenTarget(const GameObject& object) : target(object), object(&object) {}
TweenTarget::TweenTarget(const Component& component) : target(component), object(&component.Object()) {}

bool TweenTarget::operator==(const TweenTarget& other) const {
    // With an object, only the object counts, so a component and its object are the same target.
    return object != nullptr ? object == other.object : target == other.target;
}

Tween& Tween::Add(const TweenTarget& target, float seconds, std::unique_ptr<Track> track) {
    std::unique_ptr<Tween> made(new Tween(target));
    made->length = seconds;
    made->track = std::move(track);
    Tweens& all = Tweens::Current();
    all.tweens.push_back(std::move(made));
    // The tween has its own place on the heap, so this reference stays good when the list grows,
    // until the tween is removed.
    return *all.tweens.back();
}

Tween& Tween::Move(GameObject& object, Vector3 place, float seconds) {
    Vector3& position = object.Transform.Position;
    return Value(object, [&] { return position; }, [&](Vector3 now) { position = now; }, place, seconds);
}

Tween& Tween::Number(GameObject& object, float& number, float end, float seconds) {
    return Value(object, [&number] { return number; }, [&number](float now) { number = now; }, end, seconds);
}

Tween& Tween::MoveX(GameObject& object, float x, float seconds) {
    return Number(object, object.Transform.Position.X, x, seconds);
}

Tween& Tween::MoveY(GameObject& object, float y, float seconds) {
    return Number(object, object.Transform.Position.Y, y, seconds);
}

Tween& Tween::MoveZ(GameObject& object, float z, float seconds) {
    return Number(object, object.Transform.Position.Z, z, seconds);
}

Tween& Tween::Turn(GameObject& object, float degrees, float seconds) {
    Quaternion& rotation = object.Transform.Rotation;
    // Counted from the start, as an angle read back has forgotten its full turns.
    return Value(
        object, [] { return 0.0f; },
        [&rotation, start = std::optional<Quaternion>()](float now) mutable {
            // Taken at the first change and not when the tween is made, so turns made during a
            // delay are kept.
            if (!start) start = rotation;
            rotation = Quaternion::Flat(now) * *start;
        },
        degrees, seconds);
}

Tween& Tween::TurnTo(GameObject& object, float degrees, float seconds) {
    Transform& place = object.Transform;
    // Starts from the equal angle nearest to the goal, to go the short way round: from 350 to 10
    // it runs from -10 to 10.
    return Value(
        object, [&place, degrees] { return degrees + std::remainder(place.GetAngle() - degrees, 360.0f); },
        [&place](float now) { place.SetAngle(now); }, degrees, seconds);
}

Tween& Tween::Scale(GameObject& object, Vector3 scale, float seconds) {
    Vector3& present = object.Transform.Scale;
    return Value(object, [&] { return present; }, [&](Vector3 now) { present = now; }, scale, seconds);
}

Tween& Tween::ShakePosition(GameObject& object, float strength, float seconds, int vibrations, float randomDegrees) {
    return Tremble(object, object.Transform.Position, Trembling::Random(strength, vibrations, randomDegrees), seconds);
}

Tween& Tween::ShakeScale(GameObject& object, float strength, float seconds, int vibrations, float randomDegrees) {
    return Tremble(object, object.Transform.Scale, Trembling::Random(strength, vibrations, randomDegrees), seconds);
}

Tween& Tween::PunchPosition(GameObject& object, Vector3 punch, float seconds, int vibrations) {
    return Tremble(object, object.Transform.Position, Trembling::AlongLine(punch, vibrations), seconds);
}

Tween& Tween::PunchScale(GameObject& object, Vector3 punch, float seconds, int vibrations) {
    return Tremble(object, object.Transform.Scale, Trembling::AlongLine(punch, vibrations), seconds);
}

Tween& Tween::Tremble(GameObject& object, Vector3& value, std::vector<Vector3> swings, float seconds) {
    // An even curve, so that all swings take equally long. They already grow weaker by themselves.
    return Add(object, seconds, std::make_unique<Trembling>(value, std::move(swings))).SetCurve(Curve::Linear);
}

Tween& Tween::Sequence(const TweenTarget& target) {
    // Its length grows with its parts. An even curve lets these keep their own pace.
    return Add(target, 0, nullptr).SetCurve(Curve::Linear);
}

Tween& Tween::AppendPause(float seconds) {
    length += seconds;
    return *this;
}

Tween& Tween::Insert(float at, Tween& part) {
    // Takes the part out of the list, or it would be stepped by both the list and the sequence. A
    // tween that is not in the list, such as one already in a sequence, changes nothing.
    std::unique_ptr<Tween> content = Tweens::Current().Take(part);
    if (content == nullptr) return *this;
    // Total counts the part's own delay and loops: one of 2 seconds at 1 needs a length of 3.
    length = std::max(length, at + content->Total());
    // Keeps the parts in order of their start. Among equal starts, the one inserted last comes
    // last.
    const auto place = std::ranges::upper_bound(parts, at, {}, &Part::At);
    parts.insert(place, {at, std::move(content)});
    return *this;
}

Tween& Tween::SetCurve(Curve shape) {
    curve = shape;
    return *this;
}

Tween& Tween::SetDelay(float seconds) {
    delay = seconds;
    return *this;
}

Tween& Tween::SetLoops(int count, LoopKind kind) {
    loops = count;
    loopKind = kind;
    return *this;
}

Tween& Tween::Keep() {
    isKept = true;
    return *this;
}

void Tween::PlayForwards() {
    isBackwards = false;
    isPlaying = true;
}

void Tween::PlayBackwards() {
    isBackwards = true;
    isPlaying = true;
}

void Tween::Restart() {
    Seek(0);
    PlayForwards();
}

void Tween::Finish() {
    // A kept tween that has run to its end must not raise Done again.
    const bool isDone = isBegun && !isPlaying && time >= Total();
    if (IsOver() || isDone) return;
    // An endless tween has no last moment to go to, so it raises no Done.
    if (loops != Forever) {
        Seek(Total());
        isPlaying = false;
        Done.Raise();
    }
    if (!isKept) Kill();
}

void Tween::Kill() {
    // Before Begin the track has changed nothing that it could take back.
    if (track != nullptr && isBegun && !IsOver()) track->Leave();
    for (const Part& part : parts) part.Content->Kill();
    isPlaying = false;
    Expire();
}

float Tween::Total() const {
    // The delay counts once and not for each loop: a delay of 1 and three loops of 2 seconds make
    // 7.
    return loops == Forever ? std::numeric_limits<float>::infinity() : delay + length * static_cast<float>(loops);
}

float Tween::Progress() const {
    const float played = std::max(0.0f, time - delay);
    if (!(length > 0)) return isBegun ? 1 : 0;
    // Without an end, the progress is that of the present loop.
    if (loops == Forever) return std::fmod(played, length) / length;
    return std::min(1.0f, played / (length * static_cast<float>(loops)));
}

void Tween::Step(float seconds) {
    if (!isPlaying || IsOver()) return;
    // The first step takes no time, so that a new tween shows its beginning for a frame.
    const float step = std::exchange(isNew, false) ? 0 : seconds * timeScale;
    Seek(isBackwards ? time - step : time + step);
    if (isBegun && !IsOver()) Stepped.Raise();
    if (IsOver()) return;
    if (isBackwards) {
        // Back at the start it rests without Done and is not killed, so that it can be played
        // again.
        if (time <= 0) isPlaying = false;
        return;
    }
    if (time < Total() || !isPlaying || (loops == Forever && length > 0)) return;
    isPlaying = false;
    Done.Raise();
    // A listener of Done may have called Restart, and then the tween goes on.
    if (!isKept && !isPlaying) Kill();
}

void Tween::Seek(float to) {
    if (IsOver()) return;
    time = std::clamp(to, 0.0f, Total());
    // Nothing is touched until the delay is over. Once begun, going back into the delay shows the
    // start.
    if (time < delay && !isBegun) return;
    if (!isBegun) {
        isBegun = true;
        // The track begins only now, so a trembling takes its place of rest after the delay.
        if (track != nullptr) track->Begin();
        Started.Raise();
        // A listener of Started may have killed it.
        if (IsOver()) return;
    }
    Show();
}

void Tween::Show() {
    const float played = std::max(0.0f, time - delay);
    float loop = length > 0 ? std::floor(played / length) : static_cast<float>(std::max(loops, 1));
    // At the very end the division gives one loop too many. With three loops of 2 seconds, 6
    // seconds give 3, which is held at 2, and the share becomes 1 instead of starting afresh.
    if (loops != Forever) loop = std::min(loop, static_cast<float>(loops - 1));
    float share = length > 0 ? std::min(1.0f, played / length - loop) : 1;
    // Loops 1, 3 and so on run backwards, so an even number of loops ends at the start.
    if (loopKind == LoopKind::BackAndForth && std::fmod(loop, 2.0f) == 1) share = 1 - share;
    if (track != nullptr) {
        // Whole loops are added to the share: half way through the third, 2.5 times the way.
        track->Show(Apply(curve, share) + (loopKind == LoopKind::AddingUp ? loop : 0));
        return;
    }
    // A new round has begun since the last showing. The old one is first played to its end, so
    // that its last parts are not lost, and then all is wound back. Going back and forth needs no
    // winding.
    if (loopKind != LoopKind::BackAndForth && loop > static_cast<float>(partsLoop)) {
        ShowParts(length);
        ShowParts(0);
    }
    partsLoop = static_cast<int>(loop);
    ShowParts(Apply(curve, share) * length);
}

// Passes over everything that lies between, so that no part is left half way. By index: what a
// part calls may add others.
void Tween::ShowParts(float to) {
    if (to >= partsTime) {
        for (std::size_t i = 0; i < parts.size(); ++i) {
            const float start = parts[i].At;
            Tween& content = *parts[i].Content;
            // A part that has ended is left alone. Otherwise it would raise Done again, and
            // overwrite what a later part does to the same value.
            if (to < start || content.IsOver() || (content.isBegun && content.time >= content.Total())) continue;
            content.Seek(to - start);
            // Parts are sought and not stepped, so their Done has to be raised here.
            if (content.time >= content.Total() && !content.IsOver()) content.Done.Raise();
        }
    } else {
        // Last part first: where several change one value, the earliest has the last word and
        // restores its start.
        for (std::size_t i = parts.size(); i-- > 0;) {
            Tween& content = *parts[i].Content;
            if (content.isBegun && content.time > 0) content.Seek(to - parts[i].At);
        }
    }
    partsTime = to;
}

Tweens::Tweens() {
    current = this;
    Loop::Current().On(Phase::Motion).Add(this, &Tweens::Step);
}

Tweens::~Tweens() {
    current = nullptr;
}

Tweens& Tweens::Current() {
    return *current;
}

void Tweens::KillAllOf(const TweenTarget& target) {
    // Slots emptied by Take are null until the next clearing. Parts of a sequence are not in this
    // list, so their own targets are not looked at here.
    for (const auto& tween : tweens) {
        if (tween != nullptr && !tween->IsOver() && tween->target == target) tween->Kill();
    }
}

// For a sequence, which steps its parts itself.
std::unique_ptr<Tween> Tweens::Take(const Tween& tween) {
    const auto found = std::ranges::find(tweens, &tween, &std::unique_ptr<Tween>::get);
    return found != tweens.end() ? std::move(*found) : nullptr;
}

void Tweens::Step() {
    const float seconds = Seconds(Loop::Current().FrameTime());
    const bool isWatched = IsWatched();
    // By index: what a tween calls may start others.
    for (std::size_t i = 0; i < tweens.size(); ++i) {
        // Endless tweens rest while nobody watches, but those with an end run on, so that their
        // Done still comes. Tweens started meanwhile are at the end of the list and get their
        // first step, of no time, in this same pass.
        if (tweens[i] != nullptr && (isWatched || tweens[i]->loops != Tween::Forever)) tweens[i]->Step(seconds);
    }
    // Removed only after the pass, as removing earlier would shift the indices.
    std::erase_if(tweens, [](const auto& tween) { return tween == nullptr || tween->IsOver(); });
}

}  // namespace Engine
