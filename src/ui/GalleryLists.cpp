/*
 * Fills the gallery's lists with made-up rows and drives its pages, box and stamp. The first frame
 * gives each list its row count or types along with callbacks, through which the rows get their
 * content by index. Everything in a row is computed from that index, so a reused row shows the
 * same content whenever its index returns.
 */
#include "ui/GalleryLists.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "ui/UIAnimations.h"
#include "ui/UIPage.h"

DESCRIBED(GalleryLists)

namespace {
constexpr int StageCount = 10'000, LastPage = 4;
constexpr const char* letters[] = {
    "The kettle is on. Bring biscuits.",
    "Whoever borrowed the big watering can: the tomatoes ask for it back, and so do I. No questions, only tomatoes.",
    "Lantern evening on Friday! We meet at the old bridge when the first frog sings. Last year it rained and was "
    "lovely anyway, so bring a coat and something to hum.",
    "Lost: one button, blue."};
constexpr int LettersInPile = 4; // The pile also has a heading.

// Each pile takes five rows, so 0, 5 and 10 are headings.
bool IsHeading(int index) {
    return index % (LettersInPile + 1) == 0;
}
std::string NoteText(int index) {
    // Row 7 is in pile 1 with letter 1, which shows letters[2]; adding the pile makes each one
    // begin with a different letter than the last. Row 5 is a heading, "Week 2", and its letter of
    // -1 is never used as an index.
    const int pile = index / (LettersInPile + 1), letter = index % (LettersInPile + 1) - 1;
    return IsHeading(index) ? fmt::format("Week {}", pile + 1) : letters[(letter + pile) % LettersInPile];
}
Label* LabelOf(const Component& row) {
    return row.GetObject()->GetBelow<Label>(true);
}
}

void GalleryLists::OnFirstFrame() {
    stages->Init(StageCount, 0, {this, &GalleryLists::FillStage});
    std::vector<ReuseTableItemInfo> rows;
    // Type 0 is a heading and 1 a letter; 500 rows make 100 whole piles.
    for (int i = 0; i < 500; ++i) rows.emplace_back(IsHeading(i) ? 0 : 1);
    notes->Init(rows, {this, &GalleryLists::GetNoteSize}, {this, &GalleryLists::FillNote});
    pages->SetPages(1, LastPage, {});
    box->Play(BoxAnimState::Open);
}

void GalleryLists::FillStage(ReuseScrollItem* row, int index) {
    constexpr const char* icons[] = {"Quest_StageClear", "Quest_ThreeStars", "Quest_StageClear_Night",
                                     "Quest_KeepGoing"};
    // Runs through 0, 3, 2, 1 and repeats every four stages.
    const int stars = index * 7 % 4;
    const SceneObject& object = *row->GetObject();
    object.FindChild("title")->Get<Label>()->SetText(fmt::format("Stage {}", index + 1));
    SceneObject* icon = object.FindChild("slot/face/icon");
    icon->SetActive(true);
    icon->Get<SpriteWidget>()->SetSpriteName(std::string("Icons/") + icons[index % 4]);
    object.FindChild("gauge")->Get<ProgressBar>()->SetSilently(float(stars) / 3);
    object.FindChild("gauge/label")->Get<Label>()->SetText(fmt::format("{}/3", stars));
}

int GalleryLists::GetNoteSize(int index, int /*type*/, ReuseTableItem* row) {
    constexpr int margins = 36;
    LabelOf(*row)->SetText(NoteText(index));
    // The height depends on how the text wraps, so the row's label must get its text before it is
    // measured.
    return int(LabelOf(*row)->PrintedSize().y) + margins;
}

void GalleryLists::FillNote(ReuseTableItem* row, int index) {
    // Measuring also sets the text, so this one call fills the row.
    row->GetWidget()->SetHeight(GetNoteSize(index, 0, row));
}

void GalleryLists::OnClicked_Page(int step) {
    // Steps past either end stay there: from page 4, a step of 1 gives 4 again.
    pages->SelectPage(Maths::Clamp(pages->currentPage + step, 0, LastPage));
}

void GalleryLists::OnClicked_Box() {
    // Opens only from the closed rest; in any other state a click closes it.
    box->Play(box->IsCloseIdle() ? BoxAnimState::Open : BoxAnimState::Close);
}

void GalleryLists::OnClicked_Stamp() {
    stamp->Play();
}
