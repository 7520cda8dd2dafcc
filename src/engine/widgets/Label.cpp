/*
 * Turns a label's text into what it shows: substituted, translated and laid out in lines. Texts
 * from code and translations both go through ShowText, which marks the widget as changed; Layout
 * makes the lines on first use and OnInvalidated drops them. SetLanguage stores one language for
 * all labels and raises languageVersion. A label whose own version differs takes the new font and
 * translation in TakeLanguage, at the latest when it is shown.
 */
#include "engine/widgets/Label.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"

DESCRIBED(Label)

namespace {
Label::Language& CurrentLanguage() {
    static auto& language = *new Label::Language;
    return language;
}
int languageVersion = 0;

constexpr std::string_view PlainFont = "Font/Text";

TextAlign AlignOf(Pivot pivot) {
    constexpr TextAlign aligns[] = {TextAlign::Left, TextAlign::Center, TextAlign::Right};
    return aligns[int(pivot) % 3];
}
}

void Label::SetText(std::string_view text) {
    isSetByCode_ = true;
    followedKey_.clear();
    ShowText(text);
}

void Label::SetTranslation(std::string_view key, std::string_view text) {
    std::string followed(key); // It may be the label's own, which goes with the present text.
    SetText(text);
    followedKey_ = std::move(followed);
}

void Label::ShowText(std::string_view text) {
    if (text == text_) return;
    // Takes effect only once, before the first change, so that the template's key outlives its own
    // translation and can be looked up again for the next language.
    if (!std::exchange(keyTextKept_, true)) keyText_ = text_;
    const auto& substitute = CurrentLanguage().substitute;
    std::string shown = substitute ? substitute(text) : std::string(text);
    if (shown == text_) return;
    text_ = std::move(shown);
    MarkChanged();
    if (!text.empty() && (fontSize_ == 0 || text_.empty()))
        Log::Warning("{}: \"{}\" can't be seen: {}", GetObject()->Path(), text,
                     fontSize_ == 0 ? "its letters have no size" : "nothing of it is left");
}

const std::string& Label::KeyText() const {
    return keyTextKept_ ? keyText_ : text_;
}

AssetRef<Font> Label::GetFont() const {
    return font_ ? font_ : Content::Load<Font>(PlainFont);
}

const TextLayout& Label::Layout() const {
    if (layout_) return *layout_;
    const TextAlign align = align_ == TextAlign::Automatic ? AlignOf(pivot_) : align_;
    const Vector2 box{float(width_), float(height_)};
    TextFormat format{GetFont(), style_, float(fontSize_), fit_, align, box, spacing_, maxLines_, usesMarkup_};
    layout_.emplace(text_, format);
    // Free lines are measured first, and only those beyond the limit are laid out again with
    // wrapping: with maxWidth_ 300, a width of 280 stays and one of 320 wraps.
    if (fit_ == TextFit::Free && maxWidth_ > 0 && layout_->Size().x > float(maxWidth_)) {
        format.fit = TextFit::Wrap;
        format.box.x = float(maxWidth_);
        layout_.emplace(text_, format);
    }
    return *layout_;
}

void Label::FitBox() {
    if (isFitting_ || (fit_ != TextFit::Free && fit_ != TextFit::Wrap)) return;
    isFitting_ = true;
    Vector2 size = PrintedSize();
    if (size.x == 0) size.y = 0; // Nothing to be seen takes no room.
    // A printed size of 41.2 by 18.5 makes a free box of 42 by 19; a wrapping label keeps its
    // width_ and takes only the height.
    SetSize(fit_ == TextFit::Free ? Maths::Ceil(size.x) : width_, Maths::Ceil(size.y));
    isFitting_ = false;
}

void Label::OnCreated() {
    if (!std::exchange(keyTextKept_, true)) keyText_ = text_;
}

void Label::OnShown() {
    Widget::OnShown();
    TakeLanguage();
    FitBox();
}

void Label::OnInvalidated() {
    if (isFitting_) return; // Lines don't depend on the box that is made for them.
    layout_.reset();
    FitBox();
}

void Label::TakeLanguage() {
    if (std::exchange(languageVersion_, languageVersion) == languageVersion) return;
    const auto& [fontFor, substitute, translate] = CurrentLanguage();
    if (!keepsOwnFont && fontFor) // First: lines in the wrong one would open files that have none of these letters.
        if (AssetRef<Font> font = fontFor(*this)) SetFont(std::move(font));
    // A plain SetText leaves followedKey_ empty, so a text that code has set without a key stays
    // when the language changes.
    if (const std::string& key = isSetByCode_ ? followedKey_ : KeyText(); !key.empty() && translate)
        if (const auto text = translate(key)) ShowText(*text);
}

void Label::SetLanguage(Language language) {
    CurrentLanguage() = std::move(language);
    ++languageVersion;
    for (Component* label : FindComponents(StaticType())) static_cast<Label*>(label)->TakeLanguage();
}

void Label::Fill(Geometry& geometry, Color color) {
    const Edge edge = edge_.value_or(Edge{outline_, outlineWidth_});
    const TextPaint normal{color, edge.color, edge.width, shadow_, shadowDistance_, shadowBlur_};
    const TextPaint disabled{Color::FromRgb(0x85797f)};
    Layout().AddTo(geometry, LocalBox(), PivotOffset().y, usesDisabledLook_ ? disabled : normal);
}
