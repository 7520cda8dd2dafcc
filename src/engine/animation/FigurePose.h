// Where the bones of a figure are at one moment. Nothing is stepped: ears and tails that trail behind follow from looks
// back in time.
#pragma once
#include "engine/animation/FigureData.h"

// A flat place: the columns of a matrix, y down.
struct BonePlace {
    Vector2 right{1, 0}, down{0, 1}, at;

    static BonePlace From(Vector2 at, float degrees, Vector2 size);
    Vector2 operator()(Vector2 point) const { return right * point.x + down * point.y + at; }
    BonePlace operator*(const BonePlace& inner) const {
        return {right * inner.right.x + down * inner.right.y, right * inner.down.x + down * inner.down.y,
                (*this)(inner.at)};
    }
    float Turn() const; // Degrees.
};

// An animation as it plays on one track.
struct PlayedMotion {
    const FigureMotion* motion = nullptr;
    float time = 0;
    bool loops = false;

    float TimeAgo(float seconds) const;
};

class FigurePose {
public:
    // `layers`: all of the view; a later one counts for the bones that it moves. `clock`: the time of what never stops.
    void Take(const FigureView& view, const FigureCostume& costume, std::span<const PlayedMotion> layers, float clock);
    const BonePlace& operator[](int bone) const { return places_[size_t(bone)]; }
    bool IsEmpty() const { return places_.empty(); }

private:
    BonePlace PlaceOf(size_t bone, float ago, const std::vector<BonePlace>& places, bool trails) const;
    float Trail(size_t bone) const;

    static constexpr size_t Looks = 4; // Back in time: now is the first.
    const FigureView* view_ = nullptr;
    const FigureCostume* costume_ = nullptr;
    std::vector<PlayedMotion> movers_; // One for each bone.
    float clock_ = 0;
    std::vector<BonePlace> places_;
    std::array<std::vector<BonePlace>, Looks> stiff_; // Without any trailing.
};
