/*
 * Turns the actions of a table bundle into tweens that shift, rotate or scale chips. PushAway
 * picks the chips of a cell list and hands each to PlayPushActions, which filters nothing itself,
 * so other callers must test CanBePushed first. The options of an action are read by index, and
 * their meaning depends on its name.
 */
#include "board/special/PushActions.h"
#include "board/cells/AreaInfo.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTweener.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"
#include "tables/IngameObject.h"

bool CanBePushed(const Chip& chip) {
    return chip.record->IsDamage && chip.record->IsMatchAble && !chip.IsBound();
}

void PlayPushActions(const ObjectActionGroup& bundle, Chip& chip, const ChipPush& push) {
    for (const ObjectAction& action : bundle.listAction) {
        const auto play = [&](TweenChannel channel, Vector3 from, Vector3 to) {
            // A delay in the push replaces that of the action, even if it is 0.
            chip.PlayTween(channel, push.delay.value_or(action.GetOptionFloat(0)), action.Duration, push.fromRest, from,
                           to, action.AnimCurve);
        };
        const bool isRelative = action.GetOptionBool(1);
        if (action.Name == ActionName::MoveAction) {
            const Vector3 from = action.GetOptionBool(2) ? chip.GetRootLocalPosition() : action.GetOptionVector(4);
            // With direction (0, 1, 0) and 30 in option 3, a relative move ends 30 above its
            // start.
            const Vector3 way = push.direction * float(action.GetOptionInt(3));
            play(TweenChannel::Position, from, isRelative ? from + way : action.GetOptionVector(5));
        } else if (action.Name == ActionName::RotateAction) {
            Vector3 to = action.GetOptionVector(3);
            // Only z is mirrored; x and y stay as the table has them.
            to.z *= push.turn;
            play(TweenChannel::Rotation, isRelative ? chip.GetRootLocalEulerAngles() : action.GetOptionVector(2), to);
        } else if (action.Name == ActionName::ScaleAction) {
            play(TweenChannel::Scale, isRelative ? chip.GetRootLocalScale() : action.GetOptionVector(2),
                 action.GetOptionVector(3));
        }
    }
}

void PushAway(std::string_view bundle, Point2 center, std::span<AreaInfo* const> cells) {
    const ObjectActionGroup* group = ObjectActionList::GetGroup(bundle);
    // An unknown bundle pushes nothing.
    if (!group) return;
    for (const AreaInfo* cell : cells)
        if (Chip* chip = cell->chip; chip && CanBePushed(*chip) && !IsSpecial(chip))
            PlayPushActions(*group, *chip,
                            {(chip->GetLocalPosition() - BoardSpace::CellToPosition(center)).Normalized()});
}
