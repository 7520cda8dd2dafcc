#include "engine/animation/Figure.h"
#include "engine/animation/FigurePose.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"

DESCRIBED(Figure)

struct Figure::Body {
    struct Track {
        PlayedMotion play;
        Action onComplete;
        int startFrame = -1;
        bool runs = false; // Else the pose stays.
    };
    struct Slot {
        bool isAttached = false; // Shows the sprite, whatever the animation says.
        AssetRef<Sprite> sprite;
    };

    AssetRef<FigureData> data;
    const std::vector<FigureCostume>* costumes = nullptr;
    std::vector<Track> tracks;
    std::map<std::string, Slot, std::less<>> slots; // Only slots that differ from their set-up.
    float clock = 0, alpha = 1;
    FigurePose pose;
    std::vector<PlayedMotion> layers;
    int view = 0;
    bool wasWhole = false; // Drawn in this skin.

    void TakePose() {
        layers.clear();
        for (const Track& track : tracks)
            if (track.play.motion && (layers.empty() || track.play.motion->view == view)) {
                layers.push_back(track.play);
                view = track.play.motion->view;
            }
        if (Time::LoopsAreStill)
            for (PlayedMotion& layer : layers) layer.time = layer.motion->duration / 2;
        if (data && !data->Views().empty())
            pose.Take(data->Views()[size_t(view)], (*costumes)[size_t(view)], layers, Time::LoopsAreStill ? 0 : clock);
    }

    bool IsLifted(const FigureSlot& slot) const {
        for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
            const TextTrack& lifted = layer->motion->lifted[size_t(slot.bone)];
            if (lifted.IsEmpty()) continue;
            const std::string* flag = lifted.At(layer->TimeAgo(0));
            return flag && !flag->empty();
        }
        return false;
    }

    const Sprite* SpriteOf(size_t index, const Slot& state) const {
        if (state.isAttached) return state.sprite.Get();
        const auto& looks = (*costumes)[size_t(view)].looks[index];
        const auto& names = data->Views()[size_t(view)].slots[index].looks;
        for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
            const std::string* shown = layer->motion->shown[index].At(layer->TimeAgo(0));
            if (!shown) continue;
            for (size_t look = 0; look < looks.size(); ++look)
                if (names[look].name == *shown) return looks[look].Get();
            return nullptr;
        }
        return looks[0].Get();
    }

    // A face must not appear before its head is loaded.
    bool IsWhole() {
        if (wasWhole) return true;
        wasWhole = true;
        ForEachPicture(1, Color::White, [&](const Sprite& sprite, auto) { wasWhole &= sprite.texture->IsDrawable(); });
        return wasWhole;
    }

    // Calls back for each picture, back to front, with its corners in place. They are good until the next call.
    void ForEachPicture(float scaleX, Color color, const std::function<void(const Sprite&, std::span<Vertex>)>& take) {
        static std::vector<Vertex> corners;
        static const Slot atSetup;
        if (pose.IsEmpty()) return;
        const FigureView& seen = data->Views()[size_t(view)];
        for (const bool isLifted : {false, true})
            for (size_t i = 0; i < seen.slots.size(); ++i) {
                const FigureSlot& slot = seen.slots[i];
                if (IsLifted(slot) != isLifted) continue;
                const auto own = slots.find(slot.name);
                const Slot& state = own == slots.end() ? atSetup : own->second;
                const Sprite* sprite = SpriteOf(i, state);
                const float visible = color.a * alpha;
                if (!sprite || visible <= 0) continue;
                corners.clear();
                SpriteShape().AddTo(corners, *sprite, sprite->PlainBox(),
                                    Vertex::Premultiplied(color.WithAlpha(visible)));
                const BonePlace& place = pose[slot.bone];
                for (Vertex& corner : corners) {
                    const Vector2 at = place({corner.position.x, -corner.position.y});
                    corner.position = {at.x * scaleX, -at.y};
                }
                take(*sprite, corners);
            }
    }
};

struct FigureAccess {
    static std::vector<Ref<Figure>>& Shown() {
        static std::vector<Ref<Figure>> figures;
        return figures;
    }

    static void AdvanceAll() {
        std::erase_if(Shown(), [](const auto& figure) { return !figure || !figure->IsActiveAndEnabled(); });
        const size_t count = Shown().size(); // Figures that appear during this begin in the next frame.
        for (size_t i = 0; i < count; ++i)
            if (const Ref<Figure> figure = Shown()[i]; figure && figure->IsActiveAndEnabled()) Advance(figure);
    }

private:
    static void Advance(const Ref<Figure>& figure) {
        const std::shared_ptr<Figure::Body> body = figure->body_;
        const float seconds = Time::Delta() * figure->timeScale;
        body->clock += seconds;
        for (size_t i = 0; i < body->tracks.size(); ++i) {
            auto& track = body->tracks[i];
            if (!track.runs || track.startFrame == Time::FrameNumber()) continue;
            PlayedMotion& play = track.play;
            play.time += seconds;
            const float length = play.motion->duration;
            if (play.time < length - float(Time::Tolerance)) continue;
            if (play.loops) {
                play.time = length > 0 ? std::fmod(play.time, length) : 0;
                continue;
            }
            play.time = length;
            track.runs = false;
            const Action onComplete = std::exchange(track.onComplete, {});
            Guarded(figure.Get(), "end of an animation", [&] { onComplete(); });
            if (!figure) return;
        }
    }
};

namespace {
const bool advances = (Frame::AddStep(FramePhase::Animation, &FigureAccess::AdvanceAll), true);
}

