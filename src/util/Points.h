// Places on the grid of the board. Rows grow downwards: the cell above (x, y) is (x, y - 1).
#pragma once
#include <cstdint>

struct Point2 {
    int x = 0, y = 0;
    constexpr bool operator==(const Point2&) const = default;
};

// A rectangle of cells, all four bounds included.
struct Point4 {
    int xMin = 0, xMax = 0, yMin = 0, yMax = 0;

    constexpr bool Contains(int x, int y) const { return x >= xMin && x <= xMax && y >= yMin && y <= yMax; }
    constexpr bool Contains(Point2 p) const { return Contains(p.x, p.y); }
    constexpr bool operator==(const Point4&) const = default;
};

// A cell as one number: its column in the low 16 bits, its row in the next 16.
namespace CellKey {
constexpr int64_t MakeKey(int x, int y) {
    return int64_t(uint32_t(x) & 0xFFFF) | int64_t(uint32_t(y) & 0xFFFF) << 16;
}
constexpr int64_t MakeKey(Point2 p) {
    return MakeKey(p.x, p.y);
}
constexpr int MakeIntKey(int x, int y) { // The same bits.
    return int(uint32_t(MakeKey(x, y)));
}
constexpr int GetX(int64_t key) {
    return int(key & 0xFFFF);
}
constexpr int GetY(int64_t key) {
    return int(key >> 16 & 0xFFFF);
}
constexpr Point2 Unpack(int64_t key) {
    return {GetX(key), GetY(key)};
}
}

namespace BoardConstants {
constexpr int MaxBoardWidth = 11, MaxBoardHeight = 9; // The most that is seen at once.
constexpr int MissionSlotCount = 4, RegenSlotCount = 4;
constexpr int DefaultStarScore1 = 1000, DefaultStarScore2 = 20'000, DefaultStarScore3 = 50'000;
}
