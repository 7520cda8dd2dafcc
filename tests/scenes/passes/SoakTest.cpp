// Season after season of a restless player: medals, quests, purchases, wishes, stars and the map in any order, left at
// any moment. PASS_SEASONS=300 for the whole of it, PASS_SEED for another row.
#include "engine/animation/Movers.h"
#include "engine/base/Random.h"
#include "engine/device/AudioSource.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/events/PassState.h"
#include "rules/quests/QuestProgress.h"
#include "rules/stages/SavedStage.h"
#include "scenes/lobby/HeartPockets.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassScene.h"
#include "scenes/passes/PassTrack.h"
#include "scenes/passes/WishLampScene.h"
#include "scenes/quests/StarAdventureScene.h"
#include "scenes/shop/ShopCells.h"
#include "tests/rules/Ledger.h"
#include "tests/scenes/passes/Passes.h"
#include "tests/UsedMemory.h"
#include "ui/UITab.h"

// Plays seeded random rounds of a player's visits until whole seasons have passed, and checks
// after each round that the game has come to rest. A round opens the ledger, skips some hours,
// performs a few actions, walks home and then looks at the scene, input, music, movers and three
// balances. The choices come from one dice object, so a seed repeats a row as long as the game
// answers alike. Waiting goes through Watch, because the ledger has to read the log while time
// passes. Actions may leave screens and popups open on purpose; the next action or ComeHome has to
// cope with them.
class PassSoak : public PassesTest {
protected:
    RandomGenerator dice;
    Ledger ledger;
    std::string actions;      // Since the last rest.
    std::vector<size_t> heap; // After each new start.

    // Range leaves out its upper end for whole numbers, so the draw is 0 to 99 and Chance(20)
    // holds for 0 to 19, one time in five.
    bool Chance(int percent) { return dice.Range(0, 100) < percent; }
    // Waits in slices of at most a quarter second with a reading after each: Watch(0.6) plays
    // 0.25, 0.25 and 0.1. Zero seconds play and read nothing.
    void Watch(double seconds) { // And read what the log tells.
        for (; seconds > 0; seconds -= 0.25) {
            Play(std::min(seconds, 0.25));
            ledger.Read();
        }
    }

    // ---- What the player does ----

    template <class T> T* Any(const SceneController* screen) {
        // A missing screen and a screen without such a component both end in null, which Tell
        // accepts, so callers need no check.
        const auto all = screen ? screen->GetObject()->GetAllBelow<T>() : std::vector<T*>();
        return all.empty() ? nullptr : all[size_t(dice.Range(0, int(all.size())))];
    }
    // The dice are rolled only for a component that exists; a missing one leaves the row of draws
    // where it was.
    template <class T> void Tell(T* component, std::initializer_list<std::string_view> methods) {
        if (component) component->CallMethod(methods.begin()[dice.Range(0, int(methods.size()))]);
    }

