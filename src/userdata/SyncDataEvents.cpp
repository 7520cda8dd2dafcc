#include "userdata/SyncDataEvents.h"
#include "engine/base/Log.h"
#include "protocol/PCommon.pb.h"

namespace UserData {
std::string SyncDataEventBase::getRankRedisKey(int /*rankFactor*/, const std::string& /*country*/, int64_t /*time*/) {
    NOT_BUILT();
    return {};
}
void SyncDataEventBase::SetEventInfo(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
SyncDataRankEvent::SyncDataRankEvent(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
SyncDataRankEvent* SyncDataRankEvent::GetSyncDataRankEvent(int /*eventId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataRankEvent::UpdateEventInfo(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
void SyncDataRankEvent::AddScore(int /*score*/, int /*stage*/, const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
int SyncDataRankEvent::AddGrade() {
    NOT_BUILT();
    return {};
}
bool SyncDataRankEvent::CheckAbleReceiveReward(int /*contentId*/) const {
    NOT_BUILT();
    return {};
}
bool SyncDataRankEvent::CheckAbleReceiveRewardWithoutPlay() const {
    NOT_BUILT();
    return {};
}
void SyncDataRankEvent::SetRewarded() {
    NOT_BUILT();
}
void SyncDataRankEvent::ResetRewarded() {
    NOT_BUILT();
}
bool SyncDataRankEvent::CheckIndexed(int /*index*/) const {
    NOT_BUILT();
    return {};
}
bool SyncDataRankEvent::SetIndexed(int /*index*/) {
    NOT_BUILT();
    return {};
}
void SyncDataRankEvent::ResetIndexed(int /*index*/) {
    NOT_BUILT();
}
void SyncDataRankEvent::SetRankKeyIndexed() {
    NOT_BUILT();
}
bool SyncDataRankEvent::CheckRankKeyIndexed() const {
    NOT_BUILT();
    return {};
}
int SyncDataRankEvent::GetLeagueGrade() const {
    NOT_BUILT();
    return {};
}
QuestConditionType SyncDataRankEvent::GetLeagueGradeQuestConditionType() const {
    NOT_BUILT();
    return {};
}
PMRankEvent SyncDataRankEvent::GetRankPacketData() const {
    NOT_BUILT();
    return {};
}
void SyncDataRankEvent::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
SyncDataPassEvent::SyncDataPassEvent(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
SyncDataPassEvent* SyncDataPassEvent::GetSyncDataPassEvent(int /*eventId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataPassEvent::UpdateEventInfo(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
void SyncDataPassEvent::SetJoin() {
    NOT_BUILT();
}
void SyncDataPassEvent::SetRewarded() {
    NOT_BUILT();
}
bool SyncDataPassEvent::CheckIndexed(int /*index*/) const {
    NOT_BUILT();
    return {};
}
bool SyncDataPassEvent::SetIndexed(int /*index*/) {
    NOT_BUILT();
    return {};
}
void SyncDataPassEvent::ResetIndexed(int /*index*/) {
    NOT_BUILT();
}
void SyncDataPassEvent::resetNewPassRewards() {
    NOT_BUILT();
}
SyncDataGuildEvent::SyncDataGuildEvent(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
SyncDataGuildEvent* SyncDataGuildEvent::GetSyncDataCompanyEvent(int /*eventId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataGuildEvent::UpdateEventInfo(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
void SyncDataGuildEvent::AddScore(int /*score*/, int /*stage*/, const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
void SyncDataGuildEvent::SetScore(int /*score*/) {
    NOT_BUILT();
}
void SyncDataGuildEvent::ResetScoreAfterLeaveGuild() {
    NOT_BUILT();
}
void SyncDataGuildEvent::AddHeartScore() {
    NOT_BUILT();
}
void SyncDataGuildEvent::SetJoinedEvent() {
    NOT_BUILT();
}
bool SyncDataGuildEvent::CheckJoinedEvent() const {
    NOT_BUILT();
    return {};
}
void SyncDataGuildEvent::ResetJoinedEvent() {
    NOT_BUILT();
}
void SyncDataGuildEvent::SetPlayedEvent() {
    NOT_BUILT();
}
bool SyncDataGuildEvent::CheckPlayedEvent() const {
    NOT_BUILT();
    return {};
}
void SyncDataGuildEvent::SetEventPlayDisableState(int /*eventId*/) {
    NOT_BUILT();
}
}
