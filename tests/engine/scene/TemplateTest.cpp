/*
 * Tests how templates are read from JSON text: values of many kinds, templates used within others,
 * references bound by name, and what is logged when something does not fit. The described classes
 * at the top supply the fields and methods that the texts name. The fixture's finder serves
 * templates from the files map and makes a Picture for any name but "gone". Make reads a text and
 * instantiates its root, after which a test checks both the objects and the log, which must stay
 * empty where the text is right.
 */
#include "engine/scene/Template.h"
#include "engine/base/Curve.h"
#include "engine/base/Random.h"
#include "engine/scene/EventList.h"
#include "tests/engine/scene/Probe.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {
enum class Mood { Calm, Wild };
DESCRIBE_ENUM(Mood, Calm, Wild)

class Picture : public Asset {
public:
    DESCRIBE_HERE(Picture, Asset)
};

struct Rule {
    int count = 1;
    std::string text = "none";
    // The order given here is also the order of the short list form: [1, "a"] sets count to 1 and
    // text to "a".
    DESCRIBE_RECORD(Rule, void, count, text)
};

class Text : public Component {
public:
    const std::string& Shown() const { return text_; }
    int size = 10;

private:
    std::string text_;
    DESCRIBE_HERE(Text, Component, text_, size)
};

class Knob : public Component {
public:
    EventList onClick;
    // May stay empty without a word in the log, unlike the Ref in Gauge.
    MaybeRef<Text> label;
    DESCRIBE_HERE(Knob, Component, onClick, label)
};

class Gauge : public Component {
public:
    Ref<Text> label;
    DESCRIBE_HERE(Gauge, Component, label)
};

class Popup : public Component {
public:
    bool isBig = false;
    float speed = 1.5f;
    Mood mood = Mood::Calm;
    Color color;
    Vector3 place;
    Curve curve;
    Rule rule;
    std::vector<Rule> rules;
    std::vector<int> numbers;
    std::vector<bool> flags;
    AssetRef<Picture> picture;
    MaybeRef<Text> labelTitle;
    // The field names matter: where a template says nothing about a reference, it is bound to an
    // object of that name, so renaming a field changes what it finds.
    MaybeRef<SceneObject> frame, nothing, cell;
    std::vector<Ref<Knob>> knobs, chosen;

    void OnClicked() { Events().push_back("clicked"); }
    void OnNumber(int number) { Events().push_back("number " + std::to_string(number)); }
    void OnText(std::string_view text) { Events().push_back("text " + std::string(text)); }

    // The methods are described along with the fields, which is what lets a template name them as
    // targets of an EventList.
    DESCRIBE_HERE(Popup, Component, isBig, speed, mood, color, place, curve, rule, rules, numbers, flags, picture,
                  labelTitle, frame, nothing, cell, knobs, chosen, OnClicked, OnNumber, OnText)
};

class TemplateTest : public SceneTest {
protected:
    TemplateTest() {
        // Looks into files at the time of the call, so a test can add templates of its own before
        // it reads.
        Templates::SetAssetFinder([this](std::string_view className, std::string_view name) -> std::shared_ptr<Asset> {
            if (className == "Template" && files.contains(std::string(name)))
                return Template::Read(files.at(std::string(name)), name);
            // A template that files lacks ends here as well, since its class is not Picture.
            if (className != "Picture" || name == "gone") return nullptr;
            const auto picture = std::make_shared<Picture>();
            picture->Name = name;
            return picture;
        });
    }
    // The template is a temporary that goes at the end of this statement, so what the tests check
    // is the copy alone.
    SceneObject* Make(std::string_view text) { return Instantiate(Template::Read(text, "test.json")->Root()); }

    // An offer gives a user of the template a short key for something inside it, and offers can be
    // chained: "ok" of the dialog leads to "text" of its button, which leads to label.text. The
    // offer "children" sends the user's children into "inside" and not directly under the knob.
    std::map<std::string, std::string> files{
        {"kit/Knob", R"({ "name": "knob", "Knob": {}, "position": [1, 2, 3],
                          "offers": { "text": "label.text", "click": "Knob.onClick", "children": "inside" },
                          "children": [ { "name": "label", "Text": { "size": 20 } }, { "name": "inside" } ] })"},
        {"kit/Dialog", R"({ "name": "dialog", "layer": 5, "offers": { "ok": "button.text" },
                            "children": [ { "use": "kit/Knob", "name": "button" } ] })"}};
};
}

