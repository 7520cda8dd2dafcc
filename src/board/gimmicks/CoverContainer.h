// A cover of a cell: fog and dark clouds over its chip, a bed or tile under it, a curtain, a hidden picture. Its life
// is its level, and each level has a view of its own.
#pragma once
#include "board/views/DimColors.h"
#include "engine/base/Delegate.h"
#include "engine/render/SortingLayer.h"
#include "engine/scene/Component.h"
#include "util/ChipElement.h"
#include "util/Elements.h"

class AreaInfo;
class ChipUnit;
class ChipUnitGroupEdge;
class FxInstance;
namespace Table {
struct tb_IngameObject;
}

class CoverContainer : public Component {
public:
    using Gone = Delegate<void(AreaInfo*)>;

    int life = 0;
    bool isAppearing = false; // A bed that was just thrown takes no damage yet.
    const Table::tb_IngameObject* row = nullptr;
    Ref<ChipUnit> view;
    Ref<AreaInfo> area;
    Delegate<void(bool)> setDim; // Called after each change of the dimming.

    void Init(AreaInfo* cell, const Table::tb_IngameObject* row, Gone onGone);
    void Damage(int damage);
    void GrowLife(int max);
    void Break(bool playEffects);

    float PlayClip(std::string_view name, float speed = 1); // Returns the clip's length in seconds.
    float GetClipLength(std::string_view name) const;
    void PlayAppearClip();
    void PlayDamageFx();
    void HideForAppear();
    void PlayAppear();

    void SetDimmed(bool dim);
    void SetSortingOrder(int order); // On the layer of its kind.
    void SetSortingOrder(int order, SortingLayer layer);
    void SetViewActive(bool active);
    ChipUnitGroupEdge* GetGroupEdge() const; // Null without an outline.

    void StartIdleEffect();
    void StopIdleEffect();

private:
    void ShowNewLevel();
    void RebuildView();
    Sequence AfterFade(float seconds);
    Sequence RebuildAfter(float seconds);
    Sequence Appear();
    Sequence Idle();
    FxInstance* PlayFx(std::string_view name);

    Gone onGone_;
    ChipElement element_ = ChipElement::Invalid;
    DimColors colors_;
    SequenceRef rebuild_, idle_;
    UseRef<FxInstance> idleFx_;
    DESCRIBE(CoverContainer, Component)
};
