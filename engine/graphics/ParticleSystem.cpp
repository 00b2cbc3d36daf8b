/*
 * Moves, removes, births and draws short-lived sprites that live in world space. Each frame ages
 * the particles and drops the expired ones before Emit adds new ones, so a newborn is first drawn
 * at age 0, where it was born. Play and Emit share a round clock and a count of particles still
 * due, whose fraction carries over between frames.
 */
#include "engine/graphics/ParticleSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Loop.h"
#include "engine/graphics/Painter.h"
#include "engine/scene/GameObject.h"

namespace Engine {

void ParticleSystem::OnStart() {
    if (PlaysOnStart) Play();
}

void ParticleSystem::Play() {
    isEmitting = true;
    time = 0;
    // Set, not added to, so a restart drops whatever was still due; particles already flying stay.
    due = static_cast<float>(Burst);
}

void ParticleSystem::OnFrame() {
    const float seconds = FrameSeconds();
    for (Particle& particle : particles) {
        particle.Age += seconds;
        particle.Velocity += particle.Pull * seconds;
        particle.Position += particle.Velocity * seconds;
        particle.Angle += particle.Spin * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.Age >= particle.LifeTime; });
    if (isEmitting) Emit(seconds);
}

void ParticleSystem::Emit(float seconds) {
    const float length = Seconds(Length);
    const float left = std::max(0.0f, length - time);
    // Only the part of the frame within the round counts: with Length 1 s, Rate 20 and time 0.95,
    // a frame of 0.1 s adds 1, not 2.
    due += Rate * std::min(seconds, left);
    for (; due >= 1; --due) AddParticle();
    time += seconds;
    if (time < length) return;
    time = 0;
    // Born in the next frame if it loops; otherwise Emit no longer runs, and Play overwrites it.
    due += static_cast<float>(Burst);
    isEmitting = Loops;
}

void ParticleSystem::AddParticle() {
    Random& random = Loop::Current().GetRandom();
    const auto draw = [&](Range range) { return random.Range(range.Low, range.High); };
    const Vector2 place = BirthArea * Vector2(random.Unit() - 0.5f, random.Unit() - 0.5f);
    const float direction = ToRadians(draw(Direction));
    const Matrix toWorld = Object().ToWorld();
    // One factor brings speed, size and pull into world units; the direction isn't turned with the
    // object.
    const float unit = Vector3(toWorld.Values[0], toWorld.Values[1], toWorld.Values[2]).Length();
    particles.push_back({.Position = toWorld * Vector3(place),
                         .Velocity = Vector2(std::cos(direction), std::sin(direction)) * (draw(Speed) * unit),
                         .Angle = Spin.Low != Spin.High ? random.Range(0.0f, 360.0f) : 0,
                         .Spin = draw(Spin),
                         .Size = draw(Size) * unit,
                         .Age = 0,
                         .LifeTime = draw(LifeTime),
                         .Pull = Pull * unit,
                         .Color = StartColor});
}

void ParticleSystem::Draw(Painter& painter) {
    if (!Sprite) return;
    const Vector2 size = Sprite.Size();
    for (const Particle& particle : particles) {
        const float share = particle.Age / particle.LifeTime;
        // With Size 2 and EndSize 0.5, the scale is 1.5 at half its life.
        const float scale = particle.Size * (1 + (EndSize - 1) * share);
        painter.Draw(Matrix::Transform(particle.Position, Quaternion::Flat(particle.Angle), {scale, scale, 1}), Sprite,
                     {.Area = {-(size * Sprite->Pivot), size}}, particle.Color * Mix({}, EndColor, share), Material);
    }
}

}  // namespace Engine
