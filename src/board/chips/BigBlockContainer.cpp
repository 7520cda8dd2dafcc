/*
 * Runs an object made of pieces, in two steps. TryDamage asks Choose what a hit may take and, once
 * the base class accepts it, moves the piece from pieces_ to hitPieces_. Later OnDamageApplied
 * takes the pieces from that queue in the same order and shows their clips. So pieces_ is ahead of
 * what the player sees, and a further hit can't choose a piece that is already spoken for.
 */
#include "board/chips/BigBlockContainer.h"
#include "board/Board.h"
#include "board/chips/ChipBigColorUnit.h"
#include "board/chips/ChipTypeRule.h"
#include "board/chips/ChipUnit.h"
#include "board/map/CellLayerInfo.h"
#include "board/special/ChipLaunchManager.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"
#include "util/Definitions.h"

DESCRIBED(BigBlockContainer)
using namespace ObjectAnimDefine;

bool BigBlockContainer::IsBomb() const {
    return record->Element == ChipElement::BigColorBomb;
}
// The lid counts until its view is switched off, so also while its last clip plays. isLidHit_
// tells the two phases apart.
bool BigBlockContainer::HasLid() const {
    return specialChipUnit && specialChipUnit->IsActive();
}
float BigBlockContainer::GetNormalScale() const {
    // The size follows the width in cells: 2 gives scale 1, and 3 gives 1.5. DuckBox takes it from
    // its record instead.
    return record->Element == ChipElement::DuckBox ? record->GetViewSizeScale().x : float(cellSize.x) * 0.5f;
}
ChipBigColorUnit* BigBlockContainer::GetUnit(const Piece& piece) const {
    // The cast turns a negative index into a huge one, so a single comparison covers both ends.
    // There may be more pieces than views; those get null.
    return size_t(piece.unit) < listUnit.size() ? listUnit[size_t(piece.unit)].Get() : nullptr;
}
// Pieces with an accepted hit have left the list, so they no longer draw a prism splash.
bool BigBlockContainer::HasSlotOfElement(ChipElement element) const {
    return std::ranges::any_of(pieces_, [&](const Piece& piece) { return piece.element == element; });
}

std::string BigBlockContainer::TakePieceIcon() {
    // Icons come out in the order in which ShowPieceHit added them, and an empty string means that
    // none is waiting.
    if (pieceIcons_.empty()) return {};
    std::string icon = std::move(pieceIcons_.front());
    pieceIcons_.pop_front();
    return icon;
}

// ---- Set-up ----

void BigBlockContainer::InitFromRecord(int x, int y, ObjectRow row, const LayerInfoRef& layer) {
    viewRoot = rootObj;
    viewUnit = rootObj ? rootObj->Get<ChipUnit>() : nullptr;
    Chip::InitFromRecord(x, y, row, layer);
    const auto* given = dynamic_cast<const BigBlockLayerInfo*>(layer.get());
    // Without layer data of this type, life and size stay as the base set-up left them.
    if (given) {
        life = maxLife = given->level;
        cellSize = {given->width, given->height};
        if (given->direction != Direction::Invalid) chipDirection = given->direction;
    }
    // Must follow the lines above, because the normal scale is computed from cellSize.
    SetViewScale(GetNormalScale());
    if (viewUnit) viewUnit->SetSortingOrder(30 + 10 * y);
    if (specialChipUnit) specialChipUnit->SetActive(true);
    isLidHit_ = false;
    MakePieces(given);
    PlayChangeAnimation();
    const size_t seed = std::hash<std::string>()(Board::GetInstance()->chipRandomKey);
    // The picks depend on the key of the board and on the cell, so the same key and the same order
    // of hits choose the same pieces.
    slotRandom_ = RandomGenerator(seed ^ uint64_t(x + y));
}

void BigBlockContainer::MakePieces(const BigBlockLayerInfo* layer) {
    pieces_.clear();
    hitPieces_.clear();
    pieceIcons_.clear();
    // Spreads the counts out into single pieces: an element with count 2 and another with count 1
    // give units 0, 1 and 2.
    if (layer)
        for (const auto& [element, count] : layer->contents)
            for (int i = 0; i < count; ++i) pieces_.push_back({element, int(pieces_.size())});
    // Without contents there is one piece for each point of life. The element Invalid marks it as
    // one that any colour can hit.
    if (pieces_.empty())
        for (int i = 0; i < life; ++i) pieces_.push_back({ChipElement::Invalid, i});
    for (size_t i = 0; i < listUnit.size(); ++i) {
        if (!listUnit[i]) continue;
        // A bomb keeps its views active even where no piece belongs to them; elsewhere the surplus
        // ones are hidden.
        listUnit[i]->SetActive(i < pieces_.size() || IsBomb());
        if (i < pieces_.size()) listUnit[i]->Setup(record->Element, pieces_[i].element);
    }
}

