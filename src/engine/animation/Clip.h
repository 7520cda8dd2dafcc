// An animation clip: what moves on an object and those below it. Written as
//
//     { "loop": false,
//       "objects": { "frame": { "scale": [[0, 0.9], [0.15, 1.15, "out"], [0.25, 1]], "alpha": [[0, 0], [0.1, 1]] },
//                    "": { "UIGauge.Value": [[0, 0], [1, 1, "line"]] } },
//       "events": [[0.4, "OnOpened", "text"]] }
//
// An object is named by its path below the player's. Its place moves by "position" (x, y, z), "x", "y", "turn"
// (degrees) and "scale" (one number or three), its flag by "active" (0 or 1); then there are "alpha" and what the
// layers above add, and any number, flag or text that a component describes, by Class.field.
#pragma once
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/KeyTrack.h"
#include <functional>

struct ClipProperty;

class AnimationClip : public Asset {
public:
    struct Track {
        std::string object, property;
        const ClipProperty* known; // Null for a component's field.
        NumberTrack numbers;
        TextTrack texts;
    };
    float Length = 0; // The time of the last key or event, unless "length" says otherwise.
    bool Loops = false;
    std::vector<Track> Tracks;
    std::vector<ClipEvent> Events;

    static std::shared_ptr<AnimationClip> Read(std::string_view json); // Throws JsonError.
    DESCRIBE(AnimationClip, Asset)
};

// Properties that clips can animate besides places: sizes, colours, sprites … Added by the layers that know them.
struct ClipProperty {
    int numbers = 0; // The count in each value; 0: a text.
    std::function<void(SceneObject&, std::span<const float>)> write;
    std::function<void(SceneObject&, const std::string&)> writeText = {};

    static void Add(std::string name, ClipProperty property);
    static const ClipProperty* Find(std::string_view name);
};
