/*
 * Stores for each lesson whether it was finished, skipped and rewarded, and offers its reward as a
 * claim. The setters make the block on first need, change it and then call UpdateDataToDB. The end
 * and item fields are independent: finishing a lesson grants nothing here, and granting the reward
 * does not finish it.
 */
#include "rules/tutorial/SavedTutorial.h"
#include "rules/goods/RewardRules.h"
#include "tables/TableManager.h"
#include "tables/Tutorial.h"

namespace UserData {
DESCRIBED_BLOCK(SavedTutorial)
DESCRIBED_BLOCK(SavedTest)

SavedTutorial::SavedTutorial(int id) : id(id) {
    Key = MakeSyncKey(Kind, id);
}

SavedTutorial* SavedTutorial::GetSavedTutorial(int id) {
    return FindBlock<SavedTutorial>(id);
}

std::vector<SavedTutorial*> SavedTutorial::GetAllTutorialInfo() {
    return GetObjectList<SavedTutorial>();
}

SavedTutorial& SavedTutorial::FindOrCreate(int id) {
    auto* tutorial = GetSavedTutorial(id);
    return tutorial ? *tutorial : Create<SavedTutorial>(id);
}

void SavedTutorial::SetClear(int id) {
    SavedTutorial& tutorial = FindOrCreate(id);
    tutorial.end = 1;
    tutorial.UpdateDataToDB();
}

void SavedTutorial::SetSkipClear(int id) {
    SavedTutorial& tutorial = FindOrCreate(id);
    // A skipped lesson is also an ended one, so IsTutorialCompleted treats both alike and FindDue
    // no longer offers it.
    tutorial.skip = tutorial.end = 1;
    tutorial.UpdateDataToDB();
}

void SavedTutorial::Reset(int id) {
    auto* tutorial = GetSavedTutorial(id);
    // A lesson without a block already counts as unfinished, so none is made here.
    if (!tutorial) return;
    // The item field is left alone, and through it the claim stays closed after a reset.
    tutorial->skip = tutorial->end = 0;
    tutorial->UpdateDataToDB();
}

void SavedTutorial::SetItem(int id) {
    SavedTutorial& tutorial = FindOrCreate(id);
    tutorial.item = 1;
    tutorial.UpdateDataToDB();
}

bool SavedTutorial::CheckItem(int id) {
    const auto* tutorial = GetSavedTutorial(id);
    return tutorial && tutorial->item;
}

void SavedTutorial::CheckValidation() {
    if (!Table::Tutorial.TryGetTutorialById(id))
        TableManager::AddTableVerificationResult(fmt::format("the player has the unknown tutorial {}", id));
}

void SavedTutorial::TakeDifference(SavedBlock& serverData) {
    // Only the reward mark decides; differing end or skip values do not keep the local block.
    if (item != static_cast<SavedTutorial&>(serverData).item) KeepLocalState();
}

SavedTest::SavedTest(int id, int count, std::string str) : id(id), count(count), str(std::move(str)) {
    Key = MakeSyncKey(Kind, id);
}

SavedTest* SavedTest::GetSavedTest(int id) {
    return FindBlock<SavedTest>(id);
}
}

Rewards::Claim Rewards::ClaimOf(const Table::tb_Tutorial& tutorial) {
    using UserData::SavedTutorial;
    // The id and the flag are copied into the lambdas, so the claim does not depend on the row's
    // lifetime. The saved mark, however, is read at each call of isOpen, which turns false once
    // mark has run.
    const int id = tutorial.Id;
    const bool hasReward = tutorial.DataGroupType != DataGroupType::None;
    return {.logType = MorvLogType::Tutorial,
            .isOpen = [=] { return hasReward && !SavedTutorial::CheckItem(id); },
            .mark = [=](const RewardLines&) { SavedTutorial::SetItem(id); }};
}