// Made on first use, since code may ask before the object is first active.
Figure::Body& Figure::GetBody() const {
    if (body_) return *body_;
    body_ = std::make_shared<Body>();
    body_->data = data ? data : FigureData::Animals();
    if (!body_->data) return *body_;
    body_->costumes = &body_->data->Costumes(skin);
    auto* self = const_cast<Figure*>(this);
    if (!animation.empty()) self->SetAnimation(0, animation, loop);
    return *body_;
}

std::vector<Figure::Animation> Figure::Animations() const {
    std::vector<Animation> animations;
    if (const auto& from = GetBody().data)
        for (const FigureMotion& motion : from->Motions()) animations.push_back({motion.name, motion.duration});
    return animations;
}

std::vector<std::string> Figure::SkinNames() const {
    const auto& from = GetBody().data;
    return from ? from->SkinNames() : std::vector<std::string>();
}

std::vector<std::string> Figure::SlotNames() const {
    std::vector<std::string> names;
    if (const auto& from = GetBody().data)
        for (const FigureView& view : from->Views())
            for (const FigureSlot& slot : view.slots)
                if (std::ranges::find(names, slot.name) == names.end()) names.push_back(slot.name);
    return names;
}

bool Figure::SetAnimation(int track, std::string_view name, bool loops, Action onComplete) {
    Body& body = GetBody();
    const FigureMotion* motion = body.data ? body.data->FindMotion(name) : nullptr;
    if (!motion || track < 0) return false;
    if (body.tracks.size() <= size_t(track)) body.tracks.resize(size_t(track) + 1);
    body.tracks[size_t(track)] = {{motion, 0, loops}, std::move(onComplete), Time::FrameNumber(), true};
    return true;
}

void Figure::ClearTrack(int track) {
    Body& body = GetBody();
    if (track < 0 || size_t(track) >= body.tracks.size()) return;
    body.tracks[size_t(track)].runs = false;
    body.tracks[size_t(track)].onComplete = {};
}

std::string Figure::CurrentAnimation(int track) const {
    const Body& body = GetBody();
    const bool runs = track >= 0 && size_t(track) < body.tracks.size() && body.tracks[size_t(track)].runs;
    return runs ? body.tracks[size_t(track)].play.motion->name : "";
}

bool Figure::SetSkin(std::string_view name) {
    Body& body = GetBody();
    if (!body.data || !std::ranges::count(body.data->SkinNames(), name)) return false;
    skin = name;
    body.costumes = &body.data->Costumes(skin);
    body.wasWhole = false;
    return true;
}

void Figure::SetSlotsToSetup() {
    GetBody().slots.clear();
    GetBody().alpha = 1;
}

void Figure::SetAttachment(std::string_view slot, std::string_view name) {
    Body& body = GetBody();
    if (!body.data) return;
    Body::Slot& changed = body.slots[std::string(slot)];
    changed.isAttached = true;
    changed.sprite = body.data->FindSprite(name);
    for (size_t view = 0; view < body.data->Views().size() && !changed.sprite; ++view) {
        const auto& slots = body.data->Views()[view].slots;
        for (size_t i = 0; i < slots.size(); ++i)
            for (size_t look = 0; look < slots[i].looks.size(); ++look)
                if (slots[i].name == slot && slots[i].looks[look].name == name)
                    changed.sprite = (*body.costumes)[view].looks[i][look];
    }
}

void Figure::SetAlpha(float alpha) {
    Body& body = GetBody();
    body.alpha = alpha;
}

Vector2 Figure::BonePosition(std::string_view bone) const {
    Body& body = GetBody();
    body.TakePose();
    if (body.pose.IsEmpty()) return {};
    const auto& bones = body.data->Views()[size_t(body.view)].bones;
    const auto found = std::ranges::find(bones, bone, &Bone::name);
    if (found == bones.end()) return {};
    const Vector2 at = body.pose[int(found - bones.begin())].at;
    return {at.x * scaleX, -at.y};
}

Bounds Figure::PoseBounds() const {
    Body& body = GetBody();
    body.TakePose();
    std::optional<Bounds> bounds;
    body.ForEachPicture(scaleX, Color::White, [&](const Sprite&, std::span<Vertex> corners) {
        for (const Vertex& corner : corners) {
            if (!bounds) bounds = Bounds::Around(corner.position);
            bounds->Include(Vector3(corner.position));
        }
    });
    return bounds.value_or(Bounds());
}

void Figure::DrawAs(const AssetRef<Material>& original, AssetRef<Material> replacement) {
    std::erase_if(drawnAs_, [&](const auto& entry) { return entry.first == original; });
    if (replacement) drawnAs_.emplace_back(original, std::move(replacement));
}

const AssetRef<Material>& Figure::DrawnMaterial() const {
    for (const auto& [original, replacement] : drawnAs_)
        if (original == material) return replacement;
    return material;
}

void Figure::OnCreated() {
    GetBody();
}

void Figure::OnShown() {
    Renderer::OnShown();
    auto& shown = FigureAccess::Shown();
    if (std::ranges::find(shown, Ref<Figure>(this)) == shown.end()) shown.push_back(this);
}

void Figure::Draw(DrawList& list) {
    Body& body = GetBody();
    const Matrix& toWorld = GetObject()->ToWorld();
    constexpr Rect farthest{-250, -100, 500, 500}; // Leaves room for hats, wings and jumps.
    if (!list.CanSee(toWorld, farthest)) return;
    body.TakePose();
    if (!body.IsWhole()) return;
    const AssetRef<Material>& drawn = DrawnMaterial();
    DrawState look = State(nullptr);
    DrawOrder order = Order();
    if (drawn) look.look = drawn->GetLook(), order.queue = drawn->renderQueue;
    body.ForEachPicture(scaleX, color, [&](const Sprite& sprite, std::span<Vertex> corners) {
        look.texture = sprite.texture.Get();
        list.AddQuads(order, look, toWorld, corners);
    });
}
