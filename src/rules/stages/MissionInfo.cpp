/*
 * Tracks the progress of one goal, with the constructor and Reduce both going through SetRemaining
 * so that total and remaining stay in step.
 */
#include "rules/stages/MissionInfo.h"
#include "tables/IngameObject.h"

MissionInfo::MissionInfo(int index, ChipElement element, int count)
    : index(index), element(element), record(Table::IngameObject.TryGetIngameObjectByElementAndGrade(element)) {
    if (record) missionType = record->MissionType;
    SetRemaining(count);
}

bool MissionInfo::IsComplete() const {
    // A goal with nothing left still waits for its whole chain of prerequisites, which therefore
    // must not form a loop.
    return (!prerequisite || prerequisite->IsComplete()) && remaining < 1;
}

bool MissionInfo::Counts(MissionType kind, ChipElement counted) const {
    return record && missionType == kind && record->HasMissionElement(counted);
}

bool MissionInfo::Names(ChipElement wanted) const {
    return element == wanted || (record && record->HasMissionElement(wanted));
}

void MissionInfo::SetRemaining(int count) {
    remaining = count;
    // The total only grows: 3 left of 5 raised to 8 makes it 8, and reducing leaves it at 8.
    total = std::max(total, count);
}

void MissionInfo::Reduce(int count) {
    SetRemaining(std::max(remaining - count, 0));
}
