/*
 * Runs the popups for a wish that sets out and for one under way. The first closes itself after
 * its animation. The second places the friends once in Open, while ShowState renews gifts, time
 * and price and switches from the countdown to the reward button when no minutes are left. The
 * lamp is looked up afresh by each handler that needs it, since a wish can end while the popup is
 * open. Figures and gift cards come from pools, and CleanUp gives them back.
 */
#include "scenes/passes/WishLampPopups.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Scrolling.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/shop/ShopManager.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "scenes/passes/Names.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Character.h"
#include "tables/CompleteCost.h"
#include "tables/Item.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"
#include "ui/FigureObject.h"
#include "ui/PopupNotify.h"
#include "ui/PopupScene.h"
#include "ui/UICostUnit.h"
#include "util/PoolManager.h"
#include "util/TimeStamp.h"

DESCRIBED(PopupWishLampGuide)
DESCRIBED(PopupWishLampStart)
DESCRIBED(PopupWishLampProceeding)

// ---- They set out ----

void PopupWishLampStart::Open(Camera* camera, const Action& onClose) {
    BasePopup::Open(camera, onClose);
    PlayOpenTween();
    StartSequence(CloseAfterAnimation());
}

Sequence PopupWishLampStart::CloseAfterAnimation() {
    // Waits for the length of the first clip. If nothing starts to play, the popup closes at once.
    if (aniMain->Play()) co_await Seconds(aniMain->Clips().front()->Length());
    OnClose();
}

// ---- They are on their way ----

void PopupWishLampProceeding::Open(Camera* camera, const Action& onClose) {
    BasePopup::Open(camera, onClose);
    const WishLamp* lamp = WishLamps::TryGetByTeamId(WishLamps::PlayersTeam);
    // Later steps use the zone's row without a check, so a wish without one is turned away here,
    // before anything is spawned.
    if (!lamp || !Table::Zone.TryGetZoneById(lamp->zoneId)) {
        Log::Error("wish lamp: expected a wish under way, found none");
        return OnClose();
    }
    objTooltip->SetActive(false);
    ShowFriends(*lamp);
    PlayOpenTween();
}

void PopupWishLampProceeding::ShowState() {
    const WishLamp* lamp = WishLamps::TryGetByTeamId(WishLamps::PlayersTeam);
    // The wish may have been completed or given up since Open, which leaves nothing to show.
    if (!lamp) return OnClose();
    ShowGifts(*lamp);
    objRemaining->SetActive(IsCounting());
    objGetReward->SetActive(!IsCounting());
    if (IsCounting()) {
        const auto& zone = *Table::Zone.TryGetZoneById(lamp->zoneId);
        labelProceeding->SetText(Say(WishText::OnTheWay, Say(zone.Locale)));
        using enum RemainTimeFormat;
        labelRemainTime->SetText(
            Texts::FormatRemainTimeClock(lamp->endTime - TimeStamp::GetServerNow(), {DH, HM, MS, S}));
        // The price follows the minutes left now, so it can differ from one refresh to the next.
        // Without a matching row the old price stays.
        if (const auto* price = Table::CompleteCost.GetWishLampCostByMinutes(lamp->GetRemainingMinutes()))
            cost->SetCost(price->CostItemId == FixedItemId::Diamond ? GoodsType::Diamond : GoodsType::Gold,
                          price->Cost);
        return;
    }
    labelProceeding->SetText(Say(LocaleKey::WishLampRewards));
    // Ending early or giving up makes sense only during the countdown, so the tooltip and an open
    // question about it are withdrawn.
    objTooltip->SetActive(false);
    if (PopupNotify* question = std::exchange(question_, {}); question && question->IsOpen()) question->OnClose();
}

bool PopupWishLampProceeding::IsCounting() const {
    const WishLamp* lamp = WishLamps::TryGetByTeamId(WishLamps::PlayersTeam);
    return lamp && lamp->GetRemainingMinutes() > 0;
}

void PopupWishLampProceeding::CleanUp() {
    // The lists are emptied before their objects go back to the pool, so a second call finds
    // nothing to return. Entries whose object is gone are skipped.
    for (FigureObject* figure : std::exchange(figures_, {}))
        if (figure) PoolManager::Despawn(figure->GetObject());
    for (UIWishGift* gift : std::exchange(gifts_, {}))
        if (gift) PoolManager::Despawn(gift->GetObject());
}

void PopupWishLampProceeding::OnClicked_Bg() {
    // With the tooltip open, the first tap closes only that, and the next one closes the popup.
    objTooltip->IsActiveSelf() ? objTooltip->SetActive(false) : OnClose();
}

