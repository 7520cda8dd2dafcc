#include "scenes/characters/UICharacterZentilView.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/Characters.h"
#include "rules/characters/LevelUp.h"
#include "rules/characters/PlayerCards.h"
#include "rules/characters/SyncDataCharacter.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardTexts.h"
#include "rules/KeyedRecords.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestManager.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopRules.h"
#include "rules/stages/PlayState.h"
#include "scenes/characters/CharacterScene.h"
#include "scenes/characters/Names.h"
#include "scenes/characters/PopupSkinPreview.h"
#include "scenes/characters/UICharacterSkillInfo.h"
#include "scenes/characters/UICharacterSummonInfo.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Grade.h"
#include "tables/Names.h"
#include "tables/Shop.h"
#include "tables/StarAdventure.h"
#include "tables/TableManager.h"
#include "ui/CharacterLooks.h"
#include "ui/FigureObject.h"
#include "ui/PopupScene.h"
#include "ui/ScreenHelpers.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UICostUnit.h"
#include "ui/UIMoney.h"
#include "userdata/UserData.h"
#include "util/PoolManager.h"

DESCRIBED(UIPanelSelectSkinUnit)
DESCRIBED(UICharacterZentilView)

using UserData::SyncDataCharacter;

namespace {
constexpr std::string_view NextText = "FRIEND_NEXT", TopText = "FRIEND_TOP";                    // {0}
constexpr std::string_view NeedsCharms = "FRIEND_NEEDS_CHARMS", SurplusText = "FRIEND_SURPLUS"; // {0}
constexpr std::string_view OpensText = "LOBBY_MENU_OPENS", LevelUpSound = "level-up";           // at stage {0}
constexpr float ToastSeconds = 2;

const Table::tb_Shop* FindProduct(int characterId) {
    const auto* product = GameUtil::FindShopGoodsForCharacter(characterId);
    return product && ShopManager::TryGetSaleInfo(product->Id) ? product : nullptr;
}
GoodsType MoneyOf(const Table::tb_Shop& product) { // costumes are paid in nothing else
    switch (product.ShopGoodsType) {
    case ShopGoodsType::Diamond: return GoodsType::Diamond;
    case ShopGoodsType::Skinpart: return GoodsType::SummonTicket;
    default: return GoodsType::Gold;
    }
}
void ShowPrice(UICostUnit& cost, GoodsType goods, int price) {
    cost.SetCost(goods, price);
    const bool canPay = UICostUnit::GetOwnedAmount(goods) >= price;
    const std::string look = canPay ? "Ui/ButtonM_Coral" : "Ui/ButtonM_Violet"; // red on coral can't be read
    auto* button = cost.Get<Button>();
    button->normalSprite = look;
    button->pressedSprite = look + "_Pressed";
    button->OnShown();
}
bool CanWearCostumes(int baseCharacterId) {
    return SyncDataCharacter::GetIsActivatedCharacter(baseCharacterId) ||
           ServerData::IsPassTrialCharacter(baseCharacterId);
}
}

// ---- Costumes ----

void UIPanelSelectSkinUnit::Set(const Table::tb_Character& row, bool isWorn, const Delegate<void(int)>& select) {
    characterId_ = row.Id;
    select_ = select;
    const bool isOwned = SyncDataCharacter::SkinExist(row.ReferenceId, row.Id);
    const auto* product = isOwned || row.IsBase() ? nullptr : FindProduct(row.Id);
    const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(row.Ability);
    GameUtil::ShowIcon(sprite_Icon, row.Atlas, row.Icon);
    sprite_Icon->SetDisabledLook(!isOwned);
    label_Name->SetText(TableManager::GetLocaleText(row.Locale));
    label_Ability->SetText(
        row.IsBase() || !ability ? "" : CharacterLooks::GetAbilityText(*ability, ability->GetStatByLevel(1)));
    obj_Selected->SetActive(isWorn);
    objLock->SetActive(!isOwned);
    objReddot->SetActive(isOwned && !row.IsBase() && SyncDataCharacter::CheckCharacterSkinReddot(row.Id));
    cost->GetObject()->SetActive(product != nullptr);
    if (product) ShowPrice(*cost, MoneyOf(*product), product->Price);
    label_GetType->SetText(isOwned || product ? "" : TableManager::GetLocaleText(row.LocaleAcquire));
}

