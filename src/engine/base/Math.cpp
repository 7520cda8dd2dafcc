/*
 * Turns numbers into whole ones and does the geometry of vectors, rotations, colours, boxes and
 * matrices. Angles are degrees outside and radians inside. A matrix has three rows of four, with
 * the images of the axes in the first three columns and the position in the last; From, Inverse,
 * the product and Bounds::In all build on that layout.
 */
#include "engine/base/Math.h"
#include <algorithm>
#include <charconv>
#include <limits>

namespace Maths {
int Truncate(double value) {
    // Casting a double that int can't hold is undefined in C++, so the range comes first.
    // Fractions just outside still fit, as -2147483648.5 is cut to -2147483648. NaN fails both
    // comparisons and gives the minimum too.
    const bool fits = value > -2147483649.0 && value < 2147483648.0;
    return fits ? int(value) : std::numeric_limits<int>::min();
}

int Floor(double value) {
    return Truncate(std::floor(value));
}

int Ceil(double value) {
    return Truncate(std::ceil(value));
}

int Round(double value) {
    // In the default rounding mode halves go to the even neighbour: 2.5 gives 2, 3.5 gives 4.
    return Truncate(std::nearbyint(value));
}

double RoundToDecimals(double value, int decimals) {
    const double unit = std::pow(10.0, decimals);
    // Halves go to even here too: 1.125 to two decimals is 112.5, then 112, then 1.12.
    return std::nearbyint(value * unit) / unit;
}
}

namespace {
constexpr float NoLength = 1e-5f;

template <class Vector> Vector Normalize(Vector v) {
    const float length = v.Length();
    // A vector too short to have a direction gives zero instead of a division by almost nothing.
    return length > NoLength ? v / length : Vector{};
}
}

Vector2 Vector2::Normalized() const {
    return Normalize(*this);
}

Vector3 Vector3::Normalized() const {
    return Normalize(*this);
}

Quaternion Quaternion::FromAxis(Vector3 axis, float degrees) {
    // A quaternion holds half the angle, since it is applied from both sides: 90 degrees about y
    // give {0, 0.707, 0, 0.707}.
    const float half = degrees * Maths::DegreesToRadians / 2;
    const Vector3 v = axis.Normalized() * std::sin(half);
    return {v.x, v.y, v.z, std::cos(half)};
}

Quaternion Quaternion::FromEuler(Vector3 degrees) {
    // The rightmost turn acts first: z, then x, then y. ToEuler takes rotations apart in this
    // order, so change both together.
    return FromAxis({0, 1, 0}, degrees.y) * FromAxis({1, 0, 0}, degrees.x) * FromAxis({0, 0, 1}, degrees.z);
}

Vector3 Quaternion::ToEuler() const {
    const Vector3 right = *this * Vector3{1, 0, 0}, up = *this * Vector3{0, 1, 0}, ahead = *this * Vector3{0, 0, 1};
    // Rounding may push the sine slightly past 1, where asin gives NaN.
    const float sine = Maths::Clamp(-ahead.y, -1.0f, 1.0f);
    // Both arguments of each atan2 contain the cosine of the x angle, which cancels out until it
    // nears zero.
    Vector3 radians{std::asin(sine), std::atan2(ahead.x, ahead.z), std::atan2(right.y, up.y)};
    // Looking straight up or down, turns about y and about z are the same: all of it counts as y.
    if (std::abs(sine) > 0.999999f) radians = {radians.x, std::atan2(-right.z, right.x), 0};
    return radians * Maths::RadiansToDegrees;
}

bool Quaternion::operator==(Quaternion b) const {
    // A quaternion and its negative are the same rotation, hence the absolute value. For unit
    // quaternions the limit lets rotations up to about 0.16 degrees apart count as equal.
    return std::abs(x * b.x + y * b.y + z * b.z + w * b.w) > 0.999999f;
}

std::optional<Color> Color::Parse(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    // from_chars stops at the first character that is no hex digit, so "#12G456" would pass as
    // 0x12 without the check of the end.
    if (error != std::errc{} || end != text.data() + text.size()) return {};
    // With nine characters the last two are alpha: #FF800080 gives the colour FF8000 and alpha 128
    // / 255, about 0.5.
    return text.size() == 7 ? FromRgb(value) : FromRgb(value >> 8).WithAlpha(float(value & 255) / 255);
}

Color Color::FromBytes(uint8_t r, uint8_t g, uint8_t b, uint8_t a) {
    return {float(r) / 255, float(g) / 255, float(b) / 255, float(a) / 255};
}

