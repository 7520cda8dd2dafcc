/*
 * Looks up motions by group and action name, and turns their options from text into values. Init
 * copies the groups from a template into the single instance, and the static lookups search that
 * copy. A missing group or action gives null or a duration of 0 all the way up, so callers can go
 * on without the data. The pointers handed out lead into the list and hold only as long as it
 * isn't changed.
 */
#include "board/views/ObjectActionList.h"
#include "engine/content/Content.h"
#include "engine/scene/Template.h"
#include "util/Parsing.h"

DESCRIBED(ObjectActionList)

const Curve ObjectActionList::swapScale{{{0, 0, 0, 0}, {0.5f, 1, 0, 0}, {1, 0, 0, 0}}};
const Curve ObjectActionList::outSine{{{0, 0, 1.73f, 1.73f}, {0.6f, 0.84f, 0.6f, 0.6f}, {1, 1, 0, 0}}};
const Curve ObjectActionList::inQuint{{{0, 0, 0.176f, 0.176f}, {0.75f, 0.2f, 1, 1}, {1, 1, 5.671f, 5.671f}}};
const Curve ObjectActionList::outExpo{{{0, 0, 2.3f, 2.3f}, {0.4f, 0.84f, 1, 1}, {1, 1, 0, 0}}};

namespace {
template <class List> auto FindNamed(const List& list, std::string_view name) {
    const auto found = std::find_if(list.begin(), list.end(), [name](const auto& entry) { return entry.Name == name; });
    // An empty name finds nothing, even if an entry has no name.
    return found == list.end() || name.empty() ? nullptr : &*found;
}
}

std::string_view ObjectAction::TextOf(size_t index, OptionValueType type) const {
    // The view points into the option's own text, so it mustn't outlive the action.
    return index < OptionValue.size() && OptionValue[index].Type == type ? OptionValue[index].Value
                                                                         : std::string_view();
}

bool ObjectAction::GetOptionBool(size_t index) const {
    return Parsing::ParseBool(TextOf(index, OptionValueType::Bool));
}

int ObjectAction::GetOptionInt(size_t index) const {
    return Parsing::ParseIntOrZero(TextOf(index, OptionValueType::Int));
}

float ObjectAction::GetOptionFloat(size_t index) const {
    return Parsing::ParseFloat(TextOf(index, OptionValueType::Float));
}

Vector3 ObjectAction::GetOptionVector(size_t index) const {
    std::string_view rest = TextOf(index, OptionValueType::Vector);
    // Anything but exactly three parts reads as the zero vector, instead of being filled in
    // partly.
    if (std::ranges::count(rest, ',') != 2) return {};
    // Each call takes one number off the front. From "1,2,3" the first reads 1 and leaves "2,3".
    // The last finds no comma, reads up to the end and leaves nothing.
    const auto next = [&] {
        const size_t end = std::min(rest.find(','), rest.size());
        const float number = Parsing::ParseFloat(rest.substr(0, end));
        rest.remove_prefix(std::min(end + 1, rest.size()));
        return number;
    };
    // The order of the calls decides which number becomes x, y and z.
    const float x = next(), y = next();
    return {x, y, next()};
}

const ObjectAction* ObjectActionGroup::GetAction(std::string_view name) const {
    return FindNamed(listAction, name);
}

void ObjectActionList::Init() {
    MakePersistent();
    const auto data = Content::Load<Template>("PrefabComponent/ObjectActionList");
    // Without the template the list stays as it is, and lookups in an empty list find nothing.
    if (data) listObjectActionGroup = data->Root()->Get<ObjectActionList>()->listObjectActionGroup;
}

const ObjectActionGroup* ObjectActionList::GetGroup(std::string_view name) {
    return FindNamed(GetInstance().listObjectActionGroup, name);
}

const ObjectAction* ObjectActionList::GetAction(std::string_view group, std::string_view action) {
    const ObjectActionGroup* found = GetGroup(group);
    // The action is searched for in the first group of that name. A later group with the same name
    // is never reached.
    return found ? found->GetAction(action) : nullptr;
}

float ObjectActionList::GetDuration(std::string_view group, std::string_view action) {
    const ObjectAction* found = GetAction(group, action);
    // A wait for a missing action therefore lasts 0 seconds, and the sequence around it still goes
    // on.
    return found ? found->Duration : 0;
}

const ObjectAction* ObjectActionList::GetSelfNamedAction(std::string_view name) {
    return GetAction(name, name);
}
