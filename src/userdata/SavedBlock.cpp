/*
 * Keeps the player's blocks as live objects over the rows of SyncDataDB. The first lookup loads
 * every row, builds an object of the class registered for its kind, and then lets the loaded
 * blocks check themselves. A change runs through UpdateDataToDB, which advances ClientSeq and
 * writes the whole block as JSON. A block counts as unsynced while ClientSeq and ServerSeq differ,
 * and SetServerSeq records what the service confirmed. The free functions work on one shared
 * SavedBlocks, which owns the objects, so callers only borrow pointers.
 */
#include "userdata/SavedBlock.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"
#include "userdata/BlankBlocks.h"
#include "userdata/RowCache.h"

namespace UserData {
DESCRIBED(SavedBlock)

namespace {
// Ten decimal digits for the id: the largest int, 2,147,483,647, stays below the factor, so ids of
// one kind never run into the next kind.
constexpr int64_t KindFactor = 10'000'000'000;
// LastSeq lies below the int limit of 2,147,483,647, so adding 1 cannot overflow.
constexpr int LastSeq = 2'000'000'000, FirstSeqAgain = 100;

using BlockClasses = std::map<SyncDataType, const TypeInfo& (*)()>;
// A local static exists from its first use on. DESCRIBED_BLOCK registers classes during static
// initialization, where the order between source files is not fixed, so a plain global map might
// not be constructed yet.
BlockClasses& Classes() {
    static BlockClasses classes;
    return classes;
}
}

// The live blocks by their key. A block that leaves lives on until the next title, for those who still look at it; its
// changes are stored no more.
class SavedBlocks final : RowCache {
public:
    using Map = std::map<int64_t, std::unique_ptr<SavedBlock>>;

    const Map& All() {
        if (!isLoaded_) Load();
        return blocks_;
    }
    SavedBlock* Find(int64_t key) {
        const auto found = All().find(key);
        return found == All().end() ? nullptr : found->second.get();
    }
    // The key should be free: assigning over an entry destroys the older block at once instead of
    // retiring it. StoreNewBlock looks for an existing block first.
    SavedBlock& Add(std::unique_ptr<SavedBlock> block) {
        // Has to come before the new block is stored, since its row takes the place of the damaged
        // one with the same key.
        SetDamagedRowAside(block->Key);
        return *(blocks_[block->Key] = std::move(block));
    }
    void Remove(int64_t key) {
        const auto found = blocks_.find(key);
        if (found != blocks_.end()) Retire(std::move(blocks_.extract(found).mapped()));
    }
    // Forget moves the live blocks into retired_, and the clear then destroys them with those
    // retired earlier. Pointers to blocks from before this call are invalid afterwards.
    void LoadAnew() {
        Forget();
        retired_.clear();
        Load();
    }

private:
    void Load();
    void Forget() override {
        for (auto& [key, block] : blocks_) Retire(std::move(block));
        blocks_.clear();
        isLoaded_ = false;
    }
    // The vector owns pointers, so its growth does not move the blocks and borrowed pointers hold
    // until LoadAnew.
    void Retire(std::unique_ptr<SavedBlock> block) {
        block->Retire();
        retired_.push_back(std::move(block));
    }
    void SetDamagedRowAside(int64_t key);

