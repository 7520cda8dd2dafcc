// Volumes, help for eyes and nerves, and languages.
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "scenes/options/PopupOption.h"
#include "scenes/options/UISimpleSlider.h"
#include "tests/scenes/lobby/Lobby.h"

using testing::ElementsAre;

// Level 4 has no stop of its own: 0.75 gives 3 and 1 gives 5. A new player's level 3 is shown at
// the middle, yet setting the middle gives 2. The slider must therefore not write its value back
// on opening, or a mere look would turn the music down.
TEST_F(LobbyTest, VolumesHaveFiveStopsForSixLevels) {
    Begin();
    auto* popup = Open(PopupId::Option);
    auto* slider = FindIn(popup, "sliderBGVolume")->Get<UISimpleSlider>();
    EXPECT_FLOAT_EQ(slider->GetValue(), 0.5f) << "a new player hears 0.6, at the middle stop";
    EXPECT_EQ(LocalPrefs::GetMusicLevel(), 3) << "looking changes nothing";
    std::vector<int> levels;
    for (const float value : {0.f, 0.25f, 0.5f, 0.75f, 1.f}) {
        slider->SetValue(value, true);
        levels.push_back(LocalPrefs::GetMusicLevel());
        EXPECT_EQ(LocalPrefs::IsBGMuted(), value == 0);
    }
    EXPECT_THAT(levels, ElementsAre(0, 1, 2, 3, 5));
}

// A message that comes while another is shown is dropped, neither queued nor put in its place. At
// 1 the first still stands; at 2.2 the line is gone, and the next message gets through.
TEST_F(LobbyTest, TheOptionsSayOneThingAtATime) {
    Begin();
    auto* options = static_cast<PopupOption*>(Open(PopupId::Option));
    options->ShowToastMessage("OPTION_MUSIC");
    const auto* line = FindIn(options, "toast")->Get<Label>();
    const std::string first = line->Text();
    Play(1);
    options->ShowToastMessage("OPTION_SOUND");
    EXPECT_EQ(line->Text(), first);
    EXPECT_TRUE(line->GetObject()->IsActive());
    Play(1.2);
    EXPECT_FALSE(line->GetObject()->IsActive());
    options->ShowToastMessage("OPTION_SOUND");
    EXPECT_NE(line->Text(), first);
    PopupScene::CloseAllPopups();
    Open(PopupId::Option);
    // The second message had only just begun, so its time can't have hidden the line. Closing the
    // popup has to do that.
    EXPECT_FALSE(line->GetObject()->IsActive()) << "it goes with the popup";
}

// The names below stand in the order of settings(), so each tap turns one more entry false:
// {false, true, true} after the first. Lights are stored as reduced, hence the negation.
TEST_F(LobbyTest, HelpForEyesAndNervesIsKeptAtATap) {
    Begin();
    const auto settings = [] {
        return std::array{LocalPrefs::IsCameraShakingEnabled(), LocalPrefs::IsMatchHintEnabled(),
                          !LocalPrefs::IsLightEffectReduced()};
    };
    auto* popup = Open(PopupId::OptionAccessibility);
    auto* reset = FindIn(popup, "buttonReset")->Get<Button>();
    std::array expected{true, true, true};
    EXPECT_FALSE(reset->IsEnabled());
    size_t changed = 0;
    for (const char* name : {"toggleCameraShaking", "toggleMatchHint", "toggleLightEffect"}) {
        FindIn(popup, name)->Get<Toggle>()->OnClick();
        expected[changed++] = false;
        EXPECT_EQ(settings(), expected) << name;
    }
    Play(0.1);
    reset->OnClick();
    EXPECT_EQ(settings(), (std::array{true, true, true}));
    Play(0.1);
    // This toggle is on when the lights are reduced, so off is its state after a reset, although
    // settings() gives true for it.
    EXPECT_FALSE(FindIn(popup, "toggleLightEffect")->Get<Toggle>()->Value());
    EXPECT_FALSE(reset->IsEnabled());
}

TEST_F(LobbyTest, ANewLanguageChangesAllOpenTextsAndClosesItsPopup) {
    Begin();
    Reach(2);
    EnterFromTitle();
    auto* options = Open(PopupId::Option);
    for (const char* language : {"ko", "hi", "de"}) {
        auto* languages = Open(PopupId::OptionLanguage);
        Play(0.5);
        // Nothing has been picked in this popup yet, so there is nothing to confirm.
        EXPECT_FALSE(FindIn(languages, "buttonConfirm")->Get<Button>()->IsEnabled());
        // The tap goes to each component of the row, so the test needn't know which of them
        // listens.
        for (Component* part : FindIn(languages, language)->Components()) part->OnClick();
        FindIn(languages, "buttonConfirm")->Get<Button>()->OnClick();
        Play(0.5);
        EXPECT_FALSE(PopupScene::IsActive(PopupId::OptionLanguage)) << language;
    }
    // German came last. Both labels belong to screens that stayed open through three changes, so
    // they must have been rewritten in place.
    EXPECT_EQ(FindIn(options, "help")->GetBelow<Label>()->Text(), "Hilfe");
    EXPECT_EQ(Lobby().GetObject()->FindBelow("shop")->GetBelow<Label>()->Text(), "Laden");
}
