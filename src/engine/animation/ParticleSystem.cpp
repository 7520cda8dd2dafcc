/*
 * Turns effects into textured quads and computes particles only when something draws or asks. Play
 * resets the clock and puts the system on a shared list, whose entries advance once per frame by
 * moving time and noting the object's place. Draw first catches up: due cycles are emitted whole,
 * with births that may lie ahead, and dead particles are removed. A quad then follows from birth
 * values and age, so no rounding builds up between frames. Particles point into the effect being
 * played, which must outlive them.
 */
#include "engine/animation/ParticleSystem.h"
#include "engine/content/AssetKind.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include "engine/render/Texture.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"

DESCRIBED(ParticleSystem)

namespace {
constexpr float WorldUnit = 2.0f / 720; // A unit of the layout.
constexpr float Tau = 2 * Maths::Pi;
constexpr int RibbonParts = 14;

Vector2 Turned(Vector2 v, float degrees) {
    if (degrees == 0) return v;
    const float angle = degrees * Maths::DegreesToRadians, c = std::cos(angle), s = std::sin(angle);
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}

uint32_t BytesOf(Color color, const EffectPart& part) {
    if (part.isLight) color.a *= ParticleSystem::GlowStrength;
    return part.isGlowing ? Vertex::Glowing(color) : Vertex::Premultiplied(color);
}

// Atlases of board pieces count 100 units a cell, but all have two texels for a unit of the layout.
float UnitsOf(const Sprite& sprite) {
    // Layout units for one unit of the sprite: 128 texels across a filled width of 100 give 128 /
    // 100 / 2 = 0.64. An empty sprite gives 1 instead of a division by zero.
    const float texels = sprite.uv.width * float(sprite.texture->Width());
    return sprite.filled.width > 0 ? texels / sprite.filled.width / 2 : 1;
}

// Effects of the board are drawn for cells of 64 units, which are 73 there. They are drawn among the chips.
constexpr std::string_view OnBoard =
    R"("startSize": 1.140625, "sortingLayer": "IngameChipFx", "backLayer": "IngameChip")";
constexpr std::string_view OnScreens = R"("sortingLayer": "UIFx", "backLayer": "UIFigure")";

// Effects need no template of their own.
std::shared_ptr<Asset> MakeTemplate(const std::string& address) {
    if (!address.starts_with("Fx/")) return nullptr;
    // Without a '#', find returns npos, which min cuts to the length. "Fx/Spark#ff8a30" splits
    // into "Fx/Spark" and "#ff8a30", while the name keeps both.
    const size_t mark = std::min(address.find('#'), address.size());
    const std::string effect = address.substr(0, mark);
    if (!Content::Exists<Effect>(effect)) return nullptr;
    const AssetRef<Effect> played = Content::Load<Effect>(effect);
    if (!played) return nullptr;
    const std::string name = address.substr(3), tint = mark < address.size() ? address.substr(mark) : "#ffffff";
    const auto made =
        Template::Read(fmt::format(R"({{"name": "{}", "ParticleSystem": {{"effect": "{}", "tint": "{}", {}}}}})", name,
                                   effect, tint, played->IsOfBoard ? OnBoard : OnScreens),
                       address);
    made->Name = name, made->Address = address;
    return made;
}
const AssetKind templates(Template::StaticType(), MakeTemplate);
}

struct ParticleAccess {
    static std::vector<Ref<ParticleSystem>>& Playing() {
        static std::vector<Ref<ParticleSystem>> systems;
        return systems;
    }

    static void AdvanceAll() { // Calls no code of the game.
        // Clear and BringUpToDate only lower the flag; the entry leaves here. Empty references go
        // too, so the loop may follow each one.
        std::erase_if(Playing(), [](const auto& system) { return !system || !system->isPlaying_; });
        for (const auto& system : Playing()) system->Advance(Time::Delta() * system->speed);
    }
};

namespace {
const bool advances = (Frame::AddStep(FramePhase::Animation, &ParticleAccess::AdvanceAll), true);
}

struct ParticleSystem::Frame {
    float time, unit, turn;
    Vector2 at, stretch;
};

// Collects quads with one texture, so that they go to the list together.
struct ParticleSystem::Canvas {
    DrawList& list;
    DrawOrder order;
    DrawState state;
    Matrix toWorld;
    std::vector<Vertex>& corners;

