// What the last play has brought flies from its stage to the purse: stars, gold, and a piece for the album.
#include "scenes/lobby/LobbySceneUI.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Movers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/events/ServerEventManager.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/Names.h"
#include "scenes/lobby/SpriteTrail.h"
#include "scenes/lobby/StageButtonInfo.h"
#include "scenes/lobby/UIHUDGrid.h"
#include "scenes/lobby/ZoneInfo.h"
#include "tables/Item.h"
#include "tables/Profile.h"
#include "ui/FxComponents.h"
#include "ui/FxManager.h"
#include "ui/Parts.h"
#include "ui/UIMoney.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/PoolManager.h"

namespace {
// The pause is shorter than a flight, so stars overlap: three of them set off at about 0, 0.3 and
// 0.6 seconds and land at 0.5, 0.8 and 1.1.
constexpr float FlightSeconds = 0.5f, StarPause = 0.3f;

StageButtonInfo* GetPlayedStage() { // The rewards of a play fly from its stage.
    const auto* lobby = LobbyScene::GetInstance();
    const ZoneInfo* zone = lobby ? lobby->currentZoneInfo.Get() : nullptr;
    // A night stage has no button of its own, so its id is turned into that of the day. Null
    // without a lobby or zone, or if the stage lies in another zone.
    return zone ? zone->GetStageButton(Stages::ToBaseId(UserData::GetCurrentStageId())) : nullptr;
}
}

// The effect hangs below this interface, but place is a position in the world, so stages and the
// purse can be passed in as they are. Null if it can't be made.
SceneObject* LobbySceneUI::SpawnFx(std::string_view name, Vector3 place) {
    SceneObject* fx = PoolManager::SpawnAsset(AssetCategory::Fx, name, GetObject());
    if (!fx) return nullptr;
    FxInLayout::Fit(*fx);
    fx->SetPosition(place);
    return fx;
}

int LobbySceneUI::PlayStarGain() {
    // Taken out at once, so the same stars can't be played twice, even if there is no button to
    // start from. Returns how many stars set off.
    const int stars = std::exchange(IngameState::Outcome.addedStars, 0);
    StageButtonInfo* button = GetPlayedStage();
    if (stars < 1 || !button) return 0;
    button->AddStars(stars);
    // The purse has to know the number before the first star leaves; OnStarArrived then reports
    // them one by one.
    stUIMoney->AwaitStars(stars);
    StartSequence(FlyStars(button->GetObject()->Position(), stars));
    return stars;
}

Sequence LobbySceneUI::FlyStars(Vector3 from, int count) {
    SoundManager::PlaySound(LobbySound::StarFlies);
    for (int i = 0; i < count; ++i) {
        if (SceneObject* star = SpawnFx(LobbyFx::StarFlies, from))
            BezierQuadratic::BeginRandom(star, FlightSeconds, stUIMoney->GetStarTarget()->Position(), {}, {},
                                         {this, [this, star = UseRef<SceneObject>(star)] { OnStarArrived(star); }},
                                         true);
        co_await Seconds(StarPause);
    }
}

void LobbySceneUI::OnStarArrived(SceneObject* star) {
    PoolManager::Despawn(star);
    FxManager::PlayFx(LobbyFx::StarLands, {.parent = GetObject(), .target = stUIMoney->GetStarTarget()});
    stUIMoney->OnStarArrived();
}

void LobbySceneUI::PlayEventRewards() {
    gridLeftContents->PlayAddCoin();
    gridRightContents->PlayAddCoin();
    // Decided here, because ShowAlbumPiece clears the id as it starts.
    if (IngameState::Outcome.albumPieceId != 0) StartSequence(albumPiece_, ShowAlbumPiece());
    FlyEventGold();
}

Sequence LobbySceneUI::ShowAlbumPiece() {
    const int id = std::exchange(IngameState::Outcome.albumPieceId, 0);
    labelAlbumPieceCount->SetText("+1");
    if (const auto* album = Table::PhotoAlbum.TryGetPhotoAlbumById(id))
        labelAlbumPieceNumber->SetText(std::to_string(album->PieceNumber));
    SetShown(aniAddAlbumPiece, true);
    // Waits for the length of the first clip. If nothing plays, the piece is hidden again at once.
    if (aniAddAlbumPiece->Play()) co_await Seconds(aniAddAlbumPiece->Clips().front()->Length());
    SetShown(aniAddAlbumPiece, false);
}

void LobbySceneUI::FlyEventGold() {
    constexpr Vector3 aside{3, -1, 0}; // The gold swings past the purse before it comes back.
    const StageButtonInfo* button = GetPlayedStage();
    if (!button) return;
    const Vector3 purse = stUIMoney->transGold->Position();
    // Each gold entry gets a flight of its own, all from the played stage and at the same time.
    // Other items are passed over.
    for (const EventRewardEntry& reward : ServerEventManager::ListEventReward) {
        if (!reward.item || reward.item->Type != ItemType::Gold) continue;
        SceneObject* gold = SpawnFx(LobbyFx::GoldFlies, button->GetObject()->Position());
        if (!gold) continue;
        // The effect has to carry a SpriteTrail. It shows icon and count, gives the flight its
        // duration, and reports the arrival.
        auto& trail = *gold->Get<SpriteTrail>();
        trail.SetSpriteWithCount(reward.item->Atlas, reward.item->Icon, reward.count);
        trail.SetOnRecycle({this, &LobbySceneUI::OnEventGoldArrived});
        gold->SetLocalScale(Vector3::One * 1.5f);
        // The point beside the purse only bends the curve; the flight ends at the purse itself.
        BezierQuadratic::BeginWithControlPoint(gold, trail.duration, purse + aside, purse, {}, {}, {}, true);
        // Set only once a flight has really begun, so a play without gold doesn't hold up the
        // arrival.
        isGoldFlying_ = true;
    }
}
void LobbySceneUI::OnEventGoldArrived() { // The arrival continues when the first gold lands.
    FxManager::PlayFx(LobbyFx::GoldLands, {.parent = GetObject(), .target = stUIMoney->transGold});
    stUIMoney->RefreshGold();
    isGoldFlying_ = false;
}

bool LobbySceneUI::IsEventRewardPlaying() const {
    // The album piece counts for as long as its sequence runs, the gold only until its first
    // landing.
    return albumPiece_ || isGoldFlying_ || gridLeftContents->IsAnyAddCoinPlaying() ||
           gridRightContents->IsAnyAddCoinPlaying();
}

void LobbySceneUI::OnHidden() { // What is still on its way counts at once, so nothing flies when the player is back.
    // Reset by hand, so that IsEventRewardPlaying doesn't wait for gold that has been taken away.
    isGoldFlying_ = false;
    SetShown(aniAddAlbumPiece, false);
    // Stars and gold both move by this component, so one search finds all flights of either kind.
    for (const auto* flight : GetObject()->GetAllBelow<BezierQuadratic>(true))
        PoolManager::Despawn(flight->GetObject());
}
