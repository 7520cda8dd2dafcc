/*
 * Answers questions about stages and modes: the tickets left, tries and stars, which nights are
 * open, and the codes and texts for logs. The functions keep no state of their own; they read
 * saved data, play state and tables when called, so an answer holds for that moment. The night
 * questions about zones share one helper, GetFirstDarkStage. Where a row is looked up here and
 * missing, the answer is 0, false, an empty text or no value.
 */
#include "rules/plays/StageRules.h"
#include "engine/base/Text.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedItem.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "tables/GuildBattle.h"
#include "tables/IngameBalance.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/League.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/Values.h"

namespace Stages {
using UserData::SavedBaseData;
using UserData::SavedBuff;
using UserData::SavedStage;

namespace {
// The first stage of a zone whose night version is not cleared. Nothing if all are.
std::optional<int> GetFirstDarkStage(const Table::tb_Zone& zone) {
    // Both ends count. A stage without a saved record is dark too.
    for (int stage = zone.StartStage; stage <= zone.LastStage; ++stage) {
        const auto* record = SavedStage::GetSavedStage(stage);
        if (!record || record->nightClear == 0) return stage;
    }
    return std::nullopt;
}
}

int GetShownNumber(IngameType mode, int stageId) {
    const int number = mode == IngameType::League   ? PlayState::LeagueNumber
                       : mode == IngameType::Occupy ? PlayState::OccupyNumber
                                                    : 0;
    // A number of 0 falls back to the id. The remainder drops the night offset: NightIdOffset + 12
    // shows as 12, like day stage 12.
    return number > 0 ? number : stageId % NightIdOffset;
}

// ---- Tickets ----

int GetPlayTicketCount(IngameType mode) {
    const auto hearts = [](int item) {
        // A running buff hides the real count, so compare the result with UnlimitedCount before
        // reckoning with it.
        return SavedBuff::GetBuffRemainSec(item) > 0 ? UnlimitedCount : RewardManager::GetCount(item);
    };
    switch (mode) {
    case IngameType::Normal:
    case IngameType::League: return hearts(FixedItemId::Heart);
    case IngameType::Night: return hearts(FixedItemId::NHeart);
    case IngameType::Tower: return RewardManager::GetCount(FixedItemId::TowerTicket);
    case IngameType::Occupy: return RewardManager::GetCount(FixedItemId::Oheart);
    default: return 0;
    }
}

// Endless night hearts also pay for day stages.
bool CostsNoHeart(IngameType mode) {
    // With the Heart buff alone, a day stage is free but a night stage isn't; with NHeart both
    // are.
    return SavedBuff::GetBuffRemainSec(FixedItemId::NHeart) > 0 ||
           (mode != IngameType::Night && SavedBuff::GetBuffRemainSec(FixedItemId::Heart) > 0);
}

int GetItemCountOrUnlimited(int itemId) {
    // Asks with the margin, unlike GetPlayTicketCount, so the two can disagree near a buff's end.
    return SavedBuff::GetBuffRemainSecWithMargin(itemId) > 0 ? UnlimitedCount : RewardManager::GetCount(itemId);
}

int GetUnlimitedBuffRemainSec(int buffKind) {
    const bool isKnown = buffKind == FixedItemId::Heart || buffKind == FixedItemId::NHeart;
    return isKnown ? SavedBuff::GetBuffRemainSec(buffKind) : 0;
}

int GetModeTicketItemId(IngameType mode) {
    // 0 stands for modes without a ticket item of their own; day, league and night stages use
    // hearts.
    if (mode == IngameType::Occupy) return FixedItemId::Oheart;
    return mode == IngameType::Tower ? FixedItemId::TowerTicket : 0;
}

int GetFreeModeTickets(IngameType mode) {
    if (mode == IngameType::Occupy) return RewardManager::GetOheart();
    return mode == IngameType::Tower ? RewardManager::GetTowerTicket() : 0;
}

int GetPaidModeTickets(IngameType mode) {
    if (mode == IngameType::Occupy) return RewardManager::GetPaidOheart();
    return mode == IngameType::Tower ? RewardManager::GetPaidTowerTicket() : 0;
}

int GetTotalModeTickets(IngameType mode) {
    if (mode == IngameType::Occupy) return RewardManager::GetOheartTotal();
    return mode == IngameType::Tower ? RewardManager::GetTowerTicketTotal() : 0;
}

int GetModeTicketsForLog(IngameType mode) {
    return RewardManager::UseFreeTicketPool ? GetFreeModeTickets(mode) : GetPaidModeTickets(mode);
}

// ---- Progress ----

int GetModeTryCount(IngameType mode, int stageId) {
    switch (mode) {
    case IngameType::Normal: return SavedStage::GetTryCount(stageId);
    case IngameType::Night: return SavedStage::GetNightTryCount(stageId);
    // Tower and league keep one count for the whole mode, so stageId plays no part. A league win
    // resets its count in StageClear.
    case IngameType::Tower: return SavedBaseData::GetTowerRepeatCount();
    case IngameType::League: return SavedBaseData::GetLeagueRepeatCount();
    default: return 0;
    }
}

bool IsClearedInMode(IngameType mode, int stageId) {
    // GetStarCount knows day stages alone, so tower, league and occupy come out as not cleared.
    return mode == IngameType::Night ? SavedStage::IsNightCleared(stageId) : GetStarCount(mode, stageId) > 0;
}

int GetStarCount(IngameType mode, int stageId) {
    const auto* record = mode == IngameType::Normal ? SavedStage::GetSavedStage(stageId) : nullptr;
    return record ? record->starCount : 0;
}

int GetEarnedStars(int stageId, int stars) {
    constexpr int earlyStages = 4, allStars = 3;
    // Stage 4 won with 1 star gives 3; stage 5 won with 1 star gives 1.
    return stageId <= earlyStages ? allStars : stars;
}

int GetZoneStarTier(int zoneId, int stars) {
    const auto* zone = Table::Zone.TryGetZoneById(zoneId);
    if (!zone) return 0;
    // With thresholds of 10 and 20, 9 stars give 1, 10 give 2 and 20 give 3. An unknown zone has
    // given 0 above.
    return stars < zone->Reward2StarCount ? 1 : stars < zone->Reward3StarCount ? 2 : 3;
}

int GetMaxStageZoneId() { // Once all is played, no zone has the next stage.
    return Table::Zone.GetZoneIdByStage(std::min(UserData::GetMaxStageId(), Table::Zone.GetLastOpenStage()));
}

bool IsZoneNightCleared(int stageId) {
    // Takes day and night ids alike. If no zone holds the stage, the answer is false.
    const auto* zone = Table::Zone.TryGetZoneByStage(ToBaseId(stageId));
    return zone && !GetFirstDarkStage(*zone);
}

std::optional<int> FindOpenNight(const Table::tb_Zone& zone) {
    const auto stage = GetFirstDarkStage(zone);
    // With a max stage of 21, night 20 is open and night 21 isn't. Later dark stages needn't be
    // tried, as their numbers are higher still.
    return stage && *stage < UserData::GetMaxStageId() ? stage : std::nullopt; // By day, it comes before.
}

bool HasNightToClear() {
    const auto* zone = Table::Zone.TryGetZoneById(PlayState::GetNightZoneId());
    return zone && FindOpenNight(*zone);
}

int GetCurrentNightZoneId() {
    // Ends at the first open zone with a dark stage. If all open zones are done, it is the last
    // one before a closed row; if the first row is closed, it stays FirstZoneId. This relies on
    // the rows coming in zone order.
    int current = PlayState::FirstZoneId;
    for (const auto& [id, zone] : Table::Zone.GetRows()) {
        if (!zone.Open) break;
        current = id;
        if (GetFirstDarkStage(zone)) break;
    }
    return current;
}

bool IsNeitherNightNorLeague(IngameType mode) {
    return mode != IngameType::Night && mode != IngameType::League;
}

int GetLeagueMinusTurns(int turns, int leagueLevel) {
    return Table::LeagueTurnInfo.GetMinusTurnCount(turns, leagueLevel);
}

// ---- Codes and texts ----

bool IsDifficultyDefined(std::string_view difficulty) {
    return Table::IngameDifficulty.TryGetIngameDifficultyByName(difficulty) != nullptr;
}

std::string GetTurnPurchaseStarterText(const Table::tb_IngameTurnPurchase& row) {
    if (row.DataGroupType != DataGroupType::Item || Items::GetType(row.RewardId) != ItemType::Package)
        return Texts::DefaultText;
    const auto* package = Table::ItemPackage.TryGetPackageGroupById(row.RewardId);
    if (!package) return Texts::DefaultText;
    std::vector<std::string> pieces;
    for (const int id : package->PickRowIds()) {
        const auto* entry = Table::ItemPackage.TryGetItemPackageById(id);
        // Other contents of the package are passed over, and so are ids without a row.
        if (entry && entry->DataGroupType == DataGroupType::Item && Items::GetType(entry->ItemId) == ItemType::Starter)
            pieces.push_back(Texts::FormatCount(entry->ItemId, entry->ItemCount));
    }
    return Text::Join(pieces, Values::ListSeparator);
}

std::string GetActiveBoosterText() {
    std::vector<std::string> pieces;
    // Each filled slot counts as 1, so the same item in two slots gives two pieces.
    for (const IngameItemSlot* slot : Boosters::GetActiveSlots())
        if (slot->itemRow) pieces.push_back(Texts::FormatCount(slot->itemRow->Id, 1));
    return Text::Join(pieces, Values::ListSeparator);
}

int GetEndLogCode(bool isCleared, IngameFailureType failure) {
    // A win ignores the failure. The flag splits wins into 5 and 1.
    if (isCleared) return IngamePlayStats::IsFirstKeepgoing ? 5 : 1;
    switch (failure) {
    case IngameFailureType::Out:
    case IngameFailureType::Close: return 3;
    case IngameFailureType::Crash: return 4;
    default: return 2;
    }
}

int GetOccupyResultLogCode(OccupyResultType result, IngameFailureType failure) {
    // A failure goes before the result. The codes differ from those of GetEndLogCode: Out is 4
    // here but 3 there.
    if (failure != IngameFailureType::None) return failure == IngameFailureType::Out ? 4 : 3;
    switch (result) {
    case OccupyResultType::GetEmpty:
    case OccupyResultType::FirstLoot:
    case OccupyResultType::Loot: return 1;
    case OccupyResultType::LowScore:
    case OccupyResultType::BreakShield: return 2;
    default: return 5;
    }
}

int GetFootholdType(int footholdId) {
    const auto* foothold = Table::GuildOccupy.TryGetGuildOccupyById(footholdId);
    return foothold ? int(foothold->FootholdType) : 0;
}
}
