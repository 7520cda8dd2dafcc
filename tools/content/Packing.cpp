#include "tools/content/Packing.h"
#include <algorithm>
#include <numeric>

namespace {
constexpr int LargestNeighbour = 1024;
}

// In rows, the highest boxes first: rows then hold boxes of almost one height, and little room is lost.
std::vector<PageSize> PlaceOnPages(std::vector<Box>& boxes, int largestPage) {
    std::vector<size_t> order(boxes.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, std::greater(), [&](size_t box) { return boxes[box].height; });

    const int largestBox = std::min(largestPage, LargestNeighbour);
    std::vector<PageSize> pages;
    int x = 0, y = 0, row = 0; // The next free place, and the height of its row.
    int open = -1;             // The page that is being filled.
    for (const size_t i : order) {
        Box& box = boxes[i];
        if (box.width > largestBox || box.height > largestBox) {
            box.page = int(pages.size());
            pages.push_back({box.width, box.height});
            continue;
        }
        if (open >= 0 && x + box.width > largestPage) x = 0, y += row, row = 0;
        if (open < 0 || y + box.height > largestPage) {
            open = int(pages.size());
            pages.push_back({0, 0});
            x = y = row = 0;
        }
        box.page = open, box.x = x, box.y = y;
        x += box.width, row = std::max(row, box.height);
        PageSize& page = pages[open];
        page = {std::max(page.width, x), std::max(page.height, y + row)};
    }
    return pages;
}
