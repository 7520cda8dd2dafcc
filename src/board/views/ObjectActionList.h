// How objects on the board move: durations, curves and distances by name. The values are in
// content/PrefabComponent/ObjectActionList.json, the names in board/views/ActionNames.h.
#pragma once
#include "engine/base/Curve.h"
#include "util/MonoSingleton.h"

enum class OptionValueType { Int, Float, Vector, String, Bool, Max };
DESCRIBE_ENUM(OptionValueType, Int, Float, Vector, String, Bool, Max)

struct OptionValueInfo {
    OptionValueType Type = OptionValueType::Max;
    std::string Value; // A vector is written "1,1,1".
    DESCRIBE_RECORD(OptionValueInfo, void, Type, Value)
};

struct ObjectAction {
    std::string Name;
    float Duration = 0; // Seconds.
    std::vector<OptionValueInfo> OptionValue;
    Curve AnimCurve;

    // An option that doesn't exist, or is declared as another type, reads as nothing: false, 0, the zero vector.
    bool GetOptionBool(size_t index) const;
    int GetOptionInt(size_t index) const;
    float GetOptionFloat(size_t index) const;
    Vector3 GetOptionVector(size_t index) const;
    DESCRIBE_RECORD(ObjectAction, void, Name, Duration, OptionValue, AnimCurve)

private:
    std::string_view TextOf(size_t index, OptionValueType type) const;
};

struct ObjectActionGroup {
    std::string Name;
    std::vector<ObjectAction> listAction;

    const ObjectAction* GetAction(std::string_view name) const; // The first of that name. Null if there is none.
    DESCRIBE_RECORD(ObjectActionGroup, void, Name, listAction)
};

class ObjectActionList : public MonoSingleton<ObjectActionList> {
public:
    static const ObjectActionGroup* GetGroup(std::string_view name); // The first of that name. Null if there is none.
    static const ObjectAction* GetAction(std::string_view group, std::string_view action);
    static float GetDuration(std::string_view group, std::string_view action); // In seconds; 0 if there is none.
    static const ObjectAction* GetSelfNamedAction(std::string_view name); // The only one in the group of this name.

    // The motions of swaps and of chips that gather into a special one.
    static const Curve swapScale, outSine, inQuint, outExpo;
    static constexpr float fxTimeSwap = 0.15f, fxTimeCombine = 0.2f;

    void Init() override; // Stays for all screens.

private:
    std::vector<ObjectActionGroup> listObjectActionGroup;
    DESCRIBE(ObjectActionList, MonoSingleton<ObjectActionList>, listObjectActionGroup)
};
