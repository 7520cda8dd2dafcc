// Vectors, rotations, colours and boxes: plain values in single precision. Greater y is up, greater z is farther away,
// angles are in degrees.
#pragma once
#include <cmath>
#include <cstdint>
#include <optional>
#include <string_view>
#include <type_traits>

namespace Maths {
inline constexpr float Pi = 3.14159265f;
inline constexpr float DegreesToRadians = Pi / 180;
inline constexpr float RadiansToDegrees = 180 / Pi;

// An empty range gives its lower bound.
template <class T> constexpr T Clamp(T value, T low, T high) {
    const T capped = high < value ? high : value;
    return low < capped ? capped : low;
}
constexpr float Clamp01(float value) {
    return Clamp(value, 0.0f, 1.0f);
}

// Not clamped: t below 0 or above 1 extrapolates.
template <class T> constexpr T Lerp(const T& from, const T& to, float t) {
    return from + (to - from) * t;
}

// Conversions to int. NaN and values that don't fit give the smallest int.
int Truncate(double value);
int Floor(double value);
int Ceil(double value);
int Round(double value); // Halves go to the even neighbour.
double RoundToDecimals(double value, int decimals);
}

struct Vector2 {
    float x = 0, y = 0;

    constexpr Vector2 operator+(Vector2 b) const { return {x + b.x, y + b.y}; }
    constexpr Vector2 operator-(Vector2 b) const { return {x - b.x, y - b.y}; }
    constexpr Vector2 operator*(Vector2 b) const { return {x * b.x, y * b.y}; }
    constexpr Vector2 operator*(float factor) const { return {x * factor, y * factor}; }
    constexpr Vector2 operator/(float divisor) const { return {x / divisor, y / divisor}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    constexpr Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    constexpr Vector2& operator*=(float factor) { return *this = *this * factor; }
    // Equal but for rounding.
    constexpr bool operator==(Vector2 b) const { return (*this - b).LengthSquared() < 1e-10f; }

    constexpr float LengthSquared() const { return x * x + y * y; }
    float Length() const { return std::sqrt(LengthSquared()); }
    Vector2 Normalized() const; // Next to no length: zero.
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 flat, float z = 0) : x(flat.x), y(flat.y), z(z) {}
    constexpr Vector2 XY() const { return {x, y}; }

    constexpr Vector3 operator+(Vector3 b) const { return {x + b.x, y + b.y, z + b.z}; }
    constexpr Vector3 operator-(Vector3 b) const { return {x - b.x, y - b.y, z - b.z}; }
    constexpr Vector3 operator*(Vector3 b) const { return {x * b.x, y * b.y, z * b.z}; }
    constexpr Vector3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
    constexpr Vector3 operator/(float divisor) const { return {x / divisor, y / divisor, z / divisor}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3& operator+=(Vector3 b) { return *this = *this + b; }
    constexpr Vector3& operator-=(Vector3 b) { return *this = *this - b; }
    constexpr Vector3& operator*=(float factor) { return *this = *this * factor; }
    // Equal but for rounding.
    constexpr bool operator==(Vector3 b) const { return (*this - b).LengthSquared() < 1e-10f; }

    constexpr float LengthSquared() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(LengthSquared()); }
    Vector3 Normalized() const; // Next to no length: zero.

    static const Vector3 Zero, One;
};
inline constexpr Vector3 Vector3::Zero{0, 0, 0};
inline constexpr Vector3 Vector3::One{1, 1, 1};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    constexpr Vector4 operator+(Vector4 b) const { return {x + b.x, y + b.y, z + b.z, w + b.w}; }
    constexpr Vector4 operator-(Vector4 b) const { return {x - b.x, y - b.y, z - b.z, w - b.w}; }
    constexpr Vector4 operator*(float factor) const { return {x * factor, y * factor, z * factor, w * factor}; }
    constexpr bool operator==(Vector4 b) const {
        const Vector4 d = *this - b;
        return d.x * d.x + d.y * d.y + d.z * d.z + d.w * d.w < 1e-10f;
    }
};

