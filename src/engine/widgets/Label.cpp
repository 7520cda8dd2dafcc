#include "engine/widgets/Label.h"
#include "engine/content/Content.h"

namespace {
Label::Language& CurrentLanguage() {
    static auto& language = *new Label::Language;
    return language;
}
int languageVersion = 0;

constexpr std::string_view plainFont = "Font/Text";

TextAlign AlignOf(Pivot pivot) {
    constexpr TextAlign aligns[] = {TextAlign::Left, TextAlign::Center, TextAlign::Right};
    return aligns[int(pivot) % 3];
}
}

void Label::SetText(std::string_view text) {
    if (text == text_) return;
    if (!std::exchange(keyTextKept_, true)) keyText_ = text_;
    const auto& substitute = CurrentLanguage().substitute;
    text_ = substitute ? substitute(text) : std::string(text);
    MarkChanged();
    FitBox();
}

const std::string& Label::KeyText() const {
    return keyTextKept_ ? keyText_ : text_;
}

AssetRef<Font> Label::GetFont() const {
    return font_ ? font_ : Content::Load<Font>(plainFont);
}

const TextLayout& Label::Layout() const {
    if (!layout_) {
        const TextAlign align = align_ == TextAlign::Automatic ? AlignOf(pivot_) : align_;
        layout_.emplace(text_, TextFormat{GetFont(),
                                          style_,
                                          float(fontSize_),
                                          fit_,
                                          align,
                                          {float(width_), float(height_)},
                                          spacing_,
                                          maxLines_,
                                          usesMarkup_});
    }
    return *layout_;
}

void Label::FitBox() {
    if (fit_ != TextFit::Free && fit_ != TextFit::Wrap) return;
    const Vector2 size = PrintedSize();
    SetSize(fit_ == TextFit::Free ? Maths::Ceil(size.x) : width_, Maths::Ceil(size.y));
}

void Label::OnCreated() {
    if (!std::exchange(keyTextKept_, true)) keyText_ = text_;
}

void Label::OnShown() {
    Widget::OnShown();
    TakeLanguageFont();
    FitBox();
}

void Label::OnInvalidated() {
    layout_.reset();
}

void Label::TakeLanguageFont() {
    if (mForceFont || languageVersion_ == languageVersion) return;
    languageVersion_ = languageVersion;
    if (const auto& fontFor = CurrentLanguage().fontFor)
        if (AssetRef<Font> font = fontFor(*this)) SetFont(std::move(font));
}

void Label::SetLanguage(Language language) {
    CurrentLanguage() = std::move(language);
    ++languageVersion;
    for (Component* label : FindComponents(StaticType())) static_cast<Label*>(label)->TakeLanguageFont();
}

void Label::Fill(Geometry& geometry, Color color) {
    const TextPaint normal{color, outline_, outlineWidth_, shadow_, shadowDistance_, shadowBlur_};
    const TextPaint disabled{Color::FromRgb(0x85797f)};
    Layout().AddTo(geometry, LocalBox(), PivotOffset().y, usesDisabledLook_ ? disabled : normal);
}
