// Objects that belong together: the members of a flower bed or mine break all at once, knots untie one another, and all
// candles go out together.
#pragma once
#include "board/Directions.h"
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/scene/Sequence.h"
#include "util/ChipElement.h"
#include <map>
#include <memory>

class ChipUnitGroupEdge;

class GroupGimmickUnit : public std::enable_shared_from_this<GroupGimmickUnit> { // one member
public:
    virtual ~GroupGimmickUnit() = default;

    int groupId = 0;
    UseRef<Chip> chip;
    Ref<AreaInfo> cell;
    Ref<ChipUnitGroupEdge> edge; // its part of the group's outline; some have none
    ChipElement element = ChipElement::Invalid;

    virtual void Init() = 0;                              // hooks the chip
    virtual void Setup() {}                               // once all stand on the board
    virtual bool BreaksWithGroup() const { return true; } // else alone
    void ReleaseEdge();

protected:
    bool IsLinked(Direction direction) const; // to another member
};

class GroupGimmickHandler : public GimmickHandlerBase {
public:
    using Group = std::vector<std::shared_ptr<GroupGimmickUnit>>; // in the order of their registration

    void Register(int groupId, Chip* chip);
    void OnBoardBuilt();
    void OnGravityChanged(Direction gravity); // candles lean
    void SetDimmed(bool dim);
    void Clear() override;

    Group GetGroup(int groupId) const;                          // a copy; empty: there is none
    int GetGroupId(const Chip* chip) const;                     // 0: none
    std::vector<Chip*> GetChipsOfGroup(const Chip* chip) const; // of the chip's group
    bool CanBreakAlone(const Chip* chip) const;                 // else its group breaks it

    void RemoveGroup(int groupId);
    void RemoveChip(const Chip* chip);

private:
    std::map<int, Group> groups_;
};
