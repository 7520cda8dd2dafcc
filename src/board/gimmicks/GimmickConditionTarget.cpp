/*
 * Shows an icon with a number and plays the clips and effects for its changes. Setup picks the
 * icon, UpdateCount shows a hit, and PlayComplete ends at 0 and tells its caller how long the last
 * clip runs.
 */
#include "board/gimmicks/GimmickConditionTarget.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/render/Atlas.h"
#include "engine/render/SpriteRenderer.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

using namespace ObjectAnimDefine;
using namespace FxNameDefine;

DESCRIBED(GimmickConditionTarget)

void GimmickConditionTarget::Setup(std::string_view icon, int count) {
    spriteTarget->sprite = FindSprite(icon);
    SetCount(count);
    PlayClip(OB_idle);
}

void GimmickConditionTarget::UpdateCount(int count) {
    SetCount(count);
    Play(Block_Object_Curtain_Count);
    PlayClip(OB_hit);
}

float GimmickConditionTarget::PlayComplete(bool withEffect) {
    SetCount(0);
    if (withEffect) Play(Block_Object_Curtain_Center_Destroy);
    return PlayClip(OB_remove);
}

void GimmickConditionTarget::Play(std::string_view effect) {
    // Hung on the counter's parent, so the effect isn't a child of the counter itself.
    FxManager::PlayFx(effect, {.parent = GetObject()->Parent(), .target = spriteTarget->GetObject()});
}

// No idle clip has to follow, since it would only put the counter back.
float GimmickConditionTarget::PlayClip(std::string_view name) {
    auto* player = Get<ClipPlayer>();
    // Without a player or clip the length is 0.
    return player && player->Play(name) ? player->Find(name)->Length() : 0;
}
