// The player's name, card and looks.
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/WidgetInput.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/PlayerCards.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "scenes/profile/PopupNicknameChange.h"
#include "scenes/profile/PopupProfile.h"
#include "scenes/profile/PopupProfileEquipment.h"
#include "scenes/profile/ProfileCells.h"
#include "tables/TableManager.h"
#include "tables/Words.h"
#include "tests/scenes/lobby/Lobby.h"
#include "ui/UIBaseToastMessage.h"
#include "ui/UIMoney.h"
#include "userdata/Reddots.h"
#include "util/Language.h"

// Works the popups for nickname, profile and equipment as a player would: fields are filled,
// handlers called by name, and the saved data read back. A name goes through Clean first and
// IsValidNickname second, and the tests try this pair both directly and through the change button.
// The tests of the looks depend on closing the popups, since that is when the log record must be
// there and a seen dot must go.
TEST_F(LobbyTest, NamesAreCleanedCheckedAndPaidForAsTheyAreKept) {
    Begin();
    Reach(20); // The shop is open.
    UserData::SetNickname("Juniper");
    // Each verdict is for the cleaned name. Juniper fails as the name in use, and ABCDEFGHIJKLM
    // has 13 letters, one more than Strawberries, which fits below. The accents at the end have no
    // letter to sit on.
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

    // Returns the saved name and not the typed one, so a refused change gives back the old name.
    // Closing everything also removes whatever a refusal has opened.
    const auto change = [](const char* name) {
        auto* popup = Open(PopupId::NicknameChange);
        FindIn(popup, "inputNickname")->Get<TextInput>()->SetValue(name);
        popup->GetObject()->CallMethod("OnClicked_Change");
        Play(0.1);
        PopupScene::CloseAllPopups();
        return UserData::GetNickname();
    };
    // Enough for exactly one paid change: Rose is free, Tulip takes all 500, and Daisy finds
    // nothing left.
    RewardManager::ApplyItem(ItemApplyMode::Set, FixedItemId::Gold, 500, MorvLogType::None, LogKey::None);
    EXPECT_EQ(change("Rose★"), "Rose");
    EXPECT_EQ(RewardManager::GetGold(), 500) << "the first change is free";
    // Nothing remains of this name after cleaning. Refusals cost nothing, or the gold would not
    // reach for Tulip.
    EXPECT_EQ(change("★"), "Rose");
    EXPECT_EQ(change("Ahitlerine"), "Rose") << "also within a word";
    EXPECT_EQ(change("Tulip"), "Tulip");
    EXPECT_EQ(RewardManager::GetGold(), 0) << "the last coins are enough";
    EXPECT_EQ(change("Daisy"), "Tulip");
    // Five names were tried, but only Rose and Tulip were kept and count.
    EXPECT_EQ(UserData::SavedBaseData::GetNameCount(), 2);

    // The typed name is there again after the way to the shop, but not after a change of mind.
    const auto typed = [] { return FindIn(Open(PopupId::NicknameChange), "inputNickname")->Get<TextInput>()->Value(); };
    // Daisy was refused for want of gold, and CloseAllPopups did not make the popup forget her.
    EXPECT_EQ(typed(), "Daisy");
    auto* popup = PopupScene::GetOpenPopup<BasePopup>(PopupId::NicknameChange);
    popup->GetObject()->CallMethod("OnClicked_Change");
    // The popup's own OnClose, unlike CloseAllPopups above, empties the field for the next
    // opening.
    popup->OnClose();
    EXPECT_EQ(typed(), "");
    // The short name comes last to show that the warning also goes away again: 12 letters fit, the
    // 14 characters of the second do not.
    for (const auto& [name, isTooLong] : {std::pair("Strawberries", false), {"Strawberry jam", true}, {"Jam", false}}) {
        FindIn(popup, "inputNickname")->Get<TextInput>()->SetValue(name);
        EXPECT_EQ(FindIn(popup, "labelLimit") != nullptr, isTooLong) << name;
    }
    PopupScene::CloseAllPopups();

    // Gold that is bought over it shows.
    const Label& price = *FindIn(Open(PopupId::NicknameChange), "price")->Get<Label>();
    // The colour while there is no gold at all; the same label, still open, must change it later
    // without being opened anew.
    const Color tooDear = price.GetColor();
    // Closing a popup that lay on top must not take away the money bar that the one below still
    // needs.
    Open(PopupId::Notify)->OnClose();
    EXPECT_TRUE(PopupScene::GetMoneyBar()->GetObject()->IsActive());
    Set(FixedItemId::Gold, 500);
    Play(0.1);
    EXPECT_NE(price.GetColor(), tooDear);
}

