/*
 * Checks that the size, font and text of a label are right as soon as a call or a new language
 * changes them, and that nested panels sort their labels. The labels are built from JSON below the
 * panel of the fixture. The language is a set of callbacks shared by the labels, so a test that
 * sets one ends by setting an empty one. Otherwise the callbacks would outlive the locals that
 * they capture by reference.
 */
#include "engine/content/Content.h"
#include "tests/engine/widgets/Stage.h"

using LabelTest = WidgetTest;

TEST_F(LabelTest, MeasuresInTheCallThatChangesIt) {
    // The label is inactive and no frame is run, so the sizes below have to come from the setters
    // themselves.
    auto* label = Make(R"({ "Label": { "fontSize": 20, "fit": "Free" }, "active": false })")->Get<Label>();
    label->SetText("Tea");
    const Vector2 tea = label->PrintedSize();
    EXPECT_GT(tea.x, 20);
    EXPECT_EQ(label->Width(), Maths::Ceil(tea.x));
    label->SetText("Tea and cake");
    EXPECT_GT(label->Width(), tea.x * 2);
    EXPECT_EQ(label->Height(), Maths::Ceil(tea.y));

    label->SetFit(TextFit::Wrap);
    // Half the width plus 10 leaves room for the longer part when the text breaks in two.
    label->SetWidth(label->Width() / 2 + 10);
    EXPECT_EQ(label->Height(), Maths::Ceil(label->PrintedSize().y));
    EXPECT_GT(label->Height(), tea.y * 1.5f); // Two lines.
    label->SetWidth(400);
    EXPECT_EQ(label->Height(), Maths::Ceil(tea.y)); // One again.

    label->SetFit(TextFit::Shrink);
    label->SetSize(60, 20);
    label->SetMaxLines(1);
    EXPECT_LE(label->PrintedSize().x, 60);
    EXPECT_EQ(label->Width(), 60);
    // The box stays 60 wide with a single line, so the font has to give way.
    EXPECT_LT(label->Layout().FontSize(), 20);
}

TEST_F(LabelTest, KeepsItsFirstTextAsKey) {
    auto* label = Make(R"({ "Label": { "text": "COMMON_OK" } })")->Get<Label>();
    label->SetText("In Ordnung");
    label->SetText("OK");
    EXPECT_EQ(label->KeyText(), "COMMON_OK");
    EXPECT_EQ(label->Text(), "OK");
}

TEST_F(LabelTest, TakesTheFontOfTheLanguage) {
    auto* shown = Make(R"({ "Label": { "text": "a" } })")->Get<Label>();
    auto* hidden = Make(R"({ "Label": { "text": "a" }, "active": false })")->Get<Label>();
    auto* forced = Make(R"({ "Label": { "text": "a", "font": "Font/Text", "keepsOwnFont": true } })")->Get<Label>();
    auto* translated = Make(R"({ "Label": { "text": "HELLO" } })")->Get<Label>();
    const AssetRef<Font> korean = Content::Load<Font>("Font/Text_Korean");
    Label::SetLanguage({.fontFor = [&](const Label&) { return korean; },
                        .substitute = [](std::string_view text) { return std::string(text == "b" ? "c" : text); },
                        .translate = [&](std::string_view key) -> std::optional<std::string> {
                            if (key != "HELLO") return {};
                            // Fonts change before texts: when a key is looked up, its label must
                            // have the new font already.
                            EXPECT_EQ(translated->GetFont(), korean) << "another one would look for its letters";
                            return "안녕";
                        }});
    EXPECT_EQ(translated->Text(), "안녕");
    EXPECT_EQ(shown->GetFont(), korean);
    EXPECT_NE(hidden->GetFont(), korean);
    // SetLanguage passes over a hidden label, which catches up when it is activated.
    hidden->GetObject()->SetActive(true);
    EXPECT_EQ(hidden->GetFont(), korean);
    EXPECT_NE(forced->GetFont(), korean);
    shown->SetText("b");
    EXPECT_EQ(shown->Text(), "c");
    Label::SetLanguage({});
}

TEST_F(LabelTest, FixedTextsTranslateThemselves) {
    std::map<std::string, std::string, std::less<>> texts{{"GREETING", "Hello"}};
    const auto setLanguage = [&] {
        Label::SetLanguage({.translate = [&](std::string_view key) {
            const auto text = texts.find(key);
            return text == texts.end() ? std::nullopt : std::optional(text->second);
        }});
    };
    setLanguage();
    const auto make = [&](const char* text) {
        return Make(fmt::format(R"({{ "name": "l", "Label": {{ "text": "{}" }} }})", text))->Get<Label>();
    };
    Label* fixed = make("GREETING");
    Label* number = make("500");
    Label* filled = make("GREETING");
    // SetText cuts the tie to the key, so a new language leaves this label alone.
    filled->SetText("by code");
    Label* chosen = make("500");
    // Its first text has no entry, so the label gets its key only here and follows the language
    // from then on.
    chosen->SetTranslation("GREETING", "Hello");
    EXPECT_EQ(fixed->Text(), "Hello");
    texts["GREETING"] = "Hallo";
    setLanguage();
    EXPECT_EQ(fixed->Text(), "Hallo");
    EXPECT_EQ(number->Text(), "500");
    EXPECT_EQ(filled->Text(), "by code");
    EXPECT_EQ(chosen->Text(), "Hallo");
    chosen->SetText("by code");
    setLanguage();
    EXPECT_EQ(chosen->Text(), "by code");
    Label::SetLanguage({});
}

// The inner panel has depth 1 and the label below has 9, yet the inner one wins, as nesting counts
// before depth. Between panels side by side depth decides: 6 is drawn over 5 and what is inside
// it.
TEST_F(LabelTest, APanelInsideAnotherIsDrawnOverIt) {
    SceneObject* outer = Make(R"({ "name": "outer", "Panel": { "depth": 5 }, "children": [
        { "name": "below", "Label": { "depth": 9 } },
        { "name": "inner", "Panel": { "depth": 1 }, "children": [ { "name": "above", "Label": {} } ] } ] })");
    SceneObject* beside = Make(R"({ "name": "beside", "Panel": { "depth": 6 }, "Label": {} })");
    Turn();
    const auto queue = [](SceneObject* object) { return object->Get<Label>()->RenderQueue(); };
    EXPECT_LT(queue(outer->FindBelow("below")), queue(outer->FindBelow("above")));
    EXPECT_LT(queue(outer->FindBelow("above")), queue(beside));
}
