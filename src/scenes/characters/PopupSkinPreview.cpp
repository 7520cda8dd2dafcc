/*
 * Previews one costume on a moving figure and tells whether it is owned or how to get it. SetupFor
 * keeps the table row that ShowState reads for the labels, while ShowFigure runs as a sequence
 * beside it.
 */
#include "scenes/characters/PopupSkinPreview.h"
#include "engine/widgets/Label.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/shop/ObtainWays.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/FigureObject.h"
#include "ui/Parts.h"

DESCRIBED(PopupSkinPreview)

void PopupSkinPreview::SetupFor(int skinId) {
    row_ = Table::Character.TryGetActiveCharacterById(skinId);
    if (!row_) return OnClose();
    PlayOpenTween();
    StartSequence(ShowFigure(row_->ChrPrefabs));
}

void PopupSkinPreview::ShowState() {
    if (!row_) return;
    const bool isOwned = UserData::SavedCharacter::SkinExist(row_->ReferenceId, row_->Id);
    const ObtainState offer = Characters::GetObtainState(*row_);
    labelHeader->SetText(SayInOneLine(row_->Locale));
    // An owned costume gets this label only if the animal that wears it is not there yet.
    SetShown(labelCharacterLock, isOwned && !Characters::IsThere(row_->ReferenceId));
    SetShown(labelExpired, !isOwned && offer.isOver);
    SetShown(labelGetType, !isOwned && !offer.isOver);
    // As in the wardrobe, where a price says it all.
    labelGetType->SetText(offer.product || offer.text.empty() ? std::string() : Say(offer.text));
}

// Takes the name by value, so the sequence has its own copy while it waits over several frames.
Sequence PopupSkinPreview::ShowFigure(std::string name) {
    while (IsOpenTweenPlaying()) co_await NextFrame();
    figure_ = Figures::Spawn(name, transformCharacterPos,
                             {.scale = TableManager::GetConstFloat(ConstKey::ProfileFigureScale, 1)});
    // The popup is already open here, so a figure that can't be spawned closes it again.
    if (!figure_) co_return OnClose();
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    // The special movement plays first, and its end starts the endless idle one.
    figure_->Play(CharacterAniState::Front_Special,
                  {figure_.Get(), [this] { figure_->PlayLooping(CharacterAniState::Front_Idle); }});
}

void PopupSkinPreview::CleanUp() {
    Figures::Return(figure_);
}