void BigBlockContainer::RefreshRecord() {
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(record->Element, life);
    // A row of another grade is ignored, so the present record stays if the table has none for
    // this life.
    if (row && row->Grade == life) record = row;
    Chip::RefreshRecord();
}

// ---- Hits ----

bool BigBlockContainer::TryDamage(PendingDamage hit) {
    // Ice and leaves take the first hits, which cost no piece.
    if (pendingDamage + damageInFlight < bindLevel) {
        // With a bindLevel of 2 and nothing pending, the first two hits go to the bind, one level
        // each. The third goes on to the pieces.
        hit.amount = 1;
        return Chip::TryDamage(hit);
    }
    const bool hitsLid = HasLid();
    const Choice choice = Choose(hit.amount, hit.cause, hit.sourceElement);
    hit.amount = choice.amount;
    // The base class may still refuse the hit, so no piece is removed before this line.
    if (!Chip::TryDamage(hit)) return false;
    if (choice.piece) {
        // Copied before the erase, since the index in the choice is void afterwards.
        hitPieces_.push_back(pieces_[*choice.piece]);
        pieces_.erase(pieces_.begin() + int(*choice.piece));
    } else if (hitsLid && hit.cause != DamageType::Fever)
        isLidHit_ = true;
    return true;
}

BigBlockContainer::Choice BigBlockContainer::Choose(int amount, DamageType cause, ChipElement sourceElement) {
    const bool isHit = cause == DamageType::Merge || ChipTypeRule::IsBlockDamageCause(cause);
    const bool clearsAll = cause == DamageType::Fever && record->Element == ChipElement::DuckBox;
    if (HasLid()) {
        // While the lid is on its way out, nothing may pass through it to the pieces.
        if (isLidHit_) return {};
        // Fever takes the whole life of a DuckBox, lid or not. Any other valid hit costs 1 here,
        // and a cause that doesn't count gives 0, which is a refusal.
        return {clearsAll ? life : isHit ? 1 : 0, {}};
    }
    if (pieces_.empty() || amount < 1) return {};
    // The whole life goes without naming a piece, so hitPieces_ gets nothing and no single hit is
    // shown.
    if (clearsAll && !IsBomb()) return {life, {}};
    if (!isHit) return {};
    if (IsBomb()) return ChooseOfBomb(cause, sourceElement);

    const bool isSplash = ChipTypeRule::IsSplashCause(cause);
    // The splash counts only if gravity points in the direction of the container. The leading
    // colons are needed because the member HasDirection hides the free function.
    if (isSplash && !::HasDirection(chipDirection, Board::GetGravityDirection())) return {};
    // These go strictly from the end of the list, whatever the colour of the hit.
    if (record->GenerateType == GenerateType::BigBlockDamage) return {1, pieces_.size() - 1};
    if (ChipTypeRule::IsRemoteDamage(cause)) return {1, size_t(slotRandom_.Range(0, int(pieces_.size())))};
    // Searches from the last piece to the first; the decrement inside the test lets an unsigned
    // index stop after 0. If no piece fits the colour, the hit is refused.
    for (size_t i = pieces_.size(); i-- > 0;)
        if (pieces_[i].element == sourceElement || pieces_[i].element == ChipElement::Invalid) return {amount, i};
    return {};
}

BigBlockContainer::Choice BigBlockContainer::ChooseOfBomb(DamageType cause, ChipElement sourceElement) {
    if (ChipTypeRule::IsSplashCause(cause)) {
        for (size_t i = 0; i < pieces_.size(); ++i)
            if (pieces_[i].element == sourceElement || pieces_[i].element == ChipElement::Invalid) return {1, i};
        return {};
    }
    // One booster hit at a time: a further one is refused while damage is pending.
    if (cause == DamageType::BoosterItem && pendingDamage > 0) return {};
    size_t chosen = size_t(slotRandom_.Range(0, int(pieces_.size())));
    // Moves one place towards the front within a run of equal elements. With A, A, B, drawing
    // index 1 gives 0, while index 2 stays.
    if (chosen > 0 && pieces_[chosen - 1].element == pieces_[chosen].element) --chosen;
    return {1, chosen};
}

