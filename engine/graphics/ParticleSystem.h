#pragma once

#include <vector>

#include "engine/core/Time.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"

namespace Engine {

// Many small sprites that fly off, change and vanish: sparkles, smoke, confetti.
//
// Each particle draws its values from the ranges when it is born, and then flies on by itself,
// wherever the object goes. Lengths are in the object's own units.
class ParticleSystem final : public Renderer {
public:
    struct Range {
        float Low = 0;
        float High = 0;
    };

    Engine::Sprite Sprite;
    bool PlaysOnStart = true;
    bool Loops = true;
    Duration Length = 1s;  // for how long new ones are born; again and again when it loops
    float Rate = 20;       // born in a second
    int Burst = 0;         // born at once at the beginning of each round

    Vector2 BirthArea;        // around the object
    Range Direction{0, 360};  // degrees, counter-clockwise from the right
    Range Speed{1, 2};        // units per second
    Vector2 Pull;             // units per second, gained each second
    Range LifeTime{0.5f, 1};  // seconds
    Range Size{1, 1};         // of the sprite's own size
    float EndSize = 1;        // share of its size that a particle has at its end
    Range Spin;               // degrees per second
    Color StartColor;
    Color EndColor = Colors::Clear;  // as a factor of the start colour

    void Play();
    // Those that are under way fly on.
    void Stop() { isEmitting = false; }
    // Until the last one has vanished.
    bool IsPlaying() const { return isEmitting || !particles.empty(); }
    std::size_t Count() const { return particles.size(); }

    void OnStart() override;
    void OnFrame() override;
    void Draw(Painter& painter) override;

private:
    struct Particle {
        Vector3 Position;
        Vector2 Velocity;
        float Angle;
        float Spin;
        float Size;
        float Age;
        float LifeTime;
        Vector2 Pull;
        Engine::Color Color;
    };

    void Emit(float seconds);
    void AddParticle();

    std::vector<Particle> particles;
    bool isEmitting = false;
    float time = 0;  // in this round
    float due = 0;   // particles, with fractions
};

}  // namespace Engine
