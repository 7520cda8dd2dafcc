/*
 * Walks the object trees of the loaded scenes and works out which texts, touch targets, pictures
 * and figures are on the screen, and where. One walk gathers Seen entries for listing and for
 * finding by text, another gathers Details by path so that two looks can be compared, and a third
 * finds an object by the end of its path. All three leave out whatever lies below an inactive
 * object, and take places from PlaceOf, which turns a box into screen pixels. Nothing is kept
 * between calls, so a result tells of the moment it was taken.
 */
#include "tools/robot/Sight.h"
#include "engine/animation/Figure.h"
#include "engine/base/Text.h"
#include "engine/device/Screen.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Scrolling.h"
#include "engine/widgets/WidgetInput.h"

namespace {
constexpr float Smallest = 4; // In pixels: less is nothing to a player.

// Where a box in the space of an object stands on the screen; none when no camera shows it.
std::optional<Rect> PlaceOf(const SceneObject& object, Rect box) {
    const Rect screen{0, 0, float(Screen::Width()), float(Screen::Height())};
    for (const Camera* camera : Camera::All()) {
        if (!camera->Draws(object.Layer())) continue;
        // Two opposite corners are projected, and min and abs put them in order even if the object
        // is mirrored. The cameras count y upwards but a Seen counts it downwards: on a screen
        // 1000 high, corners at 200 and 300 give y = 1000 - 300 = 700 and height 100.
        const Vector2 a = camera->WorldToScreen(object.ToWorld({box.x, box.y, 0})).XY();
        const Vector2 b = camera->WorldToScreen(object.ToWorld({box.Right(), box.Top(), 0})).XY();
        const Rect place{std::min(a.x, b.x), screen.height - std::max(a.y, b.y), std::abs(b.x - a.x),
                         std::abs(b.y - a.y)};
        // As y now runs downwards, Top() is the lower edge on the screen. A box that is partly
        // outside passes and keeps its whole size; one that fails here may still be shown by a
        // later camera.
        const bool isInView = place.x < screen.width && place.Right() > 0 && place.y < screen.height && place.Top() > 0;
        if (isInView && place.width >= Smallest && place.height >= Smallest) return place;
    }
    return std::nullopt;
}

// A true result also promises that the widget has a panel, on which PlaceOf below relies.
bool IsDrawn(const Widget& widget) {
    constexpr float faintest = 0.05f;
    const Panel* panel = widget.GetPanel();
    return widget.IsActiveAndEnabled() && panel && panel->IsActiveAndEnabled() && widget.FinalAlpha() >= faintest;
}

std::optional<Rect> PlaceOf(const Widget& widget) {
    const Rect box = widget.LocalBox();
    // IsDrawn has to come first, since GetPanel() may be null until it has said yes. The panel is
    // asked about the middle of the box alone, so a widget whose middle is clipped has no place
    // even if an edge still shows.
    if (!IsDrawn(widget) || !widget.GetPanel()->IsVisible(widget.GetObject()->ToWorld(Vector3(box.Center()))))
        return std::nullopt;
    return PlaceOf(*widget.GetObject(), box);
}

std::optional<Seen> See(SceneObject& object) {
    const Label* label = object.Get<Label>();
    const BoxCollider* collider = object.Get<BoxCollider>();
    const bool takesTouches = collider && collider->IsActiveAndEnabled();
    // A label with a text is enough without a collider, and an enabled collider is enough without
    // a text.
    if (!takesTouches && (!label || label->Text().empty())) return std::nullopt;
    std::optional<Rect> place;
    if (const Widget* widget = object.Get<Widget>())
        place = PlaceOf(*widget);
    else
        place = PlaceOf(object, {collider->center.x - collider->size.x / 2, collider->center.y - collider->size.y / 2,
                                 collider->size.x, collider->size.y});
    if (!place) return std::nullopt;
    return Seen{&object, label ? label->Layout().PlainText() : "", *place, takesTouches};
}

void LookBelow(SceneObject& object, std::vector<Seen>& all) {
    // Returning here drops the whole subtree. Otherwise the parent is listed before its children.
    if (!object.IsActive()) return;
    if (auto seen = See(object)) all.push_back(*std::move(seen));
    for (SceneObject* child : object.Children()) LookBelow(*child, all);
}

// The place has to overlap the screen, as those from PlaceOf do, or a size would come out
// negative. For example x = -10 with width 50 becomes x = 0 with width 40.
Rect CutToScreen(Rect place) {
    const float left = std::max(place.x, 0.f), low = std::max(place.y, 0.f);
    return {left, low, std::min(place.Right(), float(Screen::Width())) - left,
            std::min(place.Top(), float(Screen::Height())) - low};
}

void TellBelow(const SceneObject& object, Sight::Details& details) {
    if (!object.IsActive()) return;
    const std::string path = object.Path();
    const Widget* widget = object.Get<Widget>();
    // What a list, a drag or a scroll thumb can move has no fixed place, so its position is never
    // told. Its text and picture are, even while it is out of view.
    const bool canBeMoved = object.GetAbove<ScrollView>() || object.GetAbove<DragObject>() || object.Get<ScrollThumb>();
    const auto place = widget ? PlaceOf(*widget) : std::nullopt;
    const auto tell = [&](std::string text) {
        // Each fact becomes an entry of its own under the same path, so one that changes doesn't
        // hide the others. An object without a widget counts as in view.
        details.insert({path, {std::move(text), {}, place.has_value() || !widget}});
    };
    if (place || (widget && canBeMoved && IsDrawn(*widget))) {
        const auto* label = object.Get<Label>();
        const auto* sprite = object.Get<SpriteWidget>();
        const auto* button = object.Get<Button>();
        if (label && !label->Text().empty())
            tell(fmt::format("\"{}\"", Text::Replace(label->Layout().PlainText(), "\n", " ")));
        if (sprite && !sprite->SpriteName().empty()) {
            const auto atlas = sprite->GetAtlas(); // Pictures of one season are named like those of the next.
            tell(fmt::format("{}/{}", atlas ? atlas->Name : "", sprite->SpriteName()));
            if (sprite->UsesDisabledLook()) tell("grey");
            if (sprite->FillAmount() < 1) tell(fmt::format("filled to {:.2f}", sprite->FillAmount()));
        }
        if (button && !button->IsEnabled()) tell("can't be pressed");
        const Color color = widget->GetColor();
        if ((label || sprite) && color != Color::White)
            tell(fmt::format("coloured {:.1f} {:.1f} {:.1f}, {:.1f}", color.r, color.g, color.b, widget->FinalAlpha()));
        // Dereferencing the place is sound because of !canBeMoved: without a place, only a movable
        // widget gets into this block.
        if ((label || sprite || button) && !canBeMoved) details.insert({path, {"", CutToScreen(*place)}});
    }
    const auto* figure = object.Get<Figure>();
    const auto* renderer = object.Get<Renderer>();
    if (figure) tell("as " + figure->skin);
    // A figure has already been told by its skin, so its renderer isn't told as well.
    if (renderer && !figure && renderer->IsActiveAndEnabled()) tell(std::string(renderer->GetType().name));
    for (const SceneObject* child : object.Children()) TellBelow(*child, details);
}

bool EndsWithPath(const SceneObject& object, std::string_view path) {
    // The slash before both makes whole names match: popup/buttonOk fits ui/popup/buttonOk but not
    // ui/bigpopup/buttonOk. It also lets a full path from the root match.
    const std::string whole = "/" + object.Path();
    return whole.ends_with("/" + std::string(path));
}

// An object counts as seen when anything of it is.
std::optional<Rect> PlaceOfAny(SceneObject& object) {
    // The place is that of the first widget shown, not a box around all of them.
    for (const Widget* widget : object.GetAllBelow<Widget>())
        if (const auto place = PlaceOf(*widget)) return place;
    return std::nullopt;
}

std::optional<Seen> FindObject(SceneObject& object, std::string_view path) {
    if (!object.IsActive()) return std::nullopt;
    // A match of which nothing can be seen doesn't end the search: its children and the objects
    // after it are still tried.
    if (EndsWithPath(object, path))
        if (const auto place = PlaceOfAny(object))
            return Seen{&object, {}, *place, object.Get<BoxCollider>() != nullptr};
    for (SceneObject* child : object.Children())
        if (auto found = FindObject(*child, path)) return found;
    return std::nullopt;
}

template <class F> void ForEachRoot(F visit) {
    for (const Scene* scene : Scene::Loaded())
        for (SceneObject* root : scene->Roots()) visit(*root);
}
}

