// Places boxes on as few pages as it can.
#pragma once
#include <vector>

struct Box {
    int width, height;
    int page = 0, x = 0, y = 0; // Set by PlaceOnPages.
};
struct PageSize {
    int width, height;
};

// A box that is larger than a page, or than 1024, gets one of its own size: a zone's ground at night isn't read by day.
std::vector<PageSize> PlaceOnPages(std::vector<Box>& boxes, int largestPage);
