#include "engine/animation/Effect.h"
#include "engine/content/AssetKind.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include <numeric>

DESCRIBED(Effect)

namespace {
const AssetKind effects(Effect::StaticType(), ".effect",
                        [](const AssetFile& file) { return std::make_shared<Effect>(Json::Parse(file.bytes.Text())); });

Json ReadEffect(std::string_view name) {
    return Json::Parse(Files::Read(Content::FileOf(fmt::format("Fx/{}.effect", name))).Text());
}

Vector2 ReadVector(const Json& json) {
    return {json[0].AsFloat(), json[1].AsFloat()};
}

std::vector<Json> OneOrMany(const Json& json) {
    if (!json) return {};
    return json.IsList() ? json.Items() : std::vector{json};
}

Color ReadColor(const Json& json) {
    const auto color = Color::Parse(json.AsText());
    if (!color) throw JsonError(fmt::format("expected a colour, found \"{}\"", json.AsText()));
    return *color;
}

void ReadSprites(const Json& json, EffectPart& part) {
    for (const Json& entry : OneOrMany(json)) {
        const std::string_view name = entry.AsText();
        if (name.starts_with('$')) {
            part.given = name[1] - '0';
            continue;
        }
        part.isLight |= name == "Flash" || name == "Core" || name == "Beam" || name.starts_with("Rays");
        const bool hasAtlas = name.find('/') != std::string_view::npos;
        part.sprites.push_back(FindSprite(hasAtlas ? std::string(name) : fmt::format("Effects/{}", name)));
        if (!part.sprites.back()) throw JsonError(fmt::format("unknown sprite {}", name));
    }
}

EffectPart ReadPart(const Json& json, const EffectPart::Base& base, float duration) {
    const float rest = duration - json["start"].AsFloat();
    EffectPart part{.base = base};
    ReadSprites(json["sprite"], part);
    for (const Json& color : OneOrMany(json["color"])) part.colors.push_back(ReadColor(color));
    if (json["to"]) part.colorAtEnd = ReadColor(json["to"]);
    part.isGlowing = json["blend"].AsText() == "add";
    part.isLight |= part.isGlowing;

    part.isMany = json["count"] || json["rate"], part.isSteady = bool(json["rate"]);
    part.time = json["time"].AsFloat(part.isSteady ? rest : 0);
    part.count = part.isSteady ? json["rate"].AsFloat() * part.time : json["count"].AsFloat(1);
    part.wave = json["wave"].AsFloat();
    part.isEven = json["even"].AsBool();
    if (json["life"]) part.life = EffectRange(json["life"]);
    part.lifeToEnd = rest;

    part.box = ReadVector(json["box"]), part.sway = ReadVector(json["sway"]);
    part.angle = json["angle"].AsFloat(), part.spread = json["spread"].AsFloat(360);
    part.drag = json["drag"].AsFloat(), part.gravity = json["gravity"].AsFloat();
    part.ring = EffectRange(json["ring"]), part.speed = EffectRange(json["speed"]);
    part.size = EffectRange(json["size"], 1), part.turn = EffectRange(json["turn"]);
    part.spin = EffectRange(json["spin"]), part.flip = EffectRange(json["flip"]);
    part.scale = EffectCurve(json["scale"], 1), part.alpha = EffectCurve(json["alpha"], 1);
    part.scaleX = EffectCurve(json["scaleX"], 1), part.scaleY = EffectCurve(json["scaleY"], 1);
    part.x = EffectCurve(json["x"], 0), part.y = EffectCurve(json["y"], 0);
    part.roll = EffectCurve(json["roll"], 0);
    part.aims = json["aim"].AsBool(), part.stretches = json["stretch"].AsBool();
    part.staysBehind = json["stay"].AsBool();
    part.ribbon = json["ribbon"].AsFloat(), part.width = json["width"].AsFloat();
    return part;
}

// Adds a part's own values to those that it takes over.
EffectPart::Base Within(const EffectPart::Base& outer, const Json& part) {
    const Vector2 at = ReadVector(part["at"]) * outer.size;
    const float angle = outer.turn * Maths::DegreesToRadians, c = std::cos(angle), s = std::sin(angle);
    EffectPart::Base base = outer;
    base.start += part["start"].AsFloat();
    base.at += Vector2{at.x * c - at.y * s, at.x * s + at.y * c};
    base.order += part["order"].AsInt();
    if (!part["tint"].AsBool()) base.color = Color::White, base.tints = 0;
    base.isLively |= part["only"].AsText() == "lively";
    base.isGentle |= part["only"].AsText() == "gentle";
    return base;
}
}