    Map blocks_;
    std::vector<std::unique_ptr<SavedBlock>> retired_;
    std::map<int64_t, std::string> damagedTexts_; // Texts that are no block, by the key of their row.
    bool isLoaded_ = false;
};

namespace {
SavedBlocks& Blocks() {
    static SavedBlocks blocks;
    return blocks;
}
}

// Expects blocks_ to be empty, as on first use or after Forget. Rows of an unknown kind are only
// logged and stay in the table. A damaged row gives no block, so lookups return null and a new
// block can be made under its key.
void SavedBlocks::Load() {
    Database().CreateTable<SyncDataDB>();
    const auto rows = QueryTable<SyncDataDB>();
    damagedTexts_.clear();
    isLoaded_ = true; // The checks below ask for blocks themselves.
    for (const SyncDataDB& row : rows) {
        try {
            if (auto block = CreateSavedBlock(row))
                blocks_[row.Key] = std::move(block);
            else
                Log::Error("row {} of SyncDataDB is of a kind that no block has", row.Key);
        } catch (const JsonError& error) { // One damaged row must not lock the player out.
            Log::Error("row {} of SyncDataDB is unreadable: {}", row.Key, error.what());
            damagedTexts_[row.Key] = row.Info;
        }
    }
    // A second pass, so that a check finds all the other blocks already loaded. Blocks added
    // meanwhile do not disturb the loop over the map, but a check must not remove its own block,
    // since the loop still stands on that entry.
    for (const auto& [key, block] : blocks_) block->CheckValidation();
}

// Extracting takes the text out of the map, so each damaged text is copied to LogDB at most once.
// Keys without a damaged row end at the empty node.
void SavedBlocks::SetDamagedRowAside(int64_t key) {
    const auto damaged = damagedTexts_.extract(key);
    if (!damaged) return;
    Database().CreateTable<LogDB>();
    SaveRecord(LogDB{key, "damaged", damaged.mapped()});
}

std::string SavedBlock::GetJson() {
    JsonWriter writer;
    WriteRecord(writer, GetType(), this);
    return writer.Take();
}

// Examples: 41 becomes 42, 0 and the deleted mark -1 both become 1, and 2,000,000,000 becomes 100.
// The result is therefore never 0 or -1, the two values with a meaning of their own.
void SavedBlock::UpdateDataToDB() {
    ClientSeq = ClientSeq < LastSeq ? std::max(ClientSeq, 0) + 1 : FirstSeqAgain; // 0 would mean never stored.
    UpdateToDB();
}

void SavedBlock::UpdateToDB() {
    // A removed block may still be held by someone, and its key may belong to a newer block by
    // now. Saving it would bring the deleted row back or overwrite the newer one.
    if (IsAlive())
        SaveRecord(GetSaved());
    else
        Log::Error("block {} was changed after it had been removed", Key);
}

// ClientSeq stays as it is. If it is 8 and the service confirms 7, the block remains unsynced;
// confirming 8 settles it.
void SavedBlock::UpdateServerSeqToDB(int serverSeq) {
    ServerSeq = serverSeq;
    UpdateToDB();
}

// The object is retired and not destroyed, so the caller may still finish its work with it. A
// second call does nothing, which also protects the row of a newer block with the same key.
void SavedBlock::Remove() {
    if (!IsAlive()) return;
    DeleteRecord(SyncDataDB{Key, 0, 0, {}});
    Blocks().Remove(Key);
}

SyncDataDB SavedBlock::GetSaved() {
    return {Key, ClientSeq, ServerSeq, GetJson()};
}

// Advancing ClientSeq makes it differ from ServerSeq, which puts the block among the rows of
// GetUnsyncedRows.
void SavedBlock::KeepLocalState() {
    Log::Debug("the service has another state of block {}", Key);
    UpdateDataToDB();
}

// False if the kind already has a class; the first one registered stays.
bool AddBlockClass(SyncDataType kind, const TypeInfo& (*type)()) {
    return Classes().emplace(kind, type).second;
}

// Kind 3 with id 42 gives 30,000,000,042, and GetSyncKind divides that back to 3. Ids must not be
// negative: id -1 of kind 3 would give 29,999,999,999, a key of kind 2.
int64_t MakeSyncKey(SyncDataType kind, int id) {
    return int64_t(kind) * KindFactor + id;
}

SyncDataType GetSyncKind(int64_t key) {
    return SyncDataType(key / KindFactor);
}

void LoadSavedBlocks() {
    Blocks().LoadAnew();
}

SavedBlock* GetSavedBlock(int64_t key) {
    return Blocks().Find(key);
}

// The lookup also makes sure that the stored rows are loaded before a key is taken as free. If it
// is in use, the block passed in is destroyed on return, so callers must go on with the returned
// reference.
SavedBlock& StoreNewBlock(std::unique_ptr<SavedBlock> block) {
    if (SavedBlock* existing = GetSavedBlock(block->Key)) {
        Log::Error("block {} was made a second time", block->Key);
        return *existing;
    }
    SavedBlock& stored = Blocks().Add(std::move(block));
    stored.UpdateDataToDB();
    return stored;
}

// Holds the block without writing a row. One with ClientSeq 0 stays out of GetStoredKeys until its
// first UpdateDataToDB.
SavedBlock& KeepBlankBlock(std::unique_ptr<SavedBlock> block) {
    return Blocks().Add(std::move(block));
}

std::unique_ptr<SavedBlock> CreateSavedBlock(const SyncDataDB& row) {
    const auto found = Classes().find(GetSyncKind(row.Key));
    if (found == Classes().end()) return nullptr;
    const TypeInfo& type = found->second();
    // Owned before the text is parsed, so a JsonError thrown below does not leak the object.
    std::unique_ptr<SavedBlock> block(static_cast<SavedBlock*>(type.create()));
    ReadRecord(Json::Parse(row.Info), type, block.get());
    block->Key = row.Key; // The columns hold over the text.
    block->ClientSeq = row.ClientSeq;
    block->ServerSeq = row.ServerSeq;
    return block;
}

void RemoveSavedBlock(int64_t key) {
    if (SavedBlock* block = GetSavedBlock(key)) block->Remove();
}

void RemoveSavedBlockOf(SyncDataType kind, int id) {
    RemoveSavedBlock(MakeSyncKey(kind, id));
}

// Keys are sorted, so a kind is one unbroken range: kind 3 runs from 30,000,000,000 up to but not
// including 40,000,000,000. The result is in order of id, and being a copy of the pointers it lets
// the caller remove blocks while going through it.
std::vector<SavedBlock*> GetSavedBlocks(SyncDataType kind) {
    const auto& all = Blocks().All();
    const auto end = all.lower_bound(MakeSyncKey(kind, 0) + KindFactor);
    std::vector<SavedBlock*> blocks;
    for (auto entry = all.lower_bound(MakeSyncKey(kind, 0)); entry != end; ++entry)
        blocks.push_back(entry->second.get());
    return blocks;
}

std::vector<int64_t> GetStoredKeys() {
    std::vector<int64_t> keys;
    for (const auto& [key, block] : Blocks().All())
        if (block->ClientSeq != 0) keys.push_back(key); // Blank blocks have no row yet.
    return keys;
}

std::vector<SyncDataDB> GetUnsyncedRows() {
    std::vector<SyncDataDB> rows;
    // Blank blocks have 0 in both numbers and so are left out.
    for (const auto& [key, block] : Blocks().All())
        if (block->ClientSeq != block->ServerSeq) rows.push_back(block->GetSaved());
    return rows;
}

std::vector<int64_t> GetDeletedSyncKeys() {
    std::vector<int64_t> keys;
    for (const auto& [key, block] : Blocks().All())
        if (block->IsInDelState()) keys.push_back(key);
    return keys;
}

// The block's own class decides what a difference means. Keys without a local block are ignored.
void CompareSavedBlock(SavedBlock& serverData) {
    if (SavedBlock* block = GetSavedBlock(serverData.Key)) block->TakeDifference(serverData);
}

void SetServerSeq(int64_t key, int serverSeq) {
    if (SavedBlock* block = GetSavedBlock(key)) block->UpdateServerSeqToDB(serverSeq);
}
}
