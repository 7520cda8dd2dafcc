// How what was granted is shown.
#include "engine/device/Input.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedChoice.h"
#include "scenes/rewards/PopupRewardCharacter.h"
#include "scenes/rewards/PopupRewardSelectPiece.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tests/scenes/lobby/Lobby.h"
#include "ui/PopupResultUnit.h"
#include "ui/RewardResults.h"
#include "ui/UICharacterZentilUnit.h"
#include "util/GameEvents.h"

// Give books a reward, while Show only displays lines and books nothing. The tests then tap
// through the popup and read it by Popup, Units and Gauge, and isOver tells when the whole show
// has ended.
class RewardsTest : public LobbyTest {
protected:
    // The costumes used below have the id of their friend plus one, such as 101'101 for Maple.
    static constexpr int Maple = 101'100, Violet = 101'000, Dandelion = 101'900, Present = 306, AnyCharm = 210;

    void SetUp() override {
        LobbyTest::SetUp();
        Begin();
        // Maple is owned before the lobby is entered, so charms for Maple have a gauge to fill and
        // the costume has somebody to wear it.
        RewardManager::GiveCharacter(Maple, MorvLogType::Cheat);
        EnterFromTitle();
    }
    // Returns the lines as they were booked. These are what Show needs, since charms may have
    // become gold on the way.
    static RewardLines Give(DataGroupType type, int id, int count) {
        return RewardManager::GiveReward(type, id, count, MorvLogType::Cheat, LogKey::None);
    }
    void Show(const RewardLines& lines, int boxId = 0) {
        // The flag is reset first, so a test can call Show several times and each end is seen by
        // itself.
        isOver = false;
        RewardResults::OpenDefault("", DataGroupType::Item, boxId, lines, [this] { isOver = true; });
        Play(0.3);
    }
    // Gives the first popup that is open, or null if there is none. Tap doesn't check for that, so
    // it needs an open popup.
    static BasePopup* Popup() {
        for (BasePopup* popup : PopupScene::GetInstance()->GetObject()->GetAllBelow<BasePopup>())
            if (popup->IsOpen()) return popup;
        return nullptr;
    }
    static void Tap() { Popup()->OnClicked_Bg(); }
    static std::vector<PopupResultUnit*> Units() {
        return PopupScene::GetInstance()->GetObject()->GetAllBelow<PopupResultUnit>();
    }
    static std::string Gauge() {
        // at(0) throws when no unit is there yet, so a gauge that is read too early fails the test
        // instead of reading past the end.
        return std::string(
            Units().at(0)->GetObject()->FindBelow("levelGauge")->FindBelow("label")->Get<Label>()->Text());
    }
    bool isOver = false;
};

TEST_F(RewardsTest, ABoxOpensWhenItIsTappedAndWaitsForItsClip) {
    // Finds the box by its atlas and gives an empty string when there is none. As that differs
    // from "Box_2_Closed" too, the name is compared once more after the wait below.
    const auto box = [] {
        for (const SpriteWidget* sprite : Popup()->GetObject()->GetAllBelow<SpriteWidget>())
            if (const auto atlas = sprite->GetAtlas(); atlas && atlas->Name == "Grand") return sprite->SpriteName();
        return std::string();
    };
    Show({{DataGroupType::Item, FixedItemId::Gold, 800}}, Present);
    Tap(); // It still falls.
    Play(1);
    EXPECT_TRUE(Units().empty());
    EXPECT_EQ(box(), "Box_2_Closed");
    Tap();
    Play(0.3);
    // The box is already opening. This tap must not skip the clip and bring the gifts out early.
    Tap();
    EXPECT_TRUE(Units().empty());
    PlayUntil([&] { return box() != "Box_2_Closed"; });
    EXPECT_EQ(box(), "Box_2_Open");
    Play(1.5);
    EXPECT_EQ(Units().size(), 1);
    EXPECT_FALSE(isOver);
    Tap();
    // Asked without a Play after the tap: the popup has to be gone and the lobby's camera back in
    // the same frame. The callback may come a little later.
    EXPECT_TRUE(!Popup() && LobbyScene::GetInstance()->MainCamera->IsEnabled()) << "no frame is black";
    Play(0.3);
    EXPECT_TRUE(isOver);
}

TEST_F(RewardsTest, ASecondQuickTapClosesNoGiftUnseen) {
    using enum RewardResultFormType;
    for (const RewardResultFormType form : {Default, Event_ServerReward}) {
        isOver = false;
        RewardResults::Open(form, "", "", DataGroupType::None, 0, {{DataGroupType::Item, FixedItemId::Gold, 100}}, true,
                            [this] { isOver = true; });
        PlayUntil([] { return !Units().empty(); });
        // This tap comes as soon as the first unit exists. It may not end the show, and the one
        // 0.7 s later has to.
        Tap();
        Play(0.7);
        EXPECT_FALSE(isOver);
        Tap();
        Play(0.3);
        EXPECT_TRUE(isOver);
    }
}

