/*
 * Draws the moving pieces of a zone's picture, by day or by night. OnCreated reads them once from
 * the zone's JSON data, and Draw works out each pose from the time alone, so nothing about the
 * movement is stored between frames. Add gathers the corners of pieces that share a texture and
 * Flush sends them off, which keeps the pieces in the order of the data.
 */
#include "scenes/lobby/ZoneScenery.h"
#include "engine/base/Json.h"
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "engine/render/Atlas.h"
#include "engine/render/Texture.h"
#include "engine/scene/Frame.h"

DESCRIBED(ZoneScenery)

namespace {
constexpr float SwayTime = 5, BobHeight = 5, SmokeHeight = 30, Beyond = 250;
constexpr Vector2 FlutterRound{16, 9};
constexpr float WingBeats = 9; // While a butterfly flies one round.

float Wave(float turns) { // The result is between -1 and 1.
    return std::sin(turns * 2 * Maths::Pi);
}
// Rounds down for negative values too, so -0.25 gives 0.75 and the result stays in one turn.
float Part(float turns) {
    return turns - std::floor(turns);
}
}

void ZoneScenery::OnCreated() {
    const auto text = Content::Load<TextAsset>("Zone/" + map);
    if (!text) return;
    const Json zone = Json::TryParse(text->Text(), map);
    size_ = {zone["size"][0].AsFloat(), zone["size"][1].AsFloat()};
    tint_ = Color::Parse(zone["tint"].AsText()).value_or(Color::White);
    for (const Json& json : zone["pieces"].Items()) {
        // One scenery takes the pieces of the "air" layer and another the rest, as isAir says.
        if ((json["layer"].AsText() == "air") != isAir) continue;
        Piece piece;
        piece.sprite = FindSprite(json["sprite"].AsText());
        if (!piece.sprite) continue;
        SpriteShape().AddTo(piece.corners, *piece.sprite, piece.sprite->PlainBox(), 0);
        piece.place = {json["at"][0].AsFloat() - size_.x / 2, size_.y / 2 - json["at"][1].AsFloat()};
        const float scale = json["scale"].AsFloat(1);
        // Only x turns negative for a mirrored piece.
        piece.scale = {json["flip"].AsBool() ? -scale : scale, scale};
        // A piece without "when" passes both tests and is shown by day and by night.
        piece.byDay = json["when"].AsText() != "night";
        piece.byNight = json["when"].AsText() != "day";
        piece.isLight = json["light"].AsBool();
        piece.spin = json["spin"].AsFloat();
        piece.sway = json["sway"].AsFloat();
        piece.bob = json["float"].AsFloat();
        piece.wind = json["wind"].AsFloat();
        piece.pulse = json["pulse"].AsFloat();
        piece.rise = json["rise"].AsFloat();
        piece.flutter = json["flutter"].AsFloat();
        piece.slide = json["slide"][0].AsFloat();
        piece.slideTime = json["slide"][1].AsFloat(1);
        // The first three pieces start at 0, 0.618 and 0.236 of a turn, so equal pieces don't move
        // in step.
        piece.start = Part(float(pieces_.size()) * 0.618f); // The golden ratio spreads any number of pieces evenly.
        pieces_.push_back(std::move(piece));
    }
}

ZoneScenery::Pose ZoneScenery::PoseOf(const Piece& piece, float time) const {
    const auto turns = [&](float period) { return time / period + piece.start; };
    Pose pose{piece.place, piece.scale};
    if (piece.spin != 0) pose.angle = -piece.spin * time;
    // Replaces the angle of a spin, so a piece with both values only sways.
    if (piece.sway != 0) pose.angle = piece.sway * Wave(turns(SwayTime));
    if (piece.bob > 0) pose.place.y += BobHeight * Wave(turns(piece.bob));
    if (piece.slide != 0) pose.place.y += piece.slide * Wave(turns(piece.slideTime));
    // The quarter turn makes alpha start at 0 and reach 1 after half a period.
    if (piece.pulse > 0) pose.alpha = 0.5f - Wave(turns(piece.pulse) + 0.25f) / 2;
    if (piece.wind > 0) { // Clouds leave at the right side and return from the left.
        const float way = size_.x + 2 * Beyond, edge = size_.x / 2 + Beyond;
        // In a zone 1000 wide, way is 1500 and edge is 750. A cloud at 700 with a wind of 100
        // comes to 800 after one second, which is past the edge, and so appears at -700.
        pose.place.x = Part((piece.place.x + edge + piece.wind * time) / way) * way - edge;
    }
    if (piece.rise > 0) {
        const float risen = Part(turns(piece.rise));
        pose.place.y += SmokeHeight * risen;
        // Fades in over the first fifth of the rise and reaches 0 at the top, so the jump back
        // down isn't seen.
        pose.alpha = std::min(1.f, risen * 5) * (1 - risen);
    }
    if (piece.flutter > 0) {
        const float round = turns(piece.flutter);
        // Two swings in height for one in width draw a figure of eight.
        pose.place += Vector2(Wave(round), Wave(2 * round)) * FlutterRound;
        // The width stays between 0.2 and 1 of its full size, so the wings never vanish or turn
        // over.
        pose.scale.x *= 0.6f + 0.4f * Wave(round * WingBeats);
    }
    return pose;
}

void ZoneScenery::Draw(DrawList& list) {
    const float time = Time::LoopsAreStill ? 0 : float(Time::RealNow());
    for (const Piece& piece : pieces_)
        if (isNight ? piece.byNight : piece.byDay) Add(list, piece, PoseOf(piece, time));
    Flush(list);
}

void ZoneScenery::Add(DrawList& list, const Piece& piece, const Pose& pose) {
    const Rect box = piece.sprite->WithPad(piece.sprite->PlainBox());
    // The factor is just over the square root of 2, so the square holds the piece at any angle: a
    // farthest side at 50 gives a reach of 71.
    const float reach = std::abs(piece.scale.y) * std::max({-box.x, box.Right(), -box.y, box.Top()}) * 1.42f;
    const Rect around{pose.place.x - reach, pose.place.y - reach, 2 * reach, 2 * reach};
    if (pose.alpha <= 0 || !list.CanSee(GetObject()->ToWorld(), around)) return;

    const Texture* texture = piece.sprite->texture.Get();
    // Has to come before texture_ changes, because Flush draws the gathered corners with the old
    // texture.
    if (texture != texture_) Flush(list);
    texture_ = texture;
    const float angle = pose.angle * Maths::DegreesToRadians, cosine = std::cos(angle), sine = std::sin(angle);
    // Lights keep their own colours at night, while the other pieces take the zone's tint.
    const Color color = isNight && !piece.isLight ? tint_ : Color::White;
    for (Vertex corner : piece.corners) {
        const Vector2 scaled = corner.position * pose.scale;
        corner.position =
            pose.place + Vector2(scaled.x * cosine - scaled.y * sine, scaled.x * sine + scaled.y * cosine);
        corner.color = Vertex::Premultiplied(color.WithAlpha(pose.alpha));
        corners_.push_back(corner);
    }
}

void ZoneScenery::Flush(DrawList& list) {
    if (!corners_.empty()) list.AddQuads(Order(), State(texture_), GetObject()->ToWorld(), corners_);
    corners_.clear();
}