    // Quads collected so far belong to the old texture and order, so they must go out before
    // either changes.
    void Use(const Texture* texture, const DrawOrder& place) {
        if (state.texture == texture && order.layer == place.layer && order.order == place.order) return;
        Flush();
        state.texture = texture, order = place;
    }
    void Flush() {
        if (!corners.empty()) list.AddQuads(order, state, toWorld, corners);
        corners.clear();
    }
};

// ---- Playing ----

void ParticleSystem::OnShown() {
    Renderer::OnShown();
    Play();
}

void ParticleSystem::OnHidden() {
    Renderer::OnHidden();
    Clear();
}

void ParticleSystem::Play() {
    // An effect without a loop counts as emitting until its duration has passed, so a call before
    // that changes nothing. A later one drops the particles still alive.
    if (!effect || isEmitting_ || !IsActiveAndEnabled()) return;
    Clear();
    // A given seed wins, and still loops share 1. Otherwise object and play number are mixed: Id 3
    // in its first play gives 3 * 7919 + 1 = 23758.
    random_ = EffectRandom(seed                  ? uint32_t(seed)
                           : Time::LoopsAreStill ? 1
                                                 : uint32_t(Id()) * 7919 + uint32_t(++plays_));
    // Only after Clear, because living particles point into the effect played before. Changes to
    // effect or given wait for the next play.
    played_ = effect, playedGiven_ = given;
    time_ = seenTime_ = nextCycle_ = 0;
    startFrame_ = Time::FrameNumber();
    isPlaying_ = isEmitting_ = true;
    way_.clear();
    RememberWay();
    const Ref<ParticleSystem> self = this;
    auto& playing = ParticleAccess::Playing();
    if (std::ranges::find(playing, self) == playing.end()) playing.push_back(self);
}

void ParticleSystem::StopEmitting() {
    // Emits what is due by now, as the system may not have been drawn lately. Then an infinite
    // next cycle bars further ones, and unborn particles are taken back: of a burst over 1 s
    // stopped at 0.4 s, those born by 0.4 s remain.
    BringUpToDate();
    isEmitting_ = false;
    nextCycle_ = std::numeric_limits<float>::infinity();
    std::erase_if(particles_, [&](const Particle& particle) { return particle.born > time_; });
    for (SceneObject* child : GetObject()->Children())
        for (ParticleSystem* system : child->GetAllBelow<ParticleSystem>()) system->StopEmitting();
}

void ParticleSystem::Clear() {
    particles_.clear();
    isPlaying_ = isEmitting_ = false;
}

bool ParticleSystem::IsPlaying() {
    BringUpToDate();
    return isPlaying_;
}

void ParticleSystem::Advance(float seconds) {
    if (time_ == 0) way_.clear();                             // Earlier frames only put it into its place.
    if (startFrame_ != Time::FrameNumber()) time_ += seconds; // Else its first moment is still to be drawn.
    // Still loops stand at one full duration: with 2 s, BringUpToDate emits the cycles of 0 and 2,
    // so long-lived particles of the first cycle show too.
    if (Time::LoopsAreStill && played_->Loops) time_ = played_->Duration;
    RememberWay();
    if (!played_->Loops && time_ >= played_->Duration) isEmitting_ = false;
}

// Particles are only computed when they are drawn.
void ParticleSystem::BringUpToDate() {
    if (!isPlaying_) return;
    // Makes up for cycles missed while undrawn: a loop of 2 s at time 5 emits those of 0, 2 and 4;
    // next comes 6.
    while (time_ >= nextCycle_) {
        Emit(nextCycle_);
        nextCycle_ = played_->Loops ? nextCycle_ + played_->Duration : std::numeric_limits<float>::infinity();
    }
    std::erase_if(particles_, [&](const Particle& p) { return time_ >= p.born + p.life; });
    // Birthplaces are looked up in the first update after the birth, as the way reaches back only
    // about a second. Births at exactly 0 fail the strict comparison, hence the case for seenTime_
    // 0.
    if (played_->FollowsWay)
        for (Particle& particle : particles_)
            if (particle.born <= time_ && (particle.born > seenTime_ || seenTime_ == 0))
                particle.birthplace = PlaceAt(particle.born);
    seenTime_ = time_;
    if (!isEmitting_ && particles_.empty() && time_ >= played_->Duration) isPlaying_ = false;
}

// ---- Birth. What a seed looks like depends on the order in which random numbers are drawn ----

