/*
 * Turns a collider's shape into Box2D fixtures and keeps them in line with its object.
 * FollowObject runs before a step, picks the b2Body that carries the fixtures, either that of a
 * Body or a still one of its own, and calls Build when the carrier, the shape or the place
 * relative to it has changed. The number given in OnEnabled identifies one spell of being switched
 * on, by which Physics recognises outdated pairs.
 */
#include "engine/physics/Collider.h"

#include <box2d/box2d.h>

#include <algorithm>

#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Pose.h"

namespace Engine {

namespace {

// Joins several lambdas into one callable, so that std::visit picks the one that fits the shape
// held.
template <typename... Cases>
struct Match : Cases... {
    using Cases::operator()...;
};

// The scale is worked out anew from a turning matrix and so wavers by rounding. An exact
// comparison would rebuild fixtures needlessly and lose their contacts. The tolerance is 0.0001 up
// to a value of 1 and grows beyond: 0.01 at 100.
bool IsNear(const Matrix& a, const Matrix& b) {
    return std::ranges::equal(a.Values, b.Values,
                              [](float x, float y) { return std::abs(x - y) <= 1e-4f * std::max(1.0f, std::abs(x)); });
}

// The corners of a box or polygon; the points of an edge. A circle has none.
std::vector<Vector2> OutlineOf(const Shape& shape) {
    return std::visit(Match{[](const CircleShape&) { return std::vector<Vector2>(); },
                            [](const BoxShape& box) {
                                const Vector2 half = box.Size / 2;
                                return std::vector{box.Offset - half, box.Offset + Vector2(half.X, -half.Y),
                                                   box.Offset + half, box.Offset + Vector2(-half.X, half.Y)};
                            },
                            [](const PolygonShape& polygon) { return polygon.Corners; },
                            [](const EdgeShape& edge) { return edge.Points; }},
                      shape);
}

}  // namespace

// The old fixtures stay until the next FollowObject.
void Collider::SetShape(Shape replacement) {
    shape = std::move(replacement);
    isShapeNew = true;
}

void Collider::OnEnabled() {
    Physics& physics = Physics::Current();
    number = ++physics.collidersMade;
    physics.colliders.push_back(this);
}

// Fixtures go while their carrier still exists. Leave comes last because it runs event handlers,
// which must find this collider already out of the lists and with number 0.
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
    // A Body without a simulated b2Body counts as none; the search does not go on further up.
    if (body != nullptr && body->simulated == nullptr) body = nullptr;
    GameObject& root = body != nullptr ? body->Object() : Object();
    const Pose pose(root.ToWorld());

    if (body == nullptr) {
        if (ownBody == nullptr) {
            // A default b2BodyDef is static and at the origin; the transform follows below.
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
    // A Box2D transform has no scale, so the root's is worked into the shape: with scale 2, a
    // child at x = 1 ends up at 2.
    within = Matrix::Transform({}, {}, {pose.Scale.X, pose.Scale.Y, 1}) * within;

    b2Body& on = body != nullptr ? *body->simulated : *ownBody;
    if (&on != carrier || isShapeNew || !IsNear(within, builtWithin)) Build(on, within);
    // These are plain public fields that change without notice, so they are handed over each time.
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
        // A Box2D circle cannot become an ellipse, so the larger scale wins: radius 0.5 at scale
        // (-2, 1) becomes 1.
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
        // Three points make two pieces, a single point none.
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
        // Sums twice the area of a fan of triangles: 2 for a 1 by 1 box, 0 for fewer than three
        // points. Box2D does not accept a polygon without area.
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
    // Makes the mass equal to the area, which Body::TakeSettings then scales to Mass.
    made.density = 1;
    made.userData.pointer = reinterpret_cast<std::uintptr_t>(this);
    fixtures.push_back(carrier->CreateFixture(&made));
}

// The carrier must still be alive here. Without a carrier the list is empty, so a second call does
// nothing.
void Collider::RemoveFixtures() {
    for (b2Fixture* fixture : fixtures) carrier->DestroyFixture(fixture);
    fixtures.clear();
    carrier = nullptr;
}

}  // namespace Engine
