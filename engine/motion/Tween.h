#pragma once

#include <cmath>
#include <concepts>
#include <limits>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "engine/core/Ref.h"
#include "engine/graphics/Color.h"
#include "engine/motion/Curve.h"

namespace Engine {

class Component;
class GameObject;

enum class LoopKind {
    Again,         // jumps back to the start
    BackAndForth,  // every second loop runs backwards
    AddingUp,      // each loop goes on from where the last one ended
};

// What a tween belongs to: an object, a component, or anything else that may go.
class TweenTarget {
public:
    TweenTarget(const GameObject& object);
    TweenTarget(const Component& component);
    TweenTarget(const Tracked& other) : target(other) {}

    bool IsGone() const { return !target; }
    // An object and its components count as one.
    bool operator==(const TweenTarget& other) const;

private:
    Ref<const Tracked> target;
    const GameObject* object = nullptr;
};

// A change over time: of a place, a size, a colour, or any number.
//
//     Tween::Move(Object(), {3, 0}, 0.5f);
//     Tween::Scale(button, 1.5f, 1).SetLoops(Tween::Forever, LoopKind::BackAndForth);
//     Tween::Fade(*light, 0, 1).Done.Add(this, &Dancer::HideLight);
//
// It begins with the next step of its frame and reads its start value then. It belongs to the
// Tweens and is gone once it is done, killed, or its target destroyed: whoever wants to steer
// it later holds a Ref<Tween>. Times are seconds of game time.
class Tween final : public Tracked {
public:
    static constexpr int Forever = -1;

    // To a place relative to the parent.
    static Tween& Move(GameObject& object, Vector3 place, float seconds);
    static Tween& MoveX(GameObject& object, float x, float seconds);
    static Tween& MoveY(GameObject& object, float y, float seconds);
    static Tween& MoveZ(GameObject& object, float z, float seconds);
    // By an angle in the plane of the screen, counter-clockwise; or the short way to one.
    static Tween& Turn(GameObject& object, float degrees, float seconds);
    static Tween& TurnTo(GameObject& object, float degrees, float seconds);
    static Tween& Scale(GameObject& object, Vector3 scale, float seconds);
    static Tween& Scale(GameObject& object, float scale, float seconds) {
        return Scale(object, {scale, scale, scale}, seconds);
    }
    // Anything that has a Tint.
    template <typename T>
    static Tween& Tint(T& shown, Color color, float seconds) {
        return Value(shown, [&shown] { return shown.Tint; }, [&shown](Color now) { shown.Tint = now; }, color, seconds);
    }
    template <typename T>
    static Tween& Fade(T& shown, float alpha, float seconds) {
        return Value(
            shown, [&shown] { return shown.Tint.A; }, [&shown](float now) { shown.Tint.A = now; }, alpha, seconds);
    }
    // Any number, vector or colour; the functions live as long as the target.
    template <std::invocable Get, typename T = std::remove_cvref_t<std::invoke_result_t<Get&>>, std::invocable<T> Set>
    static Tween& Value(const TweenTarget& target, Get get, Set set, std::type_identity_t<T> end, float seconds) {
        return Add(target, seconds, std::make_unique<Change<T, Get, Set>>(std::move(get), std::move(set), end));
    }

    // Trembling that dies away: at random within an angle around the last way back, or along a line.
    static Tween& ShakePosition(GameObject& object, float strength, float seconds, int vibrations = 10,
                                float randomDegrees = 90);
    static Tween& ShakeScale(GameObject& object, float strength, float seconds, int vibrations = 10,
                             float randomDegrees = 90);
    static Tween& PunchPosition(GameObject& object, Vector3 punch, float seconds, int vibrations = 10);
    static Tween& PunchScale(GameObject& object, Vector3 punch, float seconds, int vibrations = 10);

    // Several tweens as one.
    static Tween& Sequence(const TweenTarget& target);
    Tween& Append(Tween& next) { return Insert(length, next); }
    Tween& AppendPause(float seconds);
    Tween& Insert(float at, Tween& part);

    // How it runs; to be said before it begins.
    Tween& SetCurve(Curve shape);
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, LoopKind kind = LoopKind::Again);
    Tween& Keep();  // stays when it is done, to be played again

    void Play() { isPlaying = true; }
    void Pause() { isPlaying = false; }
    void PlayForwards();
    void PlayBackwards();
    void Restart();  // from the start
    void Finish();   // jumps to the end; one without an end only stops
    void Kill();
    void SetTimeScale(float scale) { timeScale = scale; }
    float GetTimeScale() const { return timeScale; }
    bool IsPlaying() const { return isPlaying; }
    // From 0 to 1, over all loops; of an endless one, within its loop.
    float Progress() const;

    Event<> Started;
    Event<> Stepped;
    Event<> Done;

private:
    friend class Tweens;
    explicit Tween(const TweenTarget& target) : target(target) {}

    // What a single tween changes.
    class Track {
    public:
        virtual ~Track() = default;
        virtual void Begin() = 0;
        virtual void Show(float amount) = 0;  // 0: start, 1: end; beyond when loops add up
        virtual void Leave() {}               // ended on the way
    };
    template <typename T, typename Get, typename Set>
    class Change final : public Track {
    public:
        Change(Get get, Set set, T end) : get(std::move(get)), set(std::move(set)), end(end) {}

        void Begin() override { start = get(); }
        void Show(float amount) override { set(Between(start, end, amount)); }

    private:
        Get get;
        Set set;
        T start{};
        const T end;
    };

    class Trembling;

    template <typename T>
    static T Between(T start, T end, float amount) {
        if constexpr (std::integral<T>) {
            return static_cast<T>(std::nearbyint(static_cast<float>(start) + static_cast<float>(end - start) * amount));
        } else {
            return start + (end - start) * amount;
        }
    }

    static Tween& Add(const TweenTarget& target, float seconds, std::unique_ptr<Track> track);
    static Tween& Number(GameObject& object, float& number, float end, float seconds);
    static Tween& Tremble(GameObject& object, Vector3& value, std::vector<Vector3> swings, float seconds);

    float Total() const;
    bool IsOver() const { return IsExpired() || target.IsGone(); }
    void Step(float seconds);
    void Seek(float to);
    void Show();
    void ShowParts(float to);

    struct Part {
        float At;
        std::unique_ptr<Tween> Content;
    };

    const TweenTarget target;
    std::unique_ptr<Track> track;
    std::vector<Part> parts;  // of a sequence, by their beginning
    float partsTime = 0;
    int partsLoop = 0;

    Curve curve = Curve::OutQuadratic;
    float length = 0;
    float delay = 0;
    int loops = 1;
    LoopKind loopKind = LoopKind::Again;
    bool isKept = false;

    float time = 0;
    float timeScale = 1;
    bool isNew = true;
    bool isBegun = false;
    bool isPlaying = true;
    bool isBackwards = false;
};

// Runs all tweens, once a frame. There is one at a time.
class Tweens final : public Tracked {
public:
    Tweens();
    ~Tweens();

    static Tweens& Current();

    void KillAllOf(const TweenTarget& target);

private:
    friend class Tween;

    void Step();
    std::unique_ptr<Tween> Take(const Tween& tween);

    std::vector<std::unique_ptr<Tween>> tweens;
};

}  // namespace Engine
