/*
 * Holds what the reward popups have in common, the plain list, the wish lamp and the functions
 * through which RewardResults opens them all. A popup calls HoldScreen when it has something to
 * show, and CleanUp undoes it. The count of holders is shared, so the cameras and the music return
 * only when no popup holds the screen. Closing goes through CloseStep, which first opens a shut
 * box and then waits until no gift is busy.
 */
#include "scenes/rewards/RewardPopups.h"
#include "core/GameManager.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Panel.h"
#include "scenes/rewards/Names.h"
#include "scenes/rewards/PopupRewardCharacter.h"
#include "scenes/rewards/PopupRewardResultEvent.h"
#include "scenes/rewards/PopupRewardSelectPiece.h"
#include "tables/Item.h"
#include "tables/Texts.h"
#include "ui/Parts.h"
#include "ui/PopupResultUnit.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "ui/ScreenLayout.h"
#include "ui/UIAnimations.h"
#include "util/PoolManager.h"

DESCRIBED(RewardPopup)
DESCRIBED(PopupRewardResult)
DESCRIBED(PopupRewardResultWishLamp)

// ---- The screen under them ----

namespace {
// How many popups hold the screen now. A popup is counted exactly while its loopSound_ is not
// empty.
int holders = 0;
// Lets WakeScreen be called at any time: it acts once after each sleep and otherwise does nothing.
bool isScreenAsleep = false;
}

void RewardPopup::HoldScreen(std::string_view loopSound) {
    SoundManager::isGoingBack = false; // Gifts are heard also where a way back leads to them.
    // A second Setup without a CleanUp between them must not count twice. The name of the loop
    // doubles as the mark, so it must not be empty.
    if (loopSound_.empty()) ++holders;
    isScreenAsleep = true;
    loopSound_ = loopSound;
    SoundManager::PauseBgm(true);
    SoundManager::PlaySound(loopSound);
    StartSequence(HideScreen());
}

Sequence RewardPopup::HideScreen() {
    co_await Frames(2); // The popup covers the screen by then.
    GameManager::HideCurrentSceneCameras();
}

void RewardPopup::CleanUp() {
    // Also stops a HideScreen still waiting for its two frames, which would otherwise hide the
    // cameras after the popup has gone.
    StopAllSequences();
    // A popup that closed before HoldScreen has no hold to give back.
    if (loopSound_.empty()) return;
    // Emptying the name here keeps a second CleanUp from lowering the count again.
    SoundManager::StopLoopSound(std::exchange(loopSound_, {}));
    --holders;
    // With more results to come the screen stays asleep between two popups; the ended entry below
    // wakes it after the last.
    if (!RewardResults::HasNext()) WakeScreen();
}

void RewardPopup::WakeScreen() {
    // The order matters: while others hold the screen the flag is not touched, so the call after
    // the last of them still finds it set.
    if (holders > 0 || !std::exchange(isScreenAsleep, false)) return;
    GameManager::SetStoredSceneCamerasEnabled(true);
    SoundManager::PauseBgm(false);
}

// ---- Gifts: they are the player's already, so a damaged template without their grid shows none ----

void RewardPopup::ShowUnits(Grid* grid, SceneObject* original, const RewardLines& lines, bool isGranted) {
    if (!grid) return;
    // Makes a repeated call replace the gifts instead of adding to them.
    RemoveUnits(grid);
    for (const RewardInfo& line : lines) {
        SceneObject* object = PoolManager::Spawn(original, grid->GetObject());
        if (auto* unit = object ? object->Get<PopupResultUnit>() : nullptr) unit->SetRewardInfo(line, isGranted);
    }
    // Few gifts are larger, where there is room.
    constexpr float largest = 1.3f;
    const Vector2 room = grid->GetObject()->Parent()->Get<Panel>()->ViewSize();
    // One cell is added as a margin. With cells 250 wide, 3 gifts count as 1000: a room of 1200
    // allows a scale of 1.2, one of 900 only 0.9, which is raised to 1. The height can lower the
    // scale too, but gifts are never drawn smaller than normal.
    const float fitting = std::min(room.x / (grid->cellWidth * float(lines.size() + 1)), room.y / grid->cellHeight);
    grid->GetObject()->SetLocalScale(Vector3(1, 1, 1) * std::clamp(fitting, 1.0f, largest));
    ScreenLayout::ShowFromStart(grid);
}