    void PlayStages() {
        using enum QuestConditionType;
        // The total and the colours are drawn apart, so the colours need not add up to the normal
        // blocks.
        QuestProgressUpdater::Batch batch{{PassNormalBlock, dice.Range(50, 900)},
                                          {PassSpecialBlock, dice.Range(0, 20)}};
        for (const char* kind : {"Red", "Green", "Blue", "Yellow"})
            batch.emplace_back(PassNormalBlock, std::string(kind), dice.Range(0, 200));
        QuestProgressUpdater::ApplyQuestUpdates(batch);
        // Set takes the new balance and not a gain. Coins get 0 to 899 on top of what is there,
        // while diamonds are replaced and may also fall.
        if (Chance(20)) Set(FixedItemId::Qelcoin, RewardManager::GetPassCoin() + dice.Range(0, 900));
        if (Chance(20)) Set(FixedItemId::Diamond, dice.Range(0, 900));
    }
    void VisitPass() {
        const SceneType type = Passes::IsQel() ? SceneType::QelPass : SceneType::BattlePass;
        Open(type);
        // One to seven actions. An action or the end of a season can take the scene away, so each
        // turn asks again and fetches the controller anew.
        for (int i = dice.Range(1, 8); i > 0 && SceneLoadingManager::IsSceneShown(type); --i) {
            SceneController* screen = SceneLoadingManager::GetController(type);
            // Nine faces, 0 to 8: steps and quests have two each, everything else one.
            switch (dice.Range(0, 9)) {
            case 0:
            case 1: Tell(Any<UIPassStep>(screen), {"OnClicked_GetFree", "OnClicked_GetPurchase"}); break;
            case 2:
            case 3: Tell(Any<UIPassQuest>(screen), {"OnClicked_Reward"}); break;
            case 4:
                if (UITab* tab = Any<UITab>(screen)) tab->SelectTab(dice.Range(0, 3));
                break;
            case 5: Tell(screen, {"OnClicked_Get", "OnClicked_Guide", "OnClicked_Purchase"}); break;
            case 6: Buy(); break;
            case 7: // At a stall, or more medals.
                Tell(Any<UIShopBaseItem>(screen), {"OnClicked_Buy"});
                for (const PopupId pocket : {PopupId::QelPassTicketPocket, PopupId::BattlePassTicketPocket})
                    if (auto* popup = PopupScene::GetOpenPopup<BasePopup>(pocket))
                        Tell(popup->GetObject()->GetBelow<UIShopBaseItem>(), {"OnClicked_Buy"});
                Buy();
                break;
            case 8: // The season ends with the screen open.
                // One action in nine comes here and one in five of those goes on, so about one in
                // 45, and only while no ended season still waits for its reward.
                if (Chance(20) && !Passes::IsEndedUnrewarded()) SkipToEnd(dice.Range(-2, 3));
                break;
            }
            // The wait may be close to nothing, so the next tap can fall into the middle of an
            // opening popup or a flying reward.
            Watch(dice.Range(0.f, 2.f));
        }
        if (Chance(30) && SceneLoadingManager::IsSceneShown(type))
            SceneLoadingManager::GetController(type)->CloseScene();
    }
    // A purchase takes two answers, first to the pitch and then to the confirmation, which gets
    // 0.3 seconds to appear. Without a pitch it still confirms a purchase that another button has
    // started.
    void Buy() {
        for (const PopupId pitch : {PopupId::QelPassSalesPitch, PopupId::BattlePassSalesPitch})
            if (auto* popup = PopupScene::GetOpenPopup<BasePopup>(pitch)) popup->CallMethod("OnClicked_Purchase");
        Watch(0.3);
        if (auto* popup = PopupScene::GetOpenPopup<BasePopup>(PopupId::PurchaseConfirm))
            popup->CallMethod("OnClicked_Buy");
    }
    // The same button leads to the popup of a burning wish or to the lamp itself, so both are
    // looked for. After a short wait neither may be there yet, and then nothing is tapped.
    void VisitLamp() {
        LobbySceneUI::GetInstance()->OnClicked_WishLamp();
        Watch(dice.Range(0.2f, 2.f));
        if (auto* popup = PopupScene::GetOpenPopup<BasePopup>(PopupId::WishLampProceeding)) {
            Tell(popup, {"OnClicked_Complete", "OnClicked_GiveUp", "OnClicked_Reward", "OnClicked_OpenTooltip"});
            Watch(0.4);
            // Unanswered questions stay open in three cases of ten, for the next action or
            // ComeHome to meet.
            if (auto* question = PopupScene::GetOpenPopup<BasePopup>(PopupId::Notify); question && Chance(70))
                question->CallMethod("OnClicked_Confirm");
        } else if (auto* lamp = WishLampScene::GetInstance(); lamp && lamp->IsSceneActive()) {
            // Each guest is chosen on its own, so about 6 times in 100 (0.4 * 0.4 * 0.4) nobody
            // is, and the start is tapped all the same.
            for (const int guest : {100'100, 100'300, 100'700})
                if (Chance(60)) lamp->OnCharacterSelected(true, guest);
            for (int taps = dice.Range(1, 3); taps > 0; --taps) lamp->CallMethod("OnClicked_Start");
        }
        Watch(dice.Range(0.f, 3.f));
    }
    void VisitStars() {
        if (Chance(60)) {
            // The record is written before the scene opens, so that the scene starts from it.
            const int stage = dice.Range(1, UserData::GetMaxStageId());
            UserData::SavedStage::UpdateStageRecord(stage, 2'000, 3, "play");
        }
        Open(SceneType::StarAdventure);
        Watch(0.6);
        for (int i = dice.Range(0, 4); i > 0; --i) {
            if (Chance(80))
                Tell(Any<UIStarAdventureMissionRewardItem>(StarAdventureScene::GetInstance()), {"OnClicked_Item"});
            Watch(dice.Range(0.f, 2.f));
        }
        if (Chance(30) && StarAdventureScene::GetInstance()->IsSceneActive())
            StarAdventureScene::GetInstance()->CloseScene();
    }
    void VisitMap() {
        auto* map = PopupScene::Open<PopupWorldmap>(PopupId::Worldmap);
        if (!map) return;
        // Remembered before anything is tapped, for the comparison at the end.
        const bool wasNight = UserData::IsNightMode();
        map->Setup(false);
        Watch(dice.Range(0.f, 0.8f));
        auto* modeChange = map->GetObject()->FindBelow("modeChange"); // Gone if a season has ended meanwhile.
        if (modeChange && Chance(50)) modeChange->CallMethod("OnClicked_Change");
        Watch(dice.Range(0.f, 0.8f));
        auto* zone = Chance(30) ? map->GetZoneItem(10'001 + dice.Range(0, 3)) : nullptr;
        // Choosing a zone may rightly change the mode, so this way out skips the check below.
        if (zone) return zone->OnClicked_Zone();
        Chance(50) ? Press(Key::Escape) : PopupScene::CloseAllPopups();
        Watch(1);
        const bool isOpen = map->GetObject()->IsActive(); // Below the popup of a season that has ended.
        // Tapping modeChange and then leaving must not switch between day and night. A map that is
        // still open is excused, as it has not been left yet.
        EXPECT_TRUE(isOpen || UserData::IsNightMode() == wasNight) << "the map was only looked at";
    }
    void Die() { // Between two frames; each commit by itself is tried elsewhere.
        Stop();
        BeginAgain();
        // Measured right after each restart, so that the samples are taken at the same point and
        // can be compared.
        heap.push_back(UsedMemory());
    }

    void Act() {
        const int kind = dice.Range(0, 12);
        // Noted before the action runs, in order: " 2 11" is a visit to the pass and then the
        // heart pocket.
        actions += fmt::format(" {}", kind);
        switch (kind) {
        case 0:
        case 1: return PlayStages();
        case 2:
        case 3:
        case 4:
        case 5: return VisitPass();
        case 6:
        case 7: return VisitLamp();
        case 8:
        case 9: return VisitStars();
        case 10: return VisitMap();
        default:
            if (auto* hearts = PopupScene::Open<PopupHeartPocket>(PopupId::HeartPocket)) hearts->Setup(Chance(50));
        }
    }

    // ---- Home again ----

    void ComeHome() {
        // Home must hold for two seconds in a row; a popup in between sets the count back to 0.
        // After 120 seconds it gives up, and ExpectRest reports where it got stuck.
        for (int seconds = 0, quiet = 0; seconds < 120 && quiet < 2; ++seconds) { // One popup may follow another.
            Watch(1);
            quiet = IsHome() ? quiet + 1 : 0;
            GoTowardsHome();
        }
    }
    static std::string ListPopups() {
        std::string names;
        for (int id = 0; id < int(PopupId::Max); ++id)
            if (PopupScene::IsActive(PopupId(id))) names += fmt::format(" {}", EnumText(PopupId(id)));
        return names;
    }
    void ExpectRest() {
        EXPECT_TRUE(IsHome()) << "no way home from " << EnumText(GameManager::GetCurrentSceneType()) << " with"
                              << ListPopups();
        EXPECT_TRUE(Lobby().arrayCameraEventSystem.front()->IsEnabled()) << "no input";
        const auto sounds = FindComponents(AudioSource::StaticType());
        EXPECT_TRUE(std::ranges::any_of(sounds, [](Component* part) {
            const auto* source = static_cast<AudioSource*>(part);
            return source->IsLooping() && source->IsPlaying();
        })) << "no music";
        // An enabled mover on an inactive object is tolerated; only both together count as flying.
        for (Component* part : FindComponents(BezierMover::StaticType()))
            EXPECT_FALSE(part->IsEnabled() && part->GetObject()->IsActive()) << "something still flies";
        // An empty text means that the ledger agrees with the balance; otherwise the text itself
        // appears in the failure.
        for (const int item : {FixedItemId::Gold, FixedItemId::Diamond, FixedItemId::Qelcoin})
            EXPECT_EQ(ledger.FindFault(item), "");
    }
};

TEST_F(PassSoak, SeasonsOfARestlessPlayer) {
    const char *wanted = std::getenv("PASS_SEASONS"), *seed = std::getenv("PASS_SEED");
    const int seasons = wanted ? std::atoi(wanted) : 2;
    dice = RandomGenerator(uint64_t(seed ? std::atoi(seed) : 1));
    BeginIn(FirstTrail);
    std::set<int> passes; // That were bought.
    constexpr auto seasonLength = Days(28);
    for (int season = 0; season < seasons && !HasFailure(); ++season) {
        // Skips average 48 hours, so 28 days take about 14 rounds, or fewer if a visit skips ahead
        // too.
        const auto end = skipped + seasonLength;
        while (skipped < end && !HasFailure()) {
            if (Chance(4)) Die();
            // Begun after a possible restart but before the skip, so that what the passing time
            // brings is read as well.
            ledger.Begin();
            Skip(std::chrono::hours(dice.Range(1, 96)));
            Watch(0.2);
            actions.clear();
            for (int count = dice.Range(1, 4); count > 0; --count) Act();
            ComeHome();
            SCOPED_TRACE(fmt::format("season {}, done:{}", season, actions));
            ExpectRest();
            passes.insert(UserData::GetPassUniqueId());
        }
    }
    // Whole division: the default two seasons ask for 0 passes and 0 wishes, 300 seasons for 37
    // and 75.
    EXPECT_GE(int(passes.size()), seasons / 8) << "hardly anything was bought";
    EXPECT_GE(UserData::GetWishCount(), seasons / 4) << "hardly anybody made a wish";
    const auto middle = heap.begin() + std::ptrdiff_t(heap.size() / 2);
    // The highest sample of the later half may exceed that of the earlier half by a tenth, such as
    // 220 after 200. Fewer than ten samples are not judged, and at 4 restarts in 100 rounds only
    // long runs gather that many.
    EXPECT_TRUE(heap.size() < 10 ||
                *std::max_element(middle, heap.end()) <= *std::max_element(heap.begin(), middle) * 11 / 10)
        << "something stays behind: " << testing::PrintToString(heap);
}