TEST_F(TemplateTest, ReadsEveryKindOfValue) {
    // Several values use short forms: one number for rotation turns about z, one number for scale
    // counts for all three axes, a place of two numbers leaves z at 0, and a lone 7 becomes a list
    // of one.
    const Popup* popup = Make(R"({ "name": "Popup", "rotation": 90, "scale": 2, "Popup": {
        "isBig": true, "mood": "Wild", "color": "#FF000080", "place": [1, 2], "curve": [[0, 1], [1, 3, 2, 2]],
        "rule": { "count": 5 }, "rules": [[1, "a"], { "text": "b" }], "numbers": 7, "flags": [true, false],
        "picture": "Ui/gift" } })")
                             ->Get<Popup>();
    EXPECT_TRUE(popup->isBig);
    EXPECT_EQ(popup->speed, 1.5f);
    EXPECT_EQ(popup->mood, Mood::Wild);
    // The last two hex digits are alpha: 80 is 128 of 255, about 0.502, hence the tolerance.
    EXPECT_TRUE(popup->color.IsNear({1, 0, 0, 0.5f}, 0.01f));
    EXPECT_EQ(popup->place, Vector3(1, 2, 0));
    EXPECT_EQ(popup->curve.Evaluate(0), 1);
    // The last key lies at 1, and beyond it the curve keeps that key's value.
    EXPECT_EQ(popup->curve.Evaluate(2), 3);
    EXPECT_EQ(popup->rule.count, 5);
    // Only count is given, so text keeps its default from the class.
    EXPECT_EQ(popup->rule.text, "none");
    ASSERT_EQ(popup->rules.size(), 2u);
    EXPECT_EQ(popup->rules[0].text + popup->rules[1].text, "ab");
    EXPECT_THAT(popup->numbers, ElementsAre(7));
    EXPECT_THAT(popup->flags, ElementsAre(true, false));
    EXPECT_EQ(popup->picture->Name, "Ui/gift");
    EXPECT_EQ(popup->GetObject()->LocalRotation(), Quaternion::FromEuler({0, 0, 90}));
    EXPECT_EQ(popup->GetObject()->LocalScale(), Vector3(2, 2, 2));
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(TemplateTest, PutsKitPiecesTogetherAndBindsByName) {
    SceneObject* root = Make(R"json({ "name": "Popup", "Popup": { "nothing": null, "cell": { "use": "kit/Knob" },
                                                              "chosen": ["second", "knobs/first"] },
        "children": [
            { "name": "nothing" },
            { "use": "kit/Dialog", "name": "frame", "ok": "Fine", "set": { "button/label.size": 33 } },
            { "name": "knobs", "children": [
                { "use": "kit/Knob", "name": "first", "text": "One", "click": "OnClicked", "position": [9],
                  "children": [ { "name": "labelTitle", "Text": { "text": "Title" } } ] },
                { "name": "between" },
                { "use": "kit/Knob", "name": "second", "click": [":Popup.OnNumber(3)", "OnText(hello)"] } ] } ] })json");
    const Popup* popup = root->Get<Popup>();
    EXPECT_EQ(popup->labelTitle->Shown(), "Title");
    EXPECT_EQ(popup->labelTitle->GetObject()->Path(), "Popup/knobs/first/inside/labelTitle");
    EXPECT_EQ(popup->frame, root->FindChild("frame"));
    // An explicit null wins over the child that bears the name of the field.
    EXPECT_EQ(popup->nothing, nullptr);
    EXPECT_EQ(popup->cell->Name, "knob");
    // A template used as the value of a field is not placed in the scene; the field refers to it
    // as something to instantiate later.
    EXPECT_EQ(popup->cell->GetScene(), nullptr);
    // The list field takes the knobs found under the child of its name; "between" has no Knob and
    // is passed over.
    ASSERT_EQ(popup->knobs.size(), 2u);
    // A list written out keeps its own order, and its entries may be bare names or paths.
    EXPECT_EQ(popup->chosen, (std::vector{popup->knobs[1], popup->knobs[0]}));

    const Text* ok = root->FindChild("frame/button/label")->Get<Text>();
    EXPECT_EQ(ok->Shown(), "Fine");
    // A "set" entry reaches through the nested template by path and replaces the 20 from kit/Knob.
    EXPECT_EQ(ok->size, 33);
    // The label has no layer of its own and gets the dialog's, two levels up.
    EXPECT_EQ(ok->GetObject()->Layer(), 5);
    EXPECT_EQ(popup->knobs[0]->label->Shown(), "One");
    // A shorter list replaces only the leading parts: 9 for x, while y and z stay as in kit/Knob.
    EXPECT_EQ(popup->knobs[0]->GetObject()->LocalPosition(), Vector3(9, 2, 3));

    popup->knobs[0]->onClick();
    popup->knobs[1]->onClick();
    // The second knob's two targets run in list order, with the text in brackets turned into the
    // type of the parameter.
    EXPECT_THAT(TakeEvents(), ElementsAre("clicked", "number 3", "text hello"));
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(TemplateTest, WhatATemplateEmptiesStaysEmptyInItsUsers) {
    // Without the null, label would be bound to the child of that name. The emptiness has to last
    // through kit/Plain, which does not mention the field, until a user fills it with a path.
    files["kit/Blank"] = R"({ "use": "kit/Knob", "Knob": { "label": null } })";
    files["kit/Plain"] = R"({ "use": "kit/Blank", "name": "plain" })";
    const SceneObject* root = Make(R"({ "name": "Popup", "children": [
        { "use": "kit/Plain" }, { "use": "kit/Plain", "name": "filled", "Knob": { "label": "filled/label" } }, { "use": "kit/Knob" } ] })");
    EXPECT_EQ(root->Child(0)->Get<Knob>()->label, nullptr);
    EXPECT_NE(root->Child(1)->Get<Knob>()->label, nullptr);
    EXPECT_NE(root->Child(2)->Get<Knob>()->label, nullptr);
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(TemplateTest, AsksForAPathWhereTwoBearAName) {
    // Gives the first line logged, or an empty text if there was none. Braces are doubled because
    // the text goes through fmt::format.
    const auto read = [&](const char* second) {
        log.clear();
        Template::Read(fmt::format(R"({{ "name": "key", "Knob": {{}}, "children": [
            {{ "name": "label", "Text": {{}} }}, {{ "name": "{}", "Text": {{}} }} ] }})",
                                   second),
                       "test");
        return log.empty() ? std::string() : log.front();
    };
    EXPECT_EQ(read("other"), "");
    EXPECT_THAT(read("label"), HasSubstr("equally near"));
}

