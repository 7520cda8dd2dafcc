/*
 * Builds client log messages, compares progress from another device with the local one, and holds
 * the server's latest time message.
 */
#include "rules/service/Conversions.h"
#include "protocol/PClientData.pb.h"
#include "protocol/PCommon.pb.h"
#include "protocol/SharedFields.h"
#include "userdata/LogD.h"
#include "userdata/UserData.h"

PMClientlog Protocol::ToClientLogMessage(const LogD& record) {
    PMClientlog message;
    Protocol::CopyFields(record, message);
    message.set_clienttime(std::to_string(record.client_time));
    return message;
}

bool Protocol::CompareUserProgress(const PMUserProgress& progress) {
    if (progress.deviceid() == UserData::GetDeviceId()) return false;
    const int stage = UserData::GetMaxStageId(), purchaseTime = UserData::GetInappPurchaseTime();
    // True here means that stage and purchase time disagree: a message at stage 50 against a local
    // 40 needs an older purchase. Equal stages give true at once.
    if (progress.maxstage() > stage) return progress.inapppurchasetime() < purchaseTime;
    if (progress.maxstage() < stage) return progress.inapppurchasetime() > purchaseTime;
    return true;
}

namespace {
std::unique_ptr<const PMServerTime> serverTimeInfo;
}

void TimeStamp::SetServerTimeInfo(const PMServerTime& info) {
    // The earlier copy is destroyed, so pointers from GetServerTimeInfo must not be kept across
    // this call. Before the first call they are null.
    serverTimeInfo = std::make_unique<const PMServerTime>(info);
}

const PMServerTime* TimeStamp::GetServerTimeInfo() {
    return serverTimeInfo.get();
}
