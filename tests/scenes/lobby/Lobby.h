// The lobby of a player who has reached a given stage, with the real content.
#pragma once
#include "core/GameManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "rules/events/ServerMessages.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/shop/ShopSale.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "rules/tutorial/SavedTutorial.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "scenes/lobby/StageButtonInfo.h"
#include "scenes/lobby/ZoneInfo.h"
#include "scenes/title/TitleScene.h"
#include "tables/Tutorial.h"
#include "tables/Zone.h"
#include "tests/core/Game.h"
#include "ui/BasePopup.h"
#include "ui/FigureObject.h"
#include "ui/PopupScene.h"
#include "ui/UICharacterZentilUnit.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include "util/PopupId.h"

// Base for tests that need a real lobby. The usual order is Begin, Reach, EnterFromTitle: the data
// must be loaded before stages are written, and the stages written before the lobby is built from
// them. The helpers are mostly static, as the game they steer is shared by the whole process.
class LobbyTest : public GameTest {
protected:
    // To the title, with all data loaded.
    void Begin() {
        Start();
        OpenTitle();
    }
    static void OpenTitle() {
        Shop::PeriodEvents.clear(); // The game before had a process of its own.
        Shop::SaleInfosStarted = false;
        Scenes::Load("Scenes/Launcher");
        // The title must both exist and have finished loading, or the steps below would find no
        // scene to work on.
        PlayUntil([] { return TitleScene::GetInstance() && SceneLoadingManager::GetInstance().IsLoadingDone(); });
        LocalPrefs::SetTermsAgreed(true);
        // A failure leaves only this function, not the test that called it.
        ASSERT_TRUE(GameManager::OpenPlayerData());
        bool isLoaded = false;
        // The callback writes to a local variable, which is sound only because the next line waits
        // until it has been called.
        GameManager::StartDataLoading([&] { isLoaded = true; }, {});
        PlayUntil([&] { return isLoaded; });
        ServerMessages::NoticeShownTime = INT_MAX; // News would open popups.
        UserData::Transaction([] {                 // Lessons would disturb the tests.
            for (const auto& [id, row] : Table::Tutorial.GetRows()) UserData::SavedTutorial::SetClear(id);
        });
    }
    // All stages below are cleared, the last ones of finished zones rewarded.
    static void Reach(int stage, int stars = 3) {
        // Only stages from the highest reached so far are written. Reach(15) after Reach(14) adds
        // stage 14 and leaves the stars of earlier ones alone. A lower stage than the present one
        // writes no record.
        for (int cleared = UserData::GetMaxStageId(); cleared < stage; ++cleared)
            UserData::SavedStage::UpdateStageRecord(cleared, 1000, stars, "play");
        PlayState::SetMaxStage(stage);
        UserData::SetCurrentStageId(stage);
        for (const auto* zone : Table::Zone.GetOpenZones()) {
            auto* block = UserData::SavedZone::GetSavedZone(zone->Id);
            // A zone the player never entered has no block yet, so one is made before it is marked
            // as entered.
            if (!block) block = &UserData::Create<UserData::SavedZone>(zone->Id);
            block->enter = true;
            block->ForcedUpdateToClearRewardedState();
        }
        // This comes last, when the stages and zones already have their new state.
        PlayState::Init();
    }
    static void Set(int item, int amount) {
        constexpr MorvLogType cause = MorvLogType::Cheat;
        // The item is brought to the amount by booking the difference, so a smaller amount than
        // the present one takes some away.
        RewardManager::AddItem(item, amount - RewardManager::GetCount(item), cause, ClientLogManager::NewKey(cause));
    }
    static void EnterFromTitle() {
        // The title is told that its work has succeeded, which skips its own loading. Begin has
        // done that already.
        TitleScene::GetInstance()->SetState(TitleState::Success);
        PlayUntil(IsReady);
    }
    // As the stage leaves its result.
    static void ReturnFromStage(IngameType type, StageResult result, bool isFirstClear = false, int newStars = 0) {
        // The flag is static and still true from the lobby before. Left so, IsReady would answer
        // for the old one.
        LobbySceneUI::isLobbyReady = false;
        IngameState::CurrentType = type;
        IngameState::Outcome.result = result;
        IngameState::Outcome.clearedMaxStage = isFirstClear;
        IngameState::Outcome.addedStars = newStars;
        SceneLoadingManager::ChangeSceneKeepingPicture(SceneType::Lobby);
        // The old lobby may still stand when the change is asked for, and HasEntered would then be
        // true at once. The short wait lets the loading begin.
        Play(0.1);
        PlayUntil(HasEntered);
    }
    static void ClearFirstTime(int stage, int stars) {
        UserData::SetCurrentStageId(stage);
        IngameState::Outcome.clearedMaxStage = true;
        // The record has to be written before the highest stage moves on, and both before the
        // lobby opens and reads the outcome.
        UserData::SavedStage::UpdateStageRecord(stage, 1000, stars, "play");
        PlayState::AdvanceMaxStage();
        ReturnFromStage(IngameType::Normal, StageResult::Success, true, stars);
    }

    static BasePopup* Open(PopupId kind) {
        PopupScene::Show(kind);
        return PopupScene::GetOpenPopup<BasePopup>(kind);
    }
    static SceneObject* FindIn(const BasePopup* popup, std::string_view name) { // Null if it is hidden.
        return popup->GetObject()->FindBelow(name);
    }

