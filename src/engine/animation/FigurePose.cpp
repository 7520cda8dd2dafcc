/*
 * Computes where each bone is at one moment. Take picks the layer that moves each bone, places all
 * bones without trailing at four moments back in time, and then places them once more with Trail
 * added from those looks. Each pass runs in index order and needs parents to stand before their
 * children.
 */
#include "engine/animation/FigurePose.h"

namespace {
constexpr float LookInterval = 0.08f; // Seconds.
constexpr float FarthestTrail = 40;   // Degrees.

// fmod keeps the sign of the time: -0.25 in a length of 1 gives -0.25 and then 0.75. The length
// must not be 0.
float Wrap(float time, float length) {
    const float rest = std::fmod(time, length);
    return rest < 0 ? rest + length : rest;
}

Vector2 ValueOf(const NumberTrack& track, float time, Vector2 rest) {
    // An empty track would give zeros, which as a size would make the bone vanish; hence the
    // resting value.
    if (track.IsEmpty()) return rest;
    const auto values = track.At(time);
    return {values[0], values[1]};
}
}

BonePlace BonePlace::From(Vector2 at, float degrees, Vector2 size) {
    const float angle = degrees * Maths::DegreesToRadians, c = std::cos(angle), s = std::sin(angle);
    return {Vector2{c, s} * size.x, Vector2{-s, c} * size.y, at};
}

float BonePlace::Turn() const {
    return std::atan2(right.y, right.x) * Maths::RadiansToDegrees;
}

float PlayedMotion::TimeAgo(float seconds) const {
    const float then = time - seconds, length = motion->duration;
    // A loop of 1.2 seconds at 0.1, seen 0.24 ago, was at 1.06. Without looping, the time before
    // the start shows the first pose.
    return loops && length > 0 ? Wrap(then, length) : Maths::Clamp(then, 0.0f, length);
}

void FigurePose::Take(const FigureView& view, const FigureCostume& costume, std::span<const PlayedMotion> layers,
                      float clock) {
    view_ = &view, costume_ = &costume, clock_ = clock;
    const size_t count = view.bones.size();
    movers_.assign(count, {});
    for (const PlayedMotion& layer : layers)
        for (size_t bone = 0; bone < count; ++bone)
            if (!layer.motion->bones[bone].IsEmpty()) movers_[bone] = layer;

    for (size_t look = 0; look < Looks; ++look) {
        stiff_[look].resize(count);
        for (size_t bone = 0; bone < count; ++bone)
            stiff_[look][bone] = PlaceOf(bone, float(look) * LookInterval, stiff_[look], false);
    }
    places_.resize(count);
    for (size_t bone = 0; bone < count; ++bone) places_[bone] = PlaceOf(bone, 0, places_, true);
}

BonePlace FigurePose::PlaceOf(size_t index, float ago, const std::vector<BonePlace>& places, bool trails) const {
    static const BoneTracks atRest;
    const Bone& bone = view_->bones[index];
    const PlayedMotion& mover = movers_[index];
    const BoneTracks& moves = mover.motion ? mover.motion->bones[index] : atRest;
    const BoneTracks& always = view_->always[index];
    const float time = mover.motion ? mover.TimeAgo(ago) : 0, clock = Wrap(clock_ - ago, view_->alwaysTime);
    const FigureCostume::Joint& joint = costume_->joints[index];

    const BonePlace over = bone.parent < 0 ? BonePlace() : places[size_t(bone.parent)];
    // With a joint turn of 10, a share of 0.5, 30 from the animation and 2 from the constant
    // movement, this is 27.
    float turn = joint.turn + joint.share * moves.turn.At(time)[0] + always.turn.At(clock)[0];
    // Takes back the parent's turn, so the bone keeps its own angle however the parent leans.
    if (bone.hangs) turn -= over.Turn();
    if (trails && !(bone.swing == Vector2())) turn += Trail(index);
    return over * BonePlace::From(joint.at + ValueOf(moves.move, time, {}) + ValueOf(always.move, clock, {}), turn,
                                  ValueOf(moves.size, time, {1, 1}) * ValueOf(always.size, clock, {1, 1}) * bone.size);
}

// How much later than its parent a bone arrives, with the swing beyond it.
float FigurePose::Trail(size_t index) const {
    const Bone& bone = view_->bones[index];
    const auto late = [&](auto&& measure) {
        std::array<float, Looks> h;
        for (size_t look = 0; look < Looks; ++look)
            h[look] = measure(bone.parent < 0 ? BonePlace() : stiff_[look][size_t(bone.parent)]);
        // If the parent turns by 10 at once, this gives -10, then 6, -3 and 0 at the following
        // intervals: behind, beyond, and settling.
        return (h[1] - h[0]) - 0.6f * (h[2] - h[1]) + 0.3f * (h[3] - h[2]);
    };
    const float swing = bone.swing.x * late([](const BonePlace& parent) { return parent.Turn(); }) +
                        bone.swing.y * late([&](const BonePlace& parent) { return parent(bone.at).y; });
    // Bends the swing softly below the limit: 10 becomes 8, 40 becomes 20, and 40 is never
    // reached.
    return swing / (1 + std::abs(swing) / FarthestTrail);
}