void ParticleSystem::Emit(float cycle) {
    for (size_t i = 0; i < played_->Parts.size(); ++i) {
        const EffectPart& part = played_->Parts[i];
        const bool isLeftOut = IsGentle ? part.base.isLively : part.base.isGentle;
        if (isLeftOut || part.ribbon > 0) continue;
        const int rank = int(std::ranges::find(played_->Ranks, int(i)) - played_->Ranks.begin());
        EmitPart(part, rank, cycle);
    }
}

Color ParticleSystem::TintOf(const EffectPart& part) const {
    Color color = part.base.color;
    for (int i = 0; i < part.base.tints; ++i) color = color * tint.WithAlpha(1);
    return color;
}

const Sprite* ParticleSystem::SpriteFor(const EffectPart& part) {
    if (part.given >= 0) {
        const size_t index = size_t(part.given);
        if (index < playedGiven_.size() && playedGiven_[index]) return playedGiven_[index].Get();
        static const AssetRef<Sprite> star = FindSprite("Effects/Star_White");
        return star.Get();
    }
    if (part.sprites.empty()) return nullptr;
    // Relies on Next() staying below 1: with 3 sprites, 0.7 gives 2.1 and picks index 2. A single
    // sprite uses up no random number.
    const size_t index = part.sprites.size() > 1 ? size_t(random_.Next() * float(part.sprites.size())) : 0;
    return part.sprites[index].Get();
}

void ParticleSystem::EmitPart(const EffectPart& part, int rank, float cycle) {
    const int count = part.Count(IsGentle);
    const Color base = TintOf(part);
    const size_t known = particles_.size();
    particles_.reserve(known + size_t(count));
    for (int i = 0; i < count; ++i) {
        Particle p{.part = &part, .rank = rank};
        p.life = part.life ? part.life->Pick(random_) : part.lifeToEnd;
        float angle = part.angle;
        if (part.isMany) {
            const float chance = random_.Next();
            // Even parts give each particle a sector and let it stray only within the middle of
            // it: particle 1 of 4 with a chance of 0.5 gets (1 + 0.2 + 0.3) / 4 - 0.5 = -0.125,
            // which is -45 degrees in a spread of 360.
            angle +=
                part.spread * (part.isEven ? (float(i) + 0.2f + chance * 0.6f) / float(count) - 0.5f : chance - 0.5f);
        }
        const Vector2 direction = Turned({1, 0}, angle);
        const float ring = part.ring.Pick(random_);
        const float across = random_.Next() - 0.5f, along = random_.Next() - 0.5f;
        p.start = Vector2{across * part.box.x, along * part.box.y} + direction * ring;
        // With cycle 2 and start 0.1, particle 3 of 4 spread over 0.4 s is born at 2.4. If it
        // starts 100 units out and the wave runs 200 a second, it is born at 2.9.
        p.born = cycle + part.base.start + (count > 1 ? float(i) * part.time / float(count) : 0) +
                 (part.wave > 0 ? p.start.Length() / part.wave : 0);
        const size_t colors = part.colors.size();
        const size_t color = colors > 1 ? size_t(random_.Next() * float(colors)) : 0;
        p.color = colors ? base * part.colors[color] : base;
        p.sprite = SpriteFor(part);
        p.velocity = direction * part.speed.Pick(random_);
        p.size = part.size.Pick(random_), p.turn = part.turn.Pick(random_);
        p.spin = part.spin.Pick(random_), p.flip = part.flip.Pick(random_);
        p.phase = random_.Next();
        // Comes after all draws, so that a dropped particle uses up the same random numbers as a
        // kept one. AddParticle relies on the sprite being there.
        if (!p.sprite || time_ >= p.born + p.life) continue; // Dead already: the effect wasn't drawn for a while.
        p.size *= UnitsOf(*p.sprite);
        particles_.push_back(p);
    }
    // Puts the new block behind older particles of equal or lower rank: ranks 0 0 2 with new 1 1
    // become 0 0 1 1 2. The search needs the older ones sorted, which this step keeps up for the
    // next call.
    const auto born = particles_.begin() + ptrdiff_t(known);
    std::rotate(std::upper_bound(particles_.begin(), born, rank, [](int a, const Particle& b) { return a < b.rank; }),
                born, particles_.end());
}

// ---- The way that it was moved ----

ParticleSystem::Place ParticleSystem::PlaceNow() const {
    const SceneObject& object = *GetObject();
    return {object.Position().XY(), -object.Rotation().ToEuler().z};
}

