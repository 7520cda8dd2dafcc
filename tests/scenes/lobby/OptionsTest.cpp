// Options, names and stories.
#include "core/SoundManager.h"
#include "engine/animation/Figure.h"
#include "engine/device/Screen.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetInput.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/PlayerCards.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "scenes/lobby/PopupNicknameChange.h"
#include "scenes/lobby/PopupOption.h"
#include "scenes/lobby/PopupProfile.h"
#include "scenes/lobby/PopupProfileEquipment.h"
#include "scenes/lobby/ProfileCells.h"
#include "scenes/lobby/StoryPopups.h"
#include "scenes/lobby/UISimpleSlider.h"
#include "tables/TableManager.h"
#include "tables/Words.h"
#include "tests/scenes/lobby/Lobby.h"
#include "ui/UIBaseToastMessage.h"
#include "ui/UIMoney.h"
#include "userdata/Reddots.h"
#include "util/Language.h"

using testing::ElementsAre;

namespace {
// Gives null when nothing of that name is found. Most callers use the result at once, so the popup
// must be open and have the part.
SceneObject* FindIn(const BasePopup* popup, std::string_view name) {
    return popup->GetObject()->FindBelow(name);
}
}

// The slider stands at quarters, the levels run from 0 to 5. Value times five, cut to a whole
// number, fits what is stored: 0.25 gives 1, 0.5 gives 2, 0.75 gives 3 and 1 gives 5, so no stop
// leads to level 4.
TEST_F(LobbyTest, VolumesHaveFiveStopsForSixLevels) {
    Begin();
    auto* popup = Open(PopupId::Option);
    auto* slider = FindIn(popup, "sliderBGVolume")->Get<UISimpleSlider>();
    EXPECT_FLOAT_EQ(slider->GetValue(), 0.5f) << "a new player hears 0.6, at the middle stop";
    // Level 3 is 0.6 and is shown at the stop 0.5, which would be stored as 2. If opening the
    // popup wrote its value back, the music would get quieter by looking at it.
    EXPECT_EQ(LocalPrefs::GetMusicLevel(), 3) << "looking changes nothing";
    std::vector<int> levels;
    for (const float value : {0.f, 0.25f, 0.5f, 0.75f, 1.f}) {
        slider->SetValue(value, true);
        levels.push_back(LocalPrefs::GetMusicLevel());
        // Muted goes with the lowest stop alone, and moving up again must lift it.
        EXPECT_EQ(LocalPrefs::IsBGMuted(), value == 0);
    }
    EXPECT_THAT(levels, ElementsAre(0, 1, 2, 3, 5));
}

TEST_F(LobbyTest, TheOptionsSayOneThingAtATime) {
    Begin();
    auto* options = static_cast<PopupOption*>(Open(PopupId::Option));
    // The first message is shown at 0 seconds and the second asked for at 1, which is refused
    // while the first is visible. After 2.2 seconds the line is gone, and the same second message
    // is then accepted.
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
    // The label from the first opening is read again here, so this relies on the popup's objects
    // being kept when it closes.
    EXPECT_FALSE(line->GetObject()->IsActive()) << "it goes with the popup";
}

TEST_F(LobbyTest, HelpForEyesAndNervesIsKeptAtATap) {
    Begin();
    // The third setting is stored as "reduced" and is turned round here, so that true means the
    // untouched state for all three.
    const auto settings = [] {
        return std::array{LocalPrefs::IsCameraShakingEnabled(), LocalPrefs::IsMatchHintEnabled(),
                          !LocalPrefs::IsLightEffectReduced()};
    };
    auto* popup = Open(PopupId::OptionAccessibility);
    auto* reset = FindIn(popup, "buttonReset")->Get<Button>();
    std::array expected{true, true, true};
    // With everything at its default there is nothing to reset, so the button is off; the end of
    // the test expects the same again.
    EXPECT_FALSE(reset->IsEnabled());
    size_t changed = 0;
    // The expected array changes along with the taps: after the first one it is false, true, true.
    // A toggle that wrote to a neighbour's setting would show at once.
    for (const char* name : {"toggleCameraShaking", "toggleMatchHint", "toggleLightEffect"}) {
        FindIn(popup, name)->Get<Toggle>()->OnClick();
        expected[changed++] = false;
        EXPECT_EQ(settings(), expected) << name;
    }
    Play(0.1);
    reset->OnClick();
    EXPECT_EQ(settings(), (std::array{true, true, true}));
    Play(0.1);
    // This toggle shows the stored value itself, so its resting place is off, while the array
    // above holds true for the same state.
    EXPECT_FALSE(FindIn(popup, "toggleLightEffect")->Get<Toggle>()->Value());
    EXPECT_FALSE(reset->IsEnabled());
}