TEST_F(RewardsTest, CharmsFillTheGaugeOneByOneAndTurnIntoGoldAtTheTop) {
    Give(DataGroupType::Characterpart, Maple, 1);
    // All six charms are booked before the popup opens. The gauge has to start at 6 - 5 = 1 and
    // count up, instead of showing the new total at once.
    Show(Give(DataGroupType::Characterpart, Maple, 5));
    EXPECT_EQ(Gauge(), "1/3");
    Play(0.7);
    // How many charms have landed by now depends on the timing of the flight, so each count in the
    // middle is accepted.
    EXPECT_THAT(Gauge(), testing::AnyOf("2/3", "3/3", "4/3"));
    Play(1);
    EXPECT_EQ(Gauge(), "6/3");
    Tap();
    Play(0.3);
    EXPECT_TRUE(isOver);

    // What the wish lamp brings is given only after it has been seen.
    RewardResults::ShowWishLampRewards({{DataGroupType::Characterpart, Maple, 2}},
                                       {{DataGroupType::Characterpart, Maple, 1}});
    Play(0.5);
    EXPECT_EQ(Gauge(), "6/3") << "the charms that a friend has found fly in, too";
    Play(1);
    // The 6 charms from before, the 2 of the first list and the 1 of the second make 9.
    EXPECT_EQ(Gauge(), "9/3");
    Tap();
    Play(0.3);

    auto* maple = UserData::SavedCharacter::GetSavedCharacter(Maple);
    const auto* grade = Table::Grade.TryGetGradeById(Table::Character.TryGetCharacterById(Maple)->Grade);
    // At the highest level charms have no more use. Each turns into ToGold coins: with a ToGold of
    // 20, the five would bring 100.
    maple->level = grade->MaxLevel, maple->partCount = 0;
    const int64_t gold = RewardManager::GetGold();
    Show(Give(DataGroupType::Characterpart, Maple, 5));
    EXPECT_EQ(RewardManager::GetGold(), gold + 5 * grade->ToGold);
    Tap();
    EXPECT_FALSE(isOver) << "the gold has still to be seen";
    Play(1.5);
    PopupResultUnit* unit = Units().at(0);
    EXPECT_FALSE(unit->HasPendingReplacement());
    // The same unit is filled again, as happens when it is reused. The small scale that the
    // exchange left behind must not stick to the new reward.
    unit->SetRewardInfo({DataGroupType::Characterpart, Maple, 5}, true);
    EXPECT_GT(unit->GetObject()->FindBelow("slotItemPiece")->LocalScale().x, 1) << "the last charms shrank into gold";
    Play(1.5);
    Tap();
    Play(0.3);
    EXPECT_TRUE(isOver);
}

TEST_F(RewardsTest, NewFriendsComeOneAfterTheOther) {
    Show({{DataGroupType::Character, Violet, 1}, {DataGroupType::Character, Dandelion, 1}});
    std::vector<bool> offers; // To take the friend along.
    for (int i = 0; i < 2; ++i) {
        // The condition also serves as a check on each frame of the wait. It leaves out the first
        // friend, because before that popup the lobby may be seen.
        PlayUntil([&] {
            EXPECT_FALSE(i > 0 && LobbyScene::GetInstance()->MainCamera->IsEnabled()) << "the lobby flashes up between";
            return PopupScene::IsActive(PopupId::RewardCharacter);
        });
        auto* popup = static_cast<PopupRewardCharacter*>(Popup());
        EXPECT_TRUE(popup->IsRevealPlaying());
        // Neither a tap nor the back key may end the reveal early, or a friend could be missed.
        Tap();
        popup->OnBackKey();
        EXPECT_TRUE(PopupScene::IsActive(PopupId::RewardCharacter));
        offers.push_back(popup->GetObject()->FindBelow("objEquipButton") != nullptr);
        PlayUntil([&] { return !popup->IsRevealPlaying(); });
        Tap();
        Play(0.2);
    }
    // The first friend has another one waiting behind, so the offer to take a friend along comes
    // with the last one only.
    EXPECT_THAT(offers, testing::ElementsAre(false, true));
    EXPECT_TRUE(isOver);
}

TEST_F(RewardsTest, EachFriendTellsWhereItCameFrom) {
    // One popup is set up again for each friend, which also shows that Setup can replace what it
    // showed before.
    auto* popup = PopupScene::Open<PopupRewardCharacter>(PopupId::RewardCharacter);
    for (const int friendId : Table::Character.BaseCharacterIds) {
        popup->Setup(friendId, true);
        const std::string_view text = popup->GetObject()->FindBelow("labelAquire")->Get<Label>()->Text();
        EXPECT_THAT(text, testing::EndsWith(".")) << friendId << " comes in a way that has no text";
    }
}

