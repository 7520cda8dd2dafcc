/*
 * Fills a speech bubble, looks for an arrow direction in which it fits the screen, and returns it
 * to its pool after a while. A set-up method must come before Show: it moves the bubble under the
 * top camera and fills every variant, as the final direction is not known yet. Show starts a
 * routine that fits the bubble, waits a frame, fits it again and then waits to close. The fits
 * share preferred_, where the search starts, cameFrom_, the direction just left, and current_, the
 * variant on view.
 */
#include "ui/UIBaseTooltip.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "tables/ItemPackage.h"
#include "ui/PopupScene.h"
#include "ui/ScreenLayout.h"
#include "ui/UICharacterAbilityStat.h"
#include "ui/UISlotItem.h"
#include "util/PoolManager.h"

DESCRIBED(ITooltip)
DESCRIBED(UIBaseTooltip)

using Direction = TooltipArrow;

namespace {
constexpr int MostChanges = 4; // On a small screen no direction may fit.
constexpr int SlotsPerLine = 4, PackagePadding = 40, FullPackageWidth = 360;

bool IsVertical(Direction direction) {
    return direction == Direction::Up || direction == Direction::Down;
}
bool HasArrowLeft(Direction corner) {
    return corner == Direction::DownLeft || corner == Direction::UpLeft;
}
bool HasArrowDown(Direction corner) {
    return corner == Direction::DownLeft || corner == Direction::DownRight;
}
Direction Corner(bool left, bool down) {
    if (down) return left ? Direction::DownLeft : Direction::DownRight;
    return left ? Direction::UpLeft : Direction::UpRight;
}

Vector3 UsualScale() {
    return Vector3::One * ScreenLayout::GetUprightScale(1.6f);
}

Vector3 InView(const Ref<SceneObject>& object) {
    // Viewport coordinates run from 0 to 1 across the screen. This needs a top camera, which
    // ApplyArrow checks before it tests anything.
    return PopupScene::GetTopCamera()->WorldToViewport(object->Position());
}

// An arrow beyond the nearest edges is pulled back and stays; a bubble beyond the far ones turns.
Direction TestCorner(const UIBaseTooltip::ArrowType& arrow) {
    const bool left = HasArrowLeft(arrow.type), down = HasArrowDown(arrow.type);
    const Vector3 point = InView(arrow.moveTrans), corner = InView(arrow.checkPos);
    // Only the two edges on the arrow's own side count. For DownLeft, a point at x -0.05 is pulled
    // to 0, while one at 1.1 is left alone. The depth z is kept for the way back to world space.
    const Vector3 pulled{left ? std::max(point.x, 0.f) : std::min(point.x, 1.f),
                         down ? std::max(point.y, 0.f) : std::min(point.y, 1.f), point.z};
    if (!(pulled == point)) {
        arrow.moveTrans->SetPosition(PopupScene::GetTopCamera()->ViewportToWorld(pulled));
        return Direction::Max;
    }
    const bool isWide = left ? corner.x > 1 : corner.x < 0, isHigh = down ? corner.y > 1 : corner.y < 0;
    // Each side that sticks out flips its own half of the direction. DownLeft with its far corner
    // at (1.2, 0.8) is too wide but not too high, so it becomes DownRight.
    return isWide || isHigh ? Corner(left != isWide, down != isHigh) : Direction::Max;
}

// A bubble above its target turns below it where the screen ends, and the other way round.
Direction TestVertical(const UIBaseTooltip::ArrowType& arrow) {
    const auto box = Widgets::BoundsBelow(*arrow.widgetActive->GetObject(), nullptr);
    if (!box) return Direction::Max;
    const Camera* camera = PopupScene::GetTopCamera();
    // Touching the edge already counts as outside here, unlike in TestCorner.
    if (arrow.type == Direction::Up) return camera->WorldToViewport(box->max).y >= 1 ? Direction::Down : Direction::Max;
    return camera->WorldToViewport(box->min).y <= 0 ? Direction::Up : Direction::Max;
}

// The object that carries the bubble of an upright variant: its description, or the layout that contains that.
SceneObject* TextsOf(const UIBaseTooltip::ArrowType& arrow) {
    SceneObject* label = arrow.labelDesc ? arrow.labelDesc->GetObject() : nullptr;
    return label && label->Parent()->Get<LayoutBase>() ? label->Parent() : label;
}

// Laid out for its texts, and as authored: an earlier fit has moved its parts.
void PrepareForTest(const UIBaseTooltip::ArrowType& arrow) {
    SceneObject& bubble = *arrow.widgetActive->GetObject();
    bubble.SetLocalPosition({});
    // TestCorner moves this object and ClampDescHorizontally moves the texts. Without the reset,
    // the shifts of the first fit would carry over into the second.
    if (arrow.moveTrans) arrow.moveTrans->SetLocalPosition(arrow.movePosition);
    bubble.SetActive(true);
    if (SceneObject* texts = TextsOf(arrow)) {
        texts->SetLocalPosition(arrow.textsPosition);
        // Done before the test measures the bubble, so that the bounds belong to the new texts.
        if (auto* layout = texts->Get<LayoutBase>()) layout->RepositionNow();
    }
    Widgets::PlaceBelow(bubble);
}

void ClampDescHorizontally(const UIBaseTooltip::ArrowType& arrow) {
    SceneObject* texts = TextsOf(arrow);
    // The background is measured where there is one, otherwise the description itself.
    const Widget* bubble = arrow.spriteBg ? static_cast<Widget*>(arrow.spriteBg) : arrow.labelDesc.Get();
    if (!texts || !bubble) return;
    const SceneObject& screen = *PopupScene::GetTopCamera()->GetObject();
    const auto corners = bubble->WorldCorners();
    const int left = int(screen.ToLocal(corners[0]).x), right = int(screen.ToLocal(corners[2]).x);
    const Rect safe = ScreenLayout::GetSafeAreaInCameraUnits();
    const int first = int(safe.x), last = int(safe.Right());
    // With a safe area from -360 to 360, a right edge at 400 gives -40 and a left edge at -380
    // gives 20. The left is tested first, so a bubble that is too wide for both lines up on the
    // left.
    const int shift = left < first ? first - left : right > last ? last - right : 0;
    const Vector3 place = texts->LocalPosition();
    // The shift is in units of the camera object and is converted by the ratio of the scales: with
    // 1 and 0.5, -40 becomes -80.
    texts->SetLocalPosition({place.x + float(shift) * screen.Scale().x / texts->Scale().x, place.y, place.z});
    Widgets::RefreshBelow(*arrow.widgetActive->GetObject());
}
}