TEST_F(LobbyTest, TheGameGivesNamesThatPlayersMayTypeToo) {
    Begin();
    // The name in use is not valid as a new one, so it is emptied to keep it from clashing with a
    // given name.
    UserData::SetNickname("");
    for (int language = 0; language <= int(LanguageType::Hindi); ++language) {
        LocalPrefs::SetLanguageCode(Language::GetLanguageCode(LanguageType(language)));
        // Gives the change of language time to take effect before the texts are read.
        Play(0.5);
        for (const auto& [id, row] : Table::TempNickname.GetRows()) {
            const std::string name = TableManager::GetLocaleText(row.Locale);
            // Cleaning must change nothing, or a player who typed the same name would get another.
            EXPECT_EQ(PopupNicknameChange::Clean(name), name);
            EXPECT_TRUE(PopupNicknameChange::IsValidNickname(name)) << name;
            EXPECT_TRUE(Table::ForbiddenWordPart.IsAllowed(name)) << name;
        }
    }
}

TEST_F(LobbyTest, TheCardTellsItsChangesOnceAndHowToGetWhatIsLocked) {
    Begin();
    Reach(5);
    EnterFromTitle();
    // Counts over all finished records, so the number carries on from one turn of the loop to the
    // next.
    const auto countRecords = [] {
        const auto& records = ClientLogManager::GetFinishedRecords();
        return std::ranges::count(records, "SetProfile", &LogD::log_name);
    };
    constexpr int twigs = 10'002, roses = 10'008;
    // The first turn only looks and must leave no record. The second changes frame and name, and
    // both together must make one.
    for (const bool isChanged : {false, true}) {
        auto* card = PopupScene::Open<PopupProfile>(PopupId::Profile);
        card->ShowProfile(PlayerCards::BuildOwn());
        auto* looks = PopupScene::Open<PopupProfileEquipment>(PopupId::ProfileEquipment);
        looks->ShowTab(PopupProfileEquipment::ProfileEquipmentTab::Frame);
        Play(0.5);
        const auto tap = [&](int id) {
            for (auto* cell : looks->GetObject()->GetAllBelow<UISlotProfileEquipment>())
                if (cell->profileId == id) cell->Get<EventCatcher>()->OnClick();
            Play(0.3);
        };
        // The roses are locked: the tap must leave the frame alone and bring a message instead.
        tap(roses);
        EXPECT_NE(UserData::GetFrameId(), roses);
        EXPECT_FALSE(FindComponents(UIBaseToastMessage::StaticType()).empty()) << "which tells how to get it";
        if (isChanged) tap(twigs), UserData::SetNickname("Juniper");
        // Taken while the popup is open, to look at the same cell after the closing.
        const auto* cell = looks->GetObject()->GetBelow<UISlotProfileEquipment>();
        PopupScene::CloseAllPopups();
        EXPECT_EQ(cell->profileId, 0) << "a closed popup keeps no pictures";
        EXPECT_EQ(countRecords(), isChanged);
    }
    EXPECT_EQ(UserData::GetFrameId(), twigs);
}

TEST_F(LobbyTest, NewLooksKeepTheirDotUntilThePlayerTurnsAway) {
    Begin();
    Reach(5);
    EnterFromTitle();
    constexpr int strawberry = 3, lily = 4;
    // Opens the popup and leaves it open, so the caller decides when the player turns away.
    const auto countDots = [] {
        int dots = 0;
        for (const auto* cell : FindIn(Open(PopupId::ProfileEquipment), "cells")->GetAllBelow<ProfileCell>())
            dots += cell->GetObject()->FindBelow("objReddot") != nullptr;
        return dots;
    };
    // The second turn also expects one dot and not two, since closing the popup has cleared the
    // first.
    for (const int id : {strawberry, lily}) {
        RewardManager::GiveProfile(id, MorvLogType::Cheat);
        EXPECT_EQ(countDots(), 1);
        // Looking for more than a second must not clear the dot; only the closing below does.
        Play(1.1);
        EXPECT_TRUE(UserData::HasReddot(ReddotType::Profile, id));
        PopupScene::CloseAllPopups();
        EXPECT_FALSE(UserData::HasReddot(ReddotType::Profile, id));
    }
    EXPECT_EQ(countDots(), 0);
}
