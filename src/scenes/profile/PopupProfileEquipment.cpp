/*
 * Shows the profile entries of one type in a scrolling grid and puts on the one that is tapped, if
 * the player owns it. Choosing a tab sets up the grid for that type in ShowTabContent; ShowState
 * then collects the rows into shown_, and OnRefreshSlot fills each cell from there by index. What
 * is owned and what is worn is read from the user data each time rather than kept here. ForgetNews
 * has to run before shown_ is replaced by another tab's rows, because it clears the dots of
 * exactly the rows held there.
 */
#include "scenes/profile/PopupProfileEquipment.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/characters/SavedProfile.h"
#include "rules/quests/QuestManager.h"
#include "scenes/profile/Names.h"
#include "scenes/profile/ProfileCells.h"
#include "tables/Collection.h"
#include "tables/Profile.h"
#include "tables/Say.h"
#include "tables/StarAdventure.h"
#include "tables/Texts.h"
#include "ui/PopupScene.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/UITab.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"

DESCRIBED(PopupProfileEquipment)

namespace {
// In the order of the tabs.
constexpr ProfileType Types[] = {ProfileType::Image, ProfileType::Frame, ProfileType::Background};

// Without a saved block nothing counts as owned, so entries then show as Banned.
bool IsOwned(const Table::tb_Profile& row) {
    const auto* block = UserData::SavedProfile::GetSavedProfile();
    return block && block->HasProfile(row.ProfileType, row.Id);
}
// Looks only at ids the player owns; a missing block or list means no news.
bool HasNews(ProfileType type) {
    const auto* block = UserData::SavedProfile::GetSavedProfile();
    const std::vector<int>* owned = block ? block->GetProfileList(type) : nullptr;
    return owned && std::ranges::any_of(*owned, [](int id) { return UserData::HasReddot(ReddotType::Profile, id); });
}
}

void PopupProfileEquipment::OnCreated() {
    reuseScrollList->GetDragScrollView()->AddDragMovedListener({this, &PopupProfileEquipment::OnDragMove});
}
void PopupProfileEquipment::OnDragMove(Vector3 way) {
    // A drag that is purely sideways leaves the toast standing.
    if (way.y != 0) PopupScene::ReleaseToast();
}

ProfileType PopupProfileEquipment::GetShownType() const {
    // An index below 0 is read as 0, so -1 gives Image. There is no upper bound here: the tabs
    // must match the three Types.
    return Types[std::max(uiButtonTab->CurrentIndex(), 0)];
}

void PopupProfileEquipment::ShowTab(ProfileEquipmentTab tab) {
    // If the wanted tab is already the current one there is no change to react to, so the content
    // is filled directly. Otherwise it is left to OnChange_Tab.
    if (uiButtonTab->CurrentIndex() == int(tab))
        ShowTabContent();
    else
        uiButtonTab->SelectTab(int(tab));
    PlayOpenTween();
}

// Besides dropping the dots, this empties the cells, so that they don't hold on to their pictures
// while the popup is closed.
void PopupProfileEquipment::CleanUp() {
    ForgetNews();
    for (ProfileCell* cell : reuseScrollList->GetObject()->GetAllBelow<ProfileCell>(true)) cell->Clear();
    PopupScene::ReleaseToast();
}

void PopupProfileEquipment::OnChange_Tab(int) {
    PopupScene::ReleaseToast();
    // The tab has already moved on, but shown_ still holds the rows of the one being left. After
    // ShowTabContent it would be too late: those dots would stay.
    ForgetNews();
    ShowTabContent();
}

// What has been looked at loses its dot, but not before the player turns away.
void PopupProfileEquipment::ForgetNews() {
    // The exchange leaves shown_ empty, so a second call does nothing. All collected rows lose
    // their dots, even those never scrolled into view.
    for (const auto* row : std::exchange(shown_, {})) UserData::RemoveReddot(ReddotType::Profile, row->Id);
}

void PopupProfileEquipment::ShowTabContent() {
    const bool isBackground = GetShownType() == ProfileType::Background;
    // The old cells go before the template changes, because backgrounds use another cell class
    // than images and frames.
    reuseScrollList->Clear();
    reuseScrollList->SetTemplate(isBackground ? uiSlotBackEquipment : uiSlotProfileEquipment);
    auto& grid = reuseScrollList->GetGrid();
    // Both layouts fill the same width: 4 × 186 and 6 × 124 are both 744.
    grid._maxPerLine = isBackground ? 4 : 6;
    grid.cellWidth = isBackground ? 186 : 124;
    grid.cellHeight = isBackground ? 142 : 126;
    reuseScrollList->Init(0, 0, {this, &PopupProfileEquipment::OnRefreshSlot});
    ShowNow();
}