TEST_F(LobbyTest, ANewLanguageChangesAllOpenTextsAndClosesItsPopup) {
    Begin();
    Reach(2);
    EnterFromTitle();
    // This popup stays open through all three changes, so its texts have to be renewed in place
    // and not by opening it again.
    auto* options = Open(PopupId::Option);
    // German comes last because its words are the ones compared after the loop.
    for (const char* language : {"ko", "hi", "de"}) {
        auto* languages = Open(PopupId::OptionLanguage);
        Play(0.5);
        // No other language has been picked yet, so there is nothing to confirm.
        EXPECT_FALSE(FindIn(languages, "buttonConfirm")->Get<Button>()->IsEnabled());
        // The click goes to all components of the entry, so the test need not know which of them
        // handles it.
        for (Component* part : FindIn(languages, language)->Components()) part->OnClick();
        FindIn(languages, "buttonConfirm")->Get<Button>()->OnClick();
        Play(0.5);
        EXPECT_FALSE(PopupScene::IsActive(PopupId::OptionLanguage)) << language;
    }
    EXPECT_EQ(FindIn(options, "help")->GetBelow<Label>()->Text(), "Hilfe");
    EXPECT_EQ(Lobby().GetObject()->FindBelow("shop")->GetBelow<Label>()->Text(), "Laden");
}

TEST_F(LobbyTest, NamesAreCleanedCheckedAndPaidForAsTheyAreKept) {
    Begin();
    Reach(20); // The shop is open.
    UserData::SetNickname("Juniper");
    // Each name is cleaned first and then checked. The player's own name, a single letter, 13
    // letters and names of which nothing visible remains are refused; four Korean syllables are
    // enough.
    const std::pair<const char*, bool> names[] = {{"Rose", true},
                                                  {"Juniper", false},
                                                  {"R", false},
                                                  {"  ", false},
                                                  {"★★★★", false},
                                                  {"일이삼사", true},
                                                  {"ABCDEFGHIJKLM", false},
                                                  {"ㅤㅤㅤ", false},
                                                  {"\u0301\u0301\u0301", false}};
    for (const auto& [name, isValid] : names)
        EXPECT_EQ(PopupNicknameChange::IsValidNickname(PopupNicknameChange::Clean(name)), isValid) << name;

    // Goes the player's way through the popup and gives back the name that is stored afterwards,
    // so a refused change shows as the old name.
    const auto change = [](const char* name) {
        auto* popup = Open(PopupId::NicknameChange);
        FindIn(popup, "inputNickname")->Get<TextInput>()->SetValue(name);
        popup->GetObject()->CallMethod("OnClicked_Change");
        Play(0.1);
        PopupScene::CloseAllPopups();
        return UserData::GetNickname();
    };
    // 500 gold pay for exactly one change. Rose is free, Tulip takes all of it, and Daisy finds
    // nothing left.
    RewardManager::ApplyItem(ItemApplyMode::Set, FixedItemId::Gold, 500, MorvLogType::None, LogKey::None);
    EXPECT_EQ(change("Rose★"), "Rose");
    EXPECT_EQ(RewardManager::GetGold(), 500) << "the first change is free";
    // Cleaning leaves nothing of this name, so it is refused and the old one stays.
    EXPECT_EQ(change("★"), "Rose");
    EXPECT_EQ(change("Ahitlerine"), "Rose") << "also within a word";
    EXPECT_EQ(change("Tulip"), "Tulip");
    EXPECT_EQ(RewardManager::GetGold(), 0) << "the last coins are enough";
    EXPECT_EQ(change("Daisy"), "Tulip");
    // Only Rose and Tulip count; the refused attempts and the name set directly at the start do
    // not.
    EXPECT_EQ(UserData::SavedBaseData::GetNameCount(), 2);

    // The typed name is there again after the way to the shop, but not after a change of mind.
    const auto typed = [] { return FindIn(Open(PopupId::NicknameChange), "inputNickname")->Get<TextInput>()->Value(); };
    // Daisy was refused for want of gold, and this is the text that must be waiting when the popup
    // opens again.
    EXPECT_EQ(typed(), "Daisy");
    auto* popup = PopupScene::GetOpenPopup<BasePopup>(PopupId::NicknameChange);
    popup->GetObject()->CallMethod("OnClicked_Change");
    // Closing the popup itself is the change of mind, and it drops the kept text.
    popup->OnClose();
    EXPECT_EQ(typed(), "");
    // Twelve letters still fit and fourteen characters do not; the short name at the end shows
    // that the warning goes away again. The popup's pointer is still the one from before it was
    // closed and reopened.
    for (const auto& [name, isTooLong] : {std::pair("Strawberries", false), {"Strawberry jam", true}, {"Jam", false}}) {
        FindIn(popup, "inputNickname")->Get<TextInput>()->SetValue(name);
        EXPECT_EQ(FindIn(popup, "labelLimit") != nullptr, isTooLong) << name;
    }
    PopupScene::CloseAllPopups();

    // Gold that is bought over it shows.
    const Label& price = *FindIn(Open(PopupId::NicknameChange), "price")->Get<Label>();
    // The colour is taken while the player has no gold, as the one that marks a price out of
    // reach.
    const Color tooDear = price.GetColor();
    // A popup opened and closed on top must leave the money bar visible for the one beneath.
    Open(PopupId::Notify)->OnClose();
    EXPECT_TRUE(PopupScene::GetMoneyBar()->GetObject()->IsActive());
    // The popup stays open while the gold changes, so the price has to follow by itself.
    Set(FixedItemId::Gold, 500);
    Play(0.1);
    EXPECT_NE(price.GetColor(), tooDear);
}

