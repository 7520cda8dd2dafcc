// Where a character can be got right now.
#include "rules/characters/Characters.h"
#include "rules/events/ServiceData.h"
#include "rules/events/SyncDataEvents.h"
#include "rules/passes/PassState.h"
#include "rules/shop/ShopRules.h"
#include "tables/Character.h"
#include "tables/EventHub.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Shop.h"
#include "util/TimeStamp.h"

namespace GameUtil {
namespace {
// A character without a product can't be got now, while a product in some other category still
// gets the general text.
std::string_view InShop(int characterId) {
    const auto* product = FindShopGoodsForCharacter(characterId);
    if (!product) return LocaleKey::ObtainNotAvailable;
    switch (product->ShopCategoryType) {
    case ShopCategoryType::Special: return LocaleKey::ObtainSpecialShop;
    case ShopCategoryType::Eventshop: return LocaleKey::ObtainEventShop;
    case ShopCategoryType::Skin: return LocaleKey::ObtainSkinShop;
    default: return LocaleKey::ObtainDefault;
    }
}

// 0 stands for no running event. UntilEnd compares it like any other end.
uint32_t EndOf(ServerEventKind kind) {
    const auto* event = UserData::GetActiveServerEventDB(int(kind));
    return event ? event->EndTime : 0;
}

uint32_t EndOfTraining(const Table::tb_Character& row) {
    const auto* event = UserData::GetActiveServerEventDB(int(ServerEventKind::StepReward));
    // Another training event may be running, so its group has to be the one that the character's
    // row names.
    return event && event->Group == row.GetTableId ? event->EndTime : 0;
}

// Goes in two steps: the character's row names a hub row, and the type of that row tells which
// kind of server event to look for.
uint32_t EndOfHubEvent(const Table::tb_Character& row) {
    const auto* hub = Table::EventHub.TryGetEventHubById(row.GetTableId);
    const auto* event = hub ? UserData::GetActiveServerEventDB(int(ToServerEventContent(hub->EventHubType))) : nullptr;
    // An event of group 0 fits each hub row of its kind. Otherwise the group has to match: for a
    // hub row with TableId 7, groups 0 and 7 count and group 8 doesn't.
    return event && (event->Group == 0 || event->Group == hub->TableId) ? event->EndTime : 0;
}

bool IsGivenByPass(int characterId, int group) {
    constexpr int firstQelGroup = 100;
    const auto isCharacter = [&](DataGroupType type, int id) {
        return type == DataGroupType::Character && id == characterId;
    };
    // The number of the group decides where to search: 99 is looked up among the pass products of
    // the shop, 100 among the reward rows of the pass.
    if (group < firstQelGroup) {
        const auto& products = Table::Shop.GetPassshopProducts();
        return std::any_of(products.begin(), products.end(), [&](const Table::tb_Shop* product) {
            return product->Group == group && isCharacter(product->DataGroupType, product->TargetId);
        });
    }
    const auto* rewards = Table::PassReward.TryGetPassRewardsByGroup(group);
    // The free and the paid reward of a row both count. A group without rows gives nothing.
    return rewards && std::any_of(rewards->begin(), rewards->end(), [&](const Table::tb_PassReward* reward) {
               return isCharacter(reward->FreeRewardDataGroupType, reward->FreeRewardId) ||
                      isCharacter(reward->PayRewardDataGroupType, reward->PayRewardId);
           });
}

// The character's row isn't asked for a pass; instead the running pass is searched for the
// character. No running pass, or one without this character, gives 0.
uint32_t EndOfPass(int characterId) {
    const auto* pass = ServerData::GetRunningPassSyncData();
    return pass && IsGivenByPass(characterId, ServerData::GetRunningPassSyncDataGroup()) ? uint32_t(pass->endTime) : 0;
}

// The text of the key holds only while the end lies ahead; afterwards the character counts as not
// available.
std::string_view UntilEnd(uint32_t end, std::string_view key) {
    return TimeStamp::HasPassed(int(end)) ? LocaleKey::ObtainNotAvailable : key;
}

// Ways that are bound to an event or a pass ask for its end at each call, so the text changes once
// that is over. Ways not listed here get the general text.
std::string_view KeyOf(const Table::tb_Character& row) {
    switch (row.AcquireType) {
    case GetType::Shop: return InShop(row.Id);
    case GetType::Sns: return LocaleKey::ObtainSocial;
    case GetType::Attendance:
        return IsMonthlyAttendanceCharacter(row.Id) ? LocaleKey::ObtainAttendance : LocaleKey::ObtainNotAvailable;
    case GetType::Preorder: return UntilEnd(EndOf(ServerEventKind::PreReserve), LocaleKey::ObtainPreorder);
    case GetType::Skin: return UntilEnd(EndOf(ServerEventKind::GetSkin), LocaleKey::ObtainSkinEvent);
    case GetType::Train: return UntilEnd(EndOfTraining(row), LocaleKey::ObtainTrain);
    case GetType::Event: return UntilEnd(EndOfHubEvent(row), LocaleKey::ObtainDefault);
    case GetType::Pass:
        return UntilEnd(EndOfPass(row.Id),
                        ServerData::IsQelPass() ? LocaleKey::ObtainQelPass : LocaleKey::ObtainBattlePass);
    default: return LocaleKey::ObtainDefault;
    }
}
}

std::string GetCharacterObtainText(int id) {
    // An id without an active row gets a text of its own, different from that of a known character
    // who can't be got now.
    const auto* row = Table::Character.TryGetActiveCharacterById(id);
    return std::string(row ? KeyOf(*row) : LocaleKey::ObtainNoCharacter);
}
}
