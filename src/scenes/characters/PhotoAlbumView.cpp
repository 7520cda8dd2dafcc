/*
 * Shows a list of photo albums with the selected one in full, and plays a reveal when a completed
 * album is seen for the first time. ShowState reloads and sorts the albums, sizes the list and
 * shows the selected album, which may start the reveal. A click in a cell comes back through a
 * delegate to SelectAlbum, which stores the index in LocalPrefs and shows everything again. While
 * the reveal runs, the page can't be closed and no other album can be selected.
 */
#include "scenes/characters/PhotoAlbumView.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Collections.h"
#include "tables/Profile.h"
#include "tables/Say.h"
#include "tables/Texts.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"
#include "util/LocalPrefs.h"

DESCRIBED(UICharacterPhotoAlbumUnit)
DESCRIBED(UICharacterPhotoAlbumView)
DESCRIBED(PopupCharacterAlbumGuide)

namespace {
constexpr std::string_view Pictures = "ZoneCards", RevealSound = "album";
constexpr std::string_view Opens = "AlbumOpens", Shows = "AlbumFull", Rests = "AlbumRests"; // Clips.
constexpr int LastInFirstView = 6;
constexpr std::string_view CompleteText = "ALBUM_COMPLETE"; // {0} of {1}.

// An album whose goal is 0 is never full, however many pieces it has.
bool IsFull(const PhotoAlbumEntry& album) {
    return album.row->PieceGoalCount > 0 && album.GetCollectedCount() >= album.row->PieceGoalCount;
}
// A full album counts as revealed only once its completion was seen; until then it stays dimmed
// and its cell has a red dot.
bool IsRevealed(const PhotoAlbumEntry& album) {
    return IsFull(album) && Collections::IsPhotoAlbumCompletionSeen(album.row->Id);
}
}

void UICharacterPhotoAlbumUnit::Set(const PhotoAlbumEntry& entry, bool isSelected, const Delegate<void(int)>& select) {
    select_ = select;
    Icons::Show(texAlbum, Pictures, entry.row->FileName);
    objSelect->SetActive(isSelected);
    objTextureDimmed->SetActive(!IsRevealed(entry));
    texAlbum->SetDisabledLook(!IsRevealed(entry));
    objReddot->SetActive(IsFull(entry) && !IsRevealed(entry));
}

void UICharacterPhotoAlbumUnit::OnClicked_Select() {
    // The selection mark doubles as the flag, so a click on the selected album makes no sound and
    // does not restart its clip.
    if (objSelect->IsActiveSelf()) return;
    SoundManager::PlayButtonSound();
    select_(dataIndex);
}

void UICharacterPhotoAlbumView::Open() {
    UICharacterBaseView::Open();
    Collections::SavePhotoAlbumState();
    // A reveal leaves this effect active though faded out, so it is switched off here and on each
    // selection.
    objGetEff->SetActive(false);
    gridAlbumList->Init(0, 0, {this, &UICharacterPhotoAlbumView::FillCell});
    ShowNow();
    // Indexes 0 to 6 need no scrolling; 7 is the first that does. This comes after ShowNow because
    // SelectedIndex depends on the loaded albums.
    if (SelectedIndex() > LastInFirstView) gridAlbumList->MoveToIndex(SelectedIndex());
    if (!objTextureDimmed->IsActiveSelf()) aniAlbum->Play(Rests);
}

void UICharacterPhotoAlbumView::Close() {
    if (!reveal_) UICharacterBaseView::Close();
}

void UICharacterPhotoAlbumView::ShowState() {
    const auto summary = Collections::GetPhotoAlbumSummary();
    albums_ = summary ? summary->entries : std::vector<PhotoAlbumEntry>();
    // Albums without a picture go before anything is counted, so they have no index and no part in
    // the totals.
    std::erase_if(albums_, [](const PhotoAlbumEntry& album) { return album.row->FileName.empty(); });
    // The stored selection is a place in this order, not an album's id.
    std::ranges::sort(albums_, {}, [](const PhotoAlbumEntry& album) { return album.row->PieceNumber; });
    gridAlbumList->SetCount(int(albums_.size()));
    labelComplete->SetText(Say(CompleteText, std::ranges::count_if(albums_, IsFull), albums_.size()));
    if (!albums_.empty()) ShowAlbum(albums_[size_t(SelectedIndex())]);
}

