// Blocks: the player's progress, one small record for each thing owned or tracked. A block is a JSON text in a row of
// its own, and one live object from its first save on. Operations change it and end with UpdateDataToDB.
#pragma once
#include "engine/base/Reflect.h"
#include "protocol/Enums.h"
#include "userdata/Records.h"
#include <memory>

namespace UserData {
class SavedBlock : public Object {
public:
    int64_t Key = 0;   // Kind and id.
    int ClientSeq = 0; // The number of the last change; -1: the service has deleted the block.
    int ServerSeq = 0; // The last change that the service has confirmed.

    virtual std::string GetJson();
    virtual void CheckValidation() {} // Against the tables, after loading.
    virtual void TakeDifference(SavedBlock& /*serverData*/) {}
    virtual void UpdateServerSeqToDB(int serverSeq);

    void UpdateDataToDB(); // A change: advances ClientSeq.
    void UpdateToDB();     // Stores the block as it is.
    void Remove();
    bool IsInDelState() const { return ClientSeq == -1; }
    SyncDataDB GetSaved();

    DESCRIBE(SavedBlock, void, Key, ClientSeq, ServerSeq)

protected:
    void KeepLocalState(); // The service's copy differs: it has to learn the block again.

private:
    friend class SavedBlocks;
};

int64_t MakeSyncKey(SyncDataType kind, int id);
SyncDataType GetSyncKind(int64_t key);

// In the source of each class of blocks: DESCRIBED, and rows of its Kind are read as such blocks.
#define DESCRIBED_BLOCK(Class)                                                                                         \
    DESCRIBED(Class)                                                                                                   \
    static const bool isBlock##Class = ::UserData::AddBlockClass(Class::Kind, Class::StaticType);
bool AddBlockClass(SyncDataType kind, const TypeInfo& (*type)());

// ---- All blocks, loaded on first use ----

void LoadSavedBlocks(); // Each return to the title reads them again.
SavedBlock* GetSavedBlock(int64_t key);
SavedBlock& StoreNewBlock(std::unique_ptr<SavedBlock> block); // Returns the older block if the key is in use.
// Stores nothing. Null if the game has no such kind.
std::unique_ptr<SavedBlock> CreateSavedBlock(const SyncDataDB& row);
void RemoveSavedBlock(int64_t key);
void RemoveSavedBlockOf(SyncDataType kind, int id);
std::vector<SavedBlock*> GetSavedBlocks(SyncDataType kind);

// ---- Each class of blocks, which names its Kind ----

// Makes, stores and returns a block; constructors alone store nothing.
template <class T, class... Args> T& Create(Args&&... args) {
    return static_cast<T&>(StoreNewBlock(std::make_unique<T>(std::forward<Args>(args)...)));
}
template <class T> T* FindBlock(int id) {
    return static_cast<T*>(GetSavedBlock(MakeSyncKey(T::Kind, id)));
}
template <class T> std::vector<T*> GetObjectList() {
    std::vector<T*> blocks;
    for (SavedBlock* block : GetSavedBlocks(T::Kind)) blocks.push_back(static_cast<T*>(block));
    return blocks;
}

// ---- What the service has to learn, and what it answers ----

std::vector<int64_t> GetStoredKeys();
std::vector<SyncDataDB> GetUnsyncedRows();
std::vector<int64_t> GetDeletedSyncKeys();
void CompareSavedBlock(SavedBlock& serverData);
void SetServerSeq(int64_t key, int serverSeq);
}
