#include "scenes/characters/PopupSkinPreview.h"
#include "engine/widgets/Label.h"
#include "rules/characters/Characters.h"
#include "rules/shop/ObtainWays.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/FigureObject.h"
#include "ui/Parts.h"

DESCRIBED(PopupSkinPreview)

void PopupSkinPreview::SetupSkin(int skinId, Note note) {
    const auto* row = Table::Character.TryGetActiveCharacterById(skinId);
    if (!row) return OnClose();
    labelHeader->SetText(SayInOneLine(row->Locale));
    SetShown(labelCharacterLock, note == Note::NeedsAnimal);
    SetShown(labelExpired, note == Note::Expired);
    SetShown(labelGetType, note == Note::HowToGet);
    const ObtainState offer = Characters::GetObtainState(*row); // As in the wardrobe, where a price says it all.
    labelGetType->SetText(offer.product || offer.text.empty() ? std::string() : Say(offer.text));

    CleanUp();
    PlayOpenTween();
    StartSequence(ShowFigure(row->ChrPrefabs));
}

Sequence PopupSkinPreview::ShowFigure(std::string name) {
    while (IsOpenTweenPlaying()) co_await NextFrame();
    figure_ = Figures::Spawn(name, transformCharacterPos,
                             {.scale = TableManager::GetConstFloat(ConstKey::ProfileFigureScale, 1)});
    if (!figure_) co_return OnClose();
    figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure_->Play(CharacterAniState::Front_Special,
                  {figure_.Get(), [this] { figure_->PlayLooping(CharacterAniState::Front_Idle); }});
}

void PopupSkinPreview::CleanUp() {
    StopAllSequences();
    Figures::Return(figure_);
}