bool Sight::Fits(std::string_view text, std::string_view pattern) {
    const size_t star = pattern.find('*');
    if (star == std::string_view::npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    const std::string_view rest = pattern.substr(star + 1);
    // Tries each length for the star, from nothing up to the whole remainder. The end itself is
    // included so that a final star works: "Level 12" with "Level *" tries "12", "2" and then "",
    // which equals the empty rest.
    for (size_t i = star; i <= text.size(); ++i)
        if (Fits(text.substr(i), rest)) return true;
    return false;
}

std::vector<Seen> Sight::All() {
    std::vector<Seen> all;
    ForEachRoot([&](SceneObject& root) { LookBelow(root, all); });
    return all;
}

std::vector<Seen> Sight::Touchable() {
    const Rect screen{0, 0, float(Screen::Width()), float(Screen::Height())};
    std::vector<Seen> all = All();
    // Places aren't cut to the screen, so the middle may lie outside: x = -60 with width 100 has
    // it at -10, and is dropped although a part is visible.
    std::erase_if(all, [&](const Seen& seen) { return !seen.takesTouches || !screen.Contains(seen.place.Center()); });
    return all;
}

bool Sight::Detail::operator==(const Detail& other) const {
    // With a place on one side only, the two differ; with none on either, the texts decide.
    // isInView is left out of the comparison.
    if (!place || !other.place) return text == other.text && place == other.place;
    // A width of 0 marks the place that fits anywhere, which Look::Take uses for things that keep
    // moving.
    if (place->width == 0 || other.place->width == 0) return true;
    // This makes equality intransitive: x = 10 equals 12 and 12 equals 14, but 10 doesn't equal
    // 14. So it can't serve for sorting or grouping.
    const auto isNear = [](float a, float b) { return std::abs(a - b) < 2.5f; };
    return isNear(place->x, other.place->x) && isNear(place->y, other.place->y) &&
           isNear(place->width, other.place->width) && isNear(place->height, other.place->height);
}

Sight::Details Sight::AllDetails() {
    Details details;
    ForEachRoot([&](const SceneObject& root) { TellBelow(root, details); });
    return details;
}

std::optional<Seen> Sight::Find(std::string_view target) {
    std::optional<Seen> found;
    if (!target.starts_with('"')) {
        ForEachRoot([&](SceneObject& root) {
            // ForEachRoot can't be stopped early, so this check keeps a later root from replacing
            // the first find.
            if (!found) found = FindObject(root, target);
        });
        return found;
    }
    // Cuts off both quotes, so the target must end with one: "Play*" has 7 characters with its
    // quotes, and the 5 between them are the pattern.
    const std::string_view pattern = target.substr(1, target.size() - 2);
    // Objects without a text are passed over, or the pattern * would fit them too. The first in
    // tree order wins.
    for (const Seen& seen : All())
        if (!seen.text.empty() && Fits(seen.text, pattern)) return seen;
    return std::nullopt;
}

std::string Sight::Describe(const std::vector<Seen>& all) {
    std::string lines;
    // The position given is the middle, not the corner. Five blanks stand in for "touch" so that
    // the paths stay aligned.
    for (const Seen& seen : all)
        lines +=
            fmt::format("{:4.0f},{:<4.0f} {:4.0f} x {:<4.0f} {} {}{}\n", seen.place.Center().x, seen.place.Center().y,
                        seen.place.width, seen.place.height, seen.takesTouches ? "touch" : "     ", seen.object->Path(),
                        seen.text.empty() ? "" : fmt::format(" \"{}\"", seen.text));
    return lines;
}

std::string Sight::Texts(const std::vector<Seen>& all) {
    std::string line;
    for (const Seen& seen : all)
        if (!seen.text.empty()) line += fmt::format("{}\"{}\"", line.empty() ? "" : ", ", seen.text);
    // A caller gets words to print even when nothing seen has a text.
    return line.empty() ? "no text" : line;
}