void UICharacterZentilView::ShowCostumes() {
    costumes_.clear();
    if (const auto* ids = Table::Character.GetCharacterIdsByReferenceId(base_->Id))
        for (const int id : *ids)
            if (Table::Character.TryGetActiveCharacterById(id)) costumes_.push_back(id);
    reuseGrid->Init(int(costumes_.size()), 0, {this, &UICharacterZentilView::FillCostume});
}

void UICharacterZentilView::FillCostume(ReuseScrollItem* item, int index) {
    const auto* row = Table::Character.TryGetActiveCharacterById(costumes_[size_t(index)]);
    if (auto* cell = item->Get<UIPanelSelectSkinUnit>(); cell && row)
        cell->Set(*row, row->Id == row_->Id && CanWearCostumes(base_->Id),
                  {this, &UICharacterZentilView::SelectCostume});
}

void UICharacterZentilView::SelectCostume(int characterId) {
    SoundManager::PlayButtonSound();
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    if (!row || row_->Id == characterId) return;
    UserData::RemoveReddot(reddotType::Character, characterId);
    auto* block = SyncDataCharacter::GetSyncDataCharacter(base_->Id);
    const bool isOwned = SyncDataCharacter::SkinExist(base_->Id, characterId);
    if (block && CanWearCostumes(base_->Id) && (isOwned || row->IsBase())) {
        if (!block->SetSkin(characterId)) { // only on trial: it has no look of its own yet
            block->skin = 0;
            block->UpdateDataToDB();
        }
        CharacterScene::GetInstance()->OnSkinEquipped(characterId);
    } else if (row->IsBase())
        PopupScene::ShowToast(TableManager::GetLocaleText(row->LocaleAcquire), ToastSeconds);
    else if (const auto* product = isOwned ? nullptr : FindProduct(characterId))
        ShopManager::BuySkinProduct(product->Id);
    else if (auto* popup = PopupScene::Open<PopupSkinPreview>(PopupId::SkinPreview, {}, true))
        popup->SetupSkin(characterId, isOwned, false);
}

// ---- The friend ----

void UICharacterZentilView::Open() {
    UICharacterBaseView::Open();
    st_UIMoney->ResetForScene(SceneType::Character);
    st_UIMoney->ShowCurrency(GoodsType::Gold, true);
    if (order_.empty()) { // else a friend who has grown would change its place under the arrows
        order_ = RewardManager::GetOwnedSorted(RewardManager::CharacterSort);
        std::ranges::copy(RewardManager::GetNotOwnedSorted(RewardManager::CharacterSort), std::back_inserter(order_));
    }
    label_Notify->GetObject()->SetActive(false);
    objLevelUpFx->SetActive(false);
}

bool UICharacterZentilView::HandleBack() {
    if (uiCharacterSkillInfo->IsOpen())
        uiCharacterSkillInfo->Close();
    else if (uICharacterSummonInfo->IsOpen())
        uICharacterSummonInfo->Close();
    else
        return false;
    return true;
}

void UICharacterZentilView::OpenInvitation() {
    if (base_ && base_->AcquireType == ::GetType::Summon)
        uICharacterSummonInfo->Open(base_->Id,
                                    {this, [](int id) { CharacterScene::GetInstance()->ShowCharacterDetail(id); }});
}

void UICharacterZentilView::Close() {
    uiCharacterSkillInfo->Close();
    uICharacterSummonInfo->Close();
    order_.clear();
    if (FigureObject* figure = std::exchange(figure_, {})) PoolManager::Despawn(figure->GetObject());
    UICharacterBaseView::Close();
}

void UICharacterZentilView::ShowCharacter(int characterId) {
    const int shownId = GameUtil::GetCharacterShownId(characterId);
    row_ = Table::Character.TryGetActiveCharacterById(shownId ? shownId : characterId);
    base_ = row_ ? Table::Character.TryGetActiveCharacterById(row_->ReferenceId) : nullptr;
    if (!base_) return Close();
    label_Name->SetText(TableManager::GetLocaleText(row_->Locale));
    label_Introduce->SetText(TableManager::GetLocaleText(base_->Desc));
    sprite_Grade->SetSpriteName(CharacterLooks::BadgeOfGrade(base_->Grade));
    sprite_StonePiece->SetSpriteName(CharacterLooks::PartOfGrade(base_->Grade));
    ShowFigure();
    ShowLevel();
    ShowAbility();
    ShowCompanion();
    ShowCostumes();
    if (uiCharacterSkillInfo->IsOpen()) uiCharacterSkillInfo->Open(base_->Id);
    if (!GameUtil::GetLevelUpState(base_->Id).HasEnoughParts())
        UserData::RemoveReddot(reddotType::Character, base_->Id);
    constexpr int seen = -1;
    if (UserData::GetPassTrialCharacterReddot() == base_->Id) UserData::SetPassTrialCharacterReddot(seen);
}

