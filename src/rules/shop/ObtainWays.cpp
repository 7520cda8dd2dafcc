/*
 * Answers where a character can be got now, as a locale key with an optional product and end time.
 * StateOf chooses by the row's AcquireType. The kinds tied to an event or a pass first look up an
 * end time, where 0 stands for nothing running, and UntilEnd turns it into the offer's text or the
 * one for unavailable. GetObtainState puts the row's own wording and the event shop's fallback
 * around this, while GetObtainText takes its text straight from StateOf.
 */
#include "rules/shop/ObtainWays.h"
#include "rules/characters/Characters.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopRules.h"
#include "tables/Character.h"
#include "tables/EventHub.h"
#include "tables/ItemPackage.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Shop.h"
#include "util/TimeStamp.h"

namespace Characters {
namespace {
ObtainState Always(std::string_view key) {
    return {.text = std::string(key)};
}
ObtainState Away(std::string_view key) {
    return {.text = std::string(key), .isAway = true};
}
// As soon as its countdown has reached 0.
bool IsOver(int end) {
    // The end itself no longer belongs to the offer: with an end of 1000 it is over at 1000. An
    // end of 0 is over too, which UntilEnd relies on.
    return end <= TimeStamp::GetServerNow();
}
ObtainState UntilEnd(uint32_t end, std::string_view key) {
    // The helpers below give 0 when nothing fitting runs, so that case lands here, and the key
    // passed in is dropped.
    if (IsOver(int(end))) return {.text = std::string(LocaleKey::ObtainNotAvailable), .isOver = true};
    return {.text = std::string(key), .end = int(end)};
}

// Needs both a product for the character and a sale info for it; without either the state is over.
// A product with Alltime keeps end at 0 and isn't over as long as it has a sale info.
ObtainState InShop(const Table::tb_Character& row) {
    const auto* product = Shop::FindGoodsForCharacter(row.Id);
    if (!product) return UntilEnd(0, {});
    const auto sale = ShopManager::TryGetSaleInfo(product->Id);
    const int end = sale && !product->Alltime ? int(sale->saleEndTime) : 0;
    const bool isOver = !sale || (!product->Alltime && IsOver(end));
    // The product is handed on only where a price may be shown, so callers have to expect null
    // even for a running offer.
    const auto offer = [&](std::string_view key, bool hasPrice) {
        return ObtainState{std::string(key), hasPrice ? product : nullptr, end, isOver};
    };
    switch (product->ShopCategoryType) {
    case ShopCategoryType::Special: return offer(LocaleKey::ObtainSpecialShop, false);
    case ShopCategoryType::Eventshop: return offer(LocaleKey::ObtainEventShop, false);
    case ShopCategoryType::Skin: return offer(LocaleKey::ObtainSkinShop, true);
    default: return offer(LocaleKey::ObtainDefault, product->IsActiveInShop);
    }
}

uint32_t EndOf(ServerEventKind kind) {
    const auto* event = ServerEvents::GetActive(int(kind));
    return event ? event->EndTime : 0;
}

uint32_t EndOfTraining(const Table::tb_Character& row) {
    const auto* event = ServerEvents::GetActive(int(ServerEventKind::StepReward));
    // A running event of this kind counts only if its group is the one the row names, since
    // another group gives other rewards.
    return event && event->Group == row.GetTableId ? event->EndTime : 0;
}

uint32_t EndOfHubEvent(const Table::tb_Character& row) {
    const auto* hub = Table::EventHub.TryGetEventHubById(row.GetTableId);
    const auto* event = hub ? ServerEvents::GetActive(int(ServerEvents::ToKind(hub->EventHubType))) : nullptr;
    // The hub is null only if the event is null as well, so the check of the event covers
    // hub->TableId. An event with group 0 fits every hub of its kind.
    return event && (event->Group == 0 || event->Group == hub->TableId) ? event->EndTime : 0;
}

// A product may sell the friend by itself or in a package.
bool IsCharacterIn(DataGroupType type, int id, int characterId) {
    if (type == DataGroupType::Character) return id == characterId;
    // Types other than Character and Item leave the package null and so count as not containing
    // the character.
    const auto* package = type == DataGroupType::Item ? Table::ItemPackage.TryGetPackageGroupById(id) : nullptr;
    return package && std::ranges::any_of(package->RowIds, [&](int rowId) {
               const auto& row = *Table::ItemPackage.TryGetItemPackageById(rowId);
               return row.DataGroupType == DataGroupType::Character && row.ItemId == characterId;
           });
}

bool IsGivenByPass(int characterId, int group) {
    constexpr int firstQelGroup = 100;
    const auto isCharacter = [&](DataGroupType type, int id) { return IsCharacterIn(type, id, characterId); };
    // Groups below 100 are looked up among the pass shop's products, those from 100 on in the
    // reward table: 99 searches products, 100 searches rewards.
    if (group < firstQelGroup) {
        const auto& products = Table::Shop.GetPassshopProducts();
        return std::ranges::any_of(products, [&](const Table::tb_Shop* product) {
            return product->Group == group && isCharacter(product->DataGroupType, product->TargetId);
        });
    }
    const auto* rewards = Table::PassReward.TryGetPassRewardsByGroup(group);
    return rewards && std::ranges::any_of(*rewards, [&](const Table::tb_PassReward* reward) {
               // Both sides count, so a character on the paid side is found whether or not the
               // player has bought the pass.
               const auto free = reward->GetReward(PassSide::Free), paid = reward->GetReward(PassSide::Paid);
               return isCharacter(free.type, free.id) || isCharacter(paid.type, paid.id);
           });
}

uint32_t EndOfPass(int characterId) {
    const auto* pass = Passes::GetRunningSaved();
    // The end time is given only if the running pass really holds this character; otherwise 0
    // makes UntilEnd report the offer as over.
    return pass && IsGivenByPass(characterId, Passes::GetRunningSavedGroup()) ? uint32_t(pass->endTime) : 0;
}

ObtainState StateOf(const Table::tb_Character& row) {
    switch (row.AcquireType) {
    case GetType::Shop: return InShop(row);
    case GetType::Sns: return Away(LocaleKey::ObtainSocial);
    case GetType::Attendance:
        // Attendance that isn't the monthly one has no end to look up here, so it is reported as
        // over.
        return IsFromMonthlyAttendance(row.Id) ? Always(LocaleKey::ObtainAttendance) : UntilEnd(0, {});
    case GetType::Preorder: return UntilEnd(EndOf(ServerEventKind::PreReserve), LocaleKey::ObtainPreorder);
    case GetType::Skin: return UntilEnd(EndOf(ServerEventKind::GetSkin), LocaleKey::ObtainSkinEvent);
    case GetType::Train: return UntilEnd(EndOfTraining(row), LocaleKey::ObtainTrain);
    case GetType::Event: return UntilEnd(EndOfHubEvent(row), LocaleKey::ObtainDefault);
    case GetType::Pass:
        return UntilEnd(EndOfPass(row.Id), Passes::IsQel() ? LocaleKey::ObtainQelPass : LocaleKey::ObtainBattlePass);
    default: return Always(LocaleKey::ObtainDefault);
    }
}
}

std::string GetObtainText(int id) {
    const auto* row = Table::Character.TryGetActiveCharacterById(id);
    return row ? StateOf(*row).text : std::string(LocaleKey::ObtainNoCharacter);
}

ObtainState GetObtainState(const Table::tb_Character& row) {
    // Friends have words of their own, and so have costumes that quests give.
    if (row.IsBase() || row.AcquireType == GetType::Achieve) return Always(row.LocaleAcquire);
    const ObtainState state = StateOf(row);
    // Replaces the whole state, so the product, the end and isOver are dropped along with the
    // text.
    return state.isOver && IsFromEventShop(row) ? Away(LocaleKey::ObtainEventShop) : state;
}
}
