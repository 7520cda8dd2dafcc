// The popups of passes and lamp in the gallery.
#include "protocol/PEventModel.pb.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/WishLamps.h"
#include "rules/service/EventRuns.h"
#include "scenes/passes/PassPopups.h"
#include "tables/Zone.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"
#include "util/PopupId.h"
#include "util/TimeStamp.h"

namespace {
// Garden is the group of the trail examples and Fair that of the fair ones. Days is already in
// seconds, so it can go straight into Hold as the time left.
constexpr int Garden = 101, Fair = 1, Days = 12 * TimeStamp::SecondsPerDay;

// The gallery has no schedule: a pass of this group runs as long as the example needs it.
void Hold(int group, int64_t secondsLeft) {
    // This event is used only where no pass is saved yet. In either case the fields set further
    // down decide what the example shows.
    PMServerEvent event;
    event.set_id(1);
    event.set_contentid(int(ServerEventKind::Pass));
    event.set_key(event.contentid());
    event.set_group(group);
    event.set_starttime(TimeStamp::GetServerNow() - TimeStamp::SecondsPerDay);
    event.set_endtime(TimeStamp::GetServerNow() + Days);
    event.set_closetime(event.endtime());
    if (!Passes::GetSaved()) ServerEvents::Apply(event);
    // Used without a check, so a pass has to be saved by now, either from before or through Apply.
    auto* held = Passes::GetSaved();
    held->id = secondsLeft > 0 ? 1 : 2; // Another run than the present one has ended.
    held->eventGroup = group;
    // Settling an ended example would otherwise carry over into the next one, which has to start
    // as a run that wasn't rewarded.
    held->rewarded = 0;
    held->startTime = TimeStamp::GetServerNow() - TimeStamp::SecondsPerDay;
    // With -1 the end lies one second in the past, so the pass is over at once.
    held->endTime = TimeStamp::GetServerNow() + secondsLeft;
}
void GiveMedals(int count) {
    constexpr MorvLogType cause = MorvLogType::Cheat;
    // Adds the difference to reach count exactly: with 400 medals held and 250 wanted, it adds
    // -150.
    RewardManager::AddPassCoin(count - RewardManager::GetPassCoin(), cause, ClientLogManager::NewKey(cause));
}

// The comma runs Hold to its end before the popup opens, which matters because the popups read the
// saved pass. GiveMedals comes between the two, so that the last stall has something to spend.
const GalleryExample examples[] = {
    {"Pass: how a trail works", [] { Hold(Garden, Days), PassPopups::OpenGuide(); }},
    {"Pass: offer of a trail", [] { Hold(Garden, Days), PassPopups::OpenSalesPitch(Garden); }},
    {"Pass: thanks for a trail", [] { Hold(Garden, Days), PassPopups::OpenPurchased(Garden); }},
    {"Pass: medals for a trail", [] { Hold(Garden, Days), PassPopups::OpenTickets(); }},
    {"Pass: end of a trail", [] { Hold(Garden, -1), PassPopups::OpenUnavailable(Garden); }},
    {"Pass: how a fair works", [] { Hold(Fair, Days), PassPopups::OpenGuide(); }},
    {"Pass: offer of a fair", [] { Hold(Fair, Days), PassPopups::OpenSalesPitch(Fair); }},
    {"Pass: thanks for a fair", [] { Hold(Fair, Days), PassPopups::OpenPurchased(Fair); }},
    {"Pass: medals for a fair", [] { Hold(Fair, Days), PassPopups::OpenTickets(); }},
    {"Pass: end of a fair", [] { Hold(Fair, -1), GiveMedals(250), PassPopups::OpenUnavailable(Fair); }},
    {"Wish: how the lamp works", [] { PopupScene::Show(PopupId::WishLampGuide); }},
    {"Wish: they set out", [] { PopupScene::Open(PopupId::WishLampStart); }},
    {"Wish: on the way", [] {
         // A lamp that is already under way is shown as it is, and one is started only if there is
         // none.
         if (!WishLamps::TryGetByTeamId(WishLamps::PlayersTeam))
             WishLamps::Start(1, 40, {{100'100, 5, 0, {}}}, Table::Zone.GetOpenZones().front()->Id);
         PopupScene::Open(PopupId::WishLampProceeding);
     }}};
}