void BigBlockContainer::OnDamageApplied(const PendingDamage& damage) {
    if (HasLid()) {
        if (isLidHit_) ShowLidHit();
        return;
    }
    if (hitPieces_.empty()) return;
    // The amount can be larger than the number of waiting pieces, so the loop also ends when the
    // queue is empty.
    for (int i = 0; i < damage.amount && !hitPieces_.empty(); ++i) {
        ShowPieceHit(hitPieces_.front());
        hitPieces_.pop_front();
    }
    if (IsBomb()) {
        PlayReaction(OB_shake);
        // TryDamage has already taken the piece out, so an empty list means that no piece is left
        // to be hit.
        PlayAnimationSequence(pieces_.empty() ? OB_off : OB_hit, {}, {});
    } else {
        PlayReaction(OB_quake);
        if (HasDirection() || !pieces_.empty()) PlayAnimationSequence(OB_hit, {}, GetRestClip());
    }
}

void BigBlockContainer::ShowLidHit() {
    // The view exists here, because the caller has asked HasLid. A clip without length hides the
    // lid at once.
    const float seconds = specialChipUnit->PlayAnimation(OB_remove);
    if (seconds > 0)
        StartSequence(HideLater(specialChipUnit->GetObject(), seconds));
    else
        specialChipUnit->SetActive(false);
    PlayReaction(IsBomb() ? OB_shake : OB_quake);
    if (HasDirection() || !pieces_.empty()) PlayAnimationSequence(OB_hit, {}, GetRestClip());
}

void BigBlockContainer::ShowPieceHit(const Piece& piece) {
    ChipBigColorUnit* unit = GetUnit(piece);
    // Here each hit launches an element from the view of the piece. The other kinds store an icon
    // for TakePieceIcon.
    if (record->GenerateType == GenerateType::BigBlockDamage && !record->GenerateElementList.empty())
        Board::GetChipLaunchManager().LaunchFromChip(*this, record->GenerateElementList.front(),
                                                     unit ? unit->GetObject() : nullptr);
    else
        pieceIcons_.push_back(ChipBigColorUnit::GetPictureName(record->Element, piece.element));
    if (!unit) return;
    // Has to be set before PlayReaction, which would otherwise replace the clip of the hit with
    // that of the reaction.
    unit->isOn = true;
    // The units of a bomb stay in view after the hit; those of other containers are hidden when
    // the clip ends.
    if (IsBomb()) return unit->PlayClips(OB_hit, OB_stable);
    const float seconds = unit->GetClipLength(OB_hit);
    unit->PlayClips(OB_hit);
    if (seconds > 0)
        StartSequence(HideLater(unit->GetObject(), seconds));
    else
        unit->SetActive(false);
}

Sequence BigBlockContainer::HideLater(Ref<SceneObject> object, float seconds) {
    co_await Seconds(seconds);
    if (object) object->SetActive(false);
}

// Only pieces that were not hit react.
void BigBlockContainer::PlayReaction(std::string_view clip) {
    for (const auto& unit : listUnit)
        if (unit && !unit->isOn) unit->PlayClips(clip, IsBomb() ? std::string_view() : OB_idle);
}

// ---- Looks ----

void BigBlockContainer::PlayChangeAnimation() {
    PlayAnimationSequence(HasDirection() ? OB_active : OB_create, {}, GetRestClip());
}

void BigBlockContainer::OnGravityChanged(Direction gravity) {
    if (!HasDirection()) return;
    const auto clip = Directions::GetClipName(chipDirection, gravity);
    // Under any other gravity the container just turns to the matching clip. When gravity reaches
    // its own direction, it sounds, plays its active clip and then rests.
    if (gravity != chipDirection) return PlayAnimationSequence(clip, {}, {});
    SoundManager::PlaySound("arrow");
    PlayAnimationSequence(OB_active, {}, clip);
}

void BigBlockContainer::SetUnderCurtain(bool under) {
    Chip::SetUnderCurtain(under);
    // Must follow the call of the base class, which writes a scale of its own.
    SetViewScale(under ? 0.5f : GetNormalScale());
}

void BigBlockContainer::SetViewScale(float scale) {
    GetObject()->SetLocalScale({scale, scale, scale});
}
