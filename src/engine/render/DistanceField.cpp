/*
 * Turns the coverage of a shape into bytes that tell how far each pixel is from the edge. The
 * constructor pads the shape, lets an EdgeFinder locate the nearest edge point for each inner
 * pixel, and scales the signed results to 0 to 255. Edge points must be found before the sweeps,
 * which only pass them on.
 */
#include "engine/render/DistanceField.h"
#include "engine/base/Math.h"

namespace {
// Finds for each pixel the nearest point of the edge: pixels that the edge crosses know it from their coverage and its
// slope, the others take over the best of their neighbours' in sweeps from corner to corner.
class EdgeFinder {
public:
    // The starting point is about 2e12 away when squared, more than the starting distance of 1e12,
    // so a neighbour that knows no edge yet is not taken over.
    EdgeFinder(int width, int height, std::vector<float> coverage)
        : width_(width),
          height_(height),
          coverage_(std::move(coverage)),
          nearest_(coverage_.size(), {1e6f, 1e6f}),
          distance_(coverage_.size(), 1e12f) {
        // The outermost pixels are skipped here and in the sweeps, since their neighbours would
        // lie outside the arrays.
        for (int y = 1; y + 1 < height; ++y)
            for (int x = 1; x + 1 < width; ++x) FindEdgeIn(x, y);
        for (int y = 1; y + 1 < height; ++y) {
            for (int x = 1; x + 1 < width; ++x) TakeFrom(x, y, {-1, -width_ - 1, -width_, -width_ + 1});
            for (int x = width - 2; x > 0; --x) TakeFrom(x, y, {1});
        }
        for (int y = height - 2; y > 0; --y) {
            for (int x = width - 2; x > 0; --x) TakeFrom(x, y, {1, width_ + 1, width_, width_ - 1});
            for (int x = 1; x + 1 < width; ++x) TakeFrom(x, y, {-1});
        }
    }

    float SignedDistance(int pixel) const { // Greater inside.
        const float length = std::sqrt(distance_[size_t(pixel)]);
        return coverage_[size_t(pixel)] > 0.5f ? length : -length;
    }

private:
    void FindEdgeIn(int x, int y) {
        const int pixel = y * width_ + x;
        const float* at = &coverage_[size_t(pixel)];
        const bool isCrossed = *at > 0 && *at < 1;
        // A full pixel beside an empty one has the edge on their common border, though neither is
        // partly covered. Each then finds it half a pixel away: 0.5 - 1 = -0.5 and 0.5 - 0 = 0.5.
        const auto isOpposite = [&](int neighbour) { return std::abs(at[neighbour] - *at) == 1; };
        if (!isCrossed && !isOpposite(-1) && !isOpposite(1) && !isOpposite(-width_) && !isOpposite(width_)) return;

        constexpr float side = 1.4142136f;
        const Vector2 slope{at[-width_ + 1] + side * at[1] + at[width_ + 1] - at[-width_ - 1] - side * at[-1] -
                                at[width_ - 1],
                            at[width_ - 1] + side * at[width_] + at[width_ + 1] - at[-width_ - 1] - side * at[-width_] -
                                at[-width_ + 1]};
        const Vector2 inwards = slope.Normalized();
        const float distance = DistanceTo(inwards, *at);
        nearest_[size_t(pixel)] = Vector2{float(x), float(y)} + inwards * distance;
        distance_[size_t(pixel)] = distance * distance;
    }

    // From the middle of a pixel to a straight edge that leaves `coverage` of it inside.
    static float DistanceTo(Vector2 inwards, float coverage) {
        // By symmetry only the sizes of the components matter. For (0.8, 0.6) the corner is 0.375:
        // a coverage of 0.2 gives 0.7 - sqrt(0.192), about 0.26 inwards, and 0.8 gives the same
        // outwards.
        const float greater = std::max(std::abs(inwards.x), std::abs(inwards.y));
        const float smaller = std::min(std::abs(inwards.x), std::abs(inwards.y));
        if (smaller == 0) return 0.5f - coverage;
        const float corner = smaller / greater / 2; // The largest area that a line cuts off at one corner.
        if (coverage < corner) return (greater + smaller) / 2 - std::sqrt(2 * greater * smaller * coverage);
        if (coverage < 1 - corner) return (0.5f - coverage) * greater;
        return std::sqrt(2 * greater * smaller * (1 - coverage)) - (greater + smaller) / 2;
    }

    void TakeFrom(int x, int y, std::initializer_list<int> neighbours) {
        const size_t pixel = size_t(y * width_ + x);
        for (const int neighbour : neighbours) {
            const Vector2 edge = nearest_[pixel + size_t(ptrdiff_t(neighbour))];
            // Measured anew from this pixel to the edge point, so steps between pixels add up no
            // error.
            const float dx = edge.x - float(x), dy = edge.y - float(y), distance = dx * dx + dy * dy;
            if (distance < distance_[pixel]) distance_[pixel] = distance, nearest_[pixel] = edge;
        }
    }

    int width_, height_;
    // Must stay declared before the next two, which take their sizes from it after the move.
    std::vector<float> coverage_;
    std::vector<Vector2> nearest_;
    std::vector<float> distance_; // Squared.
};
}

DistanceField::DistanceField(const uint8_t* coverage, int shapeWidth, int shapeHeight, int rowBytes, int spread)
    : width(shapeWidth + 2 * spread), height(shapeHeight + 2 * spread), values(size_t(width) * height) {
    std::vector<float> padded(values.size());
    for (int y = 0; y < shapeHeight; ++y)
        for (int x = 0; x < shapeWidth; ++x)
            padded[size_t((y + spread) * width + x + spread)] = float(coverage[y * rowBytes + x]) / 255;
    const EdgeFinder edge(width, height, std::move(padded));
    // With a spread of 12, a pixel 6 inside gets 128 + 63.75, stored as 191. The spread must not
    // be 0. Without any edge all pixels end up at 0 or 255.
    for (int i = 0; i < width * height; ++i)
        values[size_t(i)] = uint8_t(Maths::Clamp(128 + edge.SignedDistance(i) / float(spread) * 127.5f, 0.0f, 255.0f));
}
