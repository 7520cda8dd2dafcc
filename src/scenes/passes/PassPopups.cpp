#include "scenes/passes/PassPopups.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SceneLoadingManager.h"
#include "core/SoundManager.h"
#include "engine/base/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Characters.h"
#include "rules/events/SyncDataEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/passes/PassClaims.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/QuestRules.h"
#include "rules/shop/ShopManager.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/PassCells.h"
#include "scenes/shop/ShopCells.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/Shop.h"
#include "tables/TableManager.h"
#include "ui/FigureObject.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/RewardIcons.h"
#include "ui/RewardResults.h"
#include "ui/UITimer.h"
#include "userdata/UserData.h"
#include "util/PoolManager.h"

DESCRIBED(PopupQelPassSalesPitch)
DESCRIBED(PopupQelPassPurchase)
DESCRIBED(PopupQelPassTicketPocket)
DESCRIBED(PopupQelPassUnavailable)

namespace {
std::string Say(std::string_view key) {
    return TableManager::GetLocaleText(key);
}
std::string MedalsText(const Table::tb_Pass& pass) {
    return Text::Format(Say(PassText::MedalsGift), pass.RewardCount);
}
std::string HeartsText() {
    return Text::Format(Say(PassText::HeartsGift), TableManager::GetConstInt(ConstKey::MaxHeartWithPass));
}

// Here, since only here one against time pays twice.
void ClaimQuestsOfToday(std::vector<RewardInfo>& lines) {
    for (const auto* row : ServerData::GetTodayPassQuests()) {
        if (!row || UserData::SyncDataQuest::GetQuestState(row->Id) != RewardStateType::Achieved) continue;
        const auto granted = GameUtil::ClaimReward(
            GameUtil::ClaimOf(*row), {row->DataGroupType, row->RewardId, GameUtil::GetPassQuestRewardCount(*row)});
        if (granted) lines.insert(lines.end(), granted->begin(), granted->end());
    }
}
}

void PassPopups::OpenSalesPitch(int group, const Action& onClose) {
    if (auto* popup = PopupScene::Open<PopupQelPassSalesPitch>(PopupId::QelPassSalesPitch, onClose, true))
        popup->SetupPass(group);
}
void PassPopups::OpenPurchased(int group) {
    if (auto* popup = PopupScene::Open<PopupQelPassPurchase>(PopupId::QelPassPurchase, {}, true)) popup->Setup(group);
}
void PassPopups::OpenTickets(const Action& onClose) {
    if (auto* popup = PopupScene::Open<PopupQelPassTicketPocket>(PopupId::QelPassTicketPocket, onClose)) popup->Setup();
}
void PassPopups::OpenUnavailable(int group) {
    if (auto* popup = PopupScene::Open<PopupQelPassUnavailable>(PopupId::QelPassUnavailable)) popup->SetupPass(group);
}

// ---- The offer ----

void PopupQelPassSalesPitch::SetupPass(int group) {
    group_ = group;
    const auto* pass = Table::Pass.TryGetPassByGroup(group);
    const auto* product = Table::Shop.TryGetPassShopByGroup(group);
    if (!pass || !product) return OnClose(true);
    ShopManager::RebuildGoodsLists(); // they may be older than the pass, or than the stage that opens it
    look->ShowGroup(group);
    labelTitle->SetText(Say(pass->Title));
    labelDesc->SetText(Say(pass->Desc));
    labelMedals->SetText(MedalsText(*pass));
    labelHearts->SetText(HeartsText());
    labelPrice->SetText(Text::Format("{0:N0}", product->Price));
    GameUtil::SetCurrencyIcon(product->ShopGoodsType, sprPriceIcon);
    ShowGuest(pass->TrialCharacterId);
    if (const auto* held = ServerData::GetPassSyncData()) {
        timer->StartTimer(unsigned(held->endTime), {this, &BasePopup::OnDefaultClose});
        ServerData::SetCurrentPassJoined();
    }
    PlayOpenTween();
}