void UICharacterZentilView::ShowFigure() {
    constexpr float scale = 1.9f;
    if (FigureObject* before = std::exchange(figure_, {})) PoolManager::Despawn(before->GetObject());
    figure_ = GameUtil::SpawnFigureCharacter(row_->ChrPrefabs, scale, trans_CharPos, false, true, true, false);
    if (!figure_) return;
    figure_->Play(CharacterAniState::Front_Special);
    figure_->SetGrey(!CanWearCostumes(base_->Id));
}

void UICharacterZentilView::ShowLevel() {
    const bool isOwned = SyncDataCharacter::GetIsActivatedCharacter(base_->Id) != nullptr;
    const LevelUpState state = GameUtil::GetLevelUpState(base_->Id);
    label_Level->SetText(Text::Format(TableManager::GetLocaleText(FriendText::Level), state.level));
    label_LevelMax->SetActive(isOwned && !state.next);
    btnLevelUp->SetActive(isOwned && state.next);
    using enum ::GetType;
    const ::GetType way = base_->AcquireType;
    btnNeedUnlock->SetActive(!isOwned && (way == Star || way == Achieve || way == Summon || way == Event));
    label_GetCondition->SetText(isOwned ? "" : TableManager::GetLocaleText(base_->LocaleAcquire));
    if (state.next) {
        label_PieceGauge->SetText(fmt::format("{}/{}", state.parts, state.next->PartCount));
        sprite_PieceGauge->SetValue(std::min(float(state.parts) / float(std::max(state.next->PartCount, 1)), 1.0f));
        ShowPrice(*cost, GoodsType::Gold, state.next->ReqGold);
    } else {
        label_PieceGauge->SetText(TableManager::GetLocaleText(TopText));
        sprite_PieceGauge->SetValue(1);
    }
}

void UICharacterZentilView::ShowAbility() {
    const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(base_->Ability);
    const int level = GameUtil::GetCharacterLevelForPlay(base_->Id);
    const auto info = GameUtil::GetCharacterAbilityInfo(base_->Id, level, IngameType::None);
    if (!ability || !info) return;
    const std::string text = TableManager::GetLocaleText(ability->Locale);
    const float extra = info->Value - ability->GetStatByLevel(level); // of costumes
    sprSkillIcon->SetSpriteName(ability->Icon);
    label_CurAbility->SetText(GameUtil::FormatAbilityText(text, *ability, info->Value));
    const bool hasNext = GameUtil::GetLevelUpState(base_->Id).next != nullptr;
    label_NextAbility->SetText(
        hasNext ? Text::Format(TableManager::GetLocaleText(NextText), ability->GetStatByLevel(level + 1) + extra) : "");
}

void UICharacterZentilView::ShowCompanion() {
    const bool isCompanion = UserData::GetMainCharacterId() == row_->Id;
    button_Selected->SetActive(!isCompanion && SyncDataCharacter::GetIsActivatedCharacter(base_->Id));
    objCharacterSelected->SetActive(isCompanion);
}

// ---- Buttons ----

void UICharacterZentilView::OnClicked_LevelUp() {
    SoundManager::PlayButtonSound();
    const LevelUpState state = GameUtil::GetLevelUpState(base_->Id);
    if (!state.HasEnoughParts()) return ShowNotice(TableManager::GetLocaleText(NeedsCharms));
    if (RewardManager::GetGold() < state.next->ReqGold)
        return ShopManager::OpenNotEnoughGoodsPopup(ShopTab::Gold, ShopEntryType::Character, state.next->ReqGold, 0);
    const auto surplus = GameUtil::LevelUpCharacter(base_->Id);
    if (!surplus) return;
    ShowLevel();
    ShowAbility();
    if (figure_) figure_->Play(CharacterAniState::Front_Special);
    if (*surplus > 0) ShowNotice(Text::Format(TableManager::GetLocaleText(SurplusText), *surplus));
    StopSequence(levelUp_);
    StartSequence(levelUp_, PlayLevelUp());
}

