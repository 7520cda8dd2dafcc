// The running game as a player sees it.
#pragma once
#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

struct Seen {
    Ref<SceneObject> object;
    std::string text; // Of labels.
    Rect place;       // On the screen, in pixels from its upper left corner.
    bool takesTouches = false;
};

namespace Sight {
bool Fits(std::string_view text, std::string_view pattern); // * stands for any part.

std::vector<Seen> All(); // Texts, and what takes touches, in the order of the trees.
std::vector<Seen> Touchable();

// "A text" with * for any part of it, or the end of a path: popup/buttonOk. Empty if it can't be seen.
std::optional<Seen> Find(std::string_view target);

// Whatever can be told of widgets and figures, by the path of their objects.
struct Detail {
    std::string text;
    std::optional<Rect> place;                  // Instead of a text.
    bool isInView = true;                       // Else the player has to move a list or the map to see it.
    bool operator==(const Detail& other) const; // Places may differ by a pixel. An empty one is anywhere.
};
using Details = std::multimap<std::string, Detail>;
Details AllDetails();

std::string Describe(const std::vector<Seen>& all); // One line each.
std::string Texts(const std::vector<Seen>& all);    // Those alone, in one line.
}
