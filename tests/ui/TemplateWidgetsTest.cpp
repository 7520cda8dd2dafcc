// Widgets that stand in templates and work by themselves: filters, hints, boxes, stamps.
#include "cheats/CheatKeyboardData.h"
#include "engine/animation/Clip.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Controls.h"
#include "tables/Const.h"
#include "tests/engine/widgets/Stage.h"
#include "ui/AnimatedButton.h"
#include "ui/CheatControls.h"
#include "ui/UIAnimations.h"
#include "ui/UIInputFilter.h"
#include "util/GameEvents.h"

using testing::ElementsAre;

namespace {
// Callbacks made by Say write into one list, so a test can check their order and their number at
// once.
class TemplateWidgetsTest : public WidgetTest {
protected:
    // Clips without keys: how long they play is all that counts here.
    static void AddClips(ClipPlayer& player, std::initializer_list<std::pair<const char*, float>> clips) {
        for (const auto& [name, length] : clips) {
            const auto clip = std::make_shared<AnimationClip>();
            clip->Name = name;
            clip->Length = length;
            // Widgets look their clips up by name in the player, so the name is given here as well
            // as to the clip.
            player.AddClip(clip, name);
        }
    }
    // The word is copied into the action, which may be called long after Say has returned. The
    // fixture is held by pointer and must outlive it.
    Action Say(std::string word) {
        return [this, word] { said.push_back(word); };
    }
    std::vector<std::string> said;
};
}

TEST_F(TemplateWidgetsTest, FilterRefusesWhatIsTyped) {
    // The patterns describe what is refused, not what is allowed. The filter has to fill in
    // {letters}: taken literally, the first pattern would refuse U'한'.
    Table::Const.Load("ID,Value\nTypedNicknamePattern,[^{letters}]\nTypedSentencePattern,[<>]\n");
    auto* filter =
        Make(R"({ "name": "input", "TextInput": {}, "UIInputFilter": { "currentFilter": 0 } })")->Get<UIInputFilter>();
    filter->SetOnFailedValidate(Say("refused"));
    Turn();
    // Calls the handler as the input does for a typed character. The answer is the character to
    // insert, or 0 for none.
    const auto take = [&](char32_t character) { return filter->Get<TextInput>()->onValidate("", 0, character); };
    // With filter 0 even a character that the sentence pattern names goes through.
    EXPECT_EQ(take(U'<'), U'<');
    // Filters are flags and can be joined. The blank and the exclamation mark are refused, and
    // each refusal calls back once, which makes two words.
    filter->SetFilter(UIInputFilter::Empty | UIInputFilter::Nickname);
    EXPECT_EQ(take(U'한'), U'한');
    EXPECT_EQ(take(U' '), 0u);
    EXPECT_EQ(take(U'!'), 0u);
    EXPECT_THAT(said, ElementsAre("refused", "refused"));
    // A new filter replaces the old one: the exclamation mark, refused a moment ago, is fine in a
    // sentence.
    filter->SetFilter(UIInputFilter::Sentence);
    EXPECT_EQ(take(U'!'), U'!');
    EXPECT_EQ(take(U'<'), 0u);

    // A lone bracket is no valid pattern. A mistake in the table must neither throw nor keep
    // players from typing.
    Table::Const.Load("ID,Value\nTypedNicknamePattern,[\n"); // Refuses nothing.
    auto* broken = Make(R"({ "name": "input", "TextInput": {}, "UIInputFilter": { "currentFilter": 2 } })");
    Turn();
    EXPECT_TRUE(broken->Get<UIInputFilter>()->IsAllowed(U'!'));
}

TEST_F(TemplateWidgetsTest, HintsComeWhileNobodyTouchesTheScreen) {
    auto* hint = Make(R"({ "name": "hint", "UIAutoActivator": { "delaySeconds": 1 }, "children": [
        { "name": "objActive" } ] })")
                     ->Child(0);
    // Sixty turns make a second. 59 stay just short of the delay, and the two after them pass it.
    Turn(59);
    EXPECT_FALSE(hint->IsActive());
    Turn(2);
    EXPECT_TRUE(hint->IsActive());
    // The touch hides the hint at once, without a turn, and starts the wait anew.
    EventBus::GetEvent<TouchEvent>().Raise();
    EXPECT_FALSE(hint->IsActive());
    Turn(40);
    // By the next check 80 turns have passed since the first touch but only 40 since this one, so
    // the hint must still be hidden.
    EventBus::GetEvent<TouchEvent>().Raise();
    Turn(40);
    EXPECT_FALSE(hint->IsActive());
    // 40 + 21 = 61 turns since the last touch.
    Turn(21);
    EXPECT_TRUE(hint->IsActive());
}

TEST_F(TemplateWidgetsTest, BoxesGoOverToTheirIdle) {
    auto* box = Make(R"({ "name": "box", "ClipPlayer": {}, "UIBoxOpenAnimation": { "aniBox": "" }, "children": [
        { "name": "spriteOpen", "SpriteWidget": {} }, { "name": "spriteClose", "SpriteWidget": {} } ] })")
                    ->Get<UIBoxOpenAnimation>();
    // Each movement has a clip to rest in, named after it with Idle at the end. The movements last
    // 0.5 seconds, which is 30 turns.
    AddClips(*box->Get<ClipPlayer>(), {{"Open", 0.5f}, {"OpenIdle", 1}, {"Close", 0.5f}, {"CloseIdle", 1}});
    EXPECT_TRUE(box->IsIdle());
    box->Play(BoxAnimState::Close, Say("closed"));
    EXPECT_FALSE(box->IsIdle());
    // 28 turns are just short of the 30, and 32 are past them. The play of two either way keeps
    // the test from hanging on the exact turn.
    Turn(28);
    EXPECT_TRUE(said.empty());
    Turn(4);
    EXPECT_THAT(said, ElementsAre("closed"));
    EXPECT_TRUE(box->IsCloseIdle());
    // The state of the box and the clip that really plays have to agree.
    EXPECT_TRUE(box->Get<ClipPlayer>()->IsPlaying("CloseIdle"));
}

