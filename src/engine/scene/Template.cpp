/*
 * Turns JSON into a Template: a subtree of objects with components, and the offers through which
 * its users set values inside it. TemplateReader first builds all objects, then fills in their
 * members, reads the offers, hands layers down, binds empty references by name and at last logs
 * those still missing. An object with "use" begins as a copy of another template's root, whose
 * offers and purposely emptied fields are carried over. A JsonError inside At is logged with its
 * place and ends that place alone. The finders and words are shared by all readings, so they must
 * be set before a reading that needs them.
 */
#include "engine/scene/Template.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/EventList.h"
#include "engine/scene/SceneAccess.h"
#include <charconv>

DESCRIBED(Template)

namespace {
using Word = std::function<void(SceneObject& object, const Json& value)>;

// Missing numbers keep the fallback: a position of [5] sets x to 5 and leaves y and z as they
// were.
Vector3 ReadVector(const Json& json, Vector3 otherwise) {
    return {json[0].AsFloat(otherwise.x), json[1].AsFloat(otherwise.y), json[2].AsFloat(otherwise.z)};
}

struct Vocabulary {
    Templates::AssetFinder findAsset;
    Templates::ColorFinder findColor;
    // Looked up before component classes, offers and fields. The transparent comparison finds a
    // string_view without making a string of it.
    std::map<std::string, Word, std::less<>> words{
        {"active", [](SceneObject& object, const Json& value) { object.SetActive(value.AsBool(true)); }},
        {"layer", [](SceneObject& object, const Json& value) { object.SetLayer(value.AsInt()); }},
        {"position", [](SceneObject& object,
                        const Json& value) { object.SetLocalPosition(ReadVector(value, object.LocalPosition())); }},
        {"rotation",
         [](SceneObject& object, const Json& value) {
             // A lone number turns around z: 90 gives the angles 0, 0, 90.
             object.SetLocalRotation(Quaternion::FromEuler(ReadVector(value, {0, 0, value.AsFloat()})));
         }},
        {"scale", [](SceneObject& object,
                     const Json& value) { object.SetLocalScale(ReadVector(value, Vector3::One * value.AsFloat(1))); }},
    };
};
Vocabulary& Known() {
    // Made at first use and never destroyed, so it can be used during static initialization and at
    // exit.
    static auto& known = *new Vocabulary;
    return known;
}

// Null also for a described class that is no component. This tells component members of the JSON
// from words, offers and fields.
const TypeInfo* FindComponentType(std::string_view name) {
    const TypeInfo* type = Reflection::Find(name);
    return type && type->Is(Component::StaticType()) ? type : nullptr;
}

// Private fields are written without their underscore.
std::string_view WrittenName(const FieldInfo& field) {
    return field.name.ends_with('_') ? field.name.substr(0, field.name.size() - 1) : field.name;
}
// The exact name wins: "title" finds title_ only if there is no field title.
const FieldInfo* FindField(const TypeInfo& type, std::string_view name) {
    const FieldInfo* field = type.FindField(name);
    return field ? field : type.FindField(std::string(name) + "_");
}

// The nearest descendant that passes the test; of equally near ones the first, with a line in the log.
template <class F> SceneObject* FindNearest(const SceneObject& from, const F& test) {
    // Goes level by level, beginning with the children; the start itself is not tested.
    std::vector<SceneObject*> level(from.Children().begin(), from.Children().end());
    while (!level.empty()) {
        std::vector<SceneObject*> next;
        for (auto object = level.begin(); object != level.end(); ++object) {
            if (test(**object)) {
                // Only the rest of this level is searched; a match deeper down is no rival.
                const auto other = std::find_if(object + 1, level.end(), [&](SceneObject* o) { return test(*o); });
                if (other != level.end())
                    Log::Error("{} and {} are equally near: expected a path to the one that is meant",
                               (*object)->Path(), (*other)->Path());
                return *object;
            }
            next.insert(next.end(), (*object)->Children().begin(), (*object)->Children().end());
        }
        level = std::move(next);
    }
    return nullptr;
}

// Each name is that of the nearest one below the last.
SceneObject* FindByPath(SceneObject& from, std::string_view path) {
    // An empty path is the start itself. In "menu/title" the levels between the two can be left
    // out, but if the nearest menu has no title below it, no other menu is tried.
    SceneObject* found = &from;
    while (found && !path.empty()) {
        const auto [name, rest] = Text::Cut(path, "/");
        found = FindNearest(*found, [&](const SceneObject& object) { return object.Name == name; });
        path = rest;
    }
    return found;
}

// The value that a template makes of its user's, which replaces {}.
Json Formed(const Json& form, const Json& given) {
    constexpr std::string_view mark = "{}";
    const std::string_view text = form.AsText();
    // Handed on as it is, so that a number, list or object keeps its type.
    if (text == mark) return given;
    const size_t at = text.find(mark);
    // A form without the mark is a fixed value, whatever is given.
    if (at == std::string_view::npos) return form;
    JsonWriter writer;
    // "icons/{}" with "coin" gives "icons/coin"; a second mark would stay as written. Writer and
    // parser make a Json of the plain text.
    writer.Write(fmt::format("{}{}{}", text.substr(0, at), given.AsText(), text.substr(at + mark.size())));
    return Json::Parse(writer.Text());
}

// An object as what a field refers to: itself, or its component of that class.
Object* As(SceneObject* object, std::string_view className) {
    // Null for no object, for a class that is no component and for an object without one; the
    // callers decide whether that is an error.
    if (!object || className == "SceneObject") return object;
    const TypeInfo* type = FindComponentType(className);
    return type ? object->GetComponent(*type) : nullptr;
}
}

