/*
 * Adds to a friend's page the ways to meet a friend who is still to come and the choice of
 * costumes. How base_ is acquired decides between an invitation, a toast about a quest and a toast
 * with the friend's own text.
 */
#include "scenes/characters/UICharacterZentilView.h"
#include "engine/render/Camera.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/quests/QuestManager.h"
#include "scenes/characters/Names.h"
#include "scenes/characters/UICharacterSummonInfo.h"
#include "tables/Character.h"
#include "tables/Say.h"
#include "ui/PopupScene.h"
#include "userdata/Reddots.h"
#include "util/PopupId.h"

DESCRIBED(UICharacterZentilView)

using UserData::SavedCharacter;

// ---- How to meet it ----

bool UICharacterZentilView::HasWayToMeet() const {
    using enum ::GetType;
    return base_->AcquireType == Achieve || base_->AcquireType == Summon || base_->AcquireType == Event;
}

// Needs base_ to be set. Event friends take the last branch and show their own text.
void UICharacterZentilView::TellHowToMeet() {
    if (base_->AcquireType == ::GetType::Summon) return OpenInvitation();
    const bool isOfQuest = base_->AcquireType == ::GetType::Achieve;
    PopupScene::ShowToast(isOfQuest ? Say(FriendText::MeetByQuest, QuestManager::GetQuestDescription(base_->GetTableId))
                                    : Say(base_->LocaleAcquire));
}

void UICharacterZentilView::OpenInvitation() {
    // Checks base_ and its type itself, since it is public and can be called without
    // TellHowToMeet.
    if (base_ && base_->AcquireType == ::GetType::Summon)
        uICharacterSummonInfo->Open(base_->Id, {this, [this](int id) { ShowCharacter(id); }});
}

void UICharacterZentilView::MoveCharacter(int delta) {
    // The invitation was opened for base_, so the page must not turn to another friend beneath it.
    if (!uICharacterSummonInfo->IsOpen()) FriendPage::MoveCharacter(delta);
}

// ---- Costumes ----

void UICharacterZentilView::OnSelectSkinUnit(int characterId) {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    if (!row) return;
    // Choosing a costume counts as having seen it, whatever happens next.
    UserData::RemoveReddot(ReddotType::Character, characterId);
    const bool isOwned = row->IsBase() || SavedCharacter::SkinExist(base_->Id, characterId);
    // Wearing needs both the costume and the friend. A missing friend's own row leads to the
    // toast, and everything else to the preview, even an owned costume whose friend is not there.
    if (isOwned && Characters::IsThere(base_->Id)) {
        Characters::WearCostume(characterId);
    } else if (row->IsBase()) {
        const std::string text = Characters::GetAcquireText(row->AcquireType);
        PopupScene::ShowToast(text.empty() ? Say(row->LocaleAcquire) : text);
    } else
        PopupScene::Show(PopupId::SkinPreview, characterId);
}