TEST_F(TemplateTest, NamesWhatItLacksAndNotWhatItMayLeaveOut) {
    Template::Read(R"({ "name": "Popup", "Popup": {}, "children": [ { "name": "key", "Knob": {}, "Gauge": {} } ] })",
                   "test.json");
    // Reading alone finds the gap, before anything is instantiated. The unfilled MaybeRef fields
    // of Popup and Knob are not mentioned.
    EXPECT_THAT(log, ElementsAre("test.json: Popup/key: Gauge.label: expected a Text, found none"));
}

TEST_F(TemplateTest, LogsWhatItDoesNotKnowAndKeepsTheRest) {
    SceneObject* root = Make(R"({ "name": "Popup", "Popop": {}, "Popup": {
            "speeed": 2, "speed": "fast", "mood": "Angry", "picture": "gone", "frame": "nowhere", "rules": [[1], {"c": 1}],
            "isBig": true },
        "children": [ { "use": "kit/Gone", "name": "a" }, { "name": "b", "Knob": { "onClick": "OnNothing" } } ] })");
    EXPECT_TRUE(root->Get<Popup>()->isBig);
    EXPECT_EQ(root->Get<Popup>()->rules.size(), 2u);
    EXPECT_NE(root->FindChild("a"), nullptr);
    // Nine mistakes give nine lines, in whatever order; a tenth line, such as a second complaint
    // about the same mistake, would fail.
    EXPECT_THAT(log, testing::UnorderedElementsAre(
                         HasSubstr("test.json: Popup Popop: expected"), HasSubstr("Popup.speeed"),
                         HasSubstr("Popup.speed:"), HasSubstr("Angry"), HasSubstr("there is no Picture \"gone\""),
                         HasSubstr("nowhere"), HasSubstr("rules[1].c"), HasSubstr("kit/Gone"),
                         HasSubstr("Popup/b Knob.onClick[0]: there is no method \"OnNothing\"")));
}

TEST_F(TemplateTest, SurvivesAnyValueAnywhere) {
    const std::string text = R"json({ "name": "Popup", "layer": 5, "position": [1, 2], "Popup": { "isBig": true,
        "curve": [[0, 1]], "rules": [[1, "a"]], "flags": [true], "cell": { "use": "kit/Knob" }, "color": "#FFFFFF",
        "chosen": ["second"], "picture": "x", "numbers": [7], "place": [1, 2, 3] },
        "offers": { "text": "second.text", "children": "knobs" }, "set": { "knobs/second:Knob.label": "second/label" },
        "children": [ { "use": "kit/Dialog", "ok": "Fine" }, { "name": "knobs", "active": false, "children": [
            { "use": "kit/Knob", "name": "second", "click": [":Popup.OnNumber(3)"], "children": [ {} ] } ] } ] })json";
    std::vector<size_t> values; // Where one begins.
    // A colon followed by a space stands only before a value in this text; those within paths, as
    // in ":Popup.OnNumber", have no space after them.
    for (size_t i = 0; i + 2 < text.size(); ++i)
        if (text[i] == ':' && text[i + 1] == ' ') values.push_back(i + 2);
    const char* const others[] = {"null",
                                  "-1e300",
                                  "99999999999",
                                  "\"\"",
                                  "\"second\"",
                                  "[]",
                                  "{}",
                                  "[[], 1, null]",
                                  "{ \"use\": \"kit/Knob\" }",
                                  "{ \"a\": { \"b\": [] } }",
                                  "\"a/b:C.d(e\"",
                                  "true"};
    RandomGenerator random(1);
    int read = 0;
    for (int i = 0; i < 2000; ++i) {
        const size_t start = values[size_t(random.Range(0, int(values.size())))];
        // Something is always found, as the text ends in a brace. A value such as [1, 2] is cut at
        // its first comma, which leaves "2]" behind and breaks the text.
        const size_t end = text.find_first_of(",}]", start); // Cutting lists open gives broken texts too.
        const std::string changed = text.substr(0, start) + others[random.Range(0, 12)] + text.substr(end);
        // Only JsonError is a permitted way out; another exception fails the test.
        try {
            DestroyNow(Make(changed));
            ++read;
        } catch (const JsonError&) {}
    }
    // At least a quarter of the texts must be readable, or the test would mostly exercise the
    // parser's refusals.
    EXPECT_GT(read, 500);
}