TEST_F(TemplateWidgetsTest, StampsCallBackAtTheirEnd) {
    // Made inactive, so that the clip is in the player before the stamp wakes up and looks for it.
    auto* stamp = Make(R"({ "name": "stamp", "active": false, "ClipPlayer": { "playAutomatically": false },
        "UIStampAnimation": { "clipPlayer": "" } })")
                      ->Get<UIStampAnimation>();
    AddClips(*stamp->Get<ClipPlayer>(), {{"Stamp", 1}});
    stamp->GetObject()->SetActive(true);
    EXPECT_EQ(stamp->Get<ClipPlayer>()->Find("Stamp")->NormalizedTime(), 1); // Done, unless it is played.
    stamp->Play(Say("stamped"));
    // The clip lasts 60 turns: at 58 it still plays, at 62 it has ended and called back.
    Turn(58);
    EXPECT_TRUE(stamp->IsPlaying());
    EXPECT_TRUE(said.empty());
    Turn(4);
    EXPECT_THAT(said, ElementsAre("stamped"));
    EXPECT_FALSE(stamp->IsPlaying());
}

TEST_F(TemplateWidgetsTest, ButtonsPlayTheirClipWhenTouched) {
    // Starts inactive because the controller gets its clips only afterwards, and the idle one has
    // to play as soon as it wakes.
    auto* object = Make(R"({ "name": "button", "Button": {}, "ClipPlayer": {}, "active": false,
        "UIEventAniController": { "trigger": "OnMouseOver" } })");
    auto* controller = object->Get<UIEventAniController>();
    const auto clip = [](const char* name, float length) {
        auto made = std::make_shared<AnimationClip>();
        made->Name = name;
        made->Length = length;
        return made;
    };
    controller->idleClip = clip("idle", 1);
    controller->triggerClip = clip("wink", 0.25f);
    object->SetActive(true);
    const auto* player = object->Get<ClipPlayer>();
    Turn();
    EXPECT_TRUE(player->IsPlaying("idle"));
    controller->OnHover(true);
    EXPECT_TRUE(player->IsPlaying("wink"));
    Turn(10);
    // The wink lasts 15 turns. After 10 + 8 it is over, but had this second call started it again,
    // only 8 of the 15 would have passed and the check for idle would fail.
    controller->OnHover(true); // Told twice: it goes on.
    Turn(8);
    EXPECT_TRUE(player->IsPlaying("idle"));
    // Ends the hover first, so that the next one counts as new. Otherwise it would be ignored as a
    // repeat, and the test would say nothing about the disabled button.
    controller->OnHover(false);
    object->Get<Button>()->SetEnabled(false);
    controller->OnHover(true);
    EXPECT_TRUE(player->IsPlaying("idle"));

    const auto* picture = Make(R"({ "name": "picture", "UIEventAniController": {} })");
    EXPECT_FALSE(picture->Get<UIEventAniController>()->IsInteractable()) << "it has no button";
}

TEST_F(TemplateWidgetsTest, SlidersOfDevelopersTakeWholeNumbers) {
    auto* slider =
        Make(R"({ "name": "slider", "CheatSliderControl": {}, "children": [ { "name": "labelName", "Label": {} },
        { "name": "textInput", "TextInput": {} }, { "name": "valueSlider", "PlainWidget": {}, "Slider": {} } ] })")
            ->Get<CheatSliderControl>();
    slider->Init("gold", {slider, [&](const std::string& value) { said.push_back(value); }});
    auto* bar = slider->GetObject()->Child(2)->Get<Slider>();
    auto* input = slider->GetObject()->Child(1)->Get<TextInput>();
    // Takes the value, then the lowest and the highest. The bar itself runs from 0 to 1, so 11 in
    // 10 to 11 is its end.
    slider->SetRange(11, 10, 11);
    EXPECT_EQ(bar->Value(), 1);
    // A range without width would divide zero by zero. The bar has to stand at 0 instead.
    slider->SetRange(10, 10, 10);
    EXPECT_EQ(bar->Value(), 0);
    slider->SetRange(10, 0, 100);
    // Moves the bar without a callback, so that only the call by name below can be the cause of
    // what follows. Half of 0 to 100 is 50.
    bar->SetSilently(0.5f);
    slider->CallMethod("OnValueChangeUISlider");
    EXPECT_EQ(input->Value(), "50");
    input->SetValue("250");
    slider->OnApply();
    input->SetValue("many");
    slider->OnApply();
    // Moving the bar already passes its value on, hence the 50. The typed 250 goes through
    // although the range ends at 100, and what is no number is dropped.
    EXPECT_THAT(said, ElementsAre("50", "250"));
}

TEST(CheatKeyboard, KnowsWhatItsObjectIs) {
    Table::IngameObject.Load("ObjectNameID,Element\nApple,Red\n");
    CheatKeyboardData chosen;
    chosen.Set("Apple", CheatChipType::Normal);
    EXPECT_EQ(chosen.Element, ChipElement::Red);
    chosen.Clear();
    // Joined into one text, this checks two things: the id is empty again, and the element is
    // still the old one.
    EXPECT_EQ(chosen.SelectId + EnumText(chosen.Element), "Red") << "which stays";
    // The table has no Pebble. The element must become Invalid and not keep the Red from before.
    chosen.Set("Pebble", CheatChipType::Special);
    EXPECT_EQ(chosen.Element, ChipElement::Invalid);
}