// Serves one reading. It holds plain pointers to the objects of the tree and to the used
// templates, which must outlive it.
class TemplateReader {
public:
    TemplateReader(Template& result, std::string_view source) : result_(result), source_(source) {}

    void Read(const Json& json) {
        root_ = Build(json, nullptr);
        result_.root_ = root_;
        // Parents come before their children, so what an object writes itself overrides what an
        // outer "set" wrote there.
        for (const auto& [object, members] : written_) Fill(*object, members);
        ReadOffers(json["offers"]);
        // After Fill, which reads the layers that are handed down.
        InheritLayer(*root_);
        // Binding comes after reading, so that written values win, and is finished for all before
        // the check. Objects inside a copied template are not in written_: they were bound when
        // that template was read.
        for (const auto& [object, members] : written_)
            for (Component* component : object->Components()) BindByName(*component);
        for (const auto& [object, members] : written_)
            for (const Component* component : object->Components()) ExpectReferences(*component);
    }

private:
    using Place = Template::Place;
    using Offers = std::vector<Template::Offer>;

    // An error ends the reading of this place alone.
    template <class F> void At(std::string_view name, const F& read) {
        // Places nest, as in "Menu Label.color". Cutting back to the old length leaves the outer
        // part for the next member.
        const size_t length = place_.size();
        place_ += name;
        try {
            read();
        } catch (const JsonError& error) {
            Log::Error("{}: {}: {}", source_, place_, error.what());
        }
        place_.resize(length);
    }

    // ---- The tree: all of it is created before any value is read, since values refer to it ----

    SceneObject* Build(const Json& json, SceneObject* parent) {
        const Template* used = nullptr;
        // If the address fails, an empty object stands in, so that its components and children are
        // still built.
        if (const Json use = json["use"]) At(json["name"].AsText(use.AsText()), [&] { used = &UsedTemplate(use); });
        SceneObject* object = used ? SceneAccess::Copy(*used->Root()) : SceneAccess::Make("");
        object->Name = json["name"].AsText(object->Name);
        SceneAccess::Join(*object, parent, nullptr);
        used_[object] = used;
        // Must come before components and children are added here: KeepEmptied pairs both with the
        // original by index.
        if (used) KeepEmptied(*used, *used->Root(), *object);
        written_.emplace_back(object, json);
        // A component that came with the copy is not made again; Fill changes the fields written
        // for it.
        for (const auto& [name, value] : json.Members())
            if (const TypeInfo* type = FindComponentType(name); type && !object->GetComponent(*type))
                SceneAccess::MakeComponent(*object, *type);
        // Children go below the object that the used template offers for them, otherwise below
        // this one. The front is there, because ReadOffers enters no empty list.
        SceneObject* holder = object;
        if (const Offers* offers = Offered(*object, "children"))
            if (SceneObject* found = FindByPath(*object, offers->front().place.object)) holder = found;
        for (const Json& child : json["children"].Items()) Build(child, holder);
        return object;
    }

