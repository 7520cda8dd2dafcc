// How one piece of a big block looks.
#pragma once
#include "engine/scene/Component.h"
#include "util/ChipElement.h"
#include "util/Elements.h"

class ClipPlayer;
class SpriteRenderer;

class ChipBigColorUnit : public Component {
public:
    // ---- Set by the template ----
    Ref<SpriteRenderer> spriteMain;
    MaybeRef<SpriteRenderer> spriteLit; // A lamp that was hit lights up.

    bool isOn = false; // It was hit, and shows no more reactions.
    ChipElement element = ChipElement::Invalid;

    void Setup(ChipElement block, ChipElement piece);
    static std::string GetPictureName(ChipElement block, ChipElement piece); // Empty for the picture of the template.
    // Plays the second clip after the first, or at once if there is no first one.
    void PlayClips(std::string_view first, std::string_view next = {});
    float GetClipLength(std::string_view name) const;
    void SetActive(bool active) { GetObject()->SetActive(active); }

private:
    bool HasClip(std::string_view name) const;
    Sequence PlayInTurn(std::string first, std::string next);

    Ref<ClipPlayer> anim_;
    SequenceRef clips_;
    DESCRIBE(ChipBigColorUnit, Component, spriteMain, spriteLit)
};
