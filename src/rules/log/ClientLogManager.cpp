/*
 * Holds in memory the counters and texts of the running stage, the contexts of coming changes and
 * a bounded queue of finished records. Statistics come in by direct calls or through the three
 * events that Initialize subscribes to, and Clear brings them back to their start values. A
 * context is stored under a random key, and is later read with FindLogContext or removed with
 * TakeLogContext. A record starts in NewLogRecord, gets its columns from Write and passes through
 * Keep, which queues it when UserData runs the callback.
 */
#include "rules/log/ClientLogManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/log/EventLog.h"
#include "rules/log/LogColumns.h"
#include "rules/log/LogKeys.h"
#include "userdata/UserData.h"
#include "util/ChipElement.h"
#include "util/TimeStamp.h"

namespace ClientLogManager {
using namespace Columns;

namespace {
constexpr int ActorPc = 10;
constexpr std::string_view LogChannel = "morvex-log", RecordStart = "{", RecordEnd = "}";
constexpr size_t KeptRecordCount = 200;
constexpr const char* NotClearedText = "False";

std::map<std::string, int, std::less<>> counters;
std::map<std::string, std::string, std::less<>> texts;
std::map<LogKey, LogCounterSet> contexts;
std::deque<LogD> finishedRecords;
}

void Initialize() {
    counters = {{std::string(StageLogKeys::BuyTurn), 0}};
    texts = {{std::string(StageLogKeys::StageClear), NotClearedText}};
    // A handler is added only if the event lacks it, so a second Initialize doesn't make each
    // reported count add up twice.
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
    // An unknown name reads as 0 and isn't inserted.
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
    // The names stay in the map. StageClear goes back to "False", which is stored directly and so
    // keeps its capital, unlike a text from SetStatText.
    for (auto& [key, text] : texts) text = key == StageLogKeys::StageClear ? NotClearedText : "";
    for (const ChipElement colour :
         {ChipElement::Red, ChipElement::Green, ChipElement::Blue, ChipElement::Yellow, ChipElement::Purple})
        SetCounter(Text::Format(StageLogKeys::NormalBlock, EnumText(colour)), 0);
}

// ---- Contexts ----

LogCounterSet CreateLogContext(MorvLogType logType, RewardTableType tableType, int tableId) {
    LogKey key;
    // Drawn again while a live context holds the number. The range starts at 10'000, so no key
    // equals LogKey::None, which is 0.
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
    // Finds and removes in one step, so a second take of the same key returns nullopt.
    const auto taken = contexts.extract(key);
    return taken ? std::optional(taken.mapped()) : std::nullopt;
}

// A wrong type is only logged: the context is removed all the same, and the caller still receives
// it.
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

// Only the type is carried over: the new context has its own key, no table and table id 0.
LogCounterSet CopyLogContextType(const LogCounterSet& context) {
    return CreateLogContext(context.logType);
}

// ---- Records ----

LogD NewLogRecord(LogId id) {
    LogD record;
    // The number is taken at once, so a record that is never kept still uses one up.
    record.seq = PlayState::NextLogSeq();
    record.log_id = int(id);
    record.log_name = EnumText(id);
    record.actor_code = ActorPc;
    record.client_time = TimeStamp::GetServerNow();
    return record;
}

void Keep(LogD record) {
    UserData::WhenStored([record = std::move(record)] {
        // The oldest record leaves before the new one enters, so the queue never holds more than
        // 200.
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
        // Compared with a default record, so a column that was set to its default value isn't
        // listed either.
        if (field.value->equal(field.In(&record), field.In(&empty))) continue;
        // The field comes as an untyped pointer, so the cast must fit its kind; what is neither
        // Text nor Int64 is read as int.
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

void WriteBuilderLog(const std::string& command) {
    Write(LogId::Builder, data_str4 = command);
}
}