void PopupProfileEquipment::ShowState() {
    const bool isFrame = GetShownType() == ProfileType::Frame;
    Texts::SetLocaleText(labelHeaderText, isFrame ? ProfileText::Frames : ProfileText::Looks);
    RefreshTabReddots();
    // The rows must be in place before the count is set, since the cells are filled from them by
    // index.
    shown_ = CollectItems();
    reuseScrollList->SetCount(int(shown_.size()));
}

void PopupProfileEquipment::RefreshTabReddots() {
    // The tab's number is also the index into Types, so both must keep the same order.
    for (int tab = 0; tab < int(std::size(Types)); ++tab) uiButtonTab->SetReddot(tab, HasNews(Types[tab]));
}

// Rows marked ActiveWhenAcquire stay hidden until they are owned; other rows of the type are
// listed even while locked.
std::vector<const Table::tb_Profile*> PopupProfileEquipment::CollectItems() const {
    std::vector<const Table::tb_Profile*> items;
    for (const auto* row : Table::Profile.GetActiveProfiles())
        if (row->ProfileType == GetShownType() && (!row->ActiveWhenAcquire || IsOwned(*row))) items.push_back(row);
    // Owned rows come first, since false sorts before true: an owned row of Order 9 gives (false,
    // 9) and precedes a locked one of Order 1 with (true, 1). Rows with equal keys keep the
    // table's order.
    std::ranges::stable_sort(items, {}, [](const auto* row) { return std::pair(!IsOwned(*row), row->Order); });
    return items;
}

int PopupProfileEquipment::GetWorn() const {
    switch (GetShownType()) {
    case ProfileType::Frame: return UserData::GetFrameId();
    case ProfileType::Background: return UserData::GetBackId();
    default: return UserData::GetProfileId();
    }
}

void PopupProfileEquipment::OnRefreshSlot(ReuseScrollItem* item, int index) {
    if (index < 0 || index >= int(shown_.size())) return;
    const Table::tb_Profile& row = *shown_[size_t(index)];
    // The casts here and below are unchecked. They hold because ShowTabContent picks the template
    // by the same type by which CollectItems picks the rows.
    auto* cell = static_cast<ProfileCell*>(item);
    if (row.ProfileType == ProfileType::Background)
        static_cast<UISlotBackEquipment*>(cell)->SetBackground(&row);
    else
        static_cast<UISlotProfileEquipment*>(cell)->SetProfileEntry(&row);
    using enum ProfileCell::SlotState;
    // Ownership is tested first, so an entry that is worn but not owned still shows as Banned.
    cell->SetState(!IsOwned(row) ? Banned : row.Id == GetWorn() ? Selected : Normal);
    // The handler keeps the id, not the index, because a later sort can put another row at this
    // index.
    cell->GetObject()->GetOrAdd<EventCatcher>()->onClick.Set({this, [this, id = row.Id] { OnClicked_Slot(id); }});
}

void PopupProfileEquipment::OnClicked_Slot(int id) {
    PopupScene::ReleaseToast();
    SoundManager::PlayButtonSound();
    const auto* row = Table::Profile.TryGetActiveProfileById(id);
    if (!row) return;
    if (!IsOwned(*row)) return PopupScene::ShowToast(GetLockReason(*row));
    Equip(id);
}

// Goes by the open tab rather than the entry's own type; the two agree because the list holds only
// rows of that tab's type.
void PopupProfileEquipment::Equip(int id) {
    switch (GetShownType()) {
    case ProfileType::Frame: UserData::SetFrameId(id); break;
    case ProfileType::Background: UserData::SetBackId(id); break;
    default: UserData::SetProfileId(id);
    }
}

// If the collection or star step that the row points to can't be found, the switch is left and the
// row's own LockDesc is used, or the general text if that is empty.
std::string PopupProfileEquipment::GetLockReason(const Table::tb_Profile& row) {
    switch (row.GetType) {
    case GetType::Collection:
        if (const auto* collection = Table::Collection.TryGetCollectionById(row.TargetTableId))
            return Say(ProfileText::ByCollection, Say(collection->TitleLocale));
        break;
    case GetType::Achieve:
        return Say(row.ProfileType == ProfileType::Image ? ProfileText::PictureByQuest : ProfileText::ByQuest,
                   QuestManager::GetQuestDescription(row.TargetTableId));
    case GetType::Star:
        if (const auto* step = Table::StarAdventure.TryGetStarAdventureById(row.TargetTableId))
            return Say(ProfileText::ByStars, step->Point);
        break;
    default: break;
    }
    return Say(row.LockDesc.empty() ? ProfileText::Locked : std::string_view(row.LockDesc));
}