    // Members that the used template empties are not bound by name here either.
    void KeepEmptied(const Template& used, const SceneObject& original, const SceneObject& copy) {
        if (used.emptied_.empty()) return;
        const auto theirs = original.Components(), ours = copy.Components();
        // Emptied fields are known by their address, which is another one in the copy.
        for (size_t i = 0; i < ours.size(); ++i)
            for (const FieldInfo& field : ours[i]->GetType().AllFields())
                if (used.emptied_.contains(field.In(theirs[i]))) result_.emptied_.insert(field.In(ours[i]));
        for (int i = 0; i < original.ChildCount(); ++i) KeepEmptied(used, *original.Child(i), *copy.Child(i));
    }

    static const Template& UsedTemplate(const Json& address) {
        // The cast does not check, so the finder must return a Template for this class name. The
        // reference stays valid after the local pointer is gone because Read keeps its templates.
        const auto found = std::static_pointer_cast<Template>(FindAsset("Template", address));
        if (!found->Root()) throw JsonError("the object of this template was destroyed");
        return *found;
    }

    static std::shared_ptr<Asset> FindAsset(std::string_view className, const Json& address) {
        const std::string_view text = address.AsText();
        auto found = Known().findAsset ? Known().findAsset(className, text) : nullptr;
        if (!found) throw JsonError(fmt::format("there is no {} \"{}\"", className, text));
        return found;
    }

    // Null if the object did not begin as a copy or its template has no such offer. Objects
    // further inside a copy have no entry in used_ either.
    const Offers* Offered(const SceneObject& object, std::string_view name) const {
        const auto used = used_.find(&object);
        if (used == used_.end() || !used->second) return nullptr;
        const auto offer = used->second->offers_.find(name);
        return offer == used->second->offers_.end() ? nullptr : &offer->second;
    }

    // Layer 0 counts as not set. With 5 at the root, 0 below it and 7 below that, the middle one
    // gets 5 and the last keeps 7 and hands it on.
    static void InheritLayer(SceneObject& object) {
        for (SceneObject* child : object.Children()) {
            if (!child->Layer()) child->SetLayer(object.Layer());
            InheritLayer(*child);
        }
    }

    // ---- Members of objects ----

    void Fill(SceneObject& object, const Json& json) {
        place_ = object.Path();
        for (const auto& [name, value] : json.Members()) {
            // The first three are read by Build, the offers by ReadOffers.
            if (name == "name" || name == "use" || name == "children" || name == "offers") continue;
            if (name == "set") {
                for (const auto& [place, inner] : value.Members())
                    At(" " + place, [&] { Set(object, ReadPlace(place), inner); });
            } else {
                At(" " + name, [&] { SetMember(object, name, value); });
            }
        }
    }

    void SetMember(SceneObject& object, std::string_view name, const Json& value) {
        // The order decides where names clash: word, component class, offer, then the first
        // component with such a field.
        if (const auto word = Known().words.find(name); word != Known().words.end()) return word->second(object, value);
        if (const TypeInfo* type = FindComponentType(name)) return ReadComponent(object, *type, value);
        if (const Offers* offers = Offered(object, name)) return Take(object, *offers, value);
        for (Component* component : object.Components())
            if (const FieldInfo* field = FindField(component->GetType(), name))
                return ReadField(*field, component, value);
        throw JsonError("expected a component, a word or a field of a component");
    }

    void Take(SceneObject& object, const Offers& offers, const Json& given) {
        for (const Template::Offer& offer : offers) {
            Json value = given;
            // Each form works on the result of the one before it.
            for (const Json& form : offer.forms) value = Formed(form, value);
            Set(object, offer.place, value);
        }
    }

    // "text" is a member alone. "menu/title:Label.text" has path, component and member. With one
    // dot and no colon the owner is a component if there is such a class, so "Label.text" means
    // the component Label, and "menu/title.text" an object.
    static Place ReadPlace(std::string_view text) {
        const size_t dot = text.rfind('.');
        if (dot == std::string_view::npos) return {"", "", std::string(text)};
        const std::string_view owner = text.substr(0, dot);
        const std::string member(text.substr(dot + 1));
        const auto [path, component] = Text::Cut(owner, ":");
        if (!component.empty()) return {std::string(path), std::string(component), member};
        return FindComponentType(owner) ? Place{"", std::string(owner), member} : Place{std::string(owner), "", member};
    }

