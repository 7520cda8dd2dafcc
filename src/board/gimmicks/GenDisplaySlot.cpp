/*
 * Lights one marker while gravity points its way. Refresh compares the two directions, and only a
 * change goes on to Switch, which plays a switching clip and then the idle clip that matches it.
 * Deactivate and PlayHit act only on a lit marker.
 */
#include "board/gimmicks/GenDisplaySlot.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "engine/animation/ClipPlayer.h"
#include "util/Definitions.h"

using namespace ObjectAnimDefine;

DESCRIBED(GenDisplaySlot)

void GenDisplaySlot::Init(Point2 cell, Direction direction) {
    cell_ = cell;
    direction_ = direction;
    // Unknown differs from both true and false, so the first Refresh plays a clip even when the
    // marker starts off.
    isActive_ = {};
    GetObject()->SetLayerOfAll(0);
    GetObject()->SetLocalPosition(Directions::ToVector(direction) * -46);
    GetObject()->SetRotation(Quaternion::FromAxis({0, 0, 1}, Directions::GetAngleFromBelow(direction)));
}

void GenDisplaySlot::Refresh() {
    const bool isActive = direction_ == Board::GetGravityDirection();
    if (isActive_ == isActive) return;
    AreaInfo* cell = AreaInfoManager::GetArea(cell_);
    if (isActive && cell) cell->genDisplaySlot = this;
    Switch(isActive);
}

void GenDisplaySlot::Deactivate() {
    if (isActive_ == true) Switch(false);
}

void GenDisplaySlot::PlayHit() {
    if (isActive_ == true) PlayClip(OB_hit);
}

void GenDisplaySlot::Switch(bool isActive) {
    isActive_ = isActive;
    // A second turn of gravity has to stop the old sequence, or its late idle clip would replace
    // the new one.
    StopSequence(switching_);
    StartSequence(switching_, PlaySwitch());
}

Sequence GenDisplaySlot::PlaySwitch() {
    const float seconds = PlayClip(*isActive_ ? OB_on_create : OB_off_create);
    co_await Seconds(seconds > 0 ? seconds : 0.1f);
    PlayClip(*isActive_ ? OB_on_idle : OB_off_idle);
}

float GenDisplaySlot::PlayClip(std::string_view name) {
    auto* player = GetObject()->GetBelow<ClipPlayer>();
    return player && player->Play(name) ? player->Find(name)->Length() : 0;
}
