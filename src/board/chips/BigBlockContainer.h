// One object on a rectangle of cells, made of pieces: each hit takes one of them, and its life is the number that is
// left. Some have a lid, which goes first.
#pragma once
#include "board/chips/Chip.h"
#include "engine/base/Random.h"
#include <deque>

class ChipBigColorUnit;
struct BigBlockLayerInfo;

class BigBlockContainer : public Chip {
public:
    // ---- Of the template ----
    Ref<SceneObject> rootObj;
    MaybeRef<ChipUnit> specialChipUnit; // The lid takes the first hit.
    std::vector<Ref<ChipBigColorUnit>> listUnit;

    bool HasSlotOfElement(ChipElement element) const;

    bool HasLid() const override;
    bool TakesPrismSplash(ChipElement colour) const override { return HasSlotOfElement(colour); }
    std::string TakePieceIcon() override;
    void InitFromRecord(int x, int y, ObjectRow row, const LayerInfoRef& layer) override;
    void RefreshRecord() override;
    bool TryDamage(PendingDamage hit) override;
    void OnDamageApplied(const PendingDamage& damage) override;
    void OnGravityChanged(Direction gravity) override;
    void PlayChangeAnimation() override;
    void SetUnderCurtain(bool under) override;
    void SetViewScale(float scale) override;

private:
    struct Piece {
        ChipElement element;
        int unit; // The index of its view in listUnit.
    };
    struct Choice { // The part that a hit takes. A hit that takes nothing is refused.
        int amount = 0;
        std::optional<size_t> piece;
    };
    Choice Choose(int amount, DamageType cause, ChipElement sourceElement);
    Choice ChooseOfBomb(DamageType cause, ChipElement sourceElement);
    void MakePieces(const BigBlockLayerInfo* layer);
    ChipBigColorUnit* GetUnit(const Piece& piece) const;
    bool IsBomb() const;
    float GetNormalScale() const;
    void ShowLidHit();
    void ShowPieceHit(const Piece& piece);
    void PlayReaction(std::string_view clip);
    Sequence HideLater(Ref<SceneObject> object, float seconds);

    std::vector<Piece> pieces_;   // The pieces that are left.
    std::deque<Piece> hitPieces_; // Pieces whose hit was accepted, and is still to be seen.
    std::deque<std::string> pieceIcons_;
    RandomGenerator slotRandom_{0};
    bool isLidHit_ = false;
    DESCRIBE(BigBlockContainer, Chip, rootObj, specialChipUnit, listUnit)
};