    void Set(SceneObject& from, const Place& place, const Json& value) {
        SceneObject& object = FindObject(from, place.object);
        // Without a component, the member can be whatever the object could write itself: a word, a
        // component, an offer or a field.
        if (place.component.empty()) return SetMember(object, place.member, value);
        Component& component = FindComponent(object, place.component);
        const FieldInfo* field = FindField(component.GetType(), place.member);
        if (!field) throw JsonError(fmt::format("{} has no field \"{}\"", place.component, place.member));
        ReadField(*field, &component, value);
    }

    static SceneObject& FindObject(SceneObject& from, std::string_view path) {
        SceneObject* object = FindByPath(from, path);
        if (!object) throw JsonError(fmt::format("there is no object \"{}\" below \"{}\"", path, from.Name));
        return *object;
    }

    static Component& FindComponent(SceneObject& object, std::string_view className) {
        const TypeInfo* type = FindComponentType(className);
        Component* component = type ? object.GetComponent(*type) : nullptr;
        if (!component) throw JsonError(fmt::format("\"{}\" has no component {}", object.Name, className));
        return *component;
    }

    void ReadOffers(const Json& json) {
        // The root is a copy of that template's root, so the offered places hold here unchanged.
        // An own offer of the same name replaces the inherited one.
        if (used_[root_]) result_.offers_ = used_[root_]->offers_;
        for (const auto& [name, value] : json.Members()) {
            Offers offers;
            At(" offers " + name, [&] {
                // This offer names an object without a member; Build puts the children of users
                // there.
                if (name == "children")
                    offers.push_back({{std::string(value.AsText())}});
                else if (!value.IsObject())
                    AddOffer(offers, ReadPlace(value.AsText()), {});
                for (const auto& [place, form] : value.Members()) AddOffer(offers, ReadPlace(place), {form});
                // Looks for the objects alone; whether the member exists shows when a user sets
                // it.
                for (const auto& offer : offers) FindObject(*root_, offer.place.object);
            });
            if (!offers.empty()) result_.offers_[name] = offers;
        }
    }

    // It may lead to one of a template that this one uses; users then go there directly.
    void AddOffer(Offers& offers, const Place& place, const std::vector<Json>& forms) {
        const SceneObject& object = FindObject(*root_, place.object);
        // used_ belongs to this reading. For a user of this template the inner object is just a
        // part of the copy, without offers, so the way through it has to be resolved here.
        const Offers* inner = place.component.empty() ? Offered(object, place.member) : nullptr;
        if (!inner) return offers.push_back({place, forms});
        for (Template::Offer offer : *inner) {
            const bool needsSlash = !place.object.empty() && !offer.place.object.empty();
            // If this template offers "panel.caption", and the one used by panel offers caption at
            // "title:Label.text", users get the object "panel/title" with the same component and
            // member.
            offer.place.object = place.object + (needsSlash ? "/" : "") + offer.place.object;
            // The outer form comes first: with "Level {}" outside and "[{}]" inside, "1" becomes
            // "Level 1" and then "[Level 1]".
            offer.forms.insert(offer.forms.begin(), forms.begin(), forms.end());
            offers.push_back(offer);
        }
    }

    // ---- Values ----

    void ReadComponent(SceneObject& object, const TypeInfo& type, const Json& json) {
        // Build made it if the object's own JSON names it. A "set" can name one that its object
        // lacks, which is an error.
        Component& component = FindComponent(object, type.name);
        for (const auto& [name, value] : json.Members())
            At("." + name, [&] {
                // A field named enabled would win over the switch of the component.
                if (const FieldInfo* field = FindField(component.GetType(), name))
                    ReadField(*field, &component, value);
                else if (name == "enabled")
                    component.SetEnabled(value.AsBool(true));
                else
                    throw JsonError(fmt::format("{} has no such field", type.name));
            });
    }

    void ReadField(const FieldInfo& field, void* owner, const Json& value) {
        Value(value, *field.value, field.In(owner));
    }

    // The storage behind the pointer must be of the type that info describes, since the casts rely
    // on it. Records and lists come back here for their parts.
    void Value(const Json& json, const ValueInfo& info, void* to) {
        switch (info.kind) {
        case ValueKind::Object: return Reference(json, info, to);
        case ValueKind::Asset:
            *static_cast<AssetRef<Asset>*>(to) = json.IsNull() ? nullptr : FindAsset(info.className, json);
            return;
        case ValueKind::Record: return Record(json, info.record(), to);
        case ValueKind::List: return List(json, info, to);
        case ValueKind::Floats: return Floats(json, info, static_cast<float*>(to));
        case ValueKind::Custom: throw JsonError(fmt::format("a {} can't be written", info.className));
        default: return ReadValue(json, info, to);
        }
    }

