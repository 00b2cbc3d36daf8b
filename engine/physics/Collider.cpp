#include "engine/physics/Collider.h"

#include <box2d/box2d.h>

#include <algorithm>

#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Pose.h"

namespace Engine {

namespace {

template <typename... Cases>
struct Match : Cases... {
    using Cases::operator()...;
};

bool IsNear(const Matrix& a, const Matrix& b) {
    return std::ranges::equal(a.Values, b.Values,
                              [](float x, float y) { return std::abs(x - y) <= 1e-4f * std::max(1.0f, std::abs(x)); });
}

// The corners of what has an area; the points of an edge.
std::vector<Vector2> OutlineOf(const Shape& shape) {
    const auto box = [](Vector2 half, Vector2 offset) {
        return std::vector{offset - half, offset + Vector2(half.X, -half.Y), offset + half,
                           offset + Vector2(-half.X, half.Y)};
    };
    return std::visit(
        Match{[&](const CircleShape& circle) { return box({circle.Radius, circle.Radius}, circle.Offset); },
              [&](const BoxShape& given) { return box(given.Size / 2, given.Offset); },
              [](const PolygonShape& polygon) { return polygon.Corners; },
              [](const EdgeShape& edge) { return edge.Points; }},
        shape);
}

}  // namespace

void Collider::SetShape(Shape replacement) {
    shape = std::move(replacement);
    isShapeNew = true;
}

Rect Collider::Bounds() const {
    const Matrix place = Object().ToWorld();
    const std::vector<Vector2> outline = OutlineOf(shape);
    if (outline.empty()) return {Object().WorldPosition().Flat(), {}};
    Vector2 low = (place * outline.front()).Flat();
    Vector2 high = low;
    for (const Vector2 corner : outline) {
        const Vector2 point = (place * corner).Flat();
        low = {std::min(low.X, point.X), std::min(low.Y, point.Y)};
        high = {std::max(high.X, point.X), std::max(high.Y, point.Y)};
    }
    return {low, high - low};
}

void Collider::OnEnabled() {
    Physics& physics = Physics::Current();
    number = ++physics.collidersMade;
    physics.colliders.push_back(this);
}

void Collider::OnDisabled() {
    Physics& physics = Physics::Current();
    RemoveFixtures();
    if (ownBody != nullptr) physics.world->DestroyBody(std::exchange(ownBody, nullptr));
    std::erase(physics.colliders, this);
    number = 0;
    physics.Leave(*this);
}

void Collider::FollowObject() {
    Body* body = Object().GetAbove<Body>();
    if (body != nullptr && body->simulated == nullptr) body = nullptr;
    GameObject& root = body != nullptr ? body->Object() : Object();
    const Pose pose(root.ToWorld());

    if (body == nullptr) {
        if (ownBody == nullptr) {
            const b2BodyDef still;
            ownBody = Physics::Current().world->CreateBody(&still);
        }
        if (ToBox(pose.Position) != ownBody->GetPosition() || pose.Angle != ownBody->GetAngle()) {
            ownBody->SetTransform(ToBox(pose.Position), pose.Angle);
        }
    }

    // From here to the body, step by step: this does not change while both move together.
    Matrix within;
    for (const GameObject* object = &Object(); object != &root; object = object->Parent()) {
        within = object->Transform.ToMatrix() * within;
    }
    within = Matrix::Transform({}, {}, {pose.Scale.X, pose.Scale.Y, 1}) * within;

    b2Body& on = body != nullptr ? *body->simulated : *ownBody;
    if (&on != carrier || isShapeNew || !IsNear(within, builtWithin)) Build(on, within);
    for (b2Fixture* fixture : fixtures) {
        fixture->SetSensor(IsTrigger || (body != nullptr && body->kind == Body::Kind::Kinematic));
        fixture->SetFriction(Friction);
        fixture->SetRestitution(Bounciness);
    }
}

void Collider::Build(b2Body& on, const Matrix& within) {
    RemoveFixtures();
    carrier = &on;
    builtWithin = within;
    isShapeNew = false;
    const auto place = [&](Vector2 point) { return ToBox((within * point).Flat()); };

    if (const auto* circle = std::get_if<CircleShape>(&shape)) {
        const Vector2 scale = Pose(within).Scale;
        b2CircleShape part;
        part.m_p = place(circle->Offset);
        part.m_radius = std::max(circle->Radius * std::max(std::abs(scale.X), scale.Y), b2_linearSlop);
        AddFixture(part);
        return;
    }
    std::vector<b2Vec2> points;
    std::ranges::transform(OutlineOf(shape), std::back_inserter(points), place);
    // Box2D wants no two points in one place.
    const auto isDouble = [](const b2Vec2& a, const b2Vec2& b) { return b2Distance(a, b) <= b2_linearSlop; };
    points.erase(std::ranges::unique(points, isDouble).begin(), points.end());

    if (std::holds_alternative<EdgeShape>(shape)) {
        for (std::size_t i = 1; i < points.size(); ++i) {
            b2EdgeShape part;
            part.SetTwoSided(points[i - 1], points[i]);
            AddFixture(part);
        }
        return;
    }
    points.resize(std::min<std::size_t>(points.size(), b2_maxPolygonVertices));
    float area = 0;
    for (std::size_t i = 2; i < points.size(); ++i) {
        area += std::abs(b2Cross(points[i - 1] - points[0], points[i] - points[0]));
    }
    if (area <= b2_linearSlop * b2_linearSlop) return;  // too thin to be touched
    b2PolygonShape part;
    part.Set(points.data(), static_cast<int32>(points.size()));
    AddFixture(part);
}

void Collider::AddFixture(const b2Shape& part) {
    b2FixtureDef made;
    made.shape = &part;
    made.density = 1;
    made.userData.pointer = reinterpret_cast<std::uintptr_t>(this);
    fixtures.push_back(carrier->CreateFixture(&made));
}

void Collider::RemoveFixtures() {
    for (b2Fixture* fixture : fixtures) carrier->DestroyFixture(fixture);
    fixtures.clear();
    carrier = nullptr;
}

bool Collider::Contains(Vector2 point) const {
    return std::ranges::any_of(fixtures, [&](const b2Fixture* fixture) { return fixture->TestPoint(ToBox(point)); });
}

}  // namespace Engine
