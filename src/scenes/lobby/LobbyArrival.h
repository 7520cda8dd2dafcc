// The events between a return to the lobby and the next play: stars and reactions to the last one, the present for a
// finished zone, the move to the next, lessons, choices, news, stories. One loop takes the steps one after the other.
// Nothing cuts it off, so nothing has to resume it: before each step, and after each wait within one, it waits until
// the lobby is free, and it always ends in LobbySceneUI::FinishOpenSequence.
#pragma once
#include "engine/base/Ref.h"
#include "engine/scene/Async.h"

class LobbySceneUI;

namespace LobbyArrival {
struct Visit { // The lobby may be gone after any wait: the token is cancelled then.
    Ref<LobbySceneUI> hud;
    CancelToken token;
};
Async Run(Visit visit);
void SettleEndedPass(); // While an ended pass is unsettled, play counts for no pass.
}
