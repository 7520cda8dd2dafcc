// Three weeks of a player, in the real game: he plays, buys, claims and makes wishes by the buttons of its screens.
//
// Life.txt tells what he has and what is open to him at the end of each day, and what the screens say to him.
// UPDATE_PLAYS=1 writes it again. The clock stands still while he does something, and each frame begins with the same
// random numbers: so his days don't change with the length of an animation.
#include "board/ScoreManager.h"
#include "board/StageMissionManager.h"
#include "core/SceneEscapeEventManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/characters/LevelUp.h"
#include "rules/characters/Summon.h"
#include "rules/events/PassState.h"
#include "rules/events/ServerMessages.h"
#include "rules/plays/StageClear.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/SavedStarAdventure.h"
#include "rules/stages/IngameState.h"
#include "scenes/characters/CharacterScene.h"
#include "scenes/characters/CollectionView.h"
#include "scenes/characters/FriendPage.h"
#include "scenes/characters/UICharacterSummonInfo.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassTrack.h"
#include "scenes/passes/WishLampScene.h"
#include "scenes/quests/AchieveScene.h"
#include "scenes/quests/StarAdventureCells.h"
#include "scenes/shop/UIShopOffer.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/UIInGameStartItem.h"
#include "tables/StarAdventure.h"
#include "tests/life/Diary.h"
#include "tests/scenes/lobby/Lobby.h"
#include "ui/RewardResults.h"
#include "ui/UITab.h"

using namespace std::chrono_literals;
using UserData::SavedQuest;

namespace {
// Together they make the random numbers of a frame: on day 3, after 7 taps, the number set is
// 3007. Each day starts again with 0 taps.
int day = 0, taps = 0; // The taps of this day.
}

// Plays the days one after the other through LiveDay. The time stands in now and moves only there,
// between the things he does. LiveDay calls its steps from the lobby, and ComeHome leaves it ready
// for the next one. Answer, Read and TapAll cope with what may or may not be on the screen, so a
// visit need not know how far he has come.
class LifeTest : public LobbyTest {
protected:
    // After two weeks a season ends.
    std::chrono::sys_seconds now = std::chrono::sys_days(std::chrono::year(2026) / 4 / 8);
    Diary diary;

    // The clock holds a function that reads this fixture, so it has to let go before the fixture
    // is destroyed.
    void TearDown() override { Clock::Follow({}); }
    void OpenGame() {
        Start();
        Log::Redirect([](Log::Level level, std::string_view text) {
            if (level != Log::Level::Info) ADD_FAILURE() << "on day " << day << " the game has logged: " << text;
        });
        // The function reads now afresh at each call, so the hours added in LiveDay count at once.
        // It is set before the title opens, which therefore sees the day of the test already.
        Clock::Follow([this] { return Clock::Moment(now); });
        OpenTitle();
        TitleScene::GetInstance()->SetState(TitleState::Success);
        PlayUntil(HasEntered);
        ComeHome();
    }
    void CloseGame() {
        // The log is let go first, so a message written while the game stops no longer fails the
        // test.
        Log::Redirect({});
        Stop();
    }

    // ---- On any screen ----