void ParticleSystem::RememberWay() {
    if (!played_->FollowsWay) return;
    constexpr float longest = 1; // Second: no ribbon is longer.
    way_.emplace_back(time_, PlaceNow());
    // The oldest place goes only when the one after it is past the limit too, so that one remains
    // from before the limit to interpolate from.
    if (way_.size() > 2 && way_[1].first < time_ - longest) way_.erase(way_.begin());
}

ParticleSystem::Place ParticleSystem::PlaceAt(float time) const {
    for (size_t i = way_.size(); i-- > 1;) {
        const auto& [from, start] = way_[i - 1];
        const auto& [to, end] = way_[i];
        if (time < from) continue;
        // Time 1.05 between 1.0 and 1.2 gives 0.25; equal times take the later place without
        // dividing by zero. The turn isn't blended, as angles can jump from 180 to -180.
        const float share = to > from ? Maths::Clamp01((time - from) / (to - from)) : 1;
        return {Maths::Lerp(start.at, end.at, share), end.turn};
    }
    return way_.empty() ? PlaceNow() : way_.front().second;
}

// ---- Drawing ----

void ParticleSystem::Draw(DrawList& list) {
    if (!IsPlaying()) return;
    const Vector3 scale = GetObject()->LocalScale();
    // The smaller scale sizes everything and stretch holds the rest: (3, 1) gives size 1 and
    // stretch (3, 1). Zero would be a divisor below.
    const float size = std::min(std::abs(scale.x), std::abs(scale.y));
    if (size <= 0) return;
    constexpr Rect reach{-6, -6, 12, 12}; // Of any effect. Screens, with cameras of their own, are farther apart.
    if (!list.CanSee(Matrix::From(GetObject()->Position(), {}, Vector3::One), reach)) return;

    const Place now = PlaceNow();
    const Frame frame{.time = time_,
                      .unit = WorldUnit * startSize * size,
                      .turn = now.turn,
                      .at = now.at,
                      .stretch = {std::abs(scale.x) / size, std::abs(scale.y) / size}};

    static std::vector<Vertex> corners;
    corners.clear();
    // Corners have y pointing down, so the negative y turns them over for the world, and a
    // negative scale mirrors them. The matrix gets no rotation, since AddParticle turns the
    // corners itself.
    const Vector3 flipped{scale.x < 0 ? -frame.unit : frame.unit, scale.y < 0 ? frame.unit : -frame.unit, 1};
    const DrawOrder front = Order();
    DrawOrder back = front;
    back.layer = int(backLayer), back.order = backOrder;
    Canvas canvas{list, front, State(nullptr), Matrix::From(GetObject()->Position(), {}, flipped), corners};
    for (const EffectPart& part : played_->Parts)
        if (part.ribbon > 0) {
            canvas.Use(part.sprites.empty() ? nullptr : part.sprites[0]->texture.Get(), front);
            AddRibbon(part, frame, canvas);
        }
    for (const Particle& particle : particles_) {
        if (particle.born > time_) continue;
        canvas.Use(particle.sprite->texture.Get(), particle.part->base.order < 0 ? back : front);
        AddParticle(particle, frame, canvas);
    }
    canvas.Flush();
}

