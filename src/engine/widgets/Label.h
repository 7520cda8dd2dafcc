// Text in a panel.
#pragma once
#include "engine/render/TextLayout.h"
#include "engine/widgets/Widget.h"

class Label : public Widget {
public:
    const std::string& Text() const { return text_; }
    void SetText(std::string_view text); // an equal one does nothing; measured inside the call
    // The text that the label was authored with: its locale key.
    const std::string& KeyText() const { return keyText_; }

    AssetRef<Font> GetFont() const { return font_; }
    void SetFont(AssetRef<Font> font);
    int FontSize() const { return fontSize_; } // 0 to 256
    void SetFontSize(int size);
    void SetStyle(TextStyle style);
    void SetFit(TextFit fit);
    void SetAlign(TextAlign align);
    void SetMaxLines(int lines); // 0: any number
    void SetSpacing(Vector2 spacing);

    // Sized by the font size; a colour without alpha switches it off.
    void SetOutline(Color color, float width = 0.16f);
    void SetShadow(Color color, Vector2 distance = {0, -0.08f});

    // <c=#RRGGBB>…</c> colours parts. Off for texts that players type.
    bool UsesMarkup() const { return usesMarkup_; }
    void SetUsesMarkup(bool uses);

    Vector2 PrintedSize() const; // right in the same call in which text or width was set, also for an inactive label
    int PrintedFontSize() const; // after shrinking
    std::string Wrapped(std::string_view text) const;

    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;
    void Fill(WidgetGeometry& geometry) override;

    // How every label finds its font and what it does with a text before it shows it; set by the game.
    struct Language {
        std::function<AssetRef<Font>(const Label&)> fontFor;
        std::function<std::string(std::string_view)> substitute;
    };
    static void SetLanguage(Language language); // visible labels change at once, others when shown

private:
    std::string text_, keyText_;
    AssetRef<Font> font_;
    int fontSize_ = 16, maxLines_ = 0;
    TextStyle style_ = TextStyle::Normal;
    TextFit fit_ = TextFit::Shrink;
    TextAlign align_ = TextAlign::Automatic;
    Vector2 spacing_;
    Color outline_{0, 0, 0, 0}, shadow_{0, 0, 0, 0};
    float outlineWidth_ = 0.16f;
    Vector2 shadowDistance_{0, -0.08f};
    bool usesMarkup_ = true, keyTextKept_ = false;
    bool mForceFont = false; // always the default font, whatever the language
    mutable std::shared_ptr<struct LabelLayout> layout_;

    DESCRIBE(Label, Widget, text_, font_, fontSize_, maxLines_, style_, fit_, align_, spacing_, outline_, shadow_,
             outlineWidth_, shadowDistance_, usesMarkup_, mForceFont)
};
