/*
 * Shows the friends as a scrolling table made of dividers, a heading and grids of up to six cards.
 * Open gives the table its callbacks and has the state shown; ShowState sorts the ids, turns them
 * into rows_ with MakeRows and hands the table the type of each row. The table asks FillRow for
 * content by index, so rows_ and the table's rows have to stay in step. Clicks on a card come back
 * through the action from FillRow and go on to CharacterScene.
 */
#include "scenes/characters/UICharacterZentilList.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/Collections.h"
#include "scenes/characters/CharacterScene.h"
#include "tables/Character.h"
#include "tables/Texts.h"
#include "userdata/Reddots.h"
#include "util/GameEvents.h"

DESCRIBED(UICharacterZentilTableItem)
DESCRIBED(UICharacterZentilList)

namespace {
// A table item shows no more ids than it has units, so it needs at least this many units to show a
// full row.
constexpr size_t CardsPerRow = 6;
constexpr std::string_view SortByGrade = "FRIENDS_BY_GRADE", SortByLevel = "FRIENDS_BY_LEVEL",
                           SortByTime = "FRIENDS_BY_TIME";
}

void UICharacterZentilTableItem::SetRow(const std::vector<int>& characterIds,
                                        const UICharacterZentilUnit::ClickAction& onClick) {
    // An item can be filled again with fewer ids, so the units left over are hidden and cleared.
    // With two ids, units 0 and 1 are set and the rest are emptied.
    for (size_t i = 0; i < units.size(); ++i) {
        units[i]->GetObject()->SetActive(i < characterIds.size());
        i < characterIds.size() ? units[i]->Set(characterIds[i], onClick, {}, 0) : units[i]->Clear();
    }
    // Comes after the loop, when it is settled which cards are active.
    cards->RepositionNow();
    constexpr size_t few = 4;
    // Half the width of the cards, measured from the middle of the row: three cells of width 100
    // put the plants at -150 and 150. From five cards on they are hidden.
    const float edge = cards->cellWidth * float(characterIds.size()) / 2;
    for (const auto& [side, x] : {std::pair(left.Get(), -edge), {right.Get(), edge}}) {
        side->SetActive(characterIds.size() <= few);
        side->SetLocalPosition({x, 0, 0});
    }
}

UICharacterZentilUnit* UICharacterZentilTableItem::FindUnit(int characterId) const {
    const auto found = std::ranges::find(units, characterId, [](const auto& unit) { return unit->CharacterId(); });
    return found == units.end() ? nullptr : found->Get();
}

void UICharacterZentilList::Open(int focusedId) {
    reuseTableList->Clear();
    reuseTableList->Init({}, {this, &UICharacterZentilList::GetRowSize}, {this, &UICharacterZentilList::FillRow});
    ShowNow();
    // The focused id may be a costume, while the rows are searched for the friend, hence
    // ReferenceId. ShowNow comes first because the search needs rows_ filled. A friend in no row
    // gives -1, which becomes row 0; an id without an active character moves nothing.
    if (const auto* row = Table::Character.TryGetActiveCharacterById(focusedId))
        MoveToRow(std::max(FindRowIndex(row->ReferenceId), 0), {});
    EventBus::GetEvent<TutorialTriggerEvent>()
        .SetTrigger(TutorialTrigger::FirstOpenMenu)
        .SetTriggerValue(std::string(EnumText(TutorialMenuKind::Character)))
        .Raise();
}

void UICharacterZentilList::OnClose() {
    for (const int id : Characters::GetOwnedIds()) UserData::RemoveReddot(ReddotType::Character, id);
}