    static SceneObject& Screen() {
        return *SceneLoadingManager::GetController(GameManager::GetCurrentSceneType())->GetObject();
    }
    static bool IsOn(SceneType screen) { return SceneLoadingManager::IsSceneShown(screen); }
    template <class T> static void Tap(T* component, std::string_view button) {
        ++taps;
        component->CallMethod(button);
        Play(0.5);
    }
    void Answer(PopupId popup, std::string_view button) {
        auto* open = PopupScene::GetOpenPopup<BasePopup>(popup);
        // A popup that hasn't come is passed over, so callers can name one that opens on some days
        // only.
        if (!open) return;
        if (day % 4 == 0) diary.WriteTexts(EnumText(popup), *open->GetObject());
        Tap(open, button);
    }
    void Read() { // All that opens by itself.
        // A popup may stay open over several rounds; known keeps it from being told twice in one
        // call. The loop ends when no popup is open and no reward runs, or after 60 rounds.
        std::set<PopupId> known;
        for (int tries = 0; tries < 60 && (PopupScene::GetOpenPopupCount() > 0 || RewardResults::IsRunning());
             ++tries) {
            for (int id = 0; id < int(PopupId::Max) && day % 4 == 0; ++id)
                if (auto* popup = PopupScene::GetOpenPopup<BasePopup>(PopupId(id));
                    popup && known.insert(PopupId(id)).second)
                    diary.WriteTexts(EnumText(PopupId(id)), *popup->GetObject());
            GoTowardsHome();
            Play(0.4);
        }
    }
    static void ComeHome() {
        // Home has to be found twice in a row, as something may still open just after he arrives.
        // Any other sight sets the count back to 0, and after 200 tries he gives up.
        for (int quiet = 0, tries = 0; quiet < 2 && tries < 200; ++tries) {
            Play(0.4);
            quiet = IsHome() ? quiet + 1 : 0;
            GoTowardsHome();
        }
        EXPECT_TRUE(IsHome()) << "no way home from " << EnumText(GameManager::GetCurrentSceneType());
    }
    void LookAround(std::string_view screen) {
        if (day % 4 == 0) diary.WriteTexts(screen, Screen());
    }
    // The button on each card that has something to take, one after the other. More may come within some seconds.
    template <class T, class F> void TapAll(std::string_view button, F isOpen, float patience = 0) {
        constexpr int most = 30;
        // The cells are looked up anew in each round, since a tap may have changed the list. With
        // patience 4, the first round that finds nothing waits that long before he looks again; a
        // second empty one ends the loop, and so do 30 rounds.
        for (int count = 0, quiet = 0; count < most && quiet < 2; ++count) {
            const auto all = Screen().GetAllBelow<T>();
            const auto found = std::ranges::find_if(all, isOpen);
            quiet = found == all.end() ? quiet + 1 : 0;
            if (quiet == 0) Tap(*found, button), Read();
            if (quiet == 1) Play(patience);
            PlayUntil([] { return Screen().Get<SceneController>()->arrayCameraEventSystem.front()->IsEnabled(); });
        }
    }

    // ---- Stages ----

