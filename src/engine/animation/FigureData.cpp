/*
 * Turns the JSON of a rig, its skins and its animals into views, motions and costumes. The
 * constructor reads the views first, because a motion looks up its view and gets tracks for each
 * of its bones and slots. Skins stay JSON: their costumes are made when first asked for and then
 * kept by skin name. The lists run parallel, so the index of a bone or slot in its view also finds
 * its tracks, joint and pictures. FindAnimals keeps the finished data by address.
 */
#include "engine/animation/FigureData.h"
#include "engine/content/AssetKind.h"
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"

DESCRIBED(FigureData)

namespace {
int IndexOf(const auto& list, std::string_view name) {
    const auto found = std::ranges::find_if(list, [&](const auto& entry) { return entry.name == name; });
    return found == list.end() ? -1 : int(found - list.begin());
}

Vector2 ReadVector(const Json& json, Vector2 otherwise) {
    return {json[0].AsFloat(otherwise.x), json[1].AsFloat(otherwise.y)};
}

// `before` holds just the bones read so far, so a parent has a lower index than its child.
// FigurePose relies on this to place the bones in one pass.
Bone ReadBone(const std::vector<Bone>& before, const Json::Member& entry) {
    Bone bone{.name = entry.name,
              .at = ReadVector(entry.value["at"], {}),
              .size = ReadVector(entry.value["size"], {1, 1}),
              .swing = ReadVector(entry.value["swing"], {}),
              .hangs = bool(entry.value["hang"])};
    if (!entry.value["parent"]) return bone;
    const std::string_view parent = entry.value["parent"].AsText();
    bone.parent = IndexOf(before, parent);
    if (bone.parent < 0) throw JsonError(fmt::format("bone {}: expected its parent {} before it", bone.name, parent));
    return bone;
}

FigureSlot ReadSlot(const FigureView& view, const Json& json) {
    FigureSlot slot{.name = std::string(json["slot"].AsText()),
                    .set = std::string(json["set"].AsText()),
                    .bone = IndexOf(view.bones, json["bone"].AsText()),
                    .looks = {}};
    if (slot.bone < 0) throw JsonError(fmt::format("slot {}: no bone is called {}", slot.name, json["bone"].AsText()));
    for (const auto& look : json["looks"].Members())
        slot.looks.push_back({look.name, std::string(look.value.AsText())});
    // A slot without looks gets a nameless one from "sprite", so the list is not empty.
    if (slot.looks.empty()) slot.looks.push_back({"", std::string(json["sprite"].AsText())});
    return slot;
}

// The last layer that has a member counts.
Json Latest(const std::vector<Json>& layers, std::string_view part, std::string_view member) {
    // The member found is taken whole; nothing is merged into it from earlier layers.
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer)
        if (const Json found = (*layer)[part][member]) return found;
    return {};
}

// With animal = fox, "{animal}_ear" becomes "fox_ear". An unknown word leaves nothing in its
// place, and a brace that is never closed drops the rest of the text.
std::string Replaced(std::string_view text, const auto& words) {
    std::string result;
    while (!text.empty()) {
        // Without a brace `start` is npos, the search for the end gives npos too, and the whole
        // text is appended before the loop ends.
        const size_t start = text.find('{'), end = text.find('}', start);
        result += text.substr(0, start);
        if (end == std::string_view::npos) break;
        const auto word = words.find(text.substr(start + 1, end - start - 1));
        if (word != words.end()) result += word->second;
        text.remove_prefix(end + 1);
    }
    return result;
}

// The three files are in one folder. The first, the rig, gives the figure its address.
std::shared_ptr<Asset> FindAnimals(const std::string& address) {
    static std::map<std::string, std::shared_ptr<Asset>> found;
    // Without a slash rfind gives npos, and adding 1 wraps to 0: the whole address is the name.
    const size_t name = address.rfind('/') + 1;
    if (address.substr(name) != "rig") return nullptr;
    // An entry that stayed null, also because the constructor threw, is tried again at the next
    // call.
    auto& data = found[address];
    if (data || !Content::Exists<TextAsset>(address)) return data;
    const auto read = [folder = address.substr(0, name)](std::string_view file) {
        const auto text = Content::Load<TextAsset>(fmt::format("{}{}", folder, file));
        return text ? Json::TryParse(text->Text(), text->Address) : Json();
    };
    data = std::make_shared<FigureData>(read("rig"), read("skins"), read("animals"),
                                        Content::Load<Atlas>("Atlas/Creatures"));
    data->Address = address;
    return data;
}
const AssetKind figures(FigureData::StaticType(), FindAnimals);
}

AssetRef<FigureData> FigureData::Animals() {
    return Content::Load<FigureData>("Character/rig");
}

FigureData::FigureData(const Json& rig, const Json& skins, const Json& animals, AssetRef<Atlas> sprites)
    : skins_(skins), animals_(animals), sprites_(std::move(sprites)) {
    for (const auto& view : rig["views"].Members()) ReadView(view.name, view.value, rig["always"][view.name]);
    for (const auto& animation : rig["animations"].Members()) ReadMotion(animation.name, rig["animations"]);
    // The word "animal" may come from the skin itself or from one that it is like. Skins without
    // it can still be built on, but are not listed.
    for (const auto& skin : skins_.Members())
        if (ReadSkin(skin.name).words.count("animal")) skinNames_.push_back(skin.name);
}