void UICharacterZentilList::ShowState() {
    objCollectionBtn->SetActive(Collections::IsOpen());
    objCollectionReddot->SetActive(Collections::HasRedDot());
    objPhotoAlbumReddot->SetActive(Collections::HasPhotoAlbumRedDot());
    labelCharCount->SetText(
        fmt::format("{}/{}", Characters::GetOwnedCount(), Table::Character.BaseCharacterIds.size()));

    using enum CharacterSortType;
    const CharacterSortType sort = Characters::ChosenSort;
    // The label names the kind of order and the two arrows its direction. By time there is no
    // direction, so both arrows stay hidden.
    Texts::SetLocaleText(labelType, sort == TimeRecent                      ? SortByTime
                                    : sort == LevelLow || sort == LevelHigh ? SortByLevel
                                                                            : SortByGrade);
    objLow->SetActive(sort == GradeLow || sort == LevelLow);
    objHigh->SetActive(sort == GradeHigh || sort == LevelHigh);

    // Kept in a member because FillRow and FindRowIndex read the rows long after this call.
    rows_ = MakeRows(Characters::GetOwnedSorted(sort), Characters::GetNotOwnedSorted(sort));
    std::vector<ReuseTableItemInfo> infos;
    for (const Row& row : rows_) infos.emplace_back(int(row.type));
    reuseTableList->SetRows(std::move(infos));
}

// ---- Rows ----

// Lines separate the cards and close both ends, except at the heading.
std::vector<UICharacterZentilList::Row> UICharacterZentilList::MakeRows(const std::vector<int>& owned,
                                                                        const std::vector<int>& toCome) {
    using enum ListRowType;
    std::vector<Row> rows;
    const auto addCards = [&](const std::vector<int>& ids) {
        for (size_t i = 0; i < ids.size(); i += CardsPerRow) {
            const auto first = ids.begin() + ptrdiff_t(i);
            // The last grid takes what is left: of 8 ids the second pass starts at 6 and takes
            // min(6, 2) = 2.
            rows.push_back({Grid, {first, first + ptrdiff_t(std::min(CardsPerRow, ids.size() - i))}});
            rows.push_back({Line, {}});
        }
    };
    rows.push_back({Line, {}});
    addCards(owned);
    if (toCome.empty()) return rows;
    // With friends above, the line that closes their cards becomes the heading. Without any, the
    // last row is the opening line, which has to stay, so the heading is added below it. 8 owned
    // and 3 to come give Line, Grid, Line, Grid, TextLine, Grid, Line.
    if (owned.empty())
        rows.push_back({TextLine, {}});
    else
        rows.back().type = TextLine;
    addCards(toCome);
    return rows;
}

int UICharacterZentilList::GetRowSize(int, int, ReuseTableItem* original) const {
    return original->GetWidget()->Height();
}

void UICharacterZentilList::FillRow(ReuseTableItem* row, int index) {
    // Lines and headings hold no cards, so an item without the card component is left as it is.
    if (auto* cards = row->Get<UICharacterZentilTableItem>())
        cards->SetRow(rows_[size_t(index)].characterIds, [this](int id) { OnClicked_DetailOpen(id); });
}

int UICharacterZentilList::FindRowIndex(int characterId) const {
    const auto found = std::ranges::find_if(rows_, [&](const Row& row) {
        return std::ranges::find(row.characterIds, characterId) != row.characterIds.end();
    });
    return found == rows_.end() ? -1 : int(found - rows_.begin());
}

// Gives null when the table has no item for the row, when the row holds no cards, or when the
// friend is not among them.
UICharacterZentilUnit* UICharacterZentilList::FindUnit(int row, int characterId) const {
    const ReuseTableItem* item = reuseTableList->GetRowByDataIndex(row);
    const auto* cards = item ? item->Get<UICharacterZentilTableItem>() : nullptr;
    return cards ? cards->FindUnit(characterId) : nullptr;
}

// ---- Buttons ----

void UICharacterZentilList::OnClicked_DetailOpen(int characterId) {
    SoundManager::PlayButtonSound();
    CharacterScene::GetInstance()->ShowCharacterDetail(characterId);
}
void UICharacterZentilList::OnClicked_Sort() {
    SoundManager::PlayButtonSound();
    // Steps to the next order and wraps from the last to the first, so Max itself is never chosen.
    Characters::ChosenSort = CharacterSortType((int(Characters::ChosenSort) + 1) % int(CharacterSortType::Max));
    ShowNow();
    reuseTableList->SetScrollPosition(0);
}
void UICharacterZentilList::OnClicked_Collection() {
    SoundManager::PlayButtonSound();
    CharacterScene::GetInstance()->ShowCollection();
}
void UICharacterZentilList::OnClicked_PhotoAlbum() {
    SoundManager::PlayButtonSound();
    CharacterScene::GetInstance()->ShowPhotoAlbum();
}
