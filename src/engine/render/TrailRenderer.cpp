/*
 * Keeps a queue of the places the object has passed, each with a scaled time, and draws them as
 * one strip whose width and colour change with age. OnLateFrame adds at the back and drops from
 * the front, so the queue runs from oldest to newest, and Draw joins neighbours in that order.
 */
#include "engine/render/TrailRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Frame.h"

DESCRIBED(TrailRenderer)

void TrailRenderer::Clear() {
    places_.clear();
}

void TrailRenderer::OnShown() {
    Renderer::OnShown();
    Clear();
}

void TrailRenderer::OnLateFrame() {
    const Vector3 position = GetObject()->Position();
    // While the object rests, its newest place is kept at age 0 instead of being added again, and
    // the older ones run out behind it.
    if (places_.empty() || !(places_.back().position == position))
        places_.push_back({position, Time::Now()});
    else
        places_.back().since = Time::Now();
    while (places_.size() > 1 && Time::Now() - places_.front().since > time) places_.pop_front();
}

void TrailRenderer::Draw(DrawList& list) {
    if (places_.size() < 2) return;
    const float scale = GetObject()->ToWorld().Column(0).Length();
    const Rect uv = sprite ? sprite->uv : Rect{0, 0, 1, 1};
    std::vector<Vertex> line; // Two for each place.
    for (size_t i = 0; i < places_.size(); ++i) {
        // The direction at a place runs from the neighbour before it to the one after; at either
        // end the place itself stands in for the neighbour it lacks.
        const Vector2 before = places_[i ? i - 1 : 0].position.XY(),
                      after = places_[std::min(i + 1, places_.size() - 1)].position.XY();
        const Vector2 way = after - before;
        // Neighbours may coincide in XY, as after a move in z alone; the lower bound avoids a
        // division by zero.
        const float length = std::max(way.Length(), 1e-9f);
        const float age = Maths::Clamp01(float(Time::Now() - places_[i].since) / std::max(time, 1e-5f));
        // Half the width goes to each side: at age 0.5, between widths 20 and 0 and at scale 1,
        // that is 5.
        const Vector2 side = Vector2{-way.y, way.x} * (Maths::Lerp(startWidth, endWidth, age) * scale / 2 / length);
        const uint32_t color = Vertex::Premultiplied(Maths::Lerp(startColor, endColor, age));
        const Vector2 position = places_[i].position.XY();
        line.push_back({position + side, {uv.Right() - uv.width * age, uv.y}, color});
        line.push_back({position - side, {uv.Right() - uv.width * age, uv.Top()}, color});
    }
    std::vector<Vertex> corners;
    // The last two corners are swapped so that they go round the quad instead of crossing it.
    for (size_t i = 2; i < line.size(); i += 2)
        corners.insert(corners.end(), {line[i - 2], line[i - 1], line[i + 1], line[i]});
    list.AddQuads(Order(), State(sprite ? sprite->texture.Get() : nullptr), Matrix(), corners);
}
