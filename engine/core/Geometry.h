/*
 * Provides the arithmetic for placing things in the plane and in space: vectors, rotations,
 * rectangles and matrices. All of them are plain values of floats, and operations return new
 * values unless they assign. Rotations are made from degrees and kept as quaternions, which
 * Matrix::Transform joins with scale and position. Products of matrices chain such placements, and
 * AffineInverse leads back from the outer space to the inner one. The Y axis points up, as
 * rectangles start at their lower left corner.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace Engine {

inline constexpr float Pi = std::numbers::pi_v<float>;
constexpr float ToRadians(float degrees) {
    return degrees * (Pi / 180);
}
constexpr float ToDegrees(float radians) {
    return radians * (180 / Pi);
}

struct Vector2 {
    float X = 0;
    float Y = 0;

    constexpr Vector2 operator+(Vector2 b) const { return {X + b.X, Y + b.Y}; }
    constexpr Vector2 operator-(Vector2 b) const { return {X - b.X, Y - b.Y}; }
    // Multiplies part by part, as a scale does; the scalar product is Dot.
    constexpr Vector2 operator*(Vector2 b) const { return {X * b.X, Y * b.Y}; }
    constexpr Vector2 operator/(Vector2 b) const { return {X / b.X, Y / b.Y}; }
    constexpr Vector2 operator*(float factor) const { return {X * factor, Y * factor}; }
    constexpr Vector2 operator/(float divisor) const { return {X / divisor, Y / divisor}; }
    constexpr Vector2 operator-() const { return {-X, -Y}; }
    constexpr Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    constexpr Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    constexpr Vector2& operator*=(float factor) { return *this = *this * factor; }
    constexpr bool operator==(const Vector2&) const = default;

    float Length() const { return std::hypot(X, Y); }
};

struct Vector3 {
    float X = 0;
    float Y = 0;
    float Z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : X(x), Y(y), Z(z) {}
    // Not explicit, so a Vector2 can be passed wherever a Vector3 is expected and then lies at a Z
    // of 0.
    constexpr Vector3(Vector2 flat, float z = 0) : X(flat.X), Y(flat.Y), Z(z) {}

    constexpr Vector2 Flat() const { return {X, Y}; }

    constexpr Vector3 operator+(Vector3 b) const { return {X + b.X, Y + b.Y, Z + b.Z}; }
    constexpr Vector3 operator-(Vector3 b) const { return {X - b.X, Y - b.Y, Z - b.Z}; }
    constexpr Vector3 operator*(Vector3 b) const { return {X * b.X, Y * b.Y, Z * b.Z}; }
    constexpr Vector3 operator*(float factor) const { return {X * factor, Y * factor, Z * factor}; }
    constexpr Vector3 operator/(float divisor) const { return {X / divisor, Y / divisor, Z / divisor}; }
    constexpr Vector3 operator-() const { return {-X, -Y, -Z}; }
    constexpr Vector3& operator+=(Vector3 b) { return *this = *this + b; }
    constexpr Vector3& operator-=(Vector3 b) { return *this = *this - b; }
    constexpr bool operator==(const Vector3&) const = default;

    float Length() const { return std::sqrt(X * X + Y * Y + Z * Z); }
    // The same direction with a length of 1; zero for a vector that has none.
    Vector3 Normalised() const {
        const float length = Length();
        // The comparison is also false for a length that is not a number, so such a vector becomes
        // zero too.
        return length > 0 && std::isfinite(length) ? *this / length : Vector3();
    }
};

constexpr float Dot(Vector2 a, Vector2 b) {
    return a.X * b.X + a.Y * b.Y;
}
constexpr float Dot(Vector3 a, Vector3 b) {
    return a.X * b.X + a.Y * b.Y + a.Z * b.Z;
}
// The result is perpendicular to both, and swapping them turns its sign: X cross Y is Z, Y cross X
// is -Z.
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X};
}

// A rotation; a * b turns by b first.
struct Quaternion {
    // X, Y and Z are the axis times the sine of half the angle, W is the cosine of that half. The
    // defaults are the rotation by nothing.
    float X = 0;
    float Y = 0;
    float Z = 0;
    float W = 1;

    static Quaternion Around(Vector3 axis, float degrees) {
        const float half = ToRadians(degrees) / 2;
        // Dividing by the length lets the axis have any length but zero. For 90 degrees around (0,
        // 0, 2) the half is 45 degrees, and both Z and W become about 0.707.
        const Vector3 part = axis * (std::sin(half) / axis.Length());
        return {part.X, part.Y, part.Z, std::cos(half)};
    }
    // A turn in the plane of the screen, counter-clockwise.
    static Quaternion Flat(float degrees) { return Around({0, 0, 1}, degrees); }

    // The order matters, except for turns around the same axis. Rounding lets the length of long
    // products drift away from 1, which Normalised corrects.
    constexpr Quaternion operator*(const Quaternion& b) const {
        return {W * b.X + X * b.W + Y * b.Z - Z * b.Y, W * b.Y - X * b.Z + Y * b.W + Z * b.X,
                W * b.Z + X * b.Y - Y * b.X + Z * b.W, W * b.W - X * b.X - Y * b.Y - Z * b.Z};
    }
    constexpr Quaternion Inverse() const { return {-X, -Y, -Z, W}; }  // of a rotation, whose length is 1
    constexpr Vector3 operator*(Vector3 point) const {
        const Vector3 axis{X, Y, Z};
        // Gives the same as rotation * point * inverse with fewer multiplications, provided the
        // length is 1. A quarter turn around Z takes (1, 0, 0) to (1, 0, 0) + (0, 1, 0) + (-1, 0,
        // 0) = (0, 1, 0).
        const Vector3 twice = Cross(axis, point) * 2.0f;
        return point + twice * W + Cross(axis, twice);
    }
    // Compares the four numbers: a quaternion and its negative turn alike but are not equal here.
    constexpr bool operator==(const Quaternion&) const = default;

    // With a length of 1, as a rotation has it; the identity where there is no length.
    Quaternion Normalised() const {
        const float length = std::sqrt(X * X + Y * Y + Z * Z + W * W);
        // Written as "not greater" so that a length that is not a number is caught as well.
        if (!(length > 0) || !std::isfinite(length)) return {};
        return {X / length, Y / length, Z / length, W / length};
    }

    // Undoes Flat, and is meaningful only for turns around Z. The result lies between -360 and
    // 360, so Flat(450) comes back as about -270, the same direction.
    float FlatAngle() const { return ToDegrees(2 * std::atan2(Z, W)); }
};

struct Rect {
    Vector2 Position;  // the lower left corner
    Vector2 Size;

    constexpr Vector2 Center() const { return Position + Size * 0.5f; }
    constexpr Vector2 End() const { return Position + Size; }
    constexpr bool Contains(Vector2 point) const {
        // The left and lower edges belong to the rectangle, the right and upper ones do not, so
        // two rectangles side by side never both claim a point on their common edge.
        return point.X >= Position.X && point.X < End().X && point.Y >= Position.Y && point.Y < End().Y;
    }
    constexpr bool Overlaps(const Rect& other) const {
        // Rectangles that merely touch do not overlap, in keeping with Contains.
        return Position.X < other.End().X && other.Position.X < End().X && Position.Y < other.End().Y &&
               other.Position.Y < End().Y;
    }
    constexpr bool operator==(const Rect&) const = default;
};

// Widths along the edges of a rectangle.
struct Borders {
    float Left = 0;
    float Bottom = 0;
    float Right = 0;
    float Top = 0;

    constexpr bool operator==(const Borders&) const = default;
};

// What both cover; without size when they do not overlap.
constexpr Rect Common(const Rect& a, const Rect& b) {
    const Vector2 low{std::max(a.Position.X, b.Position.X), std::max(a.Position.Y, b.Position.Y)};
    const Vector2 high{std::min(a.End().X, b.End().X), std::min(a.End().Y, b.End().Y)};
    // A gap would give a negative size. From 0 to 2 and from 5 to 6 the low end is 5 and the high
    // end 2, and -3 is raised to 0.
    return {low, {std::max(0.0f, high.X - low.X), std::max(0.0f, high.Y - low.Y)}};
}

// A 4 x 4 matrix, column after column, as the graphics card takes it.
struct Matrix {
    std::array<float, 16> Values = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    // The first three columns are where the scaled axes end up after the turn, the last is the
    // position. A point is thus scaled first, then turned, then moved.
    static Matrix Transform(Vector3 position, const Quaternion& rotation, Vector3 scale) {
        const Vector3 x = rotation * Vector3(scale.X, 0, 0);
        const Vector3 y = rotation * Vector3(0, scale.Y, 0);
        const Vector3 z = rotation * Vector3(0, 0, scale.Z);
        return {{x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, position.X, position.Y, position.Z, 1}};
    }

    // Columns lie one after the other, so At(0, 3) is Values[12], the X of the position.
    constexpr float At(int row, int column) const { return Values[column * 4 + row]; }

    // Applies b first and this matrix second, so the outer placement stands on the left.
    constexpr Matrix operator*(const Matrix& b) const {
        Matrix result;
        for (int column = 0; column < 4; ++column) {
            for (int row = 0; row < 4; ++row) {
                float sum = 0;
                for (int i = 0; i < 4; ++i) sum += At(row, i) * b.At(i, column);
                result.Values[column * 4 + row] = sum;
            }
        }
        return result;
    }
    // A point through a matrix without perspective.
    constexpr Vector3 operator*(Vector3 p) const {
        // The point counts as having a 1 in fourth place, which adds the position in column 3. The
        // last row is ignored, as it is 0, 0, 0, 1 without perspective.
        return {At(0, 0) * p.X + At(0, 1) * p.Y + At(0, 2) * p.Z + At(0, 3),
                At(1, 0) * p.X + At(1, 1) * p.Y + At(1, 2) * p.Z + At(1, 3),
                At(2, 0) * p.X + At(2, 1) * p.Y + At(2, 2) * p.Z + At(2, 3)};
    }
    // The inverse of a matrix without perspective; of one that flattens space, the identity.
    Matrix AffineInverse() const;

    constexpr bool operator==(const Matrix&) const = default;
};

inline Matrix Matrix::AffineInverse() const {
    const Vector3 x{Values[0], Values[1], Values[2]};
    const Vector3 y{Values[4], Values[5], Values[6]};
    const Vector3 z{Values[8], Values[9], Values[10]};
    // The volume that the three axes span, with a sign. It is zero when they lie in one plane, for
    // instance after a scale of 0, and then nothing can be undone.
    const float determinant = Dot(x, Cross(y, z));
    if (determinant == 0) return {};
    // Each row is perpendicular to the two other axes and gives 1 with its own, which is what
    // makes it a row of the inverse.
    const Vector3 rowX = Cross(y, z) / determinant;
    const Vector3 rowY = Cross(z, x) / determinant;
    const Vector3 rowZ = Cross(x, y) / determinant;
    const Vector3 position{Values[12], Values[13], Values[14]};
    // The rows are written out column by column, and the position is taken back through them. With
    // a scale of 2 and a position of 6 along X, the inverse has a scale of 0.5 and a position of
    // -3.
    return {{rowX.X, rowY.X, rowZ.X, 0, rowX.Y, rowY.Y, rowZ.Y, 0, rowX.Z, rowY.Z, rowZ.Z, 0, -Dot(rowX, position),
             -Dot(rowY, position), -Dot(rowZ, position), 1}};
}

}  // namespace Engine
