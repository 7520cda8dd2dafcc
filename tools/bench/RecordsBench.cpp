/*
 * Times the record layer on a real database file: single updates, reading a whole table, and
 * opening the file. Each case owns a TemporaryDatabase, creates the one table that it needs and
 * fills it before the loop, so that only the loop is timed. The destructor closes the connection
 * and deletes the folder.
 */
#include "engine/records/Records.h"
#include "userdata/Records.h"
#include <benchmark/benchmark.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
struct TemporaryDatabase {
    // Has to stay above the connection: members are initialized in this order, and Open reads the
    // folder.
    const fs::path folder = fs::temp_directory_path() / fmt::format("bench-{}", getpid());
    std::unique_ptr<SqlConnection> connection = Open();

    std::unique_ptr<SqlConnection> Open() {
        fs::create_directories(folder);
        return std::make_unique<SqlConnection>(folder / "player.db", "petals");
    }
    ~TemporaryDatabase() {
        connection.reset();
        fs::remove_all(folder);
    }
};

// The account is the widest row of the game; each of its setters is one of these.
void ThousandCommittedUpdates(benchmark::State& state) {
    TemporaryDatabase database;
    Records::CreateTable<AccountDB>(*database.connection);
    AccountDB account{.AccountId = "5f2c81d0a6", .Nickname = "Wren"};
    Records::Insert(*database.connection, account);
    for (auto _ : state)
        for (int i = 0; i < 1000; ++i) {
            // A changed value makes each Replace write a row that differs. No transaction
            // surrounds them, so each is committed alone, and the figure is for all 1,000.
            ++account.StarCount;
            Records::Replace(*database.connection, account);
        }
}
BENCHMARK(ThousandCommittedUpdates)->Name("1,000 committed updates of a row")->Unit(benchmark::kMillisecond);

void ReadFiveThousandBlocks(benchmark::State& state) {
    TemporaryDatabase database;
    Records::CreateTable<SyncDataDB>(*database.connection);
    // One commit for the 5,000 rows keeps the preparation short. Their ids run from 0 to 34'993 in
    // steps of 7.
    database.connection->Transaction([&] {
        for (int64_t id = 0; id < 5000; ++id)
            Records::Insert(*database.connection, SyncDataDB{id * 7, 1, 1, std::string(120, 'x')});
    });
    for (auto _ : state) benchmark::DoNotOptimize(Records::ReadAll<SyncDataDB>(*database.connection));
}
BENCHMARK(ReadFiveThousandBlocks)->Name("read 5,000 rows")->Unit(benchmark::kMillisecond);

void OpenDatabase(benchmark::State& state) {
    TemporaryDatabase database;
    Records::CreateTable<AccountDB>(*database.connection);
    for (auto _ : state) {
        // Closed first, because the assignment alone would open the new connection while the old
        // one still holds the file. Closing is therefore part of the time.
        database.connection.reset();
        database.connection = database.Open();
    }
}
BENCHMARK(OpenDatabase)->Name("open the database")->Unit(benchmark::kMillisecond);
}