void UIBaseTooltip::OnCreated() {
    // Notes the places from the template before any fit can move them; PrepareForTest puts them
    // back.
    for (ArrowType& arrow : arrayArrowInfo) {
        if (arrow.moveTrans) arrow.movePosition = arrow.moveTrans->LocalPosition();
        if (const SceneObject* texts = TextsOf(arrow)) arrow.textsPosition = texts->LocalPosition();
        arrow.widgetActive->GetObject()->SetActive(false);
    }
}

// ---- What it shows ----

void UIBaseTooltip::Place(Camera* camera, Direction arrow) {
    preferred_ = arrow;
    Camera* top = PopupScene::GetTopCamera();
    if (!top) return;
    SceneObject* object = GetObject();
    // Zero means the target's place only while the target is still the parent, so this comes
    // before SetParent.
    object->SetLocalPosition({});
    object->SetParent(top->GetObject(), true);
    // The target may be seen by another camera than the top one, so its place is mapped between
    // them. Without a camera the position stays as it is.
    if (camera) object->SetPosition(ScreenLayout::MapViewportPoint(*camera, *top, object->Position()));
    object->SetLocalScale(UsualScale());
}

UIBaseTooltip* UIBaseTooltip::Spawn(std::string_view name, SceneObject* target) {
    SceneObject* spawned = PoolManager::SpawnAsset(AssetCategory::UI, name, target);
    // Also null when the template lacks this component.
    return spawned ? spawned->Get<UIBaseTooltip>() : nullptr;
}

void UIBaseTooltip::ShowText(SceneObject* target, Camera* camera, Direction arrow, std::string_view text, bool isSlim) {
    UIBaseTooltip* tooltip = Spawn(isSlim ? "TooltipSlim" : "Tooltip", target);
    if (!tooltip) return;
    tooltip->SetupText(camera, arrow, text);
    PopupScene::ShowTooltip(tooltip);
}

