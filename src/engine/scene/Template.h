// Object trees written as JSON. They belong to no scene: Instantiate copies them.
//
//     { "name": "PopupExample",
//       "PopupExample": { "showsMoneyPlus": true },
//       "children": [
//         { "use": "kit/Frame", "name": "frame", "title": "EXAMPLE_TITLE", "size": [700, 500] },
//         { "name": "picture", "SpriteWidget": { "sprite": "Ui/gift" }, "position": [0, 40], "depth": 3 },
//         { "use": "kit/Button", "name": "buttonOk", "text": "COMMON_OK", "click": "OnClicked_Ok" } ] }
//
// The members of an object:
//   name, children, active, layer (else the parent's), position, rotation (degrees; a number turns about z), scale
//   use       another template that this object is a copy of; everything else comes on top
//   offers    short names for what users of this template set: { "text": "label.text", "click": "Button.onClick" };
//             "children" names the object that takes their children. One name may set several places, each to a text
//             in which {} stands for the user's value, or to a value of its own:
//             { "hue": { "sprite": "Ui/Button_{}", "label.outline": "{}Edge", "label.active": true } }
//   set       fields of objects deeper inside: { "frame/title:Label.fontSize": 40, "hint.active": false }
//   Class     a component with its fields; "enabled": false switches it off
//   others    words that a layer has added, then what the used template offers, then a field of the first component
//             that has it. A private field is written without its underscore.
//
// The values:
//   object or component   "Path/Child" or "Path/Child:Component"; each name is that of the nearest one below the last.
//                         { "use": "Address" } is another template itself. A field without a value takes the nearest
//                         descendant of its own name, a list takes the children of that one.
//   handler               "OnClicked_Ok" of the root, "Path:Component.Method", and fixed arguments: "OnClicked_Tab(2)"
//   asset                 its address, or "Atlas/Sprite"
//   colour                "#RRGGBB", "#RRGGBBAA", numbers from 0 to 1, or a name from content/kit/Colors.csv:
//                         "Ink", "Ink 60%"
//   record                { "field": value }, or the values alone in the order of the fields: a curve is a list of
//                         [time, value, inTangent, outTangent]
//   list                  one value may stand alone
#pragma once
#include "engine/base/Json.h"
#include "engine/scene/SceneObject.h"
#include <map>

class Template final : public Asset {
public:
    // Unknown names and wrong values are logged with the source and their place, and left out. Throws JsonError when
    // the text is no JSON object. Once read, a template stays loaded: pools know their objects by it.
    static std::shared_ptr<Template> Read(std::string_view text, std::string_view source);

    SceneObject* Root() const { return root_; }
    ~Template() override;

private:
    friend class TemplateReader;
    Template() = default;

    // Where a value goes: a member of an object, or a field of one of its components.
    struct Place {
        std::string object, component, member;
    };
    struct Offer {
        Place place;
        std::vector<Json> forms; // The forms that the user's value takes on its way there.
    };
    Ref<SceneObject> root_;
    std::map<std::string, std::vector<Offer>, std::less<>> offers_;
    std::unordered_set<const void*> emptied_; // Fields in this tree that are to hold nothing.
    DESCRIBE(Template, Asset)
};

// The things that the layers above teach all templates, at program start.
namespace Templates {
using AssetFinder = std::function<std::shared_ptr<Asset>(std::string_view className, std::string_view text)>;
void SetAssetFinder(AssetFinder find);
using ColorFinder = std::function<std::optional<Color>(std::string_view name)>;
void SetColorFinder(ColorFinder find);

// A member of objects that stands for more than one field: "size": [200, 60].
void AddWord(std::string name, std::function<void(SceneObject& object, const Json& value)> apply);
}
