/*
 * Turns sprites and whole textures into vertices for the panel that draws them. A sprite is found
 * by its atlas and its name within it, looked up afresh when asked for. The stored name may still
 * carry its atlas in front of a slash, and that prefix then wins over the atlas field; the setters
 * split such a name. Fill looks the sprite up once more, keeps hold of it and adds its shape to
 * the geometry.
 */
#include "engine/widgets/Pictures.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include <set>

DESCRIBED(SpriteWidget)
DESCRIBED(TextureWidget)

namespace {
// Logs an atlas and sprite pair once, with the path of the first widget that missed it. The set is
// never freed, so it can still be used while the program shuts down.
void TellUnknown(const SpriteWidget& widget) {
    static auto& told = *new std::set<std::string>;
    const AssetRef<Atlas> atlas = widget.GetAtlas();
    const std::string name = fmt::format("{}/{}", atlas ? atlas->Address : "no atlas", widget.SpriteName());
    if (told.insert(name).second) Log::Error("{}: there is no sprite {}", widget.GetObject()->Path(), name);
}
}

AssetRef<Atlas> SpriteWidget::GetAtlas() const {
    // "Icons/Sword" loads "Atlas/Icons" and leaves atlas_ unread.
    const size_t slash = sprite_.find('/');
    if (slash == std::string::npos) return atlas_;
    return Content::Load<Atlas>("Atlas/" + sprite_.substr(0, slash));
}

std::string SpriteWidget::SpriteName() const {
    // Without a slash find gives npos, and npos + 1 wraps to 0: the whole name is returned.
    return sprite_.substr(sprite_.find('/') + 1);
}

void SpriteWidget::SetAtlas(AssetRef<Atlas> atlas) {
    // The prefix has to go first, or GetAtlas would go on preferring it to the atlas set here.
    sprite_ = SpriteName();
    Set(atlas_, std::move(atlas));
}

void SpriteWidget::SetSpriteName(std::string_view name) {
    const size_t slash = name.find('/');
    // A name without a slash keeps the atlas in use: GetAtlas still reads it from the old prefix
    // before SetAtlas cuts that off.
    if (slash != std::string_view::npos)
        SetAtlas(Content::Load<Atlas>("Atlas/" + std::string(name.substr(0, slash))));
    else
        SetAtlas(GetAtlas());
    Set(sprite_, std::string(name.substr(slash + 1)));
    if (!sprite_.empty() && !GetSprite()) TellUnknown(*this);
}

AssetRef<Sprite> SpriteWidget::GetSprite() const {
    const AssetRef<Atlas> atlas = GetAtlas();
    return atlas ? atlas->Find(SpriteName()) : nullptr;
}

SpriteWidget* SpriteWidget::SetDisabledLook(bool on) {
    usesDisabledLook_ = on;
    return this;
}

Material* SpriteWidget::GetMaterial() const {
    static const AssetRef<Material> disabled = std::make_shared<Material>("Disabled");
    return usesDisabledLook_ ? disabled.Get() : material_.Get();
}

void SpriteWidget::Fill(Geometry& geometry, Color color) {
    drawn_ = GetSprite();
    if (!drawn_ && !sprite_.empty()) TellUnknown(*this);
    if (!drawn_) return;
    const SpriteShape shape{fill_, flipX_, flipY_, fillAmount_, fillDirection_, fillInverted_};
    shape.AddTo(geometry.With(drawn_->texture.Get()), *drawn_, LocalBox(), Vertex::Premultiplied(color));
}

void TextureWidget::SetTexture(AssetRef<Texture> texture) {
    texture_ = std::move(texture);
    MarkChanged();
}

// Not as soon as it is loaded: templates, which stay loaded, hold many that are seldom shown.
void TextureWidget::OnShown() {
    Widget::OnShown();
    if (texture_ && !Content::CompletesAtOnce) texture_->ReadAhead();
}

Material* TextureWidget::GetMaterial() const {
    return material_.Get();
}

void TextureWidget::Fill(Geometry& geometry, Color color) {
    if (!texture_) return;
    const Rect box = LocalBox();
    // Texture rows count downwards but the box upwards: with the full uv the lower left corner
    // gets (0, 1), the upper left (0, 0).
    float left = uv_.x, right = uv_.Right(), top = uv_.y, bottom = uv_.Top();
    if (flipX_) std::swap(left, right);
    if (flipY_) std::swap(top, bottom);
    const uint32_t tint = Vertex::Premultiplied(color);
    auto& corners = geometry.With(texture_.Get());
    corners.insert(corners.end(), {{{box.x, box.y}, {left, bottom}, tint},
                                   {{box.x, box.Top()}, {left, top}, tint},
                                   {{box.Right(), box.Top()}, {right, top}, tint},
                                   {{box.Right(), box.y}, {right, bottom}, tint}});
}