void UIBaseTooltip::ShowAbility(SceneObject* target, Camera* camera, Direction arrow, std::string_view text,
                                const Table::tb_Character& character, IngameType type) {
    UIBaseTooltip* tooltip = Spawn("TooltipAbility", target);
    if (!tooltip) return;
    tooltip->SetupAbility(camera, arrow, text, character, type);
    PopupScene::ShowTooltip(tooltip);
}

void UIBaseTooltip::SetupText(Camera* camera, Direction arrow, std::string_view text) {
    Place(camera, arrow);
    for (const ArrowType& bubble : arrayArrowInfo) {
        // Bubbles are reused from a pool, so the name of an earlier use has to go.
        // SetupNameAndDesc writes its name after this.
        if (bubble.labelName) bubble.labelName->SetText("");
        if (bubble.labelDesc) bubble.labelDesc->SetText(text);
    }
}

void UIBaseTooltip::SetupNameAndDesc(Camera* camera, Direction arrow, std::string_view name,
                                     std::string_view description, float scale) {
    SetupText(camera, arrow, description);
    for (const ArrowType& bubble : arrayArrowInfo)
        if (bubble.labelName) bubble.labelName->SetText(name);
    // Has to follow SetupText, because Place sets the usual scale and would overwrite this one.
    ApplyScale(scale);
}

void UIBaseTooltip::SetupPackage(Camera* camera, Direction arrow, int packageId, float scale, bool greyWhenNotOwned) {
    Place(camera, arrow);
    const Table::PackageGroup* group = Table::ItemPackage.TryGetPackageGroupById(packageId);
    if (!group) Log::Error("tooltip: there is no package {}", packageId);
    RewardLines rewards; // Stays empty for an unknown package.
    for (const int rowId : group ? group->PickRowIds() : std::vector<int>()) {
        if (const auto* row = Table::ItemPackage.TryGetItemPackageById(rowId))
            rewards.push_back({row->DataGroupType, row->ItemId, row->ItemCount});
        else
            Log::Error("tooltip: there is no package row {}", rowId);
    }
    for (const ArrowType& bubble : arrayArrowInfo)
        if (bubble.gridPackage) FillPackage(bubble, rewards, greyWhenNotOwned);
    ApplyScale(scale);
}

void UIBaseTooltip::SetupRewards(Camera* camera, Direction arrow, std::string_view text, const RewardLines& rewards) {
    SetupText(camera, arrow, text);
    for (const ArrowType& bubble : arrayArrowInfo)
        if (bubble.gridPackage) FillPackage(bubble, rewards, false);
}

void UIBaseTooltip::SetupAbility(Camera* camera, Direction arrow, std::string_view text,
                                 const Table::tb_Character& character, IngameType type) {
    if (!characterAbility) return;
    characterAbility->GetObject()->SetActive(false);
    SetupText(camera, arrow, text);
    characterAbility->SetCharacter(character, type);
}

void UIBaseTooltip::ApplyScale(float scale) {
    // If the usual scale is 1.5, a scale of 0.8 leaves 1.5, and -1 makes it -1.5 on all axes.
    GetObject()->SetLocalScale(UsualScale() * (scale < 0 ? scale : 1));
}

void UIBaseTooltip::FillPackage(const ArrowType& arrow, const RewardLines& rewards, bool greyWhenNotOwned) const {
    Grid& grid = *arrow.gridPackage;
    // Removes the slots of an earlier use. The loop runs over a copy, as despawning may change the
    // children of the grid.
    for (const auto& slot : grid.GetObject()->CopyOfChildren()) PoolManager::Despawn(slot);
    for (const RewardInfo& reward : rewards) {
        SceneObject* object = PoolManager::Spawn(unitItem, grid.GetObject());
        if (UISlotItem* slot = object ? object->Get<UISlotItem>() : nullptr)
            slot->SetItem(reward.type, reward.id, reward.count, {},
                          greyWhenNotOwned ? SlotLook::GreyWhenNotOwned : SlotLook::Plain);
        else
            PoolManager::Despawn(object);
    }
    grid.RepositionNow();
    // Rounds up to whole lines: 4 slots give 3 / 4 + 1 = 1 and 5 give 2. An empty grid gives -1 /
    // 4 = 0, and so still one line.
    const int count = grid.GetObject()->ChildCount(), lines = (count - 1) / SlotsPerLine + 1;
    // With cells 80 wide, 3 slots need 280; from 4 slots on the width is fixed at 360.
    const int width = count >= SlotsPerLine ? FullPackageWidth : int(grid.cellWidth * count + PackagePadding);
    if (arrow.spriteBg) arrow.spriteBg->SetSize(width, int(grid.cellHeight * lines + PackagePadding));
}

