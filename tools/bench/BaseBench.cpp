// JSON texts of 1 MB, made of plain rows like those of the tables and of the player's state.
#include "engine/base/JsonRecord.h"
#include <benchmark/benchmark.h>

namespace {
struct Goal {
    int Kind = 0, Count = 0;
    DESCRIBE_RECORD(Goal, void, Kind, Count)
};
// Mixes a key beyond 32 bits, plain numbers, a flag, texts, a list of numbers and a list of
// records.
struct Row {
    int64_t Key = 0;
    int ClientSeq = 0, ServerSeq = 0, Level = 0, Score = 0;
    bool IsNew = false;
    float Rate = 0;
    std::string Name, Icon;
    std::vector<int> Costs;
    std::vector<Goal> Goals;
    DESCRIBE_RECORD(Row, void, Key, ClientSeq, ServerSeq, Level, Score, IsNew, Rate, Name, Icon, Costs, Goals)
};
struct Table {
    std::vector<Row> Rows;
    DESCRIBE_RECORD(Table, void, Rows)
};

// Built at the first call and kept, so that the benchmarks work on the very same text.
const std::string& Megabyte() {
    static const std::string text = [] {
        Table table;
        // About 220 bytes a row make up the megabyte. Row 2, for example, has ServerSeq 1, Level
        // 2, Score 1954 and IsNew true. The values follow the order in which Row declares its
        // fields, so moving a field there changes what they fill.
        for (int i = 0; i < 4600; ++i)
            table.Rows.push_back({30'000'010'100 + i,
                                  i,
                                  i / 2,
                                  i % 40,
                                  i * 977,
                                  i % 2 == 0,
                                  float(i) / 7,
                                  "Character_" + std::to_string(i),
                                  "icon_flower",
                                  {i, 100, 2500},
                                  {{1, i}, {7, 30}}});
        return ToJson(table);
    }();
    return text;
}

void JsonParse(benchmark::State& state) {
    // DoNotOptimize keeps the compiler from dropping a result that nobody reads.
    for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(Megabyte()));
    // Iterations times the length of the text lets the report show bytes per second.
    state.SetBytesProcessed(int64_t(state.iterations() * Megabyte().size()));
}
BENCHMARK(JsonParse)->Name("parse 1 MB of JSON")->Unit(benchmark::kMillisecond);

void JsonIntoRecords(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(FromJson<Table>(Megabyte()));
    state.SetBytesProcessed(int64_t(state.iterations() * Megabyte().size()));
}
BENCHMARK(JsonIntoRecords)->Name("read 1 MB of JSON into records")->Unit(benchmark::kMillisecond);

void JsonFromRecords(benchmark::State& state) {
    // Read once before the loop, so that only writing is timed.
    const auto table = FromJson<Table>(Megabyte());
    for (auto _ : state) benchmark::DoNotOptimize(ToJson(table));
    state.SetBytesProcessed(int64_t(state.iterations() * Megabyte().size()));
}
BENCHMARK(JsonFromRecords)->Name("write 1 MB of records as JSON")->Unit(benchmark::kMillisecond);

void JsonSmallRecord(benchmark::State& state) { // One row of the player's state.
    // The other fields keep their defaults and the lists stay empty, so this shows the cost of a
    // single call rather than of volume.
    const std::string text = ToJson(Row{.Key = 30'000'010'100, .Name = "Character_1"});
    for (auto _ : state) benchmark::DoNotOptimize(FromJson<Row>(text));
}
BENCHMARK(JsonSmallRecord)->Name("read a small record")->Unit(benchmark::kMicrosecond);
}