void RewardPopup::RemoveUnits(const Grid* grid) {
    if (!grid) return;
    for (PopupResultUnit* unit : grid->GetObject()->GetAllBelow<PopupResultUnit>(true))
        PoolManager::Despawn(unit->GetObject());
}

bool RewardPopup::IsAnyBusy(const Grid* grid) const {
    return firstLook_ ||
           (grid && std::ranges::any_of(grid->GetObject()->GetAllBelow<PopupResultUnit>(),
                                        [](const PopupResultUnit* unit) { return unit->HasPendingReplacement(); }));
}

// Call it once the gifts are in place. firstLook_ keeps the sequence, and as long as it is set
// IsAnyBusy refuses to close; the hint appears when that time is over.
void RewardPopup::OfferToClose(Label* hint) {
    SetShown(hint, false);
    StartSequence(firstLook_, LookFirst(hint));
}

// The second of two quick taps must not close what the first has opened.
Sequence RewardPopup::LookFirst(Ref<Label> hint) {
    co_await Seconds(0.6f);
    Texts::SetLocaleText(hint, ResultText::TapToClose);
    SetShown(hint, true);
}

// ---- The list ----

void PopupRewardResult::SetupWithDesc(std::string_view titleKey, std::string_view descriptionKey,
                                      const RewardLines& lines, int boxItemId, bool isGranted) {
    HoldScreen(RewardSound::Shimmer);
    Texts::SetLocaleText(labelTitle, titleKey.empty() ? ResultText::Title : titleKey);
    SetShown(labelDesc, !descriptionKey.empty());
    if (!descriptionKey.empty()) Texts::SetLocaleText(labelDesc, descriptionKey);
    // Kept as a copy because a box delays ShowResult until the player taps.
    lines_ = lines;
    isGranted_ = isGranted;
    RemoveUnits(gridResult);

    const auto* box = Table::Item.TryGetItemById(boxItemId);
    // Any other id, such as 0 without a row, or a template without the box widget leads straight
    // to the gifts.
    isBoxShut_ = box && box->IsBoxItem && uiBoxOpenAni;
    SetShown(uiBoxOpenAni, isBoxShut_);
    if (isBoxShut_) {
        uiBoxOpenAni->SetBoxSprites(box->Icon);
        // The entrance of the shut box; CloseStep plays Close to open it.
        uiBoxOpenAni->Play(BoxAnimState::Open);
        Texts::SetLocaleText(labelClickDesc, ResultText::TapToOpen);
        SetShown(labelClickDesc, true);
    } else {
        ShowResult();
    }
    PlayOpenTween();
}

void PopupRewardResult::SetTitle(std::string_view text) {
    if (labelTitle) labelTitle->SetText(text);
}

void PopupRewardResult::ShowResult() {
    // From here on CloseStep no longer opens a box but closes the popup.
    isBoxShut_ = false;
    ShowUnits(gridResult, stResultUnit, lines_, isGranted_);
    SoundManager::PlaySound(RewardSound::Appears);
    OfferToClose(labelClickDesc);
}

bool PopupRewardResult::IsUnitBusy() const {
    return IsAnyBusy(gridResult);
}

void PopupRewardResult::CloseStep(bool callBack) {
    // Ignores taps during the entrance and also while the box opens, so ShowResult is not asked
    // for twice.
    if (uiBoxOpenAni && !uiBoxOpenAni->IsIdle()) return;
    if (isBoxShut_) {
        SetShown(labelClickDesc, false);
        return uiBoxOpenAni->Play(BoxAnimState::Close, {this, &PopupRewardResult::ShowResult});
    }
    if (!IsUnitBusy()) RewardPopup::CloseStep(callBack);
}

