/*
 * Keeps requests to the service as saved blocks and closes them when their report arrives. A
 * request is pending until UpdateServerWorkedState finds it by id, applies the result for a
 * canceled or cleared wish, and marks it as done and to be deleted. Signals about the wish are
 * handed to WhenStored within the same transaction.
 */
#include "rules/service/SyncDataServerWork.h"
#include "protocol/PCommon.pb.h"
#include "rules/passes/WishLamps.h"
#include "rules/stages/PlayState.h"
#include "userdata/UserData.h"
#include "util/Parsing.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SyncDataServerWork)

namespace {
// The values are saved as numbers in state, where 0 marks a new request.
enum State { Requested, Done };

SyncDataServerWork* FindIf(const std::function<bool(const SyncDataServerWork&)>& isWanted) {
    for (auto* work : SyncDataServerWork::GetAllServerWorkInfo())
        if (isWanted(*work)) return work;
    return nullptr;
}
}

SyncDataServerWork::SyncDataServerWork(int id) : id(id) {
    Key = MakeSyncKey(Kind, id);
}

SyncDataServerWork* SyncDataServerWork::GetSyncDataServerWork(int id) {
    return FindBlock<SyncDataServerWork>(id);
}

std::vector<SyncDataServerWork*> SyncDataServerWork::GetAllServerWorkInfo() {
    return GetObjectList<SyncDataServerWork>();
}

std::vector<SyncDataServerWork*> SyncDataServerWork::GetAllRequestServerWorkInfo() {
    auto works = GetAllServerWorkInfo();
    // Done works can still be in the list, so they are filtered out here.
    std::erase_if(works, [](const SyncDataServerWork* work) { return work->state != Requested; });
    return works;
}

SyncDataServerWork* SyncDataServerWork::GetGuildPresent(serverWorkType workType, int eventUniqueId, int targetId) {
    return FindIf([&](const SyncDataServerWork& work) {
        // All three values must match, and a done work never does, so a finished request does not
        // block a new one.
        return work.state == Requested && work.workType == workType && work.eventUniqueId == eventUniqueId &&
               work.targetId == targetId;
    });
}

SyncDataServerWork& SyncDataServerWork::AddServerWork(serverWorkType workType, int eventUniqueId, int targetId,
                                                      const std::string& strValue, int value1) {
    // Asking twice gives back the first request, with its old strValue and value1.
    if (auto* pending = GetGuildPresent(workType, eventUniqueId, targetId)) return *pending;
    auto work = std::make_unique<SyncDataServerWork>(PlayState::NextEventNum());
    work->workType = workType;
    work->eventUniqueId = eventUniqueId;
    work->targetId = targetId;
    work->time = TimeStamp::GetServerNow();
    work->strValue = strValue;
    work->value1 = value1;
    return static_cast<SyncDataServerWork&>(StoreNewBlock(std::move(work)));
}

void SyncDataServerWork::UpdateServerWorkedState(const PMServerWork& report) {
    auto* work = GetSyncDataServerWork(report.id());
    // Lets each work take effect once, however often it is reported.
    if (!work || work->state != Requested) return;
    const auto type = Parsing::ParseProtoEnumName<serverWorkType>(report.worktype());
    Transaction([&] {
        if (type == serverWorkType::WishCancel) {
            ServerData::DropWishLamp();
            // Listeners are told by way of WhenStored and not at once, as the transaction is still
            // open here.
            WhenStored([] { wishCanceled(); });
        }
        if (type == serverWorkType::WishClear) {
            AfterWorkWishClear(report);
            WhenStored([] { wishCleared(); });
        }
        // Reached for every type, so a work that is no wish is closed as well.
        work->state = Done;
        work->UpdateDataToDB();
        work->UpdateToDelState();
    });
}

void SyncDataServerWork::AfterWorkWishClear(const PMServerWork& report) {
    ServerData::PayInstantCompletion(report.time(), report.value1());
}
}