int UICharacterPhotoAlbumView::SelectedIndex() const {
    // The inner max keeps the upper bound from being -1 when there are no albums. With six albums
    // a stored 9 gives 5; with none the result is 0, which must not be used as an index.
    return std::clamp(LocalPrefs::GetSelectedPhotoAlbum(), 0, std::max(int(albums_.size()) - 1, 0));
}

void UICharacterPhotoAlbumView::FillCell(ReuseScrollItem* item, int index) {
    if (auto* cell = item->Get<UICharacterPhotoAlbumUnit>(); cell && index < int(albums_.size()))
        cell->Set(albums_[size_t(index)], index == SelectedIndex(), {this, &UICharacterPhotoAlbumView::SelectAlbum});
}

void UICharacterPhotoAlbumView::SelectAlbum(int index) {
    if (reveal_) return;
    // Stored before ShowNow, since what is shown follows from SelectedIndex.
    LocalPrefs::SetSelectedPhotoAlbum(index);
    objGetEff->SetActive(false);
    ShowNow();
    aniAlbum->Play(Opens);
    // Otherwise the wait begun for the previous album could end early and cut this one's opening
    // clip short.
    StopSequence(idle_);
    if (!objTextureDimmed->IsActiveSelf()) StartSequence(idle_, PlayIdleAfterOpening());
}

Sequence UICharacterPhotoAlbumView::PlayIdleAfterOpening() {
    co_await Seconds(aniAlbum->Find(Opens)->Length());
    aniAlbum->Play(Rests);
}

void UICharacterPhotoAlbumView::ShowAlbum(const PhotoAlbumEntry& album) {
    // A goal of 0 is raised to 1 so that the gauge can divide by it.
    const int count = album.GetCollectedCount(), goal = std::max(album.row->PieceGoalCount, 1);
    Icons::Show(texAlbum, Pictures, album.row->FileName);
    labelPieceNumber->SetText(std::to_string(SelectedIndex() + 1));
    Texts::SetLocaleText(labelDesc, album.row->Story);
    Texts::SetLocaleText(labelHintDesc, album.row->Hint);
    // The bar stops at full while the label does not: 12 pieces of 10 fill the bar and read 12/10.
    pieceSlider->SetValue(std::min(float(count) / float(goal), 1.0f));
    labelGauge->SetText(fmt::format("{}/{}", count, goal));
    texAlbum->SetDisabledLook(!IsRevealed(album));
    objTextureDimmed->SetActive(!IsRevealed(album));
    objIdleEff->SetActive(IsRevealed(album));
    // The page may be shown again during a reveal, and that must not start a second one.
    if (IsFull(album) && !IsRevealed(album) && !reveal_) StartSequence(reveal_, PlayReveal(album.row->Id));
}

// The clip starts after 0.5 seconds, the album is marked as seen at 1.5 and the sequence ends at
// 2.5. The glow fades for 2 seconds from 1.5, so it goes on until 3.5, when the page is already
// unlocked.
Sequence UICharacterPhotoAlbumView::PlayReveal(int albumId) {
    constexpr float before = 0.5f, turning = 1, shining = 2;
    co_await Seconds(before);
    SoundManager::PlaySound(RevealSound);
    aniAlbum->Play(Shows);
    co_await Seconds(turning);
    LocalPrefs::AddCompletedPhotoAlbum(albumId);
    objGetEff->SetActive(true);
    TweenAlpha::Begin(objGetEff, shining, 1, 0)->method = Easing::EaseIn;
    co_await Seconds(turning);
    aniAlbum->Play(Rests);
}

void UICharacterPhotoAlbumView::OnClicked_Guide() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(PopupId::CharacterAlbumGuide);
}
