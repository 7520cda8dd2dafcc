/*
 * Keeps a list of requests to the service as saved blocks. AddServerWork stores a request unless
 * the same one is still pending, and UpdateServerWorkedState closes it when the report arrives,
 * applying the result for wishes. A work goes from Requested to Done once and is then removed.
 */
#include "rules/service/SavedServerWork.h"
#include "engine/base/Log.h"
#include "protocol/PCommon.pb.h"
#include "rules/log/EventLog.h"
#include "rules/log/QuestEvents.h"
#include "rules/passes/WishLamps.h"
#include "userdata/UserData.h"
#include "util/Parsing.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedServerWork)

namespace {
// Saved as a plain number, so the order must not change; a new work starts at 0, which is
// Requested.
enum State { Requested, Done };

SavedServerWork* FindIf(const std::function<bool(const SavedServerWork&)>& isWanted) {
    for (auto* work : SavedServerWork::GetAllServerWorkInfo())
        if (isWanted(*work)) return work;
    return nullptr;
}
}

SavedServerWork::SavedServerWork(int id) : id(id) {
    Key = MakeSyncKey(Kind, id);
}

SavedServerWork* SavedServerWork::GetSavedServerWork(int id) {
    return FindBlock<SavedServerWork>(id);
}

std::vector<SavedServerWork*> SavedServerWork::GetAllServerWorkInfo() {
    return GetObjectList<SavedServerWork>();
}

std::vector<SavedServerWork*> SavedServerWork::GetAllRequestServerWorkInfo() {
    auto works = GetAllServerWorkInfo();
    std::erase_if(works, [](const SavedServerWork* work) { return work->state != Requested; });
    return works;
}

SavedServerWork* SavedServerWork::GetGuildPresent(ServerWorkType workType, int eventUniqueId, int targetId) {
    // Finished works do not match, so the same work can be requested again later.
    return FindIf([&](const SavedServerWork& work) {
        return work.state == Requested && work.workType == workType && work.eventUniqueId == eventUniqueId &&
               work.targetId == targetId;
    });
}

SavedServerWork& SavedServerWork::AddServerWork(ServerWorkType workType, int eventUniqueId, int targetId,
                                                const std::string& strValue, int value1) {
    // The pending request is returned as it is; the new strValue and value1 are not taken over.
    if (auto* pending = GetGuildPresent(workType, eventUniqueId, targetId)) return *pending;
    auto work = std::make_unique<SavedServerWork>(PlayState::NextEventNum());
    work->workType = workType;
    work->eventUniqueId = eventUniqueId;
    work->targetId = targetId;
    work->time = TimeStamp::GetServerNow();
    work->strValue = strValue;
    work->value1 = value1;
    // The store now owns the block, and the reference points to the stored one.
    return static_cast<SavedServerWork&>(StoreNewBlock(std::move(work)));
}

void SavedServerWork::UpdateServerWorkedState(const PMServerWork& report) {
    auto* work = GetSavedServerWork(report.id());
    // A report that comes twice, or for an unknown id, must not cancel or complete a wish again.
    if (!work || work->state != Requested) return;
    const auto type = Parsing::ParseModelEnum<ServerWorkType>(report.worktype());
    // An unknown type is only logged. The work is still closed below, or it would stay pending for
    // ever.
    if (!type) Log::Error("there is no server work {}", report.worktype());
    Transaction([&] {
        if (type == ServerWorkType::WishCancel) WishLamps::Cancel();
        if (type == ServerWorkType::WishClear) AfterWorkWishClear(report);
        work->state = Done;
        work->UpdateDataToDB();
        work->Remove();
    });
}

void SavedServerWork::AfterWorkWishClear(const PMServerWork& report) {
    if (WishLamps::Complete(report.time(), report.value1())) return;
    // It counts even if it has no price here, and the wish burns on.
    QuestProgressUpdater::ApplyQuestUpdates({{QuestConditionType::WishlampImmediateCommit, 1}});
}
}
