/*
 * Shows what it takes to invite a friend and carries out the invitation. Open stores the friend
 * and the visit callback, and ShowState fills the members, quests and costs from characterId_,
 * closing the panel once the friend is owned. The main button goes through GetSummonState to
 * Summon, which checks each price before it invites. Tapping a missing member, like a successful
 * invitation, leaves through Visit, which hides the panel and hands the friend to the callback.
 */
#include "scenes/characters/UICharacterSummonInfo.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/Summon.h"
#include "rules/goods/RewardManager.h"
#include "rules/shop/ShopManager.h"
#include "scenes/shop/ShopPurchases.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Character.h"
#include "tables/Say.h"
#include "tables/SummonQuest.h"
#include "ui/Icons.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/TextColors.h"
#include "ui/UICostUnit.h"
#include "util/ItemKinds.h"
#include "util/PopupId.h"

DESCRIBED(UICharacterSummonZentilUnit)
DESCRIBED(UICharacterSummonQuestTableItem)
DESCRIBED(UICharacterSummonInfo)

namespace {
constexpr float PointSeconds = 1.5f;
const std::string TopLevel = "MAX";
constexpr std::string_view NotYet = "INVITE_NOT_YET";

bool IsAboutEachMember(CharacterGetCondition condition) { // False: their presence is enough.
    // Compares by place in the enum, so each condition between these two counts as being about the
    // members one by one.
    return condition >= CharacterGetCondition::GroupMaxlevel &&
           condition <= CharacterGetCondition::GroupSkincoinskincount;
}
}

// ---- Members ----

void UICharacterSummonZentilUnit::Set(int characterId, const Delegate<void(int)>& visit) {
    characterId_ = characterId;
    visit_ = visit;
    // Friends not owned yet look disabled, and they are the ones that react to a tap.
    const bool isMissing = !UserData::SavedCharacter::IsOwned(characterId);
    Icons::ShowCharacterAndGrade(characterId, spriteIcon, spriteGrade);
    spriteIcon->SetDisabledLook(isMissing);
    spriteGrade->SetDisabledLook(isMissing);
    SetShown(this, true);
}

void UICharacterSummonZentilUnit::ShowPoint(std::string_view text, bool isEnough) {
    labelPoint->SetText(text);
    labelPoint->SetColor(isEnough ? TextColor::Gold : Color::White);
    SetShown(objBody, true);
    // Stops the timer of an earlier call. With a second call after 1 second, the old timer would
    // hide the new text at 1.5 seconds instead of 2.5.
    StopAllSequences();
    StartSequence(HidePointLater());
}

Sequence UICharacterSummonZentilUnit::HidePointLater() {
    co_await Seconds(PointSeconds);
    SetShown(objBody, false);
}

// Puts the progress away with the unit, so that an old value isn't there when it is shown again.
void UICharacterSummonZentilUnit::OnHidden() {
    SetShown(objBody, false);
}

void UICharacterSummonZentilUnit::OnClicked_Unit() {
    SoundManager::PlayButtonSound();
    if (!UserData::SavedCharacter::IsOwned(characterId_)) visit_(characterId_);
}

// ---- Quests ----

void UICharacterSummonQuestTableItem::Set(const Table::SummonQuest& quest, const Action& help) {
    help_ = help;
    const bool isDone = quest.Progress >= quest.Target;
    SetShown(this, true);
    SetShown(objDone, isDone);
    // Help shows each member's progress, so it is offered only for an unfinished quest that
    // depends on the members.
    SetShown(objHelp, !isDone && IsAboutEachMember(quest.Condition));
    // The text key ends in the condition's number: condition 3 reads INVITE_QUEST_3.
    labelDesc->SetText(Say(fmt::format("INVITE_QUEST_{}", int(quest.Condition)), quest.Value));
    labelDesc->SetColor(isDone ? TextColor::Good : TextColor::Ink);
    labelCount->SetText(fmt::format("<c=#7d63c4>{}</c>/{}", quest.Progress, quest.Target));
}

void UICharacterSummonQuestTableItem::OnClicked_Help() {
    SoundManager::PlayButtonSound();
    help_();
}

// ---- The invitation ----

void UICharacterSummonInfo::Open(int characterId, const Delegate<void(int)>& visit) {
    // A character without an invitation row can't be shown, and a panel that is open for another
    // friend closes.
    if (!Table::CharacterGet.TryGetCharacterGetByGroupId(characterId)) return Close();
    characterId_ = characterId;
    visit_ = visit;
    SlideIn();
    ShowNow();
}

void UICharacterSummonInfo::ShowState() {
    const auto* row = Table::CharacterGet.TryGetCharacterGetByGroupId(characterId_);
    // Covers a friend who has joined since the panel was opened.
    if (!row || UserData::SavedCharacter::IsOwned(characterId_)) return Close();
    ShowMembers(*row);
    ShowQuests();
    RefreshCosts();
}

void UICharacterSummonInfo::ShowMembers(const Table::tb_CharacterGet& row) {
    for (size_t i = 0; i < arrayZentilSummonUnit.size(); ++i) {
        // Spare units are hidden, and members beyond the number of units are left out.
        SetShown(arrayZentilSummonUnit[i], i < row.CharId.size());
        if (i < row.CharId.size()) arrayZentilSummonUnit[i]->Set(row.CharId[i], {this, &UICharacterSummonInfo::Visit});
    }
    gridZentil->RepositionNow();
}

