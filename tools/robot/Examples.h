// What the gallery shows an example of: popups, and parts of screens.
#pragma once
#include <functional>
#include <string>
#include <vector>

struct Example {
    std::string name;
    std::function<void()> open;
    bool isPopup = true, needsGallery = true; // Others stand over the garden alone.
};

std::vector<Example> GetExamples(); // Those of the gallery's own page are there while it is open.
