/*
 * Plays at random with the app to see what it stands. Play alternates one act with one pause until
 * the time is over or the world has ended, and Act draws what to do. All chance comes from one
 * generator, so a further draw anywhere changes everything that follows.
 */
#include "sim/world/Toddler.h"

#include <vector>

#include "engine/ui/Sight.h"
#include "engine/ui/TouchArea.h"
#include "sim/world/World.h"

namespace Sim {

using Engine::TouchPhase;
using Engine::Vector2;

void Toddler::Play(Duration time) {
    const Engine::SteadyTime end = world.Runtime.Loop.Now() + time;
    while (!world.HasEnded() && world.Runtime.Loop.Now() < end) {
        Act();
        // One pause in ten lasts 2 to 20 seconds, the others less than 1.5. The time is checked
        // between acts, so the last one may run over.
        world.Wait(std::chrono::milliseconds(random.Chance(0.1f) ? random.Range(2000, 20000) : random.Range(0, 1500)));
    }
}

void Toddler::Act() {
    // Of 20 equal moods, 11 tap a thing, two each tap anywhere, drag or press Back, and one each
    // holds, types or uses four fingers.
    const int mood = random.Range(0, 20);
    if (mood < 11) {
        world.Visitor.TapAt(PointOfSomething());
    } else if (mood < 13) {
        world.Visitor.TapAt(PointAnywhere());
    } else if (mood < 15) {
        world.Visitor.DragFrom(PointOfSomething(), PointAnywhere() - PointAnywhere());
    } else if (mood < 16) {
        world.Visitor.HoldAt(PointOfSomething(), 2s);
    } else if (mood < 17) {
        world.Visitor.Type(random.Chance(0.5f) ? "ada" : "1");
    } else if (mood < 18) {
        // A whole hand: some fingers stay when the others have gone.
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            for (int finger = 0; finger < 4; ++finger)
                world.Runtime.Screen.Touched.Raise({finger, phase, PointOfSomething()});
            world.Wait(std::chrono::milliseconds(random.Range(0, 200)));
        }
    } else {
        world.Visitor.Press(Engine::KeyCode::Back);
    }
}

Vector2 Toddler::PointAnywhere() {
    const Vector2 size = world.Runtime.Screen.Size();
    return {random.Range(0.0f, size.X), random.Range(0.0f, size.Y)};
}

Vector2 Toddler::PointOfSomething() {
    std::vector<Vector2> points;
    for (const Engine::SeenObject& thing : Engine::LookAt()) {
        if (thing.Object->Get<Engine::TouchArea>() != nullptr) points.push_back(thing.Area.Center());
    }
    // With nothing to touch, any point will do.
    return points.empty() ? PointAnywhere() : points[random.Range(0, static_cast<int>(points.size()))];
}

}  // namespace Sim