void ParticleSystem::AddParticle(const Particle& p, const Frame& frame, Canvas& canvas) const {
    const EffectPart& part = *p.part;
    const EffectPart::Base& base = part.base;
    const float age = frame.time - p.born, t = age / p.life;
    const float alpha = part.alpha.At(t);
    if (t >= 1 || alpha <= 0) return;

    // Thrown in its direction, slowed by drag, pulled down the screen.
    Vector2 origin;
    float turn = frame.turn;
    if (part.staysBehind) {
        const Vector2 way = p.birthplace.at - frame.at;
        origin = Vector2{way.x, -way.y} / frame.unit;
        turn = p.birthplace.turn;
    }
    // Distance per unit of speed and per unit of gravity, solved for the age, so the frame rate
    // has no influence. Drag 2 at age 1 gives slowing 0.135, flown 0.432 and fallen 0.284; without
    // drag they are 1, 1 and 0.5.
    const float slowing = std::exp(-part.drag * age);
    const float flown = part.drag > 0 ? (1 - slowing) / part.drag : age;
    const float fallen = part.drag > 0 ? (age - flown) / part.drag : age * age / 2;
    // Turned back in advance by the turns that follow below, so that gravity still points down the
    // screen.
    const Vector2 down = Turned({0, part.gravity}, -base.turn - turn);
    Vector2 at = p.start + p.velocity * flown + down * fallen;
    at.x += part.sway.x * std::sin((part.sway.y * age + p.phase) * Tau) + part.x.At(t);
    at.y += part.y.At(t);
    // The stretch must come before the object's turn, so that it acts along the object's own axes
    // and not those of the screen.
    at = origin + Turned((base.at + Turned(at * base.size, base.turn)) * frame.stretch, turn);

    // Turned, then stretched, then turned with the effect.
    float angle = p.turn + p.spin * age + part.roll.At(t) + base.turn;
    if (part.aims) {
        // The derivative of the thrown path, as fallen grows at the rate of flown. Sway and the x
        // and y curves don't count.
        const Vector2 flight = p.velocity * slowing + down * flown;
        angle += std::atan2(flight.y, flight.x) * Maths::RadiansToDegrees;
    }
    const float size = p.size * base.size * part.scale.At(t);
    const float width = size * part.scaleX.At(t);
    // Flip counts turns per second about the sprite's horizontal axis: the cosine narrows the
    // height to 0 and then turns it over.
    const float height = size * part.scaleY.At(t) * (p.flip != 0 ? std::cos((p.flip * age + p.phase) * Tau) : 1);
    const Vector2 direction = Turned({1, 0}, angle), stretch = part.stretches ? frame.stretch : Vector2{1, 1};
    const Vector2 right = Turned(direction * stretch, turn) * width;
    const Vector2 below = Turned(Vector2{-direction.y, direction.x} * stretch, turn) * height;

    Color color = part.colorAtEnd ? Maths::Lerp(p.color, *part.colorAtEnd, t) : p.color;
    color.a = alpha;
    const uint32_t bytes = BytesOf(color, part);
    const Sprite& sprite = *p.sprite;
    const Rect filled = sprite.filled, uv = sprite.uv;
    // Places the middle of the sprite's full size on the particle: with a size of 100, a filled
    // part that begins at 20 starts at -30 * right.
    const auto add = [&](float x, float y, float u, float v) {
        canvas.corners.push_back(
            {at + right * (x - sprite.size.x / 2) + below * (y - sprite.size.y / 2), {u, v}, bytes});
    };
    add(filled.x, filled.y, uv.x, uv.y);
    add(filled.Right(), filled.y, uv.Right(), uv.y);
    add(filled.Right(), filled.Top(), uv.Right(), uv.Top());
    add(filled.x, filled.Top(), uv.x, uv.Top());
}

void ParticleSystem::AddRibbon(const EffectPart& part, const Frame& frame, Canvas& canvas) const {
    if (part.sprites.empty() || way_.size() < 2) return;
    const Sprite& sprite = *part.sprites[0];
    std::array<Vector2, RibbonParts + 1> places;
    for (int i = 0; i <= RibbonParts; ++i) {
        // Runs from the tail to the head: a ribbon of 0.7 s is sampled every 0.05 s. Early on, max
        // gathers the tail at the first place.
        const float then = frame.time - part.ribbon * (1 - float(i) / RibbonParts);
        const Vector2 way = PlaceAt(std::max(0.0f, then)).at - frame.at;
        places[size_t(i)] = Vector2{way.x, -way.y} / frame.unit;
    }
    Color color = TintOf(part);
    if (!part.colors.empty()) color = color * part.colors[0];
    color.a = part.alpha.At(Maths::Clamp01(frame.time / played_->Duration));
    const uint32_t bytes = BytesOf(color, part);

    std::array<Vertex, 2> last;
    for (int i = 0; i <= RibbonParts; ++i) {
        const Vector2 way = places[size_t(std::min(i + 1, RibbonParts))] - places[size_t(std::max(i - 1, 0))];
        // Half the visible width: 40 with 80 of 100 units filled gives 40 * 80 / 100 / 2 = 16 to
        // each side.
        const Vector2 side =
            Vector2{-way.y, way.x}.Normalized() * (part.width * sprite.filled.height / sprite.size.y / 2);
        const float u = sprite.uv.x + sprite.uv.width * float(i) / RibbonParts;
        const std::array<Vertex, 2> edge{Vertex{places[size_t(i)] - side, {u, sprite.uv.y}, bytes},
                                         Vertex{places[size_t(i)] + side, {u, sprite.uv.Top()}, bytes}};
        if (i > 0) canvas.corners.insert(canvas.corners.end(), {last[0], edge[0], edge[1], last[1]});
        last = edge;
    }
}