uint32_t Color::ToBytes() const {
    const auto byte = [](float part) { return uint32_t(std::nearbyint(Maths::Clamp01(part) * 255)); };
    // Red is the lowest byte: opaque red gives 0xFF0000FF.
    return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}

void Bounds::Include(Vector3 point) {
    min = {std::min(min.x, point.x), std::min(min.y, point.y), std::min(min.z, point.z)};
    max = {std::max(max.x, point.x), std::max(max.y, point.y), std::max(max.z, point.z)};
}

bool Bounds::Intersects(const Bounds& other) const {
    // Boxes that merely touch count as intersecting.
    return min.x <= other.max.x && max.x >= other.min.x && min.y <= other.max.y && max.y >= other.min.y &&
           min.z <= other.max.z && max.z >= other.min.z;
}

bool Bounds::Contains(Vector3 point) const {
    return Intersects(Around(point));
}

Bounds Bounds::In(const Matrix& space) const {
    const Vector3 half = Size() / 2;
    const auto reach = [&](int row) {
        const float* axes = space.m[row];
        // Absolute values add up the farthest reach of any corner along one axis, without moving
        // all eight. Half sizes of 1, 1 turned 45 degrees about z reach 0.707 + 0.707 = 1.414, so
        // the new box encloses the turned one and may be larger.
        return std::abs(axes[0]) * half.x + std::abs(axes[1]) * half.y + std::abs(axes[2]) * half.z;
    };
    return FromCenter(space.Point(Center()), Vector3{reach(0), reach(1), reach(2)} * 2);
}

Matrix Matrix::From(Vector3 position, Quaternion rotation, Vector3 scale) {
    // Scale acts first, along the unturned axes, then rotation, then position.
    const Vector3 columns[] = {rotation * Vector3{scale.x, 0, 0}, rotation * Vector3{0, scale.y, 0},
                               rotation * Vector3{0, 0, scale.z}, position};
    Matrix result;
    for (int i = 0; i < 4; ++i) {
        result.m[0][i] = columns[i].x;
        result.m[1][i] = columns[i].y;
        result.m[2][i] = columns[i].z;
    }
    return result;
}

Matrix Matrix::operator*(const Matrix& b) const {
    Matrix result;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 4; ++column)
            result.m[row][column] =
                m[row][0] * b.m[0][column] + m[row][1] * b.m[1][column] + m[row][2] * b.m[2][column];
        // The unstored fourth row is 0, 0, 0, 1, so this matrix's position enters only the last
        // column. The right-hand matrix acts first.
        result.m[row][3] += m[row][3];
    }
    return result;
}

// The pseudo-inverse, built up axis by axis (Greville's method). Each step knows the part of the new axis that the
// earlier ones don't span; an axis without such a part is flat, and shares what the others answer.
Matrix Matrix::Inverse() const {
    Vector3 rows[3];
    for (int k = 0; k < 3; ++k) {
        const Vector3 axis = Column(k);
        float known[3] = {};
        Vector3 fresh = axis;
        for (int i = 0; i < k; ++i) {
            known[i] = Dot(rows[i], axis);
            fresh -= Column(i) * known[i];
        }
        // Measured against the axis's own length, so that a small scale isn't taken for a flat
        // one. An axis of zero length is flat as well, and its row stays zero if the others are at
        // right angles.
        if (fresh.LengthSquared() > 1e-10f * axis.LengthSquared()) {
            rows[k] = fresh / fresh.LengthSquared();
        } else {
            // Two equal axes {1, 0, 0}: the second has known 1 and weight 2, so its row is {0.5,
            // 0, 0}, and the correction below brings the first to the same half.
            float weight = 1;
            for (int i = 0; i < k; ++i) {
                rows[k] += rows[i] * known[i];
                weight += known[i] * known[i];
            }
            rows[k] = rows[k] / weight;
        }
        // Takes from the earlier rows what the new axis now answers; for a fresh axis they then
        // give zero along it.
        for (int i = 0; i < k; ++i) rows[i] -= rows[k] * known[i];
    }

    Matrix result;
    for (int i = 0; i < 3; ++i) {
        result.m[i][0] = rows[i].x;
        result.m[i][1] = rows[i].y;
        result.m[i][2] = rows[i].z;
        // The position is undone before the axes: scale 2 and position 6 give 0.5 and -3, which
        // takes 6 back to 0.
        result.m[i][3] = -Dot(rows[i], Column(3));
    }
    return result;
}
