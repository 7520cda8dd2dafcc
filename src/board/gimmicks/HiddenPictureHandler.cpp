/*
 * Counts the tiles that lie on each hidden picture and reveals it when the last one goes. Register
 * ties a counter to callbacks on the covered cells; OnTileGone counts down and starts Reveal,
 * which plays the removal and hands the picture to the mission. Only when that reports back is the
 * entry erased and the view broken.
 */
#include "board/gimmicks/HiddenPictureHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/map/CellSetup.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

void HiddenPictureHandler::Register(AreaInfo* cell, const HiddenCoverInfo& info) {
    // A picture 2 wide and 3 high looks up "hidden_23"; 1 by 1 has the plain name.
    const bool isSmallest = info.width == 1 && info.height == 1;
    const auto* record = Table::IngameObject.TryGetIngameObjectByNameId(
        isSmallest ? "hidden" : fmt::format("hidden_{}{}", info.width, info.height));
    const int id = info.sequence;
    if (!record || pictures.contains(id)) return;
    HiddenPictureUnit& picture = pictures[id];
    picture.record = record;
    picture.pictureView = cell->CreateHiddenPictureCover(record, id);
    if (picture.pictureView) {
        SceneObject* view = picture.pictureView->GetObject();
        // Midway between the first cell and the one at the opposite corner: for 2 by 2 at (3, 4),
        // between (3, 4) and (4, 5).
        view->SetLocalPosition((cell->centre + BoardSpace::CellToPosition(cell->point.x + info.width - 1,
                                                                          cell->point.y + info.height - 1)) /
                               2);
        view->SetLocalScale(record->GetViewSizeScale());
    }
    for (int i = 0; i < info.width; ++i)
        for (int k = 0; k < info.height; ++k) {
            AreaInfo* covered = AreaInfoManager::GetArea(cell->point.x + i, cell->point.y + k);
            // Only cells that have a tile count, so tileCount equals the number of callbacks set
            // here.
            if (!covered || !covered->HasHiddenCoverTile()) continue;
            covered->hiddenPictureId = id;
            covered->onSlotCoverGone = {Board::GetInstance(), [=, this](CoverContainer*) {
                                            covered->onSlotCoverGone = {};
                                            OnTileGone(id);
                                        }};
            ++picture.tileCount;
        }
}

void HiddenPictureHandler::Show(bool show) {
    for (const auto& [id, picture] : pictures)
        if (picture.pictureView) picture.pictureView->GetObject()->SetActive(show);
}

void HiddenPictureHandler::OnTileGone(int id) {
    const auto found = pictures.find(id);
    if (found != pictures.end() && --found->second.tileCount == 0) IngameClock::StartRoutine(Reveal(id));
}

Sequence HiddenPictureHandler::Reveal(int id) {
    // Shared with the callback, so the board stays busy after this coroutine has ended, until the
    // picture is collected.
    const auto token = std::make_shared<Hold>(GimmickManager::AcquireBusyToken("picture"));
    // A copy, because the callback erases the map entry.
    const HiddenPictureUnit picture = pictures[id];
    const UseRef<CoverContainer> view = picture.pictureView;
    if (view) {
        view->SetSortingOrder(0, SortingLayer::IngameChipFx);
        const float seconds = view->PlayClip(ObjectAnimDefine::OB_remove);
        FxManager::PlayFx(picture.record->BreakFx,
                          {.parent = view->GetObject()->Parent(), .target = view->GetObject()});
        SoundManager::PlaySound(picture.record->BreakSfx);
        co_await Seconds(seconds);
    }
    const Action onCollected{Board::GetInstance(), [=, this] {
                                 // The entry goes before the targets are rebuilt, and the token is
                                 // released last, once the view is broken.
                                 pictures.erase(id);
                                 Board::GetSpecialChipManager().RebuildTargets();
                                 if (view) view->Break(false);
                                 token->Release();
                             }};
    Board::GetStageMissionManager().CollectMissionCover(picture.record->MissionType, picture.record->Element, view,
                                                        onCollected);
}
