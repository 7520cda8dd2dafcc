#include "engine/animation/Clip.h"
#include "engine/animation/Tween.h"
#include "engine/content/AssetKind.h"
#include <map>

DESCRIBED(AnimationClip)

namespace {
using Numbers = std::span<const float>;

void MoveX(SceneObject& object, Numbers v) {
    const Vector3 place = object.LocalPosition();
    object.SetLocalPosition({v[0], place.y, place.z});
}
void MoveY(SceneObject& object, Numbers v) {
    const Vector3 place = object.LocalPosition();
    object.SetLocalPosition({place.x, v[0], place.z});
}

std::map<std::string, ClipProperty, std::less<>>& Properties() {
    static std::map<std::string, ClipProperty, std::less<>> properties = {
        {"position",
         {3,
          [](SceneObject& object, Numbers v) {
              object.SetLocalPosition({v[0], v[1], v[2]});
          }}},
        {"x", {1, MoveX}},
        {"y", {1, MoveY}},
        {"turn",
         {1,
          [](SceneObject& object, Numbers v) {
              object.SetLocalRotation(v[0] == 0 ? Quaternion() : Quaternion::FromAxis({0, 0, 1}, v[0]));
          }}},
        {"scale",
         {3,
          [](SceneObject& object, Numbers v) {
              object.SetLocalScale({v[0], v[1], v[2]});
          }}},
        {"active", {1, [](SceneObject& object, Numbers v) { object.SetActive(v[0] >= 0.5f); }}},
        {"alpha", {1, [](SceneObject& object, Numbers v) { TweenAlpha::Write(object, v[0]); }}},
    };
    return properties;
}

AnimationClip::Track ReadTrack(std::string object, const Json::Member& member) {
    const ClipProperty* property = ClipProperty::Find(member.name);
    if (!property && member.name.find('.') == std::string::npos)
        throw JsonError(fmt::format("a clip can't animate \"{}\"", member.name));
    const bool isText = property ? property->numbers == 0 : member.value[0][1].IsText();
    if (isText) return {std::move(object), member.name, property, {}, TextTrack(member.value)};
    const bool isFlat = member.name == "position" && !member.value[0][3].IsNumber();
    const int count = isFlat ? 2 : property ? property->numbers : 1;
    const KeyEasing easing = member.name == "active" ? KeyEasing::Hold : KeyEasing::Soft; // A flag jumps.
    return {std::move(object), member.name, property, NumberTrack(member.value, count, easing), {}};
}

const AssetKind clips(AnimationClip::StaticType(), ".clip",
                      [](const AssetFile& file) { return AnimationClip::Read(file.bytes.Text()); });
}

void ClipProperty::Add(std::string name, ClipProperty property) {
    Properties()[std::move(name)] = std::move(property);
}

const ClipProperty* ClipProperty::Find(std::string_view name) {
    const auto found = Properties().find(name);
    return found == Properties().end() ? nullptr : &found->second;
}

std::shared_ptr<AnimationClip> AnimationClip::Read(std::string_view text) {
    const Json json = Json::Parse(text);
    auto clip = std::make_shared<AnimationClip>();
    clip->Loops = json["loop"].AsBool();
    for (const auto& object : json["objects"].Members())
        for (const auto& property : object.value.Members()) {
            clip->Tracks.push_back(ReadTrack(object.name, property));
            const Track& track = clip->Tracks.back();
            clip->Length = std::max({clip->Length, track.numbers.Length(), track.texts.Length()});
        }
    for (const Json& event : json["events"].Items()) {
        clip->Events.push_back({event[0].AsFloat(), std::string(event[1].AsText()), std::string(event[2].AsText())});
        clip->Length = std::max(clip->Length, clip->Events.back().time);
    }
    clip->Length = json["length"].AsFloat(clip->Length);
    return clip;
}
