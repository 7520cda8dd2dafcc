#include "rules/log/ClientLogManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "rules/events/PassState.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/RewardTexts.h"
#include "rules/goods/SavedItem.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/log/LogColumns.h"
#include "rules/log/LogKeys.h"
#include "rules/plays/PlayNote.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "tables/Shop.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/BuildPatchInfo.h"
#include "util/ChipElement.h"
#include "util/GameIds.h"
#include "util/TimeStamp.h"

namespace ClientLogManager {
using namespace Columns;

namespace {
constexpr int ActorPc = 10;
constexpr std::string_view LogChannel = "morvex-log", RecordStart = "{", RecordEnd = "}";
constexpr size_t KeptRecordCount = 200;
constexpr const char *ClearedText = "True", *NotClearedText = "False";

std::map<std::string, int, std::less<>> counters;
std::map<std::string, std::string, std::less<>> texts;
std::map<LogKey, LogCounterSet> contexts;
std::deque<LogD> finishedRecords;
}

void Initialize() {
    counters = {{std::string(StageLogKeys::BuyTurn), 0}};
    texts = {{std::string(StageLogKeys::StageClear), NotClearedText}};
    const auto listen = [](auto& event, auto* handler) {
        if (!event.Contains(handler)) event.Add(handler);
    };
    listen(AnalyticsEvents::ValueSet, SetStatText);
    listen(AnalyticsEvents::CountAdded, AddCounter);
    listen(AnalyticsEvents::CountSet, SetCounter);
}

// ---- Statistics of the running stage ----

int GetCounter(std::string_view key) {
    const auto found = counters.find(key);
    return found == counters.end() ? 0 : found->second;
}

void AddCounter(std::string_view key, int amount) {
    counters[std::string(key)] += amount;
}

void SetCounter(std::string_view key, int value) {
    counters[std::string(key)] = value;
}

void SetStatText(std::string_view key, std::string_view value) {
    texts[std::string(key)] = Text::ToLower(value);
}

std::string GetStatText(std::string_view key) {
    const auto found = texts.find(key);
    return found == texts.end() ? std::string() : found->second;
}

void Clear() {
    for (auto& [key, value] : counters) value = 0;
    for (auto& [key, text] : texts) text = key == StageLogKeys::StageClear ? NotClearedText : "";
    for (const ChipElement colour :
         {ChipElement::Red, ChipElement::Green, ChipElement::Blue, ChipElement::Yellow, ChipElement::Purple})
        SetCounter(Text::Format(StageLogKeys::NormalBlock, EnumText(colour)), 0);
}

// ---- Contexts ----

LogCounterSet CreateLogContext(MorvLogType logType, RewardTableType tableType, int tableId) {
    LogKey key;
    do key = LogKey(Random::Range(10'000, 2'000'000'000));
    while (contexts.contains(key));
    return contexts[key] = {key, logType, tableType, tableId};
}

LogKey NewKey(MorvLogType logType, RewardTableType tableType, int tableId) {
    return CreateLogContext(logType, tableType, tableId).key;
}

std::optional<LogCounterSet> FindLogContext(LogKey key) {
    const auto found = contexts.find(key);
    return found == contexts.end() ? std::nullopt : std::optional(found->second);
}

std::optional<LogCounterSet> TakeLogContext(LogKey key) {
    const auto taken = contexts.extract(key);
    return taken ? std::optional(taken.mapped()) : std::nullopt;
}

std::optional<LogCounterSet> TakeCheckedLogContext(LogKey key, MorvLogType logType) {
    const auto context = TakeLogContext(key);
    if (!context)
        Log::Error("no log context {} for a change of type {}", int(key), EnumText(logType));
    else if (context->logType != logType)
        Log::Error("the log context {} is of type {}, not {}", int(key), EnumText(context->logType), EnumText(logType));
    return context;
}

LogCounterSet CopyLogContext(const LogCounterSet& context) {
    return CreateLogContext(context.logType, context.tableType, context.tableId);
}

LogCounterSet CopyLogContextType(const LogCounterSet& context) {
    return CreateLogContext(context.logType);
}

// ---- Records ----

LogD NewLogRecord(LogId id) {
    LogD record;
    record.seq = PlayState::NextLogSeq();
    record.log_id = int(id);
    record.log_name = EnumText(id);
    record.actor_code = ActorPc;
    record.client_time = TimeStamp::GetServerNow();
    return record;
}

void Keep(LogD record) {
    UserData::WhenStored([record = std::move(record)] {
        if (finishedRecords.size() == KeptRecordCount) finishedRecords.pop_front();
        finishedRecords.push_back(record);
    });
}

const std::deque<LogD>& GetFinishedRecords() {
    return finishedRecords;
}

std::string ToText(const LogD& record) {
    static const LogD empty;
    std::vector<std::string> columns;
    for (const FieldInfo& field : LogD::StaticType().fields) {
        if (field.value->equal(field.In(&record), field.In(&empty))) continue;
        if (field.value->kind == ValueKind::Text)
            columns.push_back(fmt::format("{} {}", field.name, *static_cast<const std::string*>(field.In(&record))));
        else
            columns.push_back(fmt::format("{} {}", field.name,
                                          field.value->kind == ValueKind::Int64
                                              ? *static_cast<const int64_t*>(field.In(&record))
                                              : *static_cast<const int*>(field.In(&record))));
    }
    return fmt::format("{} {}{}{}", LogChannel, RecordStart, Text::Join(columns, ", "), RecordEnd);
}

// ---- Goods ----

namespace {
// The prize of a stage without gold, and a product that costs nothing, are no news.
bool IsSilentDecrease(MorvLogType logType, LogKey key) {
    if (logType == MorvLogType::IngameClear) return true;
    if (logType != MorvLogType::ShopBuyPay) return false;
    const auto context = FindLogContext(key);
    if (!context || context->tableType != RewardTableType::Shop) return false;
    const auto* product = Table::Shop.TryGetShopById(context->tableId);
    if (!product || product->Price != 0) return false;
    TakeLogContext(key);
    return true;
}

int GetLoggedBuffSeconds(int itemId) {
    const bool hasBuff = itemId == FixedItemId::Heart || itemId == FixedItemId::NHeart;
    return hasBuff ? UserData::SavedBuff::GetBuffRemainSec(itemId) : 0;
}
}

void WriteGoodsChangeLog(int itemId, int delta, MorvLogType logType, LogKey key) {
    const int loggedId = Items::NormalizeEventCoinId(itemId);
    const bool isCurrency = Items::IsGoodsId(loggedId), isIncrease = delta > 0;
    if (isCurrency && delta == 0 && IsSilentDecrease(logType, key)) return;

    const LogCounterSet cause = TakeCheckedLogContext(key, logType).value_or(LogCounterSet{});
    const int buffSeconds = GetLoggedBuffSeconds(loggedId);
    const std::string buffEnd =
        buffSeconds > 0 ? TimeStamp::ToTimeText(TimeStamp::GetServerNow() + buffSeconds) : Texts::DefaultText;
    const auto write = [&](LogId kind, const auto&... columns) {
        Write(kind, columns..., log_detail_code = logType, data_str1 = buffSeconds, data_str2 = buffEnd,
              target_code = Entity::Stage, target_account_id = Stages::GetPlayingId(),
              target_name = Stages::GetPlayKey(), data_num5 = cause.logType, data_num6 = cause.tableType,
              data_num7 = cause.tableId);
    };

    const int64_t amount = std::abs(int64_t(delta));
    const int count = RewardManager::GetCount(itemId);
    if (!isCurrency) {
        write(isIncrease ? LogId::ItemIncrease : LogId::ItemDecrease, entity_code = Entity::Item, entity_id = loggedId,
              entity_num1 = Items::GetType(loggedId), use_num1 = amount, new_num1 = count);
        return;
    }
    const bool isDiamond = loggedId == FixedItemId::Diamond || loggedId == FixedItemId::FreeDiamond ||
                           loggedId == FixedItemId::PaidDiamond;
    const int diamonds = isIncrease ? RewardManager::GetDiamond() : count;
    write(isIncrease ? LogId::MoneyIncrease : LogId::MoneyDecrease, entity_code = Entity::Currency,
          entity_id = loggedId, entity_grade = Rewards::RollSkinpartGrade(loggedId), use_num2 = amount,
          new_num2 = count, new_num1 = isDiamond ? diamonds : 0);
}

void WriteShopPurchaseLog(int shopId, int logDetail, const RewardLines& rewards, bool flag) {
    const auto* product = Table::Shop.TryGetShopById(shopId);
    if (!product) return;
    const bool isCash = product->ShopGoodsType == ShopGoodsType::Cash;
    const int priceItem = RewardManager::GetItemIdOfGoods(product->ShopGoodsType);
    const int balance = isCash ? 0 : RewardManager::GetCount(priceItem); // The price is paid by now.
    const auto write = [&](LogId kind, const auto&... columns) {
        Write(kind, columns..., entity_id = shopId, use_num1 = 1, use_num2 = product->Price, new_num2 = balance,
              data_num1 = priceItem, data_num2 = product->ShopCategoryType, data_num3 = Stages::ToLogFlag(flag),
              data_str4 = RewardTexts::FormatAll(rewards));
    };

    if (product->ShopCategoryType == ShopCategoryType::Ingame) {
        write(LogId::InGamePurchase, target_code = Entity::Stage, target_account_id = Stages::GetPlayingId(),
              target_name = Stages::GetPlayKey());
        return;
    }
    const bool isOfPass = product->ShopCategoryType == ShopCategoryType::Passshop;
    write(LogId::UishopPurchase, log_detail_code = isCash ? int(MorvLogType::InappPurchase) : logDetail,
          data_str1 = isOfPass ? Passes::GetEndDateText() : Texts::DefaultText);
}

// ---- Stages ----

void WriteStageStartLog(IngameType mode, const StageStartLogRecord& start) {
    const auto write = [&](LogId kind, const auto&... columns) {
        Write(kind, columns..., entity_code = Entity::Stage, entity_id = start.stageId, entity_dbid = start.playKey,
              entity_grade = start.difficulty, entity_lv = start.zoneId, log_detail_code = start.clearedBefore,
              new_num1 = start.ticketCount, data_num1 = start.tryCount, data_str2 = start.startItems,
              target_account_id = start.modeCharacterId, target_num1 = start.modeCharacterLevel);
    };
    if (mode == IngameType::Normal)
        write(LogId::StageStart, old_num2 = start.starCount,
              target_num2 = Text::ParseLong(BuildPatchInfo::GetAppVersionCode()).value_or(0),
              target_str1 = BuildPatchInfo::GetVersionWithBuildType());
    if (mode == IngameType::Night) write(LogId::NightStageStart);
}

namespace {
StageResultLogRecord MakeStageResult(IngameType mode, const StageEnd& end) {
    StageResultLogRecord result;
    result.stageId = end.stageId;
    result.playKey = IngameState::PlayKey;
    result.difficulty = int(IngameState::GetDifficulty());
    result.zoneId = Table::Zone.GetZoneIdByStage(Stages::ToBaseId(end.stageId));
    result.remainingTurns = end.course.remainingTurns;
    result.turnsUsed = end.course.usedTurns;
    result.clearGold = end.clearGold;
    result.ticketCount = Stages::GetPlayTicketCount(mode);
    result.turnPurchaseCount = GetCounter(StageLogKeys::BuyTurn);
    result.gravityCount = GetCounter(StageLogKeys::GravityCount);
    result.playSeconds = GetCounter(StageLogKeys::PlayTime);
    result.missionPercent = GetMissionProgress(end.isCleared);
    result.specialChipText = IngamePlayStats::GetSpecialChipsLogText();
    result.itemUseText = IngamePlayStats::GetUsedItemsLogText();
    result.colourBlockText = end.course.brokenChips;
    result.zoneFlag = end.zoneFlag;
    result.resultCode = Stages::GetEndLogCode(end.isCleared, end.failure);
    result.clearStreak = end.clearStreak;
    result.skillUsed = IngameState::Outcome.abilityApplied;
    if (mode == IngameType::Night) {
        result.firstClearCode = Stages::ToLogFlag(end.isFirstClear);
        return result;
    }
    result.score = end.course.score;
    result.newStars = end.newStars;
    result.prevStarCount = end.prevStarCount;
    result.availableStars = PlayState::GetAvailableStarCount();
    result.shuffleCount = end.course.shuffleCount;
    result.maxCombo = end.course.maxCombo;
    return result;
}
}

bool WriteStageEnd(const StageEnd& end) {
    if (!UserData::HasIngameStartNote()) {
        Log::Debug("stage {} ends, but none had begun", end.stageId);
        return false;
    }
    AnalyticsEvents::SetCount(StageLogKeys::StageID, end.stageId);
    UserData::ClearIngameStartNote();
    AnalyticsEvents::SetCount(StageLogKeys::RemainTurn, end.course.remainingTurns);
    AnalyticsEvents::SetValue(StageLogKeys::StageClear, end.isCleared ? ClearedText : NotClearedText);
    AnalyticsEvents::SetCount(StageLogKeys::PlayTime, end.course.playSeconds);
    AnalyticsEvents::SetCount(StageLogKeys::ComboMin, end.course.minCombo);
    AnalyticsEvents::SetCount(StageLogKeys::ComboMax, end.course.maxCombo);
    AnalyticsEvents::SetCount(StageLogKeys::P_Score_Base, end.course.scoreBeforeBonus);
    AnalyticsEvents::SetCount(StageLogKeys::P_Score_Burst, end.course.bonusScore);
    WriteStageEndLog(IngameState::CurrentType, MakeStageResult(IngameState::CurrentType, end));
    Clear();
    return true;
}

void WriteStageEndLog(IngameType mode, const StageResultLogRecord& result) {
    const auto write = [&](LogId kind, const auto&... columns) {
        Write(kind, columns..., log_detail_code = result.resultCode, entity_grade = result.difficulty,
              entity_lv = result.zoneId, old_str3 = result.score, use_num1 = result.clearGold,
              use_num2 = result.newStars, new_num1 = result.ticketCount, new_num2 = result.availableStars,
              data_num2 = result.gravityCount, data_num4 = result.shuffleCount, data_str1 = result.specialChipText,
              target_code = result.maxCombo, target_num1 = result.zoneFlag,
              target_num2 = Text::ParseLong(BuildPatchInfo::GetAppVersionCode()).value_or(0),
              target_name = result.clearStreak, data_num6 = Stages::ToLogFlag(result.skillUsed),
              entity_code = Entity::Stage, entity_id = result.stageId, entity_dbid = result.playKey,
              entity_num1 = result.remainingTurns, old_num1 = result.turnsUsed, data_num1 = result.turnPurchaseCount,
              data_num3 = result.playSeconds, data_num7 = result.missionPercent, data_str2 = result.itemUseText,
              data_str3 = result.colourBlockText);
    };
    if (mode == IngameType::Normal)
        write(LogId::StageEnd, old_num2 = result.prevStarCount,
              target_str1 = BuildPatchInfo::GetVersionWithBuildType());
    if (mode == IngameType::Night) write(LogId::NightStageEnd, old_num2 = result.firstClearCode);
}

void WriteUnfinishedStageClose() {
    const auto note = UserData::GetIngameStartNote();
    if (!note || note->stage == 0 || UserData::GetIngameWinNote()) return; // The next start records a win.
    StageEnd end;
    end.stageId = note->stage;
    end.failure = IngameFailureType::Close;
    WriteStageEnd(end);
}

int GetMissionProgress(bool isCleared) {
    return isCleared ? 100 : IngameState::GetMissionDonePercent();
}
}