TEST_F(LobbyTest, TheGameGivesNamesThatPlayersMayTypeToo) {
    Begin();
    // The player's own name is refused as a new one, so it is emptied; otherwise a table name that
    // happened to equal it would fail.
    UserData::SetNickname("");
    // Hindi is taken as the last language, and the loop includes it. A language added behind it
    // would not be covered.
    for (int language = 0; language <= int(LanguageType::Hindi); ++language) {
        LocalPrefs::SetLanguageCode(Language::GetLanguageCode(LanguageType(language)));
        Play(0.5);
        for (const auto& [id, row] : Table::TempNickname.GetRows()) {
            const std::string name = TableManager::GetLocaleText(row.Locale);
            // Cleaning must leave a given name as it is, or the player could not type the same
            // one.
            EXPECT_EQ(PopupNicknameChange::Clean(name), name);
            EXPECT_TRUE(PopupNicknameChange::IsValidNickname(name)) << name;
            EXPECT_TRUE(Table::ForbiddenWordPart.IsAllowed(name)) << name;
        }
    }
}

// The first round changes nothing and the second changes both frame and name. The record is
// written when the popups close, so two changes make one record and a mere look makes none.
TEST_F(LobbyTest, TheCardTellsItsChangesOnceAndHowToGetWhatIsLocked) {
    Begin();
    Reach(5);
    EnterFromTitle();
    const auto countRecords = [] {
        const auto& records = ClientLogManager::GetFinishedRecords();
        return std::ranges::count(records, "SetProfile", &LogD::log_name);
    };
    // In this test the frame twigs can be chosen, while roses is locked.
    constexpr int twigs = 10'002, roses = 10'008;
    for (const bool isChanged : {false, true}) {
        auto* card = PopupScene::Open<PopupProfile>(PopupId::Profile);
        card->ShowProfile(PlayerCards::BuildOwn());
        auto* looks = PopupScene::Open<PopupProfileEquipment>(PopupId::ProfileEquipment);
        looks->ShowTab(PopupProfileEquipment::ProfileEquipmentTab::Frame);
        Play(0.5);
        const auto tap = [&](int id) {
            // The cells are searched by their profile id, so the test does not depend on their
            // order in the popup.
            for (auto* cell : looks->GetObject()->GetAllBelow<UISlotProfileEquipment>())
                if (cell->profileId == id) cell->Get<EventCatcher>()->OnClick();
            Play(0.3);
        };
        tap(roses);
        EXPECT_NE(UserData::GetFrameId(), roses);
        EXPECT_FALSE(FindComponents(UIBaseToastMessage::StaticType()).empty()) << "which tells how to get it";
        // The comma joins both changes under the one condition; in the first round neither is
        // made.
        if (isChanged) tap(twigs), UserData::SetNickname("Juniper");
        // The cell is fetched before the popups close, because it is to be looked at once they
        // have.
        const auto* cell = looks->GetObject()->GetBelow<UISlotProfileEquipment>();
        PopupScene::CloseAllPopups();
        EXPECT_EQ(cell->profileId, 0) << "a closed popup keeps no pictures";
        // The count covers the whole test, and false and true stand for 0 and 1: no record after
        // the first round, one after the second.
        EXPECT_EQ(countRecords(), isChanged);
    }
    EXPECT_EQ(UserData::GetFrameId(), twigs);
}