void PopupRewardResult::CleanUp() {
    RewardPopup::CleanUp();
    RemoveUnits(gridResult);
    lines_.clear();
}

// ---- The wish lamp ----

void PopupRewardResultWishLamp::Setup(std::string_view titleKey, const RewardLines& lines,
                                      const RewardLines& abilityLines) {
    // The base knows only gridResult, so the second grid is filled here, emptied in CleanUp and
    // watched in IsUnitBusy.
    ShowUnits(gridAbilityResult, stResultUnit, abilityLines, false);
    SetShown(labelNoReward, abilityLines.empty());
    PopupRewardResult::Setup(titleKey, lines, 0, false);
}

bool PopupRewardResultWishLamp::IsUnitBusy() const {
    return PopupRewardResult::IsUnitBusy() || IsAnyBusy(gridAbilityResult);
}

void PopupRewardResultWishLamp::CleanUp() {
    PopupRewardResult::CleanUp();
    RemoveUnits(gridAbilityResult);
}

// ---- What the reward manager shows ----

namespace {
// Tells RewardResults whether something is on the screen. IsOpen has to be asked after setUp,
// since a popup may close itself in there.
template <class T, class F> bool Show(PopupId id, const Action& closed, const F& setUp) {
    T* popup = PopupScene::Open<T>(id, closed, true);
    if (popup) setUp(*popup);
    return popup && popup->IsOpen(); // A popup with nothing to show closes by itself.
}

// Defined for the sake of its initializer, which runs once with the other static data and
// registers the popups. RewardResults can thus open them without knowing their classes.
const bool arePopupsSet = [] {
    using Texts = RewardResults::PopupSet::Texts;
    RewardResults::Popups = {
        .showItems =
            [](const Texts& texts, const RewardLines& items, int itemId) {
                return Show<PopupRewardResult>(PopupId::RewardResult, {}, [&](PopupRewardResult& popup) {
                    popup.SetupWithDesc(texts.first, texts.second, items, itemId, true);
                });
            },
        .showEvent =
            [](RewardResultFormType form, const Texts& texts, const RewardLines& rewards) {
                return Show<PopupRewardResultEvent>(PopupId::RewardResultEvent, {}, [&](PopupRewardResultEvent& popup) {
                    popup.Setup(form, texts.first, texts.second, rewards);
                });
            },
        .showCharacter =
            [](int characterId, bool canEquip) {
                return Show<PopupRewardCharacter>(PopupId::RewardCharacter, {}, [&](PopupRewardCharacter& popup) {
                    popup.Setup(characterId, canEquip);
                });
            },
        .showSkin =
            [](int skinId, bool canEquip) {
                return Show<PopupPurchaseSkinInfo>(PopupId::PurchaseSkinInfo, {}, [&](PopupPurchaseSkinInfo& popup) {
                    popup.Setup(skinId, canEquip);
                });
            },
        .showChoice =
            [](const Texts& texts, UserData::SavedChoice& choice) {
                return Show<PopupRewardSelectPiece>(PopupId::RewardSelectPiece, {}, [&](PopupRewardSelectPiece& popup) {
                    popup.SetupFromChoice(texts.first, texts.second, choice, {});
                });
            },
        .showWishLamp =
            [](const RewardLines& rewards, const RewardLines& bonus, const Action& closed) {
                return Show<PopupRewardResultWishLamp>(
                    PopupId::RewardResultWishLamp, closed,
                    [&](PopupRewardResultWishLamp& popup) { popup.Setup(ResultText::Lamp, rewards, bonus); });
            },
        .ended = &RewardPopup::WakeScreen,
    };
    return true;
}();
}
