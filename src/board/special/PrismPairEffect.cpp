/*
 * Builds and plays the blows that reach every cell in view: that of two prisms and that of the
 * colour bomb. Each blow has two halves. A Build function fixes the targets with their delays, and
 * a Play sequence shows the effects. The halves don't wait for each other; their times fit only
 * because both use the same row columns and constants, so a change of time on one side needs the
 * same change on the other. Both sequences release the busy chips first and keep their effect hold
 * for RestTime longer.
 */
#include "board/special/PrismPairEffect.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/IngameClock.h"
#include "board/special/PushActions.h"
#include "board/views/BoardFx.h"
#include "board/views/ObjectActionList.h"
#include "core/SoundManager.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
constexpr float DynamiteTime = 1.8f; // Seconds until the colour bomb goes off.
constexpr float DynamiteRest = 0.1f;
constexpr float RestTime = 0.2f; // Seconds that the board still waits after the blow.

float GetWaveStep() {
    return TableManager::GetConstFloat(ConstKey::AllClearWaveStep);
}

// Hits all cells in view at one moment. Special chips there go off after `specialDelay`.
DamageTargets BuildTargets(float delay, bool paint, float specialDelay) {
    DamageTargets targets;
    // Taken once before the loop, so that all targets of this blow carry the same number.
    const int hitId = Board::GetInstance()->NextDamageNo();
    for (const auto& cell : AreaInfoManager::AllCells()) {
        if (!Board::IsInBoard(cell->point)) continue;
        Chip* chip = cell->chip;
        // A cell without a chip becomes a target too; its point then tells where the hit lands.
        targets.emplace_back(chip, delay, paint, hitId, cell->point);
        if (!chip) continue;
        const bool hasAction = chip->specialActionId != 0 && chip->specialActionId != Chip::SuppressedAction;
        chip->SetBreakDelay(hasAction ? specialDelay : 0);
    }
    return targets;
}

// Seconds until two prisms strike.
float GetStrikeDelay(const PrismPairEffect::Row& row) {
    // With a StartFxDelay of 0.5 and a wave step of 0.05, this is 0.5 + 4 * 0.05 = 0.7. The damage
    // and the sound both take it from here.
    return row.StartFxDelay + 4 * GetWaveStep();
}
Sequence PlayStrike(float delay) {
    co_await IngameClock::Wait(delay);
    SoundManager::PlaySound("bomb-pair");
    StageMainBoard::PlayShake();
}
}

DamageTargets PrismPairEffect::BuildAllClearTargets(Chip& prism, const Row& row) {
    // Without a partner the prism stands in for it and gets isDamage itself. The reference has to
    // be bound before partnerChip is set to null below.
    Chip& partner = prism.partnerChip ? *prism.partnerChip : prism;
    const auto isPainted = [](const Chip& chip) { return chip.GetCell() && chip.GetCell()->IsPainted(); };
    partner.isDamage = true;
    prism.partnerChip = nullptr;
    return BuildTargets(GetStrikeDelay(row), isPainted(prism) || isPainted(partner),
                        row.StartFxDelay + row.DelayCombineTime);
}

// The chips are blown away ring by ring, from the prism outward.
Sequence PrismPairEffect::PlayAllClearSequence(UseRef<Chip> prism, const Row* row) {
    const Hold effect = Board::BeginPlayingEffect("two prisms");
    Hold busy = Board::GetInstance()->busyChips.Take("two prisms");
    // Cell and place are copied before the first wait, because the prism may no longer exist
    // afterwards.
    const Point2 center = prism->cellPoint;
    const Vector3 place = prism->GetLocalPosition();
    std::vector<UseRef<Chip>> chips; // Fruit that falls in while this runs is spared.
    for (const auto& cell : AreaInfoManager::AllCells())
        if (cell->chip && Board::IsInBoard(cell->point)) chips.push_back(cell->chip);
    // Runs beside this sequence, so that the length of the start effect doesn't shift the strike.
    IngameClock::StartRoutine(PlayStrike(GetStrikeDelay(*row)));
    prism->SetOverlayAlpha(0);
    if (const UseRef<FxInstance> start = FxManager::PlayFx(row->StartFx, FxOnBoard(place)))
        co_await Seconds(start->Lifetime());
    FxManager::PlayFx(row->FxName, FxOnBoard(place));
    if (const ObjectActionGroup* group = ObjectActionList::GetGroup(row->BreakActionBundle))
        for (Chip* chip : chips) {
            // Chips may have gone during the start effect, so each is checked again.
            if (!chip || !CanBePushed(*chip) || IsSpecial(chip)) continue;
            // From a prism at (4, 4), a chip at (6, 3) is in ring max(2, 1) = 2 and starts two
            // wave steps late.
            const int ring = std::max(std::abs(chip->GetCellX() - center.x), std::abs(chip->GetCellY() - center.y));
            const Vector3 way{0, chip->GetLocalPosition().y - place.y, 0};
            PlayPushActions(*group, *chip, {way.Normalized(), GetWaveStep() * float(ring)});
        }
    busy.Release();
    co_await IngameClock::Wait(RestTime);
}

DamageTargets PrismPairEffect::BuildDynamiteTargets(const Chip& chip, const Row& row) {
    const AreaInfo* cell = chip.GetCell();
    return BuildTargets(GetWaveStep() + DynamiteTime, cell && cell->IsPainted(),
                        row.StartFxDelay + row.DelayCombineTime);
}

Sequence PrismPairEffect::PlayDynamiteSequence(UseRef<Chip> chip, Action onFinished) {
    const Hold effect = Board::BeginPlayingEffect("colour bomb");
    Hold busy = Board::GetInstance()->busyChips.Take("colour bomb");
    const Vector3 place = chip->GetLocalPosition();
    co_await IngameClock::Wait(DynamiteTime - 0.001f);
    FxManager::PlayFx(FxNameDefine::Block_Object_Big_Block_Dynamite_Destroy, FxOnBoard(place));
    // Called while the busy hold is still in place; DynamiteRest passes before it is released.
    onFinished();
    co_await IngameClock::Wait(DynamiteRest);
    busy.Release();
    co_await IngameClock::Wait(RestTime);
}
