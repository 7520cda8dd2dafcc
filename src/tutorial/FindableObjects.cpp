/*
 * Lets lessons look up widgets by target type and learn where they lie. A findable turns its
 * enumValue into a type, registers itself when shown and leaves the registry when destroyed. A
 * button takes its area once, at creation, while a grid measures again after each reposition or
 * asks its scroll view. GetFocus turns either area into units of the screen.
 */
#include "tutorial/FindableObjects.h"
#include "engine/base/Log.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/WidgetRoot.h"
#include "ui/ReuseScrollListGrid.h"

DESCRIBED(UIFindableObject)
DESCRIBED(UIFindableButton)
DESCRIBED(UiFindableGrid)
DESCRIBED(FindableObjectRegistry)

void UIFindableObject::ReadType() {
    // A type that is already set is kept, so the call from OnShown does nothing once OnCreated has
    // parsed the text.
    if (findableType != TutorialTarget::None || enumValue.empty()) return;
    if (const auto type = ParseEnum<TutorialTarget>(enumValue))
        findableType = *type;
    else
        Log::Error("{}: expected a target of tutorials, found '{}'", GetObject()->Path(), enumValue);
}

void UIFindableObject::OnShown() {
    // A findable without text, such as one newly added by MakeTarget, stays out of the registry
    // and is known only to the step that made it.
    if (enumValue.empty()) return;
    ReadType();
    FindableObjectRegistry::Register(this);
}

Rect UIFindableObject::GetFocus() {
    // Only the x scale is read, so the object must be scaled evenly. With a scale of 0.002 and an
    // active height of 1000 the factor is 1, and the area keeps its numbers.
    const float scale = GetObject()->Scale().x * float(WidgetRoot::ActiveHeight()) / 2;
    const Vector2 size = GetSize() * scale, corner = GetCenter() * scale - size / 2;
    return {corner.x, corner.y, size.x, size.y};
}

void UIFindableObject::OnDestroyed() {
    FindableObjectRegistry::Unregister(this);
}

void UIFindableButton::OnCreated() {
    UIFindableObject::OnCreated();
    if (!(areaSize == Vector2())) return; // Its template says how large it looks.
    const Widget* widget = Get<Widget>();
    // The object's own widget comes first; what lies below is measured only without one. If that
    // finds nothing either, the area comes from the default Rect.
    const auto below = widget ? std::nullopt : Widgets::BoundsBelow(*GetObject(), GetObject());
    const Rect box = widget ? widget->LocalBox() : Rect();
    areaSize = below ? below->Size().XY() : Vector2{box.width, box.height};
    areaCenter = below ? below->Center().XY() : box.Center();
}

void UIFindableButton::InvokeEvents() {
    // Replaces the base's behaviour: the button's own click runs, and listEventDelegate does not.
    if (Button* button = Get<Button>()) button->onClick();
}

// ---- Grids ----

void UiFindableGrid::OnCreated() {
    UIFindableObject::OnCreated();
    Measure();
    // Cells move when the grid repositions, which would leave the box measured at creation out of
    // date.
    if (Grid* grid = GetGrid()) grid->onReposition.Add({this, &UiFindableGrid::Measure});
}

void UiFindableGrid::Measure() {
    const Bounds box = Widgets::BoundsBelow(*GetObject(), GetObject(), true).value_or(Bounds());
    areaSize = box.Size().XY();
    areaCenter = box.Center().XY();
}

Grid* UiFindableGrid::GetGrid() const {
    return Get<Grid>();
}

Vector2 UiFindableGrid::GetCellSize() const {
    if (auto* list = Get<ReuseScrollListGrid>()) return {list->GetGrid().cellWidth, list->GetGrid().cellHeight};
    const Grid* grid = GetGrid();
    return grid ? Vector2{grid->cellWidth, grid->cellHeight} : Vector2();
}

ScrollView* UiFindableGrid::GetScrollView() const {
    // A Grid on the object takes precedence: the list is then ignored, and size and centre come
    // from Measure.
    const auto* list = GetGrid() ? nullptr : Get<ReuseScrollListGrid>();
    return list ? list->GetScrollView() : nullptr;
}

Vector2 UiFindableGrid::GetSize() {
    ScrollView* view = GetScrollView();
    return view ? view->ContentBounds().Size().XY() : areaSize;
}

Vector2 UiFindableGrid::GetCenter() {
    ScrollView* view = GetScrollView();
    // Taking off the object's own position makes the centre relative to the object, as areaCenter
    // is.
    return view ? (view->ContentBounds().Center() - GetObject()->LocalPosition()).XY() : areaCenter;
}

// ---- The registry ----

UIFindableObject* FindableObjectRegistry::Get(TutorialTarget target) {
    if (HasNoInstance()) return nullptr;
    const auto& findables = GetInstance().findables_;
    const auto found = findables.find(target);
    return found == findables.end() ? nullptr : found->second.Get();
}

void FindableObjectRegistry::Register(UIFindableObject* findable) {
    if (findable && findable->findableType != TutorialTarget::None)
        GetInstance().findables_[findable->findableType] = findable;
}

void FindableObjectRegistry::Unregister(UIFindableObject* findable) {
    if (findable && !HasNoInstance()) GetInstance().findables_.erase(findable->findableType);
}

void FindableObjectRegistry::Clear() {
    if (!HasNoInstance()) GetInstance().findables_.clear();
}
