// The bones, animations and skins that figures are made of, as content/art/figures/format.md describes them. Lengths
// and angles are as they are written: y down, degrees clockwise.
#pragma once
#include "engine/animation/KeyTrack.h"
#include "engine/render/Atlas.h"
#include <map>

struct Bone {
    std::string name;
    int parent = -1; // Stands before this one.
    Vector2 at, size{1, 1};
    Vector2 swing; // How far the bone trails behind when its parent turns and rises.
    bool hangs = false;
};

struct FigureSlot {
    struct Look {
        std::string name, sprite; // {word} is replaced by a word of the skin.
    };
    std::string name, set; // Sets are shown together.
    int bone = 0;
    std::vector<Look> looks; // The first is shown until a track says otherwise.
};

struct BoneTracks {
    NumberTrack turn, move, size;
    bool IsEmpty() const { return turn.IsEmpty() && move.IsEmpty() && size.IsEmpty(); }
};

// One side from which figures are seen.
struct FigureView {
    std::string name;
    std::vector<Bone> bones;
    std::vector<FigureSlot> slots;  // The first one is drawn first.
    std::vector<BoneTracks> always; // Movements that never stop, such as breath.
    float alwaysTime = 1;
};

struct FigureMotion {
    std::string name;
    int view = 0;
    float duration = 0;
    std::vector<BoneTracks> bones; // One for each of the view, like the next two.
    std::vector<TextTrack> lifted; // While a value is true, everything attached to the bone is drawn on top.
    std::vector<TextTrack> shown;  // Looks of the slots.
};

// A skin in one view: what its slots can show, and where its joints are.
struct FigureCostume {
    struct Joint {
        Vector2 at;
        float turn = 0, share = 1; // share: how much of an animation's turning reaches the joint.
    };
    std::vector<std::vector<AssetRef<Sprite>>> looks; // Pictures by slot; an empty list shows nothing.
    std::vector<Joint> joints;
};

class FigureData : public Asset {
public:
    FigureData(const Json& rig, const Json& skins, const Json& animals, AssetRef<Atlas> sprites); // Throws JsonError.
    static AssetRef<FigureData> Animals();                                                        // The game's animals.

    const std::vector<FigureView>& Views() const { return views_; }
    const std::vector<FigureMotion>& Motions() const { return motions_; }
    const FigureMotion* FindMotion(std::string_view name) const;

    const std::vector<std::string>& SkinNames() const { return skinNames_; }
    // One for each view, made on first use; an unknown skin has nothing to show.
    const std::vector<FigureCostume>& Costumes(const std::string& skin) const;
    AssetRef<Sprite> FindSprite(std::string_view name) const { return sprites_ ? sprites_->Find(name) : nullptr; }

private:
    struct Skin {
        std::map<std::string, std::string, std::less<>> words;
        // By view, then by joint.
        std::map<std::string, std::map<std::string, FigureCostume::Joint, std::less<>>, std::less<>> joints;
    };
    void ReadView(const std::string& name, const Json& view, const Json& always);
    std::vector<BoneTracks> ReadTracks(const FigureView& view, const std::vector<Json>& layers) const;
    void ReadMotion(const std::string& name, const Json& animations);
    Skin ReadSkin(const std::string& name, int depth = 0) const;
    FigureCostume MakeCostume(const FigureView& view, const Skin& skin) const;

    std::vector<FigureView> views_;
    std::vector<FigureMotion> motions_;
    Json skins_, animals_;
    std::vector<std::string> skinNames_; // Without those that others only build on.
    AssetRef<Atlas> sprites_;
    mutable std::map<std::string, std::vector<FigureCostume>> costumes_;
    DESCRIBE(FigureData, Asset)
};
