// Text in a panel.
#pragma once
#include "engine/render/TextLayout.h"
#include "engine/widgets/Widget.h"
#include <functional>

class Label : public Widget {
public:
    const std::string& Text() const { return text_; }
    void SetText(std::string_view text); // An equal one does nothing.
    // The text of a locale key: until the next text the label follows the player's language.
    void SetTranslation(std::string_view key, std::string_view text);
    // The text of the template. Where that is a locale key, and no code has set a text, the label shows the
    // text of the player's language by itself.
    const std::string& KeyText() const;

    AssetRef<Font> GetFont() const;
    void SetFont(AssetRef<Font> font) { Set(font_, std::move(font)); }
    int FontSize() const { return fontSize_; }
    void SetFontSize(int size) { Set(fontSize_, Maths::Clamp(size, 0, 256)); }
    TextFit Fit() const { return fit_; }
    void SetFit(TextFit fit) { Set(fit_, fit); }
    void SetMaxLines(int lines) { Set(maxLines_, lines); } // 0: any number.

    // Lengths are parts of the font size; a colour without alpha switches it off.
    void SetOutline(Color color) { Set(outline_, color); }
    void SetShadow(Color color) { Set(shadow_, color); }
    struct Edge {
        Color color;
        float width = 0;
        bool operator==(const Edge&) const = default;
    };
    // Replaces the outline; empty: brings the outline back.
    void SetEdge(std::optional<Edge> edge) { Set(edge_, edge); }

    // Grey and without an edge, as on a disabled button.
    void SetDisabledLook(bool on) { Set(usesDisabledLook_, on); }

    // <c=#RRGGBB>…</c> colours parts. Off for texts that players type.
    void SetUsesMarkup(bool uses) { Set(usesMarkup_, uses); }

    // The current layout, also for an inactive label. It includes all changes made so far.
    const TextLayout& Layout() const;
    Vector2 PrintedSize() const { return Layout().Size(); }

    void OnCreated() override;
    void OnShown() override;
    void OnInvalidated() override;
    void Fill(Geometry& geometry, Color color) override;

    // How labels find the font of the player's language, and what they make of a text before they show it.
    struct Language {
        std::function<AssetRef<Font>(const Label&)> fontFor;
        std::function<std::string(std::string_view)> substitute;
        std::function<std::optional<std::string>(std::string_view key)> translate; // Empty result: the text is no key.
    };
    static void SetLanguage(Language language); // Labels take the font at once, hidden ones when they are shown.

private:
    template <class T> void Set(T& field, T value) {
        if (field == value) return;
        field = std::move(value);
        MarkChanged();
    }
    void FitBox(); // Gives the box the text's size, where the text decides.
    bool isFitting_ = false;
    void TakeLanguage();
    void ShowText(std::string_view text);

    std::string text_, keyText_;
    std::string followedKey_; // The locale key of a text that code has set.
    AssetRef<Font> font_;     // Empty: the font of the texts.
    int fontSize_ = 16, maxLines_ = 0;
    int maxWidth_ = 0; // A free label wraps beyond this width; 0: never.
    TextStyle style_ = TextStyle::Normal;
    TextFit fit_ = TextFit::Shrink;
    TextAlign align_ = TextAlign::Automatic;
    Vector2 spacing_;
    Color outline_ = Color::Clear, shadow_ = Color::Clear;
    float outlineWidth_ = 0.16f, shadowBlur_ = 0.03f;
    Vector2 shadowDistance_{0, -0.08f};
    std::optional<Edge> edge_;
    bool usesMarkup_ = true, usesDisabledLook_ = false;
    bool keepsOwnFont = false; // Always its own font, whatever the language.

    bool keyTextKept_ = false, isSetByCode_ = false;
    int languageVersion_ = 0;
    mutable std::optional<TextLayout> layout_;
    DESCRIBE(Label, Widget, text_, font_, fontSize_, maxLines_, maxWidth_, style_, fit_, align_, spacing_, outline_,
             shadow_, outlineWidth_, shadowDistance_, shadowBlur_, usesMarkup_, keepsOwnFont)
};