void PopupQelPassSalesPitch::ShowGuest(int characterId) {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    objGuest->SetActive(row);
    if (!row) return;
    labelGuest->SetText(Text::Format(Say(PassText::GuestGift), Say(row->Locale)));
    figure_ =
        GameUtil::SpawnFigureCharacter(row->ChrPrefabs, TableManager::GetConstFloat(ConstKey::StartFigureScale, 1),
                                       transCharacterPos, false, true, true, true);
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure_->Play(CharacterAniState::Front_Special, {}, false);
}

void PopupQelPassSalesPitch::CleanUp() {
    timer->StopTimer();
    if (FigureObject* figure = std::exchange(figure_, {})) PoolManager::Despawn(figure->GetObject());
}

void PopupQelPassSalesPitch::OnClicked_Purchase() {
    SoundManager::PlayButtonSound();
    if (ServerData::IsHeldPassPurchased()) return OnClose(true);
    if (ServerData::IsPassEndedUnrewarded()) {
        OnClose(false);
        return PassPopups::OpenUnavailable(group_);
    }
    ShopManager::BuyProduct(Table::Shop.TryGetPassShopByGroup(group_), {this, &BasePopup::OnDefaultClose});
}

// ---- The thanks ----

void PopupQelPassPurchase::Setup(int group) {
    const auto* pass = Table::Pass.TryGetPassByGroup(group);
    if (!pass) return OnClose(true);
    look->ShowGroup(group);
    labelTitle->SetText(Say(pass->Title));
    labelMedals->SetText(MedalsText(*pass));
    labelHearts->SetText(HeartsText());
    SoundManager::PlaySound(PassSound::Fanfare);
    PlayOpenTween();
}

void PopupQelPassPurchase::OnClicked_GoToPass() {
    const SceneType screen = ServerData::IsQelPass() ? SceneType::QelPass : SceneType::BattlePass;
    OnClose(true);
    if (SceneLoadingManager::GetMainSceneType() == SceneType::Lobby && !SceneLoadingManager::IsSceneShown(screen))
        SceneEscapeEventManager::Open(screen);
}

// ---- More medals ----

void PopupQelPassTicketPocket::Setup() {
    look->ShowGroup(ServerData::GetPassSyncDataGroup());
    RefreshTickets();
    PlayOpenTween();
}

void PopupQelPassTicketPocket::RefreshTickets() {
    const auto& products = Table::Shop.GetPasscoinProducts();
    for (size_t i = 0; i < tickets.size(); ++i) {
        SetShown(tickets[i], i < products.size());
        if (i < products.size()) tickets[i]->SetProduct(products[i], {this, &PopupQelPassTicketPocket::RefreshTickets});
    }
}

// ---- The end ----

void PopupQelPassUnavailable::SetupPass(int group) {
    const auto* pass = Table::Pass.TryGetPassByGroup(group);
    if (!pass || !ServerData::IsPassEndedUnrewarded()) return OnClose(true);
    look->ShowGroup(group);
    labelTitle->SetText(Say(pass->Title));
    std::vector<RewardInfo> lines;
    int gold = 0;
    UserData::Transaction([&] {
        ClaimQuestsOfToday(lines);
        const int before = RewardManager::GetGold();
        const auto settled = ServerData::SettleEndedPass();
        gold = RewardManager::GetGold() - before;
        for (const RewardInfo& line : settled) // the rest is for the medals
            if (line.type == DataGroupType::Item && line.id == FixedItemId::Gold) gold -= line.count;
        lines.insert(lines.end(), settled.begin(), settled.end());
    });
    labelDesc->SetText(gold > 0 ? Text::Format(Say(PassText::OverCoins), gold) : Say(PassText::OverText));
    PlayOpenTween();
    std::erase_if(lines, [](const RewardInfo& line) { return line.id == FixedItemId::Qelcoin; }); // they are gone
    if (!lines.empty())
        RewardManager::OpenRewardResultDefault(Say(PassText::RewardTitle), lines.front().type, lines.front().id,
                                               GameUtil::MergeRewardList(lines), {});
}