    // As a player who reads what opens, and closes it.
    template <class F> static bool ReadUntil(F isOver, int seconds = 90) {
        // Each round plays one second and then closes what is open, so seconds is also the
        // greatest number of rounds. The condition is asked once more at the end and must
        // therefore change nothing itself.
        for (; seconds > 0 && !isOver(); --seconds) {
            Play(1);
            if (PopupScene::GetOpenPopupCount() > 0) Press(Key::Escape);
        }
        return isOver();
    }

    // A step on the way home: chooses among gifts, closes what is open, or leaves the screen.
    static void GoTowardsHome() {
        // The choice of gifts comes first, because Escape is not the way through it: one has to be
        // picked and then taken. If it has no unit to pick yet, this step does nothing and a later
        // one tries again.
        if (auto* choice = PopupScene::GetOpenPopup<BasePopup>(PopupId::RewardSelectPiece)) {
            if (auto* first = choice->GetObject()->GetBelow<UICharacterZentilUnit>()) {
                first->GetObject()->CallMethod("OnClicked_Unit");
                first->GetObject()->CallMethod("OnClicked_GetSelect");
            }
        } else if (auto* question = PopupScene::GetOpenPopup<BasePopup>(PopupId::Notify);
                   question && PopupScene::IsActive(PopupId::BattlePassUnavailable)) {
            // This notice is confirmed and not closed with Escape, but only while the popup about
            // the unavailable pass is open too.
            question->CallMethod("OnClicked_Confirm");
        } else if (PopupScene::GetOpenPopupCount() > 0 || !SceneLoadingManager::IsSceneShown(SceneType::Lobby))
            Press(Key::Escape);
    }
    static bool IsHome() {
        // A ready lobby isn't enough: its map may still be moving, or another screen may lie over
        // it.
        return IsReady() && LobbyScene::IsFree() && PopupScene::GetOpenPopupCount() == 0 &&
               SceneLoadingManager::IsSceneShown(SceneType::Lobby);
    }

    static void ReturnToTitle() { // Goes through the title to the lobby again.
        LobbySceneUI::isLobbyReady = false;
        SceneLoadingManager::GoToTitle();
        PlayUntil([] { return TitleScene::GetInstance() && SceneLoadingManager::GetInstance().IsLoadingDone(); });
        // Unlike EnterFromTitle, this lets the title load the data again, as at a new start of the
        // game.
        TitleScene::GetInstance()->SetState(TitleState::LoadData);
        PlayUntil(HasEntered);
    }
    // True as soon as the scene is loaded, while IsReady also waits for the lobby to say that it
    // is ready. Popups that come on arrival can be watched from here on.
    static bool HasEntered() { return SceneLoadingManager::GetInstance().IsLoadingDone() && LobbyScene::GetInstance(); }

    static bool Shows(const SceneObject* object, std::string_view text) {
        // The whole text has to match, so "Stage 2" isn't found in "Stage 25".
        return std::ranges::any_of(object->GetAllBelow<Label>(),
                                   [&](const Label* label) { return label->Layout().PlainText() == text; });
    }
    static bool IsReady() { return LobbySceneUI::isLobbyReady && LobbyScene::GetInstance(); }
    static LobbyScene& Lobby() { return *LobbyScene::GetInstance(); }
    // The stage must lie in the zone that is shown now.
    static StageButtonInfo& Stage(int id) { return *Lobby().currentZoneInfo->GetStageButton(id); }
    static FigureObject* Animal() { // The player's own.
        const ZoneInfo& zone = *Lobby().currentZoneInfo;
        std::vector<FigureObject*> figures = zone.GetObject()->GetAllBelow<FigureObject>();
        // Figures that belong to stages are taken out of the list, and what is left is the
        // player's. Null means that nobody stands there.
        for (int id = zone.startStage; id <= zone.lastStage; ++id) std::erase(figures, Lobby().GetStageCharacter(id));
        return figures.empty() ? nullptr : figures.front();
    }
    static int AnimalStage() { // The stage whose button the animal stands on.
        // The animal stands 10 above the middle of its button, so that much is taken off before
        // the places are compared.
        const Vector2 place = Animal()->GetObject()->LocalPosition().XY() - Vector2(0, 10);
        const ZoneInfo& zone = *Lobby().currentZoneInfo;
        for (int id = zone.startStage; id <= zone.lastStage; ++id)
            if ((Stage(id).GetObject()->LocalPosition().XY() - place).Length() < 1) return id;
        // No button lies within a distance of 1, as when the animal is between two stages.
        return 0;
    }

    // By how much the map falls short of the view at any side.
    static float GapOfMap() {
        const SceneObject* panel = Lobby().GetObject()->FindChild("ui/panelDragPanel");
        const SceneObject* map = panel->Child(0);
        const Vector2 view = panel->Get<Panel>()->ViewSize();
        const Vector3 place = map->LocalPosition();
        const ZoneInfo& zone = *Lobby().currentZoneInfo;
        const Vector2 size = Vector2(float(zone.width), float(zone.height)) * map->LocalScale().x;
        // Above 0 there is a gap, at 0 or below the map covers the view. With a view 800 wide and
        // a map of 1000, a shift of 50 gives 400 + 50 - 500 = -50, and a shift of 150 gives a gap
        // of 50. The worse of the two directions counts.
        return std::max(view.x / 2 + std::abs(place.x) - size.x / 2, view.y / 2 + std::abs(place.y) - size.y / 2);
    }
};