void UICharacterSummonInfo::ShowQuests() {
    const auto quests = Characters::GetSummonQuests(characterId_);
    for (size_t i = 0; i < arrayQuest.size(); ++i) {
        SetShown(arrayQuest[i], i < quests.size());
        // The action keeps its own copy of the quest, because the list is gone when this method
        // returns and the tap comes later.
        if (i < quests.size())
            arrayQuest[i]->Set(quests[i], {this, [this, quest = quests[i]] { ShowMemberProgress(quest); }});
    }
}

void UICharacterSummonInfo::ShowMemberProgress(const Table::SummonQuest& quest) {
    const auto* row = Table::CharacterGet.TryGetCharacterGetByGroupId(characterId_);
    if (!row || !IsAboutEachMember(quest.Condition)) return;
    const bool isLevel = quest.Condition == CharacterGetCondition::GroupMaxlevel;
    for (size_t i = 0; i < std::min(row->CharId.size(), arrayZentilSummonUnit.size()); ++i) {
        const auto* block = UserData::SavedCharacter::GetSavedCharacter(row->CharId[i]);
        // A member without saved data counts as 0 and never as enough.
        const int count = block ? block->GetConditionCount(quest.Condition) : 0;
        const bool isEnough = block && block->CheckCharacterGetState(quest);
        // Levels start at 1, so a missing member reads "1" in a level quest but "0" in the others.
        // A member who fulfils a level quest reads "MAX" instead of a number.
        arrayZentilSummonUnit[i]->ShowPoint(
            isLevel && isEnough ? TopLevel : std::to_string(isLevel ? std::max(count, 1) : count), isEnough);
    }
}

void UICharacterSummonInfo::RefreshCosts() {
    const auto* row = Table::CharacterGet.TryGetCharacterGetByGroupId(characterId_);
    size_t cell = 0;
    if (row)
        for (const auto& [goods, price] : {std::pair(GoodsType::Diamond, row->ReqDia),
                                           {GoodsType::Gold, row->ReqGold},
                                           {GoodsType::SummonTicket, row->ReqSkincoin}}) {
            // Prices of zero take no cell, so the rest move up. With 0 diamonds, 500 gold and 3
            // tickets, gold takes the first cell, tickets the second, and the loop below hides
            // what is left.
            if (price == 0 || cell >= arrayCostUnit.size()) continue;
            SetShown(arrayCostUnit[cell], true);
            arrayCostUnit[cell++]->SetCost(goods, price);
        }
    for (; cell < arrayCostUnit.size(); ++cell) SetShown(arrayCostUnit[cell], false);
    tableCost->RepositionNow();
}

void UICharacterSummonInfo::Visit(int characterId) {
    // Works on a copy, since the callback may open this panel for another friend and so replace
    // visit_ while it runs.
    const auto visit = visit_;
    Hide();
    visit(characterId);
}

UICharacterSummonInfo::SummonState UICharacterSummonInfo::GetSummonState() const {
    if (!Table::CharacterGet.TryGetCharacterGetByGroupId(characterId_)) return SummonState::None;
    if (UserData::SavedCharacter::IsOwned(characterId_)) return SummonState::Received;
    const auto quests = Characters::GetSummonQuests(characterId_);
    // An invitation without quests counts as ready, because all_of is true for an empty list.
    const bool isReady = std::ranges::all_of(quests, [](const auto& quest) { return quest.Progress >= quest.Target; });
    return isReady ? SummonState::Achieved : SummonState::None;
}

void UICharacterSummonInfo::OnClicked_Get() {
    SoundManager::PlayButtonSound();
    const auto* row = Table::CharacterGet.TryGetCharacterGetByGroupId(characterId_);
    // IsOpen turns false as soon as the panel starts to slide out, so a late tap can't invite
    // anyone.
    if (!IsOpen()) return; // The panel is sliding out.
    switch (GetSummonState()) {
    // Achieved is returned only when the table has a row for this friend, so row isn't null here.
    case SummonState::Achieved: return Summon(*row);
    case SummonState::Received: return Close();
    default: PopupScene::ShowToast(Say(NotYet));
    }
}

void UICharacterSummonInfo::Summon(const Table::tb_CharacterGet& row) {
    // Returns true after it has opened the popup for the missing goods. The caller then stops, so
    // only the first shortage is told; a price of 0 is always met.
    const auto isMissing = [](ShopTab tab, int item, int price) {
        if (RewardManager::GetCount(item) >= price) return false;
        ShopWays::OpenNotEnoughGoodsPopup(tab, ShopEntryType::SummonCharacter, price, 0);
        return true;
    };
    if (isMissing(ShopTab::Diamond, FixedItemId::Diamond, row.ReqDia)) return;
    if (isMissing(ShopTab::Gold, FixedItemId::Gold, row.ReqGold)) return;
    if (UICostUnit::GetOwnedAmount(GoodsType::SummonTicket) < row.ReqSkincoin)
        return ShopPurchases::TellMissing(FixedItemId::Skinpart, row.ReqSkincoin);

    // Kept apart, because the callback that Visit runs may change characterId_ before the reward
    // popup needs it.
    const int id = characterId_;
    Characters::Summon(id);
    // Ownership, not a return value, tells whether the invitation worked.
    if (!UserData::SavedCharacter::IsOwned(id)) return PopupScene::ShowToast(Say(NotYet));
    // The friend's page is changed first, and the reward popup is opened after it.
    Visit(id);
    PopupScene::Show(PopupId::RewardCharacter, id);
}
