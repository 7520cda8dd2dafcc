// Loading all tables from their packs until every look-up is ready, and finding a text.
#include "engine/scene/Frame.h"
#include "tables/AllTables.h"
#include "tables/Locale.h"
#include "tables/TableManager.h"
#include <benchmark/benchmark.h>

namespace {
void Load() {
    TableManager::LoadAllTables();
    while (TableManager::BundleLoadCount > 0) Frame::Run(false);
}

// Tables keep the rows of two files: these take their places.
void Forget(Table::AnyTable& table) {
    table.Load("Id");
    table.Load("");
}

void LoadTables(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        for (const Table::TableFile& file : Table::AllTables()) Forget(file.table);
        Forget(Table::Locale);
        Forget(Table::FallbackLocale);
        state.ResumeTiming();
        Load();
    }
}
BENCHMARK(LoadTables)->Name("load all tables")->Unit(benchmark::kMillisecond);

void FindText(benchmark::State& state) {
    Load();
    for (auto _ : state) benchmark::DoNotOptimize(TableManager::GetLocaleText("CHARACTER_MAPLE"));
}
BENCHMARK(FindText)->Name("look a text up");
}