void PopupWishLampProceeding::ShowFriends(const WishLamp& lamp) {
    const float scale = TableManager::GetConstFloat(ConstKey::SentFigureScale, 1);
    for (const WishLampCharacter& sent : lamp.characters) {
        const auto* row = Table::Character.TryGetActiveCharacterById(sent.id);
        // The cast turns a negative slot into a huge number, so this one comparison rejects -1 as
        // well as a slot past the last place. Only that friend is left out; the others still
        // appear.
        if (!row || size_t(sent.slot) >= transCharPos.size()) {
            Log::Error("wish lamp: expected a character, found {}", sent.id);
            continue;
        }
        // Slot 2 is turned to the left, while the other slots face the front.
        const bool isRight = sent.slot == 2;
        if (FigureObject* figure = Figures::Spawn(row->ChrPrefabs, transCharPos[size_t(sent.slot)],
                                                  {.scale = scale, .facesLeft = isRight, .facesFront = !isRight})) {
            figure->PlayImmediately(CharacterAniState::Front_Idle);
            figures_.emplace_back(figure);
        }
    }
}

void PopupWishLampProceeding::ShowGifts(const WishLamp& lamp) {
    const auto abilities = WishLamps::GetAbilities(lamp);
    const size_t before = gifts_.size();
    size_t shown = 0;
    // Hands out the cards in order and spawns one only when they run out. With 3 cards and 5
    // gifts, the first 3 are filled again and 2 are added, so a refresh does not pile up cards.
    const auto next = [&]() -> UIWishGift& {
        if (shown == gifts_.size()) {
            SceneObject* object = PoolManager::Spawn(slotItemTooltip, gridReward->GetObject());
            object->SetLocalScale(Vector3::One * 0.9f);
            gifts_.emplace_back(object->Get<UIWishGift>());
        }
        return *gifts_[shown++];
    };
    // Gifts that are only a chance come before the certain ones, one card for each such ability.
    for (const CharacterAbilityInfo& ability : abilities)
        if (ability.type == AbilityType::LampGetPercent) next().ShowChance(ability.connectId, GetParentCamera());
    // With an area star count of 4, a gift for 4 stars is listed and one for 5 is not. A package
    // is listed as its contents, with a card for each line.
    for (const auto& gift : Table::Zone.TryGetZoneById(lamp.zoneId)->GetGifts()) {
        if (lamp.areaStarCount < gift.stars) continue; // Stars found since then count for the next wish.
        const auto lines = Rewards::ExpandPackage(gift.type, gift.id, gift.count);
        if (!lines) continue;
        for (const auto& line : *lines) next().Show(line.type, line.id, line.count, abilities, GetParentCamera());
    }
    // With no new card the layout still holds, and returning here keeps the player's scroll
    // position through a refresh.
    if (gifts_.size() == before) return;
    // The cards must be in place before the bounds are measured again, and the centring at 0.5
    // depends on those bounds.
    gridReward->RepositionNow();
    scrollReward->InvalidateBounds();
    scrollReward->SetDragAmount(0.5f, 0.5f, false);
}

// ---- An early end ----

void PopupWishLampProceeding::OnClicked_OpenTooltip() {
    if (!IsCounting()) return;
    SoundManager::PlayButtonSound();
    objTooltip->SetActive(!objTooltip->IsActiveSelf());
}

void PopupWishLampProceeding::OnClicked_Complete() {
    const WishLamp* lamp = WishLamps::TryGetByTeamId(WishLamps::PlayersTeam);
    if (!IsCounting() || !lamp) return;
    SoundManager::PlayButtonSound();
    // Looked up again at the click, since minutes may have passed since the price was last shown.
    const auto* price = Table::CompleteCost.GetWishLampCostByMinutes(lamp->GetRemainingMinutes());
    const auto* item = price ? Table::Item.TryGetItemById(price->CostItemId) : nullptr;
    if (!item) return;
    // Enough of the cost item sends the request to finish the wish. Otherwise the popup for
    // missing goods leads to the shop tab that fits the item.
    if (RewardManager::HasEnoughItem(item->Type, price->Cost))
        WishLamps::ApplyWork(ServerWorkType::WishClear);
    else
        ShopWays::OpenNotEnoughGoodsPopup(item->Id == FixedItemId::Diamond ? ShopTab::Diamond : ShopTab::Gold,
                                          ShopEntryType::WishLampComplete, price->Cost, 0);
}

void PopupWishLampProceeding::OnClicked_GiveUp() {
    if (!IsCounting()) return;
    SoundManager::PlayButtonSound();
    // Kept so that ShowState can close the question if the wish ends before the player answers.
    question_ =
        PopupScene::OpenNotice(NoticeId::GiveUpWish, [] { WishLamps::ApplyWork(ServerWorkType::WishCancel); },
                               {this, [this] { question_ = {}; }}); // The same popup asks other questions later.
}

void PopupWishLampProceeding::OnClicked_Reward() {
    SoundManager::PlayButtonSound();
    // The button has already made a sound, so the close is silent this once. The flag is set back
    // after OnClose, which therefore must not destroy this object.
    playsCloseSound = false;
    OnClose();
    playsCloseSound = true;
    // Goes on through the lobby's own button handler; without a lobby the popup just closes.
    if (auto* lobby = LobbySceneUI::GetInstance()) lobby->OnClicked_WishLamp();
}