    void Reference(const Json& json, const ValueInfo& info, void* to) {
        Object* target = nullptr;
        if (json.IsNull()) {
            // Remembers that the field is empty on purpose, so that BindByName leaves it alone.
            result_.emptied_.insert(to);
        } else if (const Json use = json["use"]) {
            if (json.Members().size() > 1)
                throw JsonError("expected the address alone: what differs is a template too");
            // Refers to the root of the template itself or a component on it, not to a copy.
            target = As(UsedTemplate(use).Root(), info.className);
        } else {
            // The path begins at the root of this template, not at the object that owns the field.
            // "menu/title:Label" names the component; without that part the class of the field
            // chooses it.
            const auto [path, component] = Text::Cut(json.AsText(), ":");
            SceneObject& object = FindObject(*root_, path);
            target = component.empty() ? As(&object, info.className) : &FindComponent(object, component);
        }
        if (!target && !json.IsNull()) throw JsonError(fmt::format("expected an object with a {}", info.className));
        SceneAccess::WriteHandle(to, target);
    }

    void Record(const Json& json, const TypeInfo& type, void* record) {
        // Text is the short form of a call; this way returns without afterReading.
        if (&type == &TemplateCall::StaticType() && json.IsText())
            return Handler(json.AsText(), *static_cast<TemplateCall*>(record));
        const std::vector<FieldInfo>& fields = type.AllFields();
        if (json.IsObject()) {
            for (const auto& [name, value] : json.Members())
                At("." + name, [&] {
                    const FieldInfo* field = FindField(type, name);
                    if (!field) throw JsonError(fmt::format("{} has no such field", type.name));
                    ReadField(*field, record, value);
                });
        } else if (fields.size() == 1) {
            // With a single field the record can be written as the bare value of that field.
            ReadField(fields[0], record, json);
        } else {
            const std::vector<Json> values = json.Items();
            if (values.empty() || values.size() > fields.size())
                throw JsonError(fmt::format("expected a {} of up to {} values", type.name, fields.size()));
            // By position; fields after the last value keep what they had.
            for (size_t i = 0; i < values.size(); ++i) ReadField(fields[i], record, values[i]);
        }
        if (type.afterReading) type.afterReading(record);
    }

    void List(const Json& json, const ValueInfo& info, void* list) {
        if (!info.listAt) return ReadValue(json, info, list);
        // A value that is no list stands for a list of one.
        const std::vector<Json> items = json.IsList() ? json.Items() : std::vector{json};
        if (items.empty()) result_.emptied_.insert(list);
        // Emptied first, so that no entry keeps values from a used template, then sized in full,
        // so that entries do not move while they are read.
        info.listResize(list, 0);
        info.listResize(list, items.size());
        for (size_t i = 0; i < items.size(); ++i)
            At(fmt::format("[{}]", i), [&] { Value(items[i], *info.element, info.listAt(list, i)); });
    }

    static void Floats(const Json& json, const ValueInfo& info, float* to) {
        constexpr size_t partsOfColor = 4;
        // Text for four floats is the name of a colour, unless it begins with #, which is left to
        // ReadValue.
        if (info.count == partsOfColor && json.IsText() && !json.AsText().starts_with('#')) {
            const auto color = Known().findColor ? Known().findColor(json.AsText()) : std::nullopt;
            if (!color) throw JsonError(fmt::format("there is no colour \"{}\"", json.AsText()));
            *reinterpret_cast<Color*>(to) = *color;
            return;
        }
        if (!json.IsList()) return ReadValue(json, info, to);
        const std::vector<Json> numbers = json.Items();
        if (numbers.size() > info.count) throw JsonError(fmt::format("expected up to {} numbers", info.count));
        // A shorter list leaves the rest: [1, 2] for three numbers changes the first two.
        for (size_t i = 0; i < numbers.size(); ++i) to[i] = numbers[i].AsFloat();
    }