TEST_F(LobbyTest, NewLooksKeepTheirDotUntilThePlayerTurnsAway) {
    Begin();
    Reach(5);
    EnterFromTitle();
    constexpr int strawberry = 3, lily = 4;
    // Counting opens the popup and leaves it open, so the caller decides when the player turns
    // away.
    const auto countDots = [] {
        int dots = 0;
        for (const auto* cell : FindIn(Open(PopupId::ProfileEquipment), "cells")->GetAllBelow<ProfileCell>())
            dots += cell->GetObject()->FindBelow("objReddot") != nullptr;
        return dots;
    };
    for (const int id : {strawberry, lily}) {
        RewardManager::GiveProfile(id, MorvLogType::Cheat);
        EXPECT_EQ(countDots(), 1);
        // More than a second of looking is not enough to clear the mark; closing the popup is what
        // does it.
        Play(1.1);
        EXPECT_TRUE(UserData::HasReddot(ReddotType::Profile, id));
        PopupScene::CloseAllPopups();
        EXPECT_FALSE(UserData::HasReddot(ReddotType::Profile, id));
    }
    // Both marks are gone, so another opening shows no dot at all.
    EXPECT_EQ(countDots(), 0);
}

// The story is seen twice: once it runs by itself, where closing is refused after 5 seconds and
// allowed after 30, and once six taps carry it to its last page.
TEST_F(LobbyTest, AStoryStaysUntilItsLastPageAndTurnsByTaps) {
    Begin();
    Reach(4);
    EnterFromTitle();
    auto* story = PopupScene::Open<PopupEpilogue>(PopupId::Epilogue);
    story->StartStory();
    Play(5);
    story->OnClose();
    EXPECT_TRUE(PopupScene::IsActive(PopupId::Epilogue));
    Play(25);
    story->OnClose();
    EXPECT_FALSE(PopupScene::IsActive(PopupId::Epilogue));

    story = PopupScene::Open<PopupEpilogue>(PopupId::Epilogue);
    story->StartStory();
    for (int page = 1; page < 7; ++page) {
        Play(0.2);
        story->OnClicked_Bg();
    }
    Play(3); // The curtain falls and rises.
    // Reaching the end does not close the popup; the player still has to do that.
    EXPECT_TRUE(PopupScene::IsActive(PopupId::Epilogue));
    story->OnClose();
    EXPECT_FALSE(PopupScene::IsActive(PopupId::Epilogue));
}

TEST_F(LobbyTest, EverybodyOnTheTitleAndInTheStoriesIsSeenInAnyWindow) {
    Begin();
    SceneObject* title = TitleScene::GetInstance()->GetObject();
    auto* popup = PopupScene::Open<PopupEpilogue>(PopupId::Epilogue);
    popup->StartStory();
    SceneObject* story = popup->GetObject();
    // All pages are switched on together, so that the animals on each of them can be found and
    // measured.
    for (SceneObject* page : story->FindBelow("arrayObj")->Children()) page->SetActive(true);
    for (const auto& [width, height] : {std::pair(1280, 720), {960, 720}, {720, 1280}}) {
        Screen::Resize(width, height);
        Play(0.1);
        // With a height of two units, half the width equals the width divided by the height: 1280
        // / 720 gives about 1.78 and 720 / 1280 about 0.56. Animals must stay within nine tenths
        // of that.
        const float edge = float(width) / float(height); // The screen is two units high.
        for (const SceneObject* picture : {title, story}) {
            const auto animals = picture->GetAllBelow<Figure>();
            // Without a lower bound the loop below would also pass if it found no animals.
            EXPECT_GE(animals.size(), 4u);
            for (const Figure* animal : animals) {
                // Title and story need not stand at the same place, so x is taken from the middle
                // of each picture.
                const float x = animal->GetObject()->Position().x - picture->Position().x;
                EXPECT_LT(std::abs(x), 0.9f * edge) << animal->GetObject()->Path() << " at " << width << "x" << height;
            }
        }
    }
}