Sequence UICharacterZentilView::PlayLevelUp() {
    constexpr float seconds = 2;
    SoundManager::PlaySound(LevelUpSound);
    objLevelUpFx->SetActive(false);
    objLevelUpFx->SetActive(true);
    co_await Seconds(seconds);
    objLevelUpFx->SetActive(false);
}

void UICharacterZentilView::ShowNotice(std::string_view text) {
    if (notice_) return;
    label_Notify->SetText(text);
    StartSequence(notice_, PlayNotice());
}

Sequence UICharacterZentilView::PlayNotice() {
    constexpr float growing = 0.3f, staying = 2;
    SceneObject* notice = label_Notify->GetObject();
    notice->SetActive(true);
    TweenScale::Begin(notice, growing, {0, 0, 1}, {1, 1, 1})->method = Easing::BounceIn;
    co_await Seconds(growing + staying);
    notice->SetActive(false);
}

void UICharacterZentilView::OnClicked_Select() {
    SoundManager::PlayButtonSound();
    UserData::SetMainCharacter(row_->Id);
    RewardManager::CharacterDataChanged = PlayState::MainCharacterChanged = true;
    if (figure_) figure_->Play(CharacterAniState::Front_Special);
    ShowCompanion();
}

void UICharacterZentilView::MoveCharacter(int delta) {
    if (uICharacterSummonInfo->IsOpen()) return;
    SoundManager::PlayButtonSound();
    const int count = int(order_.size());
    const auto found = std::ranges::find(order_, base_->Id);
    if (count == 0) return;
    const int next = (int(found - order_.begin()) + delta + count) % count;
    CharacterScene::GetInstance()->ShowCharacterDetail(order_[size_t(next)]);
}

void UICharacterZentilView::OnClicekd_SkillInfo() {
    SoundManager::PlayButtonSound();
    PopupScene::ClearTooltip(); // it would lie over the table
    uiCharacterSkillInfo->Open(base_->Id);
}

void UICharacterZentilView::OnClicked_AbilityTooltip() {
    SoundManager::PlayButtonSound();
    const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(base_->Ability);
    UIBaseTooltip* tooltip = ability ? GameUtil::SpawnTooltip(false, transform_abilityTooltip) : nullptr;
    if (!tooltip) return;
    const bool isOfLamp = GameUtil::GetAbilityTarget(ability->Type) == AbilityTargetType::Lamp;
    std::string text =
        TableManager::GetLocaleText(isOfLamp                                    ? FriendText::HelpsAtLamp
                                    : GameUtil::IsPercentAbility(ability->Type) ? FriendText::HelpsAfterStage
                                                                                : FriendText::HelpsInStage);
    for (const IngameType mode : base_->BonusIngameType)
        text += "\n" + Text::Format(TableManager::GetLocaleText(fmt::format(FriendText::Bonus, int(mode))),
                                    base_->GetBonusIngameValue(mode));
    tooltip->SetupText(mainCamera, E_TooltipArrowType::DownLeft, text);
    PopupScene::ShowTooltip(tooltip);
}

void UICharacterZentilView::OnClicked_QelStoneTooltip() {
    SoundManager::PlayButtonSound();
    if (UIBaseTooltip* tooltip =
            GameUtil::ShowRewardTooltip(E_TooltipArrowType::DownRight, DataGroupType::Characterpart, base_->Id,
                                        transform_qelStoneTooltip, mainCamera, false))
        PopupScene::ShowTooltip(tooltip);
}

void UICharacterZentilView::OnClicked_NeedUnlock() {
    SoundManager::PlayButtonSound();
    const auto toast = [](std::string_view text) { PopupScene::ShowToast(text, ToastSeconds); };
    switch (base_->AcquireType) {
    case ::GetType::Star: {
        const int openStage = TableManager::GetConstInt(ConstKey::StarAdventureOpenStage);
        if (UserData::GetMaxStageId() < openStage)
            return toast(Text::Format(TableManager::GetLocaleText(OpensText), openStage));
        const auto found =
            std::ranges::find(Table::StarAdventure.Steps, base_->GetTableId, &Table::tb_StarAdventure::Id);
        if (found != Table::StarAdventure.Steps.end())
            SceneEscapeEventManager::Open(SceneType::StarAdventure,
                                          SceneParam{int(found - Table::StarAdventure.Steps.begin())});
        return;
    }
    case ::GetType::Achieve: return toast(QuestManager::GetQuestDescription(base_->GetTableId));
    case ::GetType::Summon: return OpenInvitation();
    default: return toast(TableManager::GetLocaleText(base_->LocaleAcquire));
    }
}