float EffectRandom::Next() {
    state_ += 0x6D2B79F5;
    uint32_t t = (state_ ^ state_ >> 15) * (1 | state_);
    t = (t + (t ^ t >> 7) * (61 | t)) ^ t;
    return std::min(float(double(t ^ t >> 14) / 4294967296.0), std::nextafter(1.0f, 0.0f)); // Rounding may give 1.
}

EffectRange::EffectRange(const Json& json, float otherwise)
    : low(json.IsList() ? json[0].AsFloat() : json.AsFloat(otherwise)),
      high(json.IsList() ? json[1].AsFloat() : low),
      isDrawn(json.IsList()) {}

EffectCurve::EffectCurve(const Json& json, float otherwise) {
    for (const Json& key : json.Items()) keys_.push_back({key[0].AsFloat(), key[1].AsFloat(), key[2].AsFloat(1)});
    if (keys_.empty()) keys_.push_back({0, json.AsFloat(otherwise), 1});
}

float EffectCurve::At(float time) const {
    size_t next = 0;
    while (next < keys_.size() && keys_[next].time <= time) ++next;
    if (next == 0) return keys_.front().value;
    if (next == keys_.size()) return keys_.back().value;
    const Key &from = keys_[next - 1], &to = keys_[next];
    const float way = (time - from.time) / (to.time - from.time);
    if (to.bend == 1) return Maths::Lerp(from.value, to.value, way);
    return Maths::Lerp(from.value, to.value, to.bend < 0 ? std::pow(way, -to.bend) : 1 - std::pow(1 - way, to.bend));
}

int EffectPart::Count(bool isGentleRun) const {
    const float share = isGentleRun && !isSteady && count > 3 ? 0.5f : 1;
    const int rounded = int(std::floor(count * share + 0.5f));
    return isSteady ? rounded : std::max(1, rounded);
}

Effect::Effect(const Json& json) : Duration(json["duration"].AsFloat(1)), Loops(json["loop"].AsBool()) {
    if (Duration <= 0) throw JsonError(fmt::format("expected a duration above 0, found {}", Duration));
    IsOfBoard = !json["show"]["scene"];
    AddParts(json, {}, 0);
    Ranks.resize(Parts.size());
    std::iota(Ranks.begin(), Ranks.end(), 0);
    std::ranges::stable_sort(Ranks, {}, [&](int part) { return Parts[size_t(part)].base.order; });
    for (const EffectPart& part : Parts) FollowsWay |= part.staysBehind || part.ribbon > 0;
}

void Effect::AddParts(const Json& effect, const EffectPart::Base& outer, int depth) {
    if (depth > 8) throw JsonError("expected an effect that does not use itself");
    for (const Json& part : effect["parts"].Items()) {
        EffectPart::Base base = Within(outer, part);
        if (!part["use"]) {
            Parts.push_back(ReadPart(part, base, effect["duration"].AsFloat(1)));
            continue;
        }
        if (part["color"]) base.color = base.color * ReadColor(part["color"]);
        if (part["tint"].AsBool()) base.color = base.color * outer.color, base.tints += outer.tints;
        base.size *= part["size"].AsFloat(1);
        base.turn += part["turn"].AsFloat();
        AddParts(ReadEffect(part["use"].AsText()), base, depth + 1);
    }
}