constexpr float Dot(Vector2 a, Vector2 b) {
    return a.x * b.x + a.y * b.y;
}
constexpr float Dot(Vector3 a, Vector3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vector3 a, Vector3 b) {
    return (a - b).Length();
}

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    // Turned about the z axis first, then about x, then about y, all of them axes of the parent.
    static Quaternion FromEuler(Vector3 degrees);
    static Quaternion FromAxis(Vector3 axis, float degrees);
    Vector3 ToEuler() const; // Degrees, -180 to 180.

    constexpr Quaternion operator*(Quaternion b) const { // First b, then this.
        return {w * b.x + x * b.w + y * b.z - z * b.y, w * b.y + y * b.w + z * b.x - x * b.z,
                w * b.z + z * b.w + x * b.y - y * b.x, w * b.w - x * b.x - y * b.y - z * b.z};
    }
    constexpr Vector3 operator*(Vector3 v) const {
        const Vector3 axis{x, y, z};
        const Vector3 twice = Cross(axis, v) * 2;
        return v + twice * w + Cross(axis, twice);
    }
    bool operator==(Quaternion b) const; // The same rotation, all but.
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static std::optional<Color> Parse(std::string_view text); // #RRGGBB or #RRGGBBAA.
    static Color FromBytes(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255);
    static constexpr Color FromRgb(uint32_t rgb) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
    }
    uint32_t ToBytes() const; // Red, green, blue, alpha in memory.

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Color operator+(Color c) const { return {r + c.r, g + c.g, b + c.b, a + c.a}; }
    constexpr Color operator-(Color c) const { return {r - c.r, g - c.g, b - c.b, a - c.a}; }
    constexpr Color operator*(Color c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
    constexpr Color operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
    constexpr bool operator==(const Color&) const = default;
    constexpr bool IsNear(Color c, float tolerance) const {
        const auto near = [=](float d) { return d <= tolerance && -d <= tolerance; };
        return near(r - c.r) && near(g - c.g) && near(b - c.b) && near(a - c.a);
    }

    static const Color White, Black, Clear;
};
inline constexpr Color Color::White{1, 1, 1, 1};
inline constexpr Color Color::Black{0, 0, 0, 1};
inline constexpr Color Color::Clear{0, 0, 0, 0};

// A flat box: (x, y) is its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Top(); }
    constexpr bool operator==(const Rect&) const = default;
};

struct Matrix;

// A box along the axes. By default it is empty at the origin; `Around` starts one at another point.
struct Bounds {
    Vector3 min, max;

    static constexpr Bounds Around(Vector3 point) { return {point, point}; }
    static constexpr Bounds FromCenter(Vector3 center, Vector3 size) { return {center - size / 2, center + size / 2}; }
    constexpr Vector3 Center() const { return (min + max) / 2; }
    constexpr Vector3 Size() const { return max - min; }
    void Include(Vector3 point);
    bool Intersects(const Bounds& other) const; // Touching counts.
    bool Contains(Vector3 point) const;
    Bounds In(const Matrix& space) const; // The box round this one's corners, moved by `space`.
};

// An affine map: the first three columns are the axes, the fourth is the origin.
struct Matrix {
    float m[3][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}}; // [row][column].

    static Matrix From(Vector3 position, Quaternion rotation, Vector3 scale);
    constexpr Vector3 Column(int i) const { return {m[0][i], m[1][i], m[2][i]}; }

    constexpr Vector3 Point(Vector3 p) const { return Direction(p) + Column(3); }
    constexpr Vector3 Direction(Vector3 d) const { // Without the origin.
        return {m[0][0] * d.x + m[0][1] * d.y + m[0][2] * d.z, m[1][0] * d.x + m[1][1] * d.y + m[1][2] * d.z,
                m[2][0] * d.x + m[2][1] * d.y + m[2][2] * d.z};
    }
    Matrix operator*(const Matrix& b) const; // First b, then this.

    // Axes scaled to nothing give 0; the others are still right.
    Matrix Inverse() const;
};

// The type registry treats these as arrays of floats.
namespace Reflection {
template <class T> struct Floats;
template <> struct Floats<Vector2> : std::integral_constant<int, 2> {};
template <> struct Floats<Vector3> : std::integral_constant<int, 3> {};
template <> struct Floats<Vector4> : std::integral_constant<int, 4> {};
template <> struct Floats<Quaternion> : std::integral_constant<int, 4> {};
template <> struct Floats<Color> : std::integral_constant<int, 4> {};
template <> struct Floats<Rect> : std::integral_constant<int, 4> {};
template <> struct Floats<Bounds> : std::integral_constant<int, 6> {};
}