// Bones must be complete before slots and tracks are read: slots find their bone by name, and
// tracks are made bone by bone.
void FigureData::ReadView(const std::string& name, const Json& json, const Json& always) {
    FigureView view{.name = name, .bones = {}, .slots = {}, .always = {}, .alwaysTime = always["time"].AsFloat(1)};
    for (const auto& bone : json["bones"].Members()) view.bones.push_back(ReadBone(view.bones, bone));
    for (const Json& slot : json["slots"].Items()) view.slots.push_back(ReadSlot(view, slot));
    view.always = ReadTracks(view, {always});
    views_.push_back(std::move(view));
}

std::vector<BoneTracks> FigureData::ReadTracks(const FigureView& view, const std::vector<Json>& layers) const {
    std::vector<BoneTracks> tracks;
    for (const Bone& bone : view.bones) {
        // The last layer that has the bone supplies turn, move and size together. If it gives only
        // a turn, the move of an earlier layer no longer counts for this bone.
        const Json json = Latest(layers, "bones", bone.name);
        tracks.push_back({NumberTrack(json["turn"], 1), NumberTrack(json["move"], 2), NumberTrack(json["size"], 2)});
    }
    return tracks;
}

// An animation takes over what those have that it is like; its own tracks come last.
void FigureData::ReadMotion(const std::string& name, const Json& animations) {
    std::vector<Json> layers;
    for (Json layer = animations[name]; layer; layer = animations[layer["like"].AsText()]) {
        // Nine layers pass and a tenth throws, which also ends a circle of likes.
        if (layers.size() > 8) throw JsonError(fmt::format("animation {} is like itself", name));
        // Going up the chain, each ancestor is put in front, so the animation's own layer ends up
        // last, where Latest looks first.
        layers.insert(layers.begin(), layer);
    }
    const auto latest = [&](std::string_view member) {
        const auto layer = std::find_if(layers.rbegin(), layers.rend(), [&](const Json& l) { return bool(l[member]); });
        return layer == layers.rend() ? Json() : (*layer)[member];
    };
    FigureMotion motion{.name = name,
                        .view = IndexOf(views_, latest("view").AsText()),
                        .duration = latest("time").AsFloat(),
                        .bones = {},
                        .lifted = {},
                        .shown = {}};
    if (motion.view < 0) throw JsonError(fmt::format("animation {}: unknown view {}", name, latest("view").AsText()));
    const FigureView& view = views_[size_t(motion.view)];
    motion.bones = ReadTracks(view, layers);
    for (const Bone& bone : view.bones) motion.lifted.emplace_back(Latest(layers, "lift", bone.name));
    for (const FigureSlot& slot : view.slots) {
        // A track for the slot's own name beats one for its set, even if the set's track stands in
        // a later layer.
        const Json own = Latest(layers, "show", slot.name);
        motion.shown.emplace_back(own ? own : Latest(layers, "show", slot.set));
    }
    motions_.push_back(std::move(motion));
}

// The pointer leads into motions_, which is filled during construction and not changed afterwards.
const FigureMotion* FigureData::FindMotion(std::string_view name) const {
    const int index = IndexOf(motions_, name);
    return index < 0 ? nullptr : &motions_[size_t(index)];
}

// Later sources overwrite earlier ones: first the animal of the same name, then each skin under
// "like" in its order, last the skin's own words and joints. `depth` counts the levels of likes,
// so that a circle throws instead of recursing forever.
FigureData::Skin FigureData::ReadSkin(const std::string& name, int depth) const {
    Skin skin;
    if (depth > 8) throw JsonError(fmt::format("skin {} is like itself", name));
    const auto addWords = [&](const Json& words) {
        for (const auto& word : words.Members())
            skin.words[word.name] =
                word.value.IsNumber() ? fmt::to_string(word.value.AsInt()) : std::string(word.value.AsText());
    };
    if (const Json animal = animals_[name]) {
        skin.words["animal"] = name;
        addWords(animal);
    }
    const Json own = skins_[name];
    for (const Json& like : own["like"].Items()) {
        Skin other = ReadSkin(std::string(like.AsText()), depth + 1);
        for (auto& [word, text] : other.words) skin.words[word] = std::move(text);
        for (auto& [view, joints] : other.joints)
            for (auto& [bone, joint] : joints) skin.joints[view][bone] = joint;
    }
    addWords(own["words"]);
    for (const auto& view : own["bones"].Members())
        for (const auto& bone : view.value.Members())
            skin.joints[view.name][bone.name] = {ReadVector(bone.value, {}), bone.value[2].AsFloat(),
                                                 bone.value[3].AsFloat(1)};
    return skin;
}

FigureCostume FigureData::MakeCostume(const FigureView& view, const Skin& skin) const {
    FigureCostume costume;
    const auto own = skin.joints.find(view.name);
    for (const Bone& bone : view.bones) {
        // The rig's joint is the default. One from the skin replaces place, turn and share
        // together.
        costume.joints.push_back({bone.at});
        if (own == skin.joints.end()) continue;
        if (const auto joint = own->second.find(bone.name); joint != own->second.end())
            costume.joints.back() = joint->second;
    }
    for (const FigureSlot& slot : view.slots) {
        auto& looks = costume.looks.emplace_back();
        // Each look adds an entry, whatever FindSprite returns, so that the indices match those of
        // slot.looks.
        for (const FigureSlot::Look& look : slot.looks) looks.push_back(FindSprite(Replaced(look.sprite, skin.words)));
    }
    return costume;
}

const std::vector<FigureCostume>& FigureData::Costumes(const std::string& skin) const {
    // References into a std::map stay valid when other skins are added, so callers may keep the
    // list while this data lives.
    auto& costumes = costumes_[skin];
    if (!costumes.empty()) return costumes;
    const Skin read = ReadSkin(skin);
    for (const FigureView& view : views_) costumes.push_back(MakeCostume(view, read));
    return costumes;
}
