// Curtains close a rectangle of cells until their condition is met, then open row by row from below.
#pragma once
#include "board/gimmicks/ConditionUnit.h"
#include "engine/scene/Sequence.h"

class AreaInfo;
struct CurtainCoverInfo;

class CurtainUnit : public ConditionUnit, public std::enable_shared_from_this<CurtainUnit> {
public:
    bool Init(AreaInfo* cell, const CurtainCoverInfo& record); // False if it can't hang there.
    void BuildEdges();
    void Open();
    std::string_view GetArrivalSound() const override;

private:
    void Complete() override { Open(); }
    static Sequence OpenSequence(std::shared_ptr<CurtainUnit> unit, float wait);

    std::map<int, std::vector<Ref<AreaInfo>>> rows_; // By y.
    bool isOpening_ = false;
};

class CurtainHandler : public ConditionHandler<CurtainUnit> {
public:
    void Register(AreaInfo* cell, const CurtainCoverInfo& record);
    void BuildEdges();
    bool OpenAll(); // True if there were any.
    void RemoveUnit(int id);
};