TEST_F(RewardsTest, OnlyACostumeThatCanBeWornTellsTheLessonOfCostumes) {
    std::vector<std::string> told;
    // The listener writes into a local of this test, so the events are cleared at the end, before
    // told goes away.
    EventBus::AddListenerWithEvent<TutorialTriggerEvent>(
        [&](TutorialTriggerEvent& event) { told.push_back(event.TriggerValue); });
    for (const int costume : {Violet + 1, Maple + 1}) { // Violet isn't here yet.
        Show({{DataGroupType::Character, costume, 1}});
        PlayUntil([] { return PopupScene::IsActive(PopupId::PurchaseSkinInfo); });
        // The cast isn't checked. It relies on the costume popup having the same class as the one
        // for new friends.
        auto* popup = static_cast<PopupRewardCharacter*>(Popup());
        PlayUntil([&] { return !popup->IsRevealPlaying(); });
        Tap();
        PlayUntil([&] { return isOver; });
    }
    EventBus::ClearAllEvents();
    // Both costumes are shown, but only Maple is owned, so "Skin,101101" is the single lesson that
    // may be told.
    EXPECT_THAT(told, testing::ElementsAre(fmt::format("Skin,{}", Maple + 1)));
}

TEST_F(RewardsTest, ManyGiftsStandCloserAndBeginWithTheFirst) {
    const RewardInfo gold{DataGroupType::Item, FixedItemId::Gold, 100};
    using enum RewardResultFormType;
    // In the coffee form the cells move closer as the gifts grow in number: 250 wide for 5, 180
    // for 7 and 140 for 12. The server form keeps 250 even with 7.
    for (const auto& [form, gifts, width] : {std::tuple(Event_Coffee, 5, 250.f),
                                             {Event_Coffee, 7, 180.f},
                                             {Event_Coffee, 12, 140.f},
                                             {Event_ServerReward, 7, 250.f}}) {
        SCOPED_TRACE(fmt::format("{} gifts", gifts));
        // The braces make a list of as many copies of gold as there are gifts.
        RewardResults::Open(form, "", "", DataGroupType::None, 0, {size_t(gifts), gold}, true, {});
        Play(1.5);
        if (Units().empty()) Tap(); // They come in a box.
        Play(1.5);
        auto* list = Popup()->GetObject()->FindBelow("gridResult");
        EXPECT_EQ(list->Get<Grid>()->cellWidth, width);
        EXPECT_EQ(int(Units().size()), gifts);
        // Measured from the middle of the popup, so that its own place in the world doesn't
        // matter. The limit of -16 / 9, about -1.78, is the left edge of a 16:9 view.
        const float first = Units().front()->GetObject()->Position().x - Popup()->GetObject()->Position().x;
        EXPECT_GT(first, -16 / 9.f) << "it is in view";
        // Closed before the next round, because Popup returns the first open one and could still
        // find this one.
        Popup()->OnClose();
        Play(0.3);
    }
}

TEST_F(RewardsTest, AllCharmsOfAChoiceGoToOneFriend) {
    Give(DataGroupType::Characterpart, Violet, 3);
    Give(DataGroupType::Characterpart, Dandelion, 7);
    Give(DataGroupType::Item, AnyCharm, 5);
    // Five charms of free choice are kept as one choice with a count, not as five questions.
    ASSERT_EQ(UserData::GetPendingChoices().size(), 1);
    isOver = false;
    RewardResults::AskForChoices("", "", [this] { isOver = true; });
    Play(0.3);
    auto* popup = Popup();
    ASSERT_EQ(popup->GetPopupId(), PopupId::RewardSelectPiece);
    auto* first = popup->GetObject()->GetBelow<UICharacterZentilUnit>();
    const int id = first->CharacterId();
    EXPECT_TRUE(UserData::SavedCharacter::IsOwned(id)) << "friends come first";
    std::vector<int> others;
    // Only friends who aren't owned are collected, in the order of the list. Dandelion with 7
    // charms has to come before Violet with 3.
    for (const auto* unit : popup->GetObject()->GetAllBelow<UICharacterZentilUnit>())
        if (!UserData::SavedCharacter::IsOwned(unit->CharacterId())) others.push_back(unit->CharacterId());
    // More than two are needed, so that friends without charms are there to be sorted behind these
    // two.
    ASSERT_GT(others.size(), 2u);
    EXPECT_TRUE(others[0] == Dandelion && others[1] == Violet) << "then those of whom the player has most charms";
    first->GetObject()->CallMethod("OnClicked_Unit");
    Play(1);
    const auto* button = first->GetObject()->FindBelow("buttonSelect");
    // The touch needs a place on the screen, so the position of the button is projected through
    // the last camera, which draws the popup.
    const Vector2 place = Camera::All().back()->WorldToScreen(button->Position()).XY();
    // Real touch events are sent instead of a direct call, because the press itself is tried here.
    // Down and up share their id and place, and if the refresh in between replaced the button, the
    // click would be lost.
    Input::Post({.kind = InputEvent::TouchDown, .id = 1, .position = place});
    Play(1.1); // The popup shows anew what is true each second, while the finger rests on the button.
    Input::Post({.kind = InputEvent::TouchUp, .id = 1, .position = place});
    Play(0.1);
    // The friend had no charms before, so 5 means that the whole choice went to one.
    EXPECT_EQ(UserData::SavedCharacter::GetSavedCharacter(id)->partCount, 5);
    Play(2);
    ASSERT_TRUE(PopupScene::IsActive(PopupId::RewardResult));
    Tap();
    Play(0.3);
    EXPECT_TRUE(isOver);
    EXPECT_TRUE(UserData::GetPendingChoices().empty());
}
