// The objects of the board: chips, special chips, blocks, gimmicks, covers and walls, one row for each level of each.
#pragma once
#include "engine/base/Math.h"
#include "tables/Table.h"
#include "util/ChipElement.h"
#include "util/Elements.h"

namespace Table {
struct tb_IngameObject {
    std::string ObjectNameID, ObjectNameString;
    int Ikey = 0; // The client log's number for it.
    IngameObjectType Type = IngameObjectType::Invalid;
    ChipElement Element = ChipElement::Invalid;
    std::vector<ChipElement> GroupElements;   // Objects whose groups take this one in; empty: only itself.
    std::vector<ChipElement> MissionElements; // Objects that count for this target; empty: only itself.
    int Grade = 0;                            // Also the life it begins with.
    ::GenerateType GenerateType = ::GenerateType::Invalid;
    std::vector<std::string> GenerateElement; // "Red:2"
    float SizeRatio = 0;
    float DamageImmuneTime = 0; // Seconds after a hit on its bind.
    bool IsGravity = false, IsMatchAble = false, IsDamage = false, IsDamageToCoverBlock = false,
         IsSendSplashDamage = false;
    std::vector<ChipElement> RecvSplashDamageType; // Objects whose splashes hurt it.
    bool IsMoveAble = false, IsBreakToBoosterItem = false, IsChangeDueToPrism = false,
         IsDamageBindBlockChangePrism = false, IsOverlapDamage = false, IsRemoveAniWait = false;
    std::string ContainerPrefab, ChipPrefab, OptionPrefab;
    std::vector<int> OriginalSize, ViewSize; // Width, height.
    ::MissionType MissionType = ::MissionType::Invalid;
    std::string MissionIcon, MissionPlyIcon; // The pictures in the goal's slot and on the way there.
    ::MissionPlyType MissionPlyType = ::MissionPlyType::Max;
    std::string CreateFx, DamageFx, DamageFx_33, BreakFx, BreakFx_33, ApplyFx, SpecialMatchFx, FeverChangeFx,
        StarterItemChangeFx, TrailFx, TrailEndFx;
    std::string TouchSfx, DamageSfx, BreakSfx;
    float BreakSfx_Delay = 0;
    std::string MissionCountSfx, MoveEndSfx, SpecialMatchSfx, GenerateStartSfx, GenerateEndSfx;
    float DamageDelayTime = 0; // The shortest delay of a hit that is delayed at all.
    float BindSizeRatio = 0;   // 0: SizeRatio.
    int FinalActionId = 0;     // A big block ends with this combination.

    std::vector<ChipElement> GenerateElementList; // GenerateElement, each as often as it is handed out.

    bool HasGroupElement(ChipElement element) const;
    bool HasMissionElement(ChipElement element) const;
    bool HasRecvSplashDamageType(ChipElement element) const;
    Vector3 GetViewSizeScale() const;

    COLUMNS(tb_IngameObject, ObjectNameID, ObjectNameString, Ikey, Type, Element, GroupElements, MissionElements, Grade,
            GenerateType, GenerateElement, SizeRatio, DamageImmuneTime, IsGravity, IsMatchAble, IsDamage,
            IsDamageToCoverBlock, IsSendSplashDamage, RecvSplashDamageType, IsMoveAble, IsBreakToBoosterItem,
            IsChangeDueToPrism, IsDamageBindBlockChangePrism, IsOverlapDamage, IsRemoveAniWait, ContainerPrefab,
            ChipPrefab, OptionPrefab, OriginalSize, ViewSize, MissionType, MissionIcon, MissionPlyIcon, MissionPlyType,
            CreateFx, DamageFx, DamageFx_33, BreakFx, BreakFx_33, ApplyFx, SpecialMatchFx, FeverChangeFx,
            StarterItemChangeFx, TrailFx, TrailEndFx, TouchSfx, DamageSfx, BreakSfx, BreakSfx_Delay, MissionCountSfx,
            MoveEndSfx, SpecialMatchSfx, GenerateStartSfx, GenerateEndSfx, DamageDelayTime, BindSizeRatio,
            FinalActionId)
};

struct IngameObjectTable : TableOf<&tb_IngameObject::ObjectNameID> {
    const tb_IngameObject* TryGetIngameObjectByNameId(std::string_view name) const { return Find(name); }
    // For a grade that the element lacks, this returns its first row.
    const tb_IngameObject* TryGetIngameObjectByElementAndGrade(ChipElement element, int grade = 1) const;
    void PostLoad() override;

private:
    std::map<ChipElement, std::vector<const tb_IngameObject*>> byElement_;
};
extern IngameObjectTable IngameObject;
}