    static void Win(int stars) { // By the rules alone, which takes no time.
        // The clear below names no stage, so the stage is entered before it is recorded. Three
        // stars give 12'000 points and one star 4'000, while gold and quest counts stay the same.
        IngameState::EnterStage(IngameType::Normal, UserData::GetMaxStageId());
        IngameState::PlayKey = Stages::MakePlayKey();
        using enum QuestConditionType;
        UserData::Transaction([stars] {
            Stages::RecordClear({.stars = stars,
                                 .gold = 60,
                                 .course = {.score = 4'000 * stars},
                                 .quests = {{PassNormalBlock, 120},
                                            {PassNormalBlock, "Red", 40},
                                            {PassNormalBlock, "Green", 30},
                                            {PassNormalBlock, "Blue", 30},
                                            {PassSpecialBlock, 9},
                                            {PassSpecialBlock, "BigBomb", 3},
                                            {PassUseHeart, 1},
                                            {BlockNormal, "Red", 40},
                                            {CreateSpecialchipNormal, "Prism", 1}}});
        });
    }

    void EnterStage(int items = 0) {
        Tap(LobbySceneUI::GetInstance(), "OnClicked_Start");
        // Only an item that can be chosen uses up one of the count: with items at 2 and the first
        // one locked, the second and third are taken. Without the popup, this and the answer below
        // do nothing.
        if (auto* start = PopupScene::GetOpenPopup<BasePopup>(PopupId::StageStart))
            for (auto* item : start->GetObject()->GetAllBelow<UIInGameStartItem>())
                if (item->CanBeChosen() && items-- > 0) Tap(item, "OnClicked_Item");
        Answer(PopupId::StageStart, "OnClicked_Start");
        PlayUntil([] { return StageScene::GetInstance() && StageScene::GetInstance()->IsPlayable(); });
    }
    static void EndStage(int stars) { // 0: it is lost.
        StageScene& stage = *StageScene::GetInstance();
        ScoreManager& score = Board::GetScoreManager();
        // Tap is not used here, so the count goes up by hand to give the frames new numbers.
        ++taps;
        // Brings the turns to a fixed number, however many are left: with 17 left, a win adds -15
        // and keeps 2, a loss adds -17 and keeps none.
        stage.AddTurns((stars > 0 ? 2 : 0) - stage.remainTurns);
        if (stars > 0) {
            while (IngameState::GetStarCount(score.GetScore()) < stars) score.AddNormalBlocks(3);
            for (MissionInfo& mission : StageMissionManager::GetMissions()) mission.SetRemaining(0);
            stage.bonus.Skip();
        }
        stage.FinishStage(stars > 0);
        PlayUntil([] { return PopupScene::GetOpenPopupCount() > 0; });
        Play(2);
    }
    void LeaveStage() {
        Answer(PopupId::StageClearReward, "OnClicked_Continue");
        for (int tries = 0; tries < 20 && !HasEntered(); ++tries) Press(Key::Escape), Play(0.5);
        ComeHome();
    }
    static void ChangeMode() { // Day and night.
        // Without the button nothing is changed. PlayStages calls this in pairs, so he ends in the
        // mode in which he began.
        if (auto* change = LobbySceneUI::GetInstance()->GetObject()->FindBelow("modeChange"))
            Tap(change, "OnClicked_Change");
        ComeHome();
    }

    void PlayStages() {
        const auto isOpen = [] { return !PlayState::IsPastLastOpenStage(); };
        const auto isLastOfZone = [] { return UserData::GetMaxStageId() % 20 == 0; }; // It is won on the board.
        // Up to three quick wins, with 3, 2 and 1 stars. They stop at a stage whose number divides
        // by 20: if the first win leads from 19 to 20, the loop ends there and the board takes
        // over.
        for (int i = 0; i < 3 && isOpen() && !isLastOfZone(); ++i) Win(3 - i);
        if (day % 3 == 0 && PlayState::IsNightModeUnlocked()) {
            ChangeMode();
            EnterStage();
            EndStage(1);
            LeaveStage();
            ChangeMode();
        } else if (isOpen() && (day % 3 != 2 || isLastOfZone())) {
            EnterStage(day % 5);
            if (day % 4 == 1) EndStage(0);
            // Day 13 is lost first, as 13 % 4 is 1; the popup then sells him turns, and the second
            // EndStage wins with 1 + 13 % 3 = 2 stars. A stage lost on another day stays lost.
            if (day == 13) { // More turns save it.
                Answer(PopupId::TurnAdd, "OnClicked_Purchase");
                PlayUntil([] { return StageScene::GetInstance()->IsPlayable(); });
            }
            if (day % 4 != 1 || day == 13) EndStage(1 + day % 3);
            LeaveStage();
        }
    }
    void BuyHearts() { // All are lost, and the next stage asks for one.
        Set(FixedItemId::Heart, 0);
        Tap(LobbySceneUI::GetInstance(), "OnClicked_Start");
        Answer(PopupId::StageStart, "OnClicked_Start");
        Answer(PopupId::HeartPocket, "OnClicked_HeartPurchase");
        ComeHome();
    }

    // ---- Screens ----

    void ClaimAchievements() {
        Tap(LobbySceneUI::GetInstance(), "OnClicked_Achievement");
        for (int tab = 0; tab < 6 && IsOn(SceneType::Achieve); ++tab) {
            Screen().GetBelow<UITab>()->SelectTab(tab);
            Play(0.1);
            // He claims on days that divide by 3, and LookAround writes on those that divide by 4.
            // Within three weeks that leaves day 12, with tab 12 / 4 % 6 = 3.
            if (tab == day / 4 % 6) LookAround("achievements");
            TapAll<UISlotAchieve>("OnClicked_Reward", [](const UISlotAchieve* slot) {
                return slot->Row() && SavedQuest::GetQuestState(slot->Row()->Id) == RewardStateType::Achieved;
            });
        }
        ComeHome();
    }

    void VisitPass() {
        if (!Passes::GetSaved()) return;
        LobbySceneUI::GetInstance()->ClickEventButton(ServerEventKind::Pass);
        Play(1);
        Read();
        if (!IsOn(Passes::IsQel() ? SceneType::QelPass : SceneType::BattlePass)) return ComeHome();
        if (!Passes::IsHeldPurchased() && RewardManager::GetDiamond() >= 300) {
            Tap(Screen().Get<SceneController>(), "OnClicked_Purchase");
            Answer(PopupId::QelPassSalesPitch, "OnClicked_Purchase");
            Answer(PopupId::PurchaseConfirm, "OnClicked_Buy");
            Read();
        }
        UITab* tabs = Screen().GetBelow<UITab>();
        // The quests come before the steps, so what they pay is already his when he taps the
        // steps.
        tabs->SelectTab(1);
        Play(0.3);
        LookAround("quests of the pass");
        TapAll<UIPassQuest>("OnClicked_Reward", [](const UIPassQuest* quest) {
            return quest->Row() && Passes::PaysQuest(*quest->Row()) &&
                   SavedQuest::GetQuestState(quest->Row()->Id) == RewardStateType::Achieved;
        });
        tabs->SelectTab(0);
        Play(4);
        LookAround("pass");
        for (UIPassStep* step : Screen().GetAllBelow<UIPassStep>())
            for (const auto* button : {"OnClicked_GetFree", "OnClicked_GetPurchase"}) Tap(step, button), Read();
        BuyFirst();
        ComeHome();
    }

    void BuyFirst() { // Of all that he can pay.
        for (UIShopOffer* offer : Screen().GetAllBelow<UIShopOffer>()) {
            // Cash offers and those he can't pay are skipped. One purchase ends the loop, so it
            // doesn't go on with cells from before the screen changed.
            const auto* row = offer->GetProduct();
            if (!row || row->ShopGoodsType == ShopGoodsType::Cash || !Shop::CanBuyProduct(*row, PurchaseCheck::Buy))
                continue;
            Tap(offer, "OnClicked_Buy");
            Answer(PopupId::PurchaseConfirm, "OnClicked_Buy");
            return Read();
        }
    }
    void VisitShop(ShopTab tab) {
        Tap(LobbySceneUI::GetInstance(), "OnClicked_Shop");
        if (!IsOn(SceneType::Shop)) return ComeHome();
        Screen().GetBelow<UITab>()->SelectTab(int(tab));
        Play(0.3);
        LookAround("shop");
        BuyFirst();
        ComeHome();
    }

    void VisitStars() {
        Tap(LobbySceneUI::GetInstance(), "OnClicked_StarAdventure");
        if (!IsOn(SceneType::StarAdventure)) return ComeHome();
        LookAround("stars");
        const auto isOpen = [](const auto* cell) {
            return cell->Row() &&
                   UserData::SavedStarAdventure::GetRewardState(cell->Row()->Id) == RewardStateType::Achieved;
        };
        TapAll<UIStarAdventureMissionRewardItem>("OnClicked_Item", isOpen, 4);
        TapAll<UIStarAdventureAchieveItem>("OnClicked_GetReward", isOpen);
        ComeHome();
    }

    void VisitLamp() {
        const auto visit = [] { Tap(LobbySceneUI::GetInstance(), "OnClicked_WishLamp"), Play(1); };
        // The first visit only opens the screen and leaves it. If a lamp burns afterwards, there
        // is nothing to light; otherwise he comes again, offers each of his friends as a guest and
        // starts.
        visit();
        ComeHome();
        if (WishLamps::TryGetByTeamId(1)) return;
        visit();
        if (!IsOn(SceneType::WishLamp)) return ComeHome();
        for (const int guest : Characters::GetOwnedIds())
            WishLampScene::GetInstance()->OnCharacterSelected(true, guest);
        LookAround("lamp");
        Tap(WishLampScene::GetInstance(), "OnClicked_Start");
        ComeHome();
    }

    void VisitFriend(int id) {
        SceneEscapeEventManager::Open(SceneType::Character,
                                      SceneParam{int(CharacterScene::ViewType::CharacterDetail), id});
        Play(0.3);
        LookAround("friend");
    }
    void VisitFriends() {
        for (const int id : Characters::GetOwnedIds()) {
            // A friend gets one tap for a level on each visit, even if his parts would pay for
            // more.
            if (!Characters::GetLevelUpState(id).HasEnoughParts()) continue;
            VisitFriend(id);
            Tap(Screen().GetBelow<FriendPage>(), "OnClicked_LevelUp");
            ComeHome();
        }
        for (const int id : Characters::GetNotOwnedIds()) {
            if (!Characters::CanSummon(id)) continue;
            VisitFriend(id);
            // The first button leads to the invitation, and the one inside it brings the friend.
            // If no invitation is found, the second tap is left out.
            Tap(Screen().GetBelow<FriendPage>(), "OnClicked_NeedUnlock");
            if (auto* invitation = Screen().GetBelow<UICharacterSummonInfo>()) Tap(invitation, "OnClicked_Get");
            ComeHome();
        }
    }
    void VisitCollections() {
        SceneEscapeEventManager::Open(SceneType::Character, SceneParam{int(CharacterScene::ViewType::Collection)});
        Play(0.5);
        LookAround("collections");
        for (auto* row : Screen().GetAllBelow<UICharacterCollectionTableItem>()) Tap(row, "OnClicked_Reward"), Read();
        ComeHome();
    }

    static void SendPresent() { // By the game service.
        MessageInfo message;
        message.id = 1;
        message.texts = {{.languageCode = "en", .title = "A present", .text = "For you"}};
        message.changes = {{.type = DataGroupType::Item, .value = "4", .count = 500}};
        ServerMessages::Messages.push_back(std::move(message));
        Set(FixedItemId::Diamond, RewardManager::GetDiamond() + 500);
    }

    void LiveDay() {
        // The steps of 8, 12 and 4 hours make a full day. It starts at midnight, so he plays at
        // 8:00 or 20:00 and visits the other screens at 20:00; day 13 falls on 20 April.
        now += 8h;
        Play(1);
        if (day == 4) SendPresent();
        ComeHome();
        LookAround("lobby");
        const bool isBusy = day % 4 == 1; // Then he plays in the evening, and the hearts that he loses are missing.
        if (!isBusy) PlayStages();
        now += 12h;
        Play(1);
        if (isBusy) PlayStages();
        // The remainders spread the visits: day 12 has the hearts, the achievements and the pass,
        // day 13 the stars, the friends and the shop with tab 3.
        if (day == 12) BuyHearts();
        if (day % 3 == 0) ClaimAchievements();
        if (day % 2 == 0) VisitPass();
        if (day % 3 == 1) VisitStars(), VisitFriends();
        if (day % 3 == 2) VisitLamp();
        if (day % 7 == 0) VisitCollections();
        if (day % 2 == 1) VisitShop(ShopTab(day % 5));
        diary.WriteDay(Screen());
        now += 4h;
    }
};

TEST_F(LifeTest, ThreeWeeks) {
    Frame::AddStep(FramePhase::Input, [] { Random::SetNumbers(uint64_t(1'000 * day + taps)); });
    OpenGame();
    for (day = 1; day <= 21; ++day) {
        taps = 0;
        diary.Turn(day);
        LiveDay();
        // After days 7, 14 and 21 the game is closed and opened again from its title, while now,
        // day and the diary go on. The last opening is followed by the close alone, so it checks
        // only that he still gets home.
        if (day % 7 == 0) CloseGame(), OpenGame();
    }
    CloseGame();
    // The path is relative, so the test has to run from the folder that holds tests.
    const std::string differences = diary.CompareWith("tests/life/Life.txt");
    EXPECT_TRUE(differences.empty()) << differences;
}
