/*
 * Keeps a zone's map inside the view while it is dragged, zoomed, focused on a stage or flown
 * over. Show has to come first, since the places and scales are worked out from the zone it
 * stores. Changes of scale and position end in SetPlace, which sets both together and renews the
 * drag's bounds. The wish for a scale is kept apart from the scale in use, so Fit can apply it
 * again when the view changes. During a flight, zooming is off.
 */
#include "scenes/lobby/LobbyMap.h"
#include "core/Lessons.h"
#include "engine/base/Curve.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Scrolling.h"
#include "engine/widgets/WidgetInput.h"
#include "engine/widgets/WidgetRoot.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "scenes/lobby/StageButtonInfo.h"
#include "scenes/lobby/ZoneInfo.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/PopupScene.h"

DESCRIBED(LobbyMap)

namespace {
constexpr float LeastZoom = 0.6f, WheelSeconds = 0.3f;
constexpr float ShortFlight = 2, LongFlight = 4, ZoomSeconds = 1;
}

SceneObject* LobbyMap::GetHolder() const {
    return dragObject->GetObject();
}

void LobbyMap::Show(ZoneInfo& zone, float largestScale) {
    // Kept as a pointer, so the zone must outlive its time on this map.
    zone_ = &zone;
    largestScale_ = largestScale;
    ForwardDrags();
    dragObject->Get<Widget>()->SetSize(zone.width, zone.height);
    Fit();
}

// Everything that is pressed on the map drags it: the stages too.
void LobbyMap::ForwardDrags() const {
    for (DragObject* drag : GetHolder()->GetAllBelow<DragObject>(true)) {
        drag->target = GetHolder();
        drag->contentRect = dragObject->Get<Widget>();
        drag->panelRegion = Get<Panel>();
        // The map's own drag may glide on; those of the things on it pass the movement along
        // without momentum.
        drag->dragEffect = drag == dragObject ? DragEffect::Momentum : DragEffect::None;
    }
}

// ---- Places: that of the map is its middle's, so a change of scale must change it as well ----

Vector2 LobbyMap::ViewSize() const {
    return Get<Panel>()->ViewSize();
}
float LobbyMap::GetScale() const {
    return GetHolder()->LocalScale().x;
}

// False until a zone is shown, so callers can ask at any time before Fit would have a zone to work
// with.
bool LobbyMap::HasNewView() const {
    return zone_ && ViewSize() != seenView_;
}

bool LobbyMap::Shows(int stageId) const {
    const StageButtonInfo* button = zone_->GetStageButton(stageId);
    if (!button) return false;
    // Measured from the middle of the view: with a width of 1000, a stage at 499 is shown and one
    // at 500 is not.
    const Vector3 place = GetHolder()->LocalPosition() + button->GetObject()->LocalPosition() * GetScale();
    return std::abs(place.x) < seenView_.x / 2 && std::abs(place.y) < seenView_.y / 2;
}

void LobbyMap::Fit() {
    seenView_ = ViewSize();
    // The largest of the three lets the map cover the view both ways. A view of 1080 x 1920 on a
    // zone of 2160 x 2400 gives 0.5, 0.8 and 0.6, so 0.8.
    leastScale_ = std::max({seenView_.x / float(zone_->width), seenView_.y / float(zone_->height), LeastZoom});
    SetScale(Fitting(chosenScale_));
}

void LobbyMap::SetScale(float scale) {
    // Scaling the position too keeps the same point in the middle: from 1 to 1.5, an x of -200
    // becomes -300.
    SetPlace({GetHolder()->LocalPosition() * (scale / GetScale()), scale});
}

void LobbyMap::SetPlace(const Place& place) {
    GetHolder()->SetLocalScale({place.scale, place.scale, 1});
    GetHolder()->SetLocalPosition(place.position);
    // The bounds depend on the scale and position just set, so they are renewed after both.
    dragObject->UpdateBounds();
    dragObject->StopMomentum();
}

LobbyMap::Place LobbyMap::PlaceOf(int stageId, float scale) const {
    const StageButtonInfo* button = zone_->GetStageButton(stageId);
    const Vector3 place = button ? -button->GetObject()->LocalPosition() * scale : Vector3();
    // How far the middle may move before an edge shows. A zone 1000 wide at scale 2 in a view of
    // 1200 allows 400, so a stage at 300 asks for -600 and gets -400.
    const Vector2 range = (Vector2(float(zone_->width), float(zone_->height)) * scale - ViewSize()) / 2;
    return {{Maths::Clamp(place.x, -range.x, range.x), Maths::Clamp(place.y, -range.y, range.y), 0}, scale};
}