    // "menu:Shop.Open(3)" targets the Shop on the nearest menu below the root, with the method
    // Open, the text "3" and the number 3. Without a class, the components are searched for one
    // that has the method.
    void Handler(std::string_view text, TemplateCall& call) {
        const auto [method, arguments] = Text::Cut(text, "(");
        const Place place = ReadPlace(method);
        SceneObject& object = FindObject(*root_, place.object);
        if (!place.component.empty()) {
            call.target = &FindComponent(object, place.component);
        } else {
            for (Component* component : object.Components())
                if (!call.target && component->GetType().FindMethod(place.member)) call.target = component;
        }
        if (!call.target || !call.target->GetType().FindMethod(place.member))
            throw JsonError(fmt::format("there is no method \"{}\"", text));
        call.method = place.member;
        if (arguments.empty()) return;
        // Up to the last bracket, so that the text can contain closing brackets itself.
        call.text = arguments.substr(0, arguments.rfind(')'));
        // If the text does not begin with a number, the number stays as it was.
        std::from_chars(call.text.data(), call.text.data() + call.text.size(), call.number);
    }

    void BindByName(Component& component) {
        const SceneObject& object = *component.GetObject();
        for (const FieldInfo& field : component.GetType().AllFields()) {
            void* value = field.In(&component);
            if (result_.emptied_.contains(value)) continue;
            // A reference that came from the JSON or from the used template stays.
            if (field.value->kind == ValueKind::Object && !SceneAccess::ReadHandle(value)) {
                // For a field title_ of class Label, an object named title without a Label is
                // passed over and the search goes on.
                const auto fits = [&](SceneObject& below) {
                    return below.Name == WrittenName(field) && As(&below, field.value->className);
                };
                if (SceneObject* found = FindNearest(object, fits))
                    SceneAccess::WriteHandle(value, As(found, field.value->className));
            }
            if (field.value->kind == ValueKind::List && field.value->element->kind == ValueKind::Object &&
                !field.value->listSize(value))
                BindList(object, field, value);
        }
    }

    // Reports and changes nothing, so a template with gaps can still be used. Fields marked as
    // mayBeEmpty are not reported.
    void ExpectReferences(const Component& component) const {
        for (const FieldInfo& field : component.GetType().AllFields())
            if (field.value->kind == ValueKind::Object && !field.value->mayBeEmpty &&
                !SceneAccess::ReadHandle(field.In(&component)))
                Log::Error("{}: {}: {}.{}: expected a {}, found none", source_, component.GetObject()->Path(),
                           component.GetType().name, field.name, field.value->className);
    }

    static void BindList(const SceneObject& object, const FieldInfo& field, void* list) {
        // The holder needs only the name. Its direct children of the wanted class become the
        // entries in child order: if two of three have it, the list gets two.
        const SceneObject* holder =
            FindNearest(object, [&](const SceneObject& below) { return below.Name == WrittenName(field); });
        if (!holder) return;
        for (SceneObject* child : holder->Children()) {
            Object* entry = As(child, field.value->element->className);
            if (!entry) continue;
            const size_t size = field.value->listSize(list);
            field.value->listResize(list, size + 1);
            SceneAccess::WriteHandle(field.value->listAt(list, size), entry);
        }
    }

    Template& result_;
    const std::string source_;
    SceneObject* root_ = nullptr;
    std::string place_;                                  // Tells the log what is being read.
    std::vector<std::pair<SceneObject*, Json>> written_; // Each object with its JSON.
    // The template that an object with JSON began as a copy of, null if there is none.
    std::unordered_map<const SceneObject*, const Template*> used_;
};

std::shared_ptr<Template> Template::Read(std::string_view text, std::string_view source) {
    const Json json = Json::Parse(text);
    if (!json.IsObject()) throw JsonError("expected a JSON object");
    const std::shared_ptr<Template> read(new Template);
    TemplateReader(*read, source).Read(json);
    // Holds each finished template for the rest of the program. One whose reading throws is not
    // entered.
    static auto& kept = *new std::vector<std::shared_ptr<Template>>;
    return kept.emplace_back(read);
}

Template::~Template() {
    DestroyNow(root_);
}

// Without a finder, each address of an asset or a used template ends in a JsonError.
void Templates::SetAssetFinder(AssetFinder find) {
    Known().findAsset = std::move(find);
}

// Needed for colours by name alone.
void Templates::SetColorFinder(ColorFinder find) {
    Known().findColor = std::move(find);
}

// Replaces a word of the same name, a built-in one too, for the readings that follow.
void Templates::AddWord(std::string name, Word apply) {
    Known().words[std::move(name)] = std::move(apply);
}
