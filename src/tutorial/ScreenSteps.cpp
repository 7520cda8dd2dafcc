// Steps on the screens and popups over the garden. They point at cells of lists, which no target names.
#include "engine/render/Camera.h"
#include "engine/widgets/Controls.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/quests/SavedStarAdventure.h"
#include "scenes/characters/CharacterScene.h"
#include "scenes/characters/Wardrobe.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "scenes/passes/WishLampScene.h"
#include "scenes/quests/StarAdventureCells.h"
#include "scenes/quests/StarAdventureScene.h"
#include "scenes/shop/ShopScene.h"
#include "scenes/shop/UIShopOffer.h"
#include "scenes/stage/PopupStageStart.h"
#include "tables/Character.h"
#include "tables/StarAdventure.h"
#include "tutorial/FindableObjects.h"
#include "tutorial/Steps.h"
#include "tutorial/TutorialManager.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "ui/UICharacterZentilUnit.h"
#include "ui/UIPanelSelectCharacter.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"

using namespace TutorialSteps;
using Pointer = TutorialScene::Pointer;

namespace {
constexpr float PanelSlides = 0.4f; // Seconds until the panel's cells have their places.

// A screen that exists but whose scene is inactive gives null as well, so one test covers both
// cases. Ask again after a co_await, as the player may have left meanwhile.
template <class Screen> Screen* Shown() {
    Screen* screen = Screen::GetInstance();
    return screen && screen->IsSceneActive() ? screen : nullptr;
}

// The cells of a list that have what is asked. None if the list is not there.
template <class Cell>
std::vector<Cell*> FindCells(TutorialTarget list, const std::function<bool(const Cell&)>& isWanted) {
    const UIFindableObject* found = FindTarget(list);
    if (!found) return {};
    auto cells = found->GetObject()->GetAllBelow<Cell>();
    // Erasing keeps the order of the cells that stay, and FindCell relies on it to give the first
    // match in the list.
    std::erase_if(cells, [&](const Cell* cell) { return !isWanted(*cell); });
    return cells;
}
template <class Cell> Cell* FindCell(TutorialTarget list, const std::function<bool(const Cell&)>& isWanted) {
    const auto cells = FindCells(list, isWanted);
    return cells.empty() ? nullptr : cells.front();
}

// Keeps the order of the cells. No button is named, so each target is pressed by the first button
// of its cell.
template <class Cell> std::vector<UIFindableObject*> MakeTargets(const std::vector<Cell*>& cells) {
    std::vector<UIFindableObject*> targets;
    for (const Cell* cell : cells) targets.push_back(MakeTarget(cell->GetObject()));
    return targets;
}

// ---- The star adventure ----

struct TutorialStarAdventureCheckRewardData {
    // StarCount is compared with the stars used in total, not with those used during this step.
    // StarAdventureId is the row of the step whose reward is shown at the end.
    int StarCount = 0, StarAdventureId = 0;
    std::string MessageKey, CharacterName;
    int MessageOffsetX = 0, MessageOffsetY = 0;
    DESCRIBE_RECORD(TutorialStarAdventureCheckRewardData, void, StarCount, StarAdventureId, MessageKey, CharacterName,
                    MessageOffsetX, MessageOffsetY)
};
// Also false while the screen is not shown, so a wait for it outlasts a popup or another scene on
// top.
bool IsTrailAtRest() {
    const auto* screen = Shown<StarAdventureScene>();
    return screen && !screen->isProgressRunning && !screen->IsMoving() && PopupScene::GetOpenPopupCount() == 0;
}
bool AreMissionsChanging() {
    const auto* screen = Shown<StarAdventureScene>();
    return screen && screen->isMissionListAnimating;
}
bool IsStarAdventureAtRest() {
    return IsTrailAtRest() && !AreMissionsChanging();
}
// Other missions come as soon as the last one's stars have arrived.
bool IsStepPaid() {
    // Changing missions are enough by themselves, even while the trail still moves or a popup is
    // open.
    return IsTrailAtRest() || AreMissionsChanging();
}
// A cell without a row is not claimable, nor is one in any state other than Achieved.
bool IsClaimable(const Table::tb_StarAdventure* row) {
    return row && UserData::SavedStarAdventure::GetRewardState(row->Id) == RewardStateType::Achieved;
}
// Empty both when the list is missing and when no mission can be paid, so callers need just one
// test.
std::vector<UIStarAdventureMissionRewardItem*> FindMissions() {
    const auto isPayable = [](const UIStarAdventureMissionRewardItem& mission) { return IsClaimable(mission.Row()); };
    return FindCells<UIStarAdventureMissionRewardItem>(TutorialTarget::StarAdventure_RewardList, isPayable);
}
// The next mission can be taken while the stars of the last one still fly; after all of them others come.
bool CanChooseMission() {
    // At rest this holds even if no mission is payable. StarAdventureReward then wakes, finds none
    // and ends, where it would otherwise wait for good.
    if (IsStarAdventureAtRest()) return true;
    const auto* screen = Shown<StarAdventureScene>();
    // While stars fly, a payable mission must be left. Once the last one is taken, the wait goes
    // on until the new missions have come.
    return screen && screen->isProgressRunning && !screen->isMissionListAnimating && !RewardResults::IsRunning() &&
           PopupScene::GetOpenPopupCount() == 0 && !FindMissions().empty();
}
// Missions take the stars for a step, and then its reward waits.
Sequence StarAdventureReward(TutorialStarAdventureCheckRewardData data) {
    if (!FindTarget(TutorialTarget::StarAdventure_RewardList)) co_return;
    // The count is read afresh on each pass. With StarCount 3 and 1 star used, missions are
    // offered until the count reads 3; with 3 or more used already, none is offered and the step
    // goes straight to the reward.
    while (UserData::GetUsedStarCount() < data.StarCount) {
        co_await TutorialManager::WaitFor(CanChooseMission);
        // Searched after the wait, so that the targets are made from the cells that are there now.
        const auto missions = FindMissions();
        if (missions.empty()) co_return;
        co_await LetChoose(MakeTargets(missions));
    }
    co_await TutorialManager::WaitFor(IsStepPaid);
    Overlay().ClearDimHoles();
    const int id = data.StarAdventureId;
    // Both halves of IsStepPaid need the active screen, which is why the instance is used here
    // without a test.
    StarAdventureScene::GetInstance()->MoveToMilestoneById(id);
    // The trail must stop before its cell is looked up and pointed at. The missions may still be
    // changing, as they play no part in this.
    co_await TutorialManager::WaitFor(IsTrailAtRest);
    const auto isStep = [id](const UIStarAdventureAchieveItem& step) { return step.Row() && step.Row()->Id == id; };
    auto* step = FindCell<UIStarAdventureAchieveItem>(TutorialTarget::StarAdventure_AchieveList, isStep);
    const Words words{data.MessageKey, data.CharacterName, TutorialMessagePosition::Right, data.MessageOffsetX,
                      data.MessageOffsetY};
    Overlay().HideMessage(); // The message explains the missions, which are done.
    if (!step) co_return;
    Overlay().SetDimActive(true);
    co_await PointAt(MakeTarget(step->GetObject()), words,
                     {TutorialGuideKind::Tap, TutorialArrowDirection::Max, 0, -70});
    Overlay().SetDimActive(false); // Nothing darkens the gift that comes now.
    // Leaving the screen ends the wait too. IsStarAdventureAtRest is false without the screen, so
    // that half alone would never let go of a player who went elsewhere.
    co_await TutorialManager::WaitFor(
        [] { return !Shown<StarAdventureScene>() || (!RewardResults::IsRunning() && IsStarAdventureAtRest()); });
}

// ---- Friends ----

struct TutorialCharacterSelectData {
    // Shared by CharacterSelect and StartPopupZentilEquip; the latter ignores ArrowDirection and
    // GuideKind. CharacterId finds the card or unit, while CharacterName goes with the message.
    int CharacterId = 0;
    std::string MessageKey, CharacterName;
    TutorialArrowDirection ArrowDirection = TutorialArrowDirection::Bottom;
    TutorialMessagePosition MessagePosition = TutorialMessagePosition::Bottom;
    TutorialGuideKind GuideKind = TutorialGuideKind::None;
    int MessageOffsetX = 0, MessageOffsetY = 0;
    DESCRIBE_RECORD(TutorialCharacterSelectData, void, CharacterId, MessageKey, CharacterName, ArrowDirection,
                    MessagePosition, GuideKind, MessageOffsetX, MessageOffsetY)
};
Sequence CharacterSelect(TutorialCharacterSelectData data) {
    constexpr int messageAbove = -120;
    auto* screen = Shown<CharacterScene>();
    // A negative row means that there is nothing to scroll to. The step then goes on to the
    // look-up of the card, which decides how it ends.
    const int row = screen ? screen->FindListRowIndex(data.CharacterId) : -1;
    // The callback shares ownership of the flag, so it can still write to it if this coroutine is
    // destroyed before the scroll ends. A reference to a local would dangle then.
    const auto isThere = std::make_shared<bool>(false);
    if (row >= 0) {
        screen->MoveListToRow(row, [isThere] { *isThere = true; });
        const auto hasScrolled = [isThere] { return *isThere; };
        co_await TutorialManager::WaitFor(hasScrolled);
    }
    // The scroll takes time, so the screen is checked once more before its list is touched. The
    // card is looked up after the scroll, when its row has been brought into place.
    auto* card = Shown<CharacterScene>() ? screen->FindListUnit(row, data.CharacterId) : nullptr;
    // Ends the whole lesson, not just this step, when there is no card to point at.
    if (!card) co_return Lessons::Get().EndTutorial();
    // The script's offset is added to the fixed one: a MessageOffsetY of 20 gives 20 - 120 = -100.
    const Words words{data.MessageKey, data.CharacterName, data.MessagePosition, data.MessageOffsetX,
                      data.MessageOffsetY + messageAbove};
    co_await PointAt(MakeTarget(card->GetObject()), words, {data.GuideKind, data.ArrowDirection});
    Overlay().ClearDimHoles();
}

// Marks the first costume that the player owns, if any. Any tap goes on, and puts nothing on.
Sequence SkinEquip() {
    // Leaves out cells without a row, base costumes and costumes that the player does not own.
    const auto isOffered = [](const UICharacterSkinListUnit& costume) {
        const auto* row = costume.GetRow();
        return row && !row->IsBase() && UserData::SavedCharacter::SkinExist(row->Id, row->Id);
    };
    if (!FindTarget(TutorialTarget::Character_SkinList)) co_return;
    // May stay empty. LetChoose is called all the same and then just waits for a tap.
    std::vector<UIFindableObject*> targets;
    // The mark goes round the enclosing UIPanelSelectSkinUnit, not just round the list unit that
    // was found inside it.
    if (auto* costume = FindCell<UICharacterSkinListUnit>(TutorialTarget::Character_SkinList, isOffered))
        targets.push_back(MakeTarget(costume->GetObject()->GetAbove<UIPanelSelectSkinUnit>()->GetObject()));
    co_await LetChoose(targets, false);
}

// ---- The wish lamp ----

// As many friends as can help there, three at most.
Sequence WishLamp() {
    // Limits two things: how many friends may be selected before the step ends, and how many cells
    // are marked at once.
    constexpr int mostFriends = 3;
    if (!FindTarget(TutorialTarget::WishLamp_Select_ZentilRect)) co_return;
    co_await Seconds(PanelSlides);
    // Friends already selected drop out here, so each pass marks only those that can still be
    // added.
    const auto isFree = [](const UIPanelSelectCharacterUnit& unit) { return !unit.isBlocked && !unit.IsSelected(); };
    for (;;) {
        // Gives the last press a frame to show in IsSelected and GetSelectedCount before they are
        // read again.
        co_await NextFrame();
        const auto* screen = Shown<WishLampScene>();
        // With 5 free friends the first 3 are marked; after one is chosen, 3 of the other 4, and
        // so on until 3 are selected. With only 2 free friends it ends after both, as no unit is
        // left. Leaving the screen ends it as well.
        auto units = FindCells<UIPanelSelectCharacterUnit>(TutorialTarget::WishLamp_Select_ZentilRect, isFree);
        if (!screen || units.empty() || screen->GetSelectedCount() >= mostFriends) co_return Overlay().ClearDimHoles();
        // The minimum matters: resizing 2 units to 3 would append a null pointer, which
        // MakeTargets would then use.
        units.resize(std::min(units.size(), size_t(mostFriends))); // The others may be out of sight.
        co_await LetChoose(MakeTargets(units));
    }
}

struct TutorialWorldMapSelectData {
    // Has no name or position for the message, unlike the records of the other pointing steps.
    int ZoneId = 0;
    std::string MessageKey;
    TutorialArrowDirection ArrowDirection = TutorialArrowDirection::Bottom;
    TutorialGuideKind GuideKind = TutorialGuideKind::None;
    int MessageOffsetX = 0, MessageOffsetY = 0;
    DESCRIBE_RECORD(TutorialWorldMapSelectData, void, ZoneId, MessageKey, ArrowDirection, GuideKind, MessageOffsetX,
                    MessageOffsetY)
};
Sequence WorldMapSelect(TutorialWorldMapSelectData data) {
    // A closed map or an unknown zone leaves zone null, and the step ends without showing
    // anything.
    const auto* map = PopupScene::GetOpenPopup<PopupWorldmap>(PopupId::Worldmap);
    const auto* zone = map ? map->GetZoneItem(data.ZoneId) : nullptr;
    const Words words{data.MessageKey, "", TutorialMessagePosition::Right, data.MessageOffsetX, data.MessageOffsetY};
    // The card gives the size of the target, but the press goes to the button of the zone item.
    if (zone)
        co_await PointAt(MakeTarget(zone->GetCard(), zone->Get<Button>()), words,
                         {data.GuideKind, data.ArrowDirection});
}

// ---- The shop ----

struct TutorialShopBuyData {
    // Has no arrow or guide fields: ShopBuy fixes both itself, so a script can only place the
    // message.
    int GoodsId = 0;
    std::string MessageKey, CharacterName;
    TutorialMessagePosition MessagePosition = TutorialMessagePosition::Bottom;
    int MessageOffsetX = 0, MessageOffsetY = 0;
    DESCRIBE_RECORD(TutorialShopBuyData, void, GoodsId, MessageKey, CharacterName, MessagePosition, MessageOffsetX,
                    MessageOffsetY)
};
Sequence ShopBuy(TutorialShopBuyData data) {
    auto* shop = Shown<ShopScene>();
    // Each look-up passes a null on to the next, so the one test of price covers a shop that is
    // not shown, a missing product, a missing offer and a missing button.
    const SceneObject* card = shop ? shop->GetProductTransform(data.GoodsId) : nullptr;
    const auto* offer = card ? card->GetBelow<UIShopOffer>() : nullptr;
    auto* price = offer ? offer->GetObject()->GetBelow<Button>() : nullptr;
    if (!price) co_return Lessons::Get().SkipTutorial(true); // The product is sold.
    const Words words{data.MessageKey, data.CharacterName, data.MessagePosition, data.MessageOffsetX,
                      data.MessageOffsetY};
    // The target is a widget above the offer, so more than the offer is left bright. The price
    // button is named because the first button below that widget need not be this one.
    co_await PointAt(MakeTarget(offer->GetObject()->Parent()->GetAbove<Widget>()->GetObject(), price), words,
                     {TutorialGuideKind::Arrow_Horizontal, TutorialArrowDirection::Right});
}

// ---- Who plays a stage ----

Sequence StartPopupZentilEquip(TutorialCharacterSelectData data) {
    if (!PopupScene::IsActive(PopupId::StageStart)) co_return;
    const int id = data.CharacterId;
    // Looks the popup up on every check and keeps no pointer to it between frames.
    const auto isPickerOpen = [] {
        const auto* popup = PopupScene::GetOpenPopup<PopupStageStart>(PopupId::StageStart);
        return popup && popup->IsSelectPanelShown();
    };
    co_await TutorialManager::WaitFor(isPickerOpen);
    Overlay().isWaitingInput = Overlay().isScreenTapBlocked = true; // A tap beside the panel would close it.
    co_await Seconds(PanelSlides);
    auto* popup = PopupScene::GetOpenPopup<PopupStageStart>(PopupId::StageStart); // The player may have closed it.
    const auto* panel = popup ? popup->GetObject()->GetBelow<UIPanelSelectCharacter>() : nullptr;
    // A negative index means that this friend cannot be selected in the panel. Both ways on from
    // here call ClearFocus after the input was held above.
    if (!panel || panel->FindSelectableIndex(id) < 0) {
        Overlay().ClearFocus();
        co_return Overlay().ClearDimHoles();
    }
    const auto isThere = std::make_shared<bool>(false);
    // There is no co_await between the look-up of the popup and this call, so the pointer is still
    // current. The cell must be scrolled into place before it is marked.
    popup->ScrollPanelTo(id, [isThere] { *isThere = true; });
    const auto hasScrolled = [isThere] { return *isThere; };
    co_await TutorialManager::WaitFor(hasScrolled);
    Overlay().ClearFocus();
    // Units are compared by group: those with different ids in one group all match, and FindCell
    // takes the first. A selected unit does not match.
    const auto isFriend = [id](const UIPanelSelectCharacterUnit& unit) {
        return Characters::GetGroupId(unit.characterId) == id && !unit.IsSelected();
    };
    auto* unit = FindCell<UIPanelSelectCharacterUnit>(TutorialTarget::Popup_Stage_SelectCharacterRect, isFriend);
    if (!unit) co_return Overlay().ClearDimHoles(); // The friend comes along already.
    // One target serves both the message and the choice, so the words and the mark belong to the
    // same cell.
    auto* target = MakeTarget(unit->GetObject());
    Overlay().ShowFocusMessage(target, data.MessageKey, data.CharacterName, data.MessagePosition, data.MessageOffsetX,
                               data.MessageOffsetY);
    co_await LetChoose(std::vector(1, target));
    Overlay().ClearDimHoles();
}

struct TutorialDimZoneByScreenRectData {
    // Both values are accepted and then ignored: the step leaves its parameter unnamed and ends at
    // once.
    int FirstValue = 0, SecondValue = 0;
    DESCRIBE_RECORD(TutorialDimZoneByScreenRectData, void, FirstValue, SecondValue)
};
Sequence DimZoneByScreen(TutorialDimZoneByScreenRectData) { // Kept for old scripts.
    co_return;
}
}

// Ties each step type to its coroutine. SkinEquip and WishLamp take no record and have no number
// in their entries.
const std::vector<TutorialScript::StepKind> TutorialScript::ScreenSteps = {
    {Type::StarAdventureReward, 3, StarAdventureReward},
    {Type::CharacterSelect, 1, CharacterSelect},
    {Type::SkinEquip, SkinEquip},
    {Type::WishLamp, WishLamp},
    {Type::WorldMapSelect, 1, WorldMapSelect},
    {Type::ShopBuy, 1, ShopBuy},
    {Type::StartPopupZentilEquip, 1, StartPopupZentilEquip},
    {Type::DimZoneByScreen, 2, DimZoneByScreen},
};
