#include "scenes/passes/WishLampCells.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Characters.h"
#include "rules/passes/WishPreview.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/WishLampScene.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Grade.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/CharacterLooks.h"
#include "ui/FigureObject.h"
#include "ui/PopupScene.h"
#include "ui/Tooltips.h"
#include "ui/UISlotItem.h"
#include "ui/UISlotItemTooltip.h"

DESCRIBED(UIWishFriend)
DESCRIBED(UIWishGift)

// ---- Who is sent ----

void UIWishFriend::Clear() {
    characterId_ = level_ = 0;
    Figures::Return(figure_);
    objEmpty->SetActive(true);
    objFilled->SetActive(false);
}

bool UIWishFriend::Show(int characterId) {
    Clear();
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    const auto* base = Characters::GetBaseRow(characterId);
    const auto* baseAbility = base ? Table::CharacterAbility.TryGetCharacterAbilityById(base->Ability) : nullptr;
    const int level = Characters::GetLevelForPlay(characterId);
    const auto ability = Abilities::GetInfo(characterId, level, IngameType::None);
    if (!row || !baseAbility || !ability) return false;
    characterId_ = characterId;
    level_ = level;
    ability_ = *ability;
    const float scale = TableManager::GetConstFloat(ConstKey::WishFigureScale, 1);
    figure_ = Figures::Spawn(row->ChrPrefabs, transPos, {.scale = scale, .hasSounds = true});
    if (const auto* grade = Table::Grade.TryGetGradeById(row->Grade)) {
        labelGrade->SetText(TableManager::GetLocaleText(grade->Locale));
        if (const auto color = Color::Parse("#" + grade->ReferenceColor))
            for (const auto& label : {labelGrade, labelAbility}) label->SetColor(*color);
    }
    spriteGrade->SetSpriteName(CharacterLooks::FrameOfGrade(row->Grade));
    labelAbility->SetText(
        Abilities::FormatAbilityText(TableManager::GetLocaleText(baseAbility->Locale), *baseAbility, ability_.value));
    objEmpty->SetActive(false);
    objFilled->SetActive(true);
    return true;
}

void UIWishFriend::Play(CharacterAniState state) {
    if (figure_) figure_->Play(state);
}

void UIWishFriend::OnHidden() {
    Clear();
}

void UIWishFriend::OnClicked_Card() {
    if (auto* screen = WishLampScene::GetInstance()) screen->OnClicked_CharacterSelect();
}

void UIWishFriend::OnClicked_AbilityInfo() {
    SoundManager::PlayButtonSound();
    ShowAbilityTooltip();
}

void UIWishFriend::ShowAbilityTooltip() {
    const auto* screen = WishLampScene::GetInstance();
    UIBaseTooltip* tooltip = screen ? Tooltips::Spawn(trAbilityDesc) : nullptr;
    if (!tooltip) return;
    tooltip->SetupText(screen->MainCamera, TooltipArrow::DownRight, labelAbility->Text());
    PopupScene::ShowTooltip(tooltip);
}

// ---- What they bring ----

void UIWishGift::Show(DataGroupType type, int id, int count, const std::vector<CharacterAbilityInfo>& abilities,
                      Camera* camera) {
    const WishPreview gift = WishPreview::Of(type, id, count, abilities);
    slotTooltipItem->SetItemWithTooltip(type, id, count, TooltipArrow::DownRight, camera);
    slotTooltipItem->itemInfo->SetCountText(gift.GetText());
    labelCount->SetColor(gift.isRaised ? WishColor::Raised : Color::White);
    objAbilityUp->SetActive(gift.hasBonus);
    for (const auto& object : {objChance, objStar, objDim}) object->SetActive(false);
}

void UIWishGift::ShowChance(int itemId, Camera* camera) {
    slotTooltipItem->SetItemWithTooltip(DataGroupType::Item, itemId, 0, TooltipArrow::DownRight, camera);
    for (const auto& object : {objAbilityUp, objStar, objDim}) object->SetActive(false);
    objChance->SetActive(true);
}

void UIWishGift::ShowStars(int stars, bool isReached) {
    objStar->SetActive(true);
    objDim->SetActive(!isReached);
    labelStarPoint->SetText(std::to_string(stars));
}
