/*
 * Counts what a gimmick waits for, in two numbers: remaining falls as soon as something is taken,
 * displayed when it arrives. With 1 left, a second TryTake fails although the counter still shows
 * 1, so no more is taken than needed. Complete runs when displayed reaches 0.
 */
#include "board/gimmicks/ConditionUnit.h"
#include "board/gimmicks/GimmickConditionTarget.h"
#include "engine/render/SpriteRenderer.h"
#include "tables/IngameObject.h"

bool ConditionUnit::SetCondition(ChipElement element, int count) {
    conditionRow = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element, 1);
    remaining = displayed = count;
    // False if there is no row; TryTake and AddOpenElement need one.
    return conditionRow;
}

bool ConditionUnit::TryTake(MissionType kind, ChipElement element) {
    const MissionPlyType shown = conditionRow->MissionPlyType;
    if (shown != MissionPlyType::TargetGimmick && shown != MissionPlyType::Max) return false;
    if (remaining < 1 || conditionRow->MissionType != kind || !conditionRow->HasMissionElement(element)) return false;
    --remaining;
    return true;
}

void ConditionUnit::CountArrived() {
    // Further arrivals after the end must not complete it twice.
    if (displayed <= 0) return;
    if (--displayed == 0)
        Complete();
    else if (counter)
        counter->UpdateCount(displayed);
}

Vector3 ConditionUnit::GetCounterPosition() const {
    return counter ? counter->spriteTarget->GetObject()->Position() : Vector3();
}

void ConditionUnit::ShowCounter(bool show) {
    if (counter) counter->GetObject()->SetActive(show);
}

void ConditionUnit::AddOpenElement(std::vector<ChipElement>& elements) const {
    // An element is listed once, even if several units wait for it.
    if (remaining > 0 && std::ranges::find(elements, conditionRow->Element) == elements.end())
        elements.push_back(conditionRow->Element);
}