// ---- Showing ----

void UIBaseTooltip::Show() {
    GetObject()->SetActive(true);
    // Otherwise the timer of an earlier Show could close the bubble too soon.
    StopSequence(show_);
    StartSequence(show_, ShowRoutine());
}

Sequence UIBaseTooltip::ShowRoutine() {
    ApplyArrow(preferred_);
    // Null when no variant has the preferred direction or there is no top camera; then there is
    // nothing to fit.
    if (!current_) co_return;
    current_->widgetActive->SetAlpha(0); // Hidden until its texts and slots have their sizes.
    co_await NextFrame();
    // Fits again with the final sizes, starting from the direction found first, and makes the
    // bubble visible through MakeCurrent.
    ApplyArrow(current_->type);
    co_await Seconds(autoCloseTime);
    PopupScene::ClearTooltip();
    if (GetObject()->IsActive()) Clear(); // The host had shown another.
}

void UIBaseTooltip::Clear() {
    // The object is reused: a direction left over from this target would be refused for the next
    // one.
    cameFrom_ = Direction::Max;
    StopSequence(show_);
    current_ = nullptr;
    for (const ArrowType& arrow : arrayArrowInfo) arrow.widgetActive->GetObject()->SetActive(false);
    PoolManager::Despawn(GetObject());
}

UIBaseTooltip::ArrowType* UIBaseTooltip::FindArrow(Direction direction) {
    const auto found = std::ranges::find(arrayArrowInfo, direction, &ArrowType::type);
    // The result, like current_, points into the vector, so the list must not be resized while a
    // bubble is on view.
    return found == arrayArrowInfo.end() ? nullptr : &*found;
}

void UIBaseTooltip::ApplyArrow(Direction direction) {
    ArrowType* arrow = FindArrow(direction);
    if (!arrow || !PopupScene::GetTopCamera()) return;
    for (int changes = 0;; ++changes) {
        PrepareForTest(*arrow);
        const Direction better = IsVertical(arrow->type) ? TestVertical(*arrow) : TestCorner(*arrow);
        // Stays when the test is content, when it asks for the direction just left, when the limit
        // is reached or when no variant exists. For example, Up is too high and turns to Down; if
        // Down is too low, the test asks for Up, which is cameFrom_, and Down stays.
        ArrowType* next = better == cameFrom_ || changes == MostChanges ? nullptr : FindArrow(better);
        if (!next) break;
        cameFrom_ = arrow->type;
        arrow->widgetActive->GetObject()->SetActive(false);
        arrow = next;
    }
    // TestVertical looks only at heights, so upright variants still have to be moved in from the
    // sides.
    if (IsVertical(arrow->type)) ClampDescHorizontally(*arrow);
    MakeCurrent(*arrow);
}

void UIBaseTooltip::MakeCurrent(ArrowType& arrow) {
    if (current_ && current_ != &arrow) current_->widgetActive->GetObject()->SetActive(false);
    current_ = &arrow;
    // Undoes the 0 that ShowRoutine sets for the frame of waiting.
    arrow.widgetActive->SetAlpha(1);
    AttachAbility();
}

// The block is on the side of the bubble that faces away from the target.
void UIBaseTooltip::AttachAbility() const {
    Widget* block = characterAbility ? characterAbility->Get<Widget>() : nullptr;
    // The block is optional, and upright variants leave its anchors as they are.
    if (!block || IsVertical(current_->type)) return;
    SceneObject* side = HasArrowLeft(current_->type) ? current_->checkPos : current_->moveTrans;
    block->leftSide.target = side;
    block->rightSide.target = side;
    block->UpdateAnchors();
}
