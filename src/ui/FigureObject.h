// One of the game's animals, as screens, popups and lessons show it. Made by Figures::Spawn from
// the template of its skin ("Character/Maple"); left alone it idles.
#pragma once
#include "engine/animation/Figure.h"
#include <map>

enum class CharacterAniState {
    // Called like the animations of the figures.
    Front_Idle,
    Front_Idle_1,
    Front_Special,
    Side_Idle,
    Side_Idle_1,
    Side_Walk,
    Side_Hello,
    Side_Happy,
    Side_Sad,
    Piggy_Bank_Get_1,
    Piggy_Bank_Get_2,
    Piggy_Bank_Get_3,
    KnockBack_1,
    KnockBack_2,
    KnockDown,
    Dice_Empty,
    Dice_Remove,
    Dice_Normal_Create,
    Dice_Normal_Idle,
    Dice_Normal_1,
    Dice_Normal_2,
    Dice_Normal_3,
    Dice_Normal_4,
    Dice_Normal_5,
    Dice_Normal_6,
    Dice_Silver_Create,
    Dice_Silver_Idle,
    Dice_Silver_1,
    Dice_Gold_Create,
    Dice_Gold_Idle,
    Dice_Gold_6,
    // The animation of their right-facing twin, mirrored.
    Side_Idle_L,
    Side_Idle_L_1,
    Side_Walk_L,
    Side_Hello_L,
    Side_Happy_L,
    Side_Sad_L,
    Max
};
DESCRIBE_ENUM(CharacterAniState, Front_Idle, Front_Idle_1, Front_Special, Side_Idle, Side_Idle_1, Side_Walk, Side_Hello,
              Side_Happy, Side_Sad, Piggy_Bank_Get_1, Piggy_Bank_Get_2, Piggy_Bank_Get_3, KnockBack_1, KnockBack_2,
              KnockDown, Dice_Empty, Dice_Remove, Dice_Normal_Create, Dice_Normal_Idle, Dice_Normal_1, Dice_Normal_2,
              Dice_Normal_3, Dice_Normal_4, Dice_Normal_5, Dice_Normal_6, Dice_Silver_Create, Dice_Silver_Idle,
              Dice_Silver_1, Dice_Gold_Create, Dice_Gold_Idle, Dice_Gold_6, Side_Idle_L, Side_Idle_L_1, Side_Walk_L,
              Side_Hello_L, Side_Happy_L, Side_Sad_L, Max)

struct FigureLook {
    float scale = 1;
    bool facesLeft = false;
    bool facesFront = true; // If false, seen from the side.
    bool hasSounds = false;
};

class FigureObject : public Component {
public:
    void Setup(const FigureLook& look); // Call it on each figure that was just spawned.

    // A state without an animation changes nothing. Once it has ended, onComplete is called and the idles follow.
    void Play(CharacterAniState state, const Action& onComplete = {});
    void PlayLooping(CharacterAniState state);
    void PlayImmediately(CharacterAniState state); // Loops, and ends the random cycle.
    void PlayRandomIdle();
    void StartRandomCycle(); // Now and then it is happy between its idles.
    const Figure::Animation* GetAnimation(CharacterAniState state) const;
    float GetAnimationDuration(CharacterAniState state) const;

    bool SetSkin(std::string_view name); // False if there is none of this name.
    void SetAttachment(std::string_view slot, std::string_view attachment);
    void SetFlipX(bool mirrored);
    void SetFlipByState(CharacterAniState state) { SetFlipX(state >= CharacterAniState::Side_Idle_L); }

    void SetSortingLayer(std::string_view name);
    void SetSortingOrder(int order); // The skin's effects move along.
    void SetMaskInteraction(MaskMode mode);
    void SetRendererMaskInteraction(MaskMode mode) { figureAni->mask = mode; }
    void SetOutline(bool on);
    void SetGrey(bool on); // Off: the outline is as before.
    void ApplyMaterialOverride(AssetRef<Material> material);

    void SetAlpha(float alpha);
    void Fade(bool show, float seconds); // A figure that has faded out is hidden.
    void SetTrailActive(bool on);

    int GetSkeletonHeight() const;                             // The height of its present pose.
    Vector2 GetBoneLocalPosition(std::string_view bone) const; // Zero for an unknown bone.

    bool facesLeft = false, facesFront = false;
    bool isRandomAni = true; // An idle follows each animation.

    void OnCreated() override;

private:
    void MapAnimations();
    void PlaySilently(CharacterAniState state, const Action& onComplete = {});
    void PlaySound(CharacterAniState state) const;
    Sequence RandomCycle();
    Sequence FadeRoutine(bool show, float seconds);
    Material& OwnMaterial();

    Ref<Figure> figureAni;
    MaybeRef<SceneObject> skinFx, trailFx;
    AssetRef<Material> originalMaterial;
    float outlineSize = 3, outlineThreshold = 0.25f; // Pixels with less alpha count as outside.
    Color outlineColor = Color::White;
    std::string voice = "fox"; // The animal whose sounds it uses.

    std::map<CharacterAniState, Figure::Animation> animations_;
    std::string ownSkin_;
    std::vector<std::string> skinNames_, slotNames_;
    std::vector<Ref<Renderer>> skinFxRenderers_;
    AssetRef<Material> materialClone_;
    SequenceRef fade_, cycle_;
    bool hasSounds_ = false, isOutlined_ = false;
    int plays_ = 0;

    DESCRIBE(FigureObject, Component, figureAni, skinFx, trailFx, originalMaterial, outlineSize, outlineThreshold,
             outlineColor, voice, facesLeft, facesFront, isRandomAni)
};

namespace Figures {
FigureObject* Spawn(std::string_view templateName, SceneObject* parent, const FigureLook& look = {});
void Despawn(FigureObject* figure);                   // Null does nothing.
template <class Handle> void Return(Handle& figure) { // It is empty from then on.
    Despawn(std::exchange(figure, {}));
}
}