void LobbyMap::Focus(int stageId) {
    const ZoneInfo::Focus focus = zone_->GetFocusPosition(stageId);
    chosenScale_ = focus.isDefault ? zone_->defaultScale.x : 1;
    const float scale = Fitting(chosenScale_);
    SetPlace({-focus.position * scale, scale});
}

// ---- Zoom ----

void LobbyMap::Zoom() {
    // If even the largest scale is below the least one, there is no room to zoom.
    const bool isFixed = !zone_ || largestScale_ < leastScale_;
    if (isFixed || flight_ || Lessons::isPlaying || PopupScene::GetOpenPopupCount() > 0) return;
    if (const float wheel = Input::Wheel(); wheel != 0) {
        // One turn is spread over 0.3 seconds: a wheel value of 0.3 gives a speed of 1 per second.
        // A new turn replaces what is left of the last.
        wheelSpeed_ = wheel / WheelSeconds;
        wheelTime_ = WheelSeconds;
    }
    float change = ReadPinch();
    if (wheelTime_ > Time::Tolerance) {
        change += wheelSpeed_ * Time::UnscaledDelta();
        wheelTime_ -= Time::UnscaledDelta();
    }
    const float scale = Fitting(GetScale() + change);
    // The wish is stored as fitted, so pushing against a limit does not pile up.
    if (change != 0 && scale != GetScale()) SetScale(chosenScale_ = scale);
}

// By how much two fingers change the scale in this frame.
float LobbyMap::ReadPinch() const {
    const auto touches = Input::Touches();
    if (touches.size() != 2) return 0;
    if (touches[1].phase == TouchPhase::Began) WidgetInput::ReleasePress(); // A pinch presses nothing.
    // The distance one frame ago, found by taking each finger's movement back.
    const float before =
        ((touches[0].position - touches[0].movement) - (touches[1].position - touches[1].movement)).Length();
    const float now = (touches[0].position - touches[1].position).Length();
    // Turns screen pixels into widget units: an active height of 1920 on a screen of 960 makes 2
    // units of each pixel.
    const float units = float(WidgetRoot::ActiveHeight()) / float(std::max(Screen::Height(), 1));
    const float speed = float(TableManager::GetConstInt(ConstKey::PinchSpeed)) * 0.001f;
    return (now - before) * units * Time::UnscaledDelta() * speed;
}

// ---- The first look at a new zone ----

void LobbyMap::FlyOver(const Action& onEnd) {
    if (flight_) return;
    // The stored callback is also the sign that a flight is on. A call during one is ignored, its
    // own callback included.
    flight_ = onEnd;
    SetPlace(PlaceOf(zone_->lastStage, leastScale_));
    LobbySceneUI::GetInstance()->SetHUDAlpha(0);
    StartSequence(Fly());
}

LobbyMap::Place LobbyMap::FlightEnd() const {
    return PlaceOf(zone_->startStage, LargestScale());
}

// The view may change its size on the way, so the places are asked in each frame.
Sequence LobbyMap::Fly() {
    const auto fly = [this](Place from, Place to, float part) {
        SetPlace({Maths::Lerp(from.position, to.position, part), Maths::Lerp(from.scale, to.scale, part)});
    };
    const auto first = [this] { return PlaceOf(zone_->startStage, leastScale_); };
    LobbySceneUI& hud = *LobbySceneUI::GetInstance();
    while (hud.IsZoneTransitionPlaying()) co_await NextFrame();
    // Short if all stage buttons fit the view's width at the least scale: 1000 units at 0.8 take
    // 800 of 1080.
    const bool isShort = ViewSize().x > zone_->GetStageButtonBounds().Size().x * leastScale_;
    const float seconds = isShort ? ShortFlight : LongFlight;
    for (float time = 0; time < seconds; time += Time::UnscaledDelta()) {
        fly(PlaceOf(zone_->lastStage, leastScale_), first(), Ease(Easing::EaseIn, time / seconds));
        co_await NextFrame();
    }
    hud.SetHUDAlpha(1);
    hud.PlayHUDEnterTween();
    for (float time = 0; time < ZoomSeconds; time += Time::UnscaledDelta()) {
        fly(first(), FlightEnd(), time / ZoomSeconds);
        co_await NextFrame();
    }
    EndFlight();
}

void LobbyMap::EndFlight() {
    // Emptied before the callback runs, so the callback may start another flight.
    const Action onEnd = *std::exchange(flight_, {});
    chosenScale_ = largestScale_;
    // The loops stop before their part reaches 1, so the exact end is set here.
    SetPlace(FlightEnd());
    if (auto* hud = LobbySceneUI::GetInstance()) hud->SetHUDAlpha(1);
    onEnd();
}
