// Objects that belong together: the members of a flower bed or mine break all at once, knots untie one another, and all
// candles go out together.
#pragma once
#include "board/Directions.h"
#include "board/gimmicks/GimmickHandlerBase.h"
#include "util/ChipElement.h"
#include <map>
#include <memory>

class ChipUnitGroupEdge;

class GroupGimmickUnit : public std::enable_shared_from_this<GroupGimmickUnit> { // One member of a group.
public:
    virtual ~GroupGimmickUnit() = default;

    int groupId = 0;
    UseRef<Chip> chip;
    Ref<AreaInfo> cell;
    Ref<ChipUnitGroupEdge> edge; // Its part of the group's outline; null if it has none.
    ChipElement element = ChipElement::Invalid;

    virtual void Init() = 0; // Sets the callbacks of the chip.
    virtual void Setup() {}  // Called once all chips are on the board.
    virtual bool BreaksWithGroup() const { return true; }
    void ReleaseEdge();

protected:
    bool IsLinked(Direction direction) const; // True if another member is there.
};

class GroupGimmickHandler : public GimmickHandlerBase {
public:
    using Group = std::vector<std::shared_ptr<GroupGimmickUnit>>; // In the order of their registration.

    void Register(int groupId, Chip* chip);
    void OnBoardBuilt();
    void OnGravityChanged(Direction gravity); // Candles lean.
    void SetDimmed(bool dim);

    Group GetGroup(int groupId) const;      // A copy. Empty for an unknown group.
    int GetGroupId(const Chip* chip) const; // 0 without a group.
    std::vector<Chip*> GetChipsOfGroup(const Chip* chip) const;
    bool CanBreakAlone(const Chip* chip) const; // False if it breaks with its group.

    void RemoveGroup(int groupId);
    void RemoveChip(const Chip* chip);

private:
    std::map<int, Group> groups_;
};
