// How lessons find the widgets that they point at.
#pragma once
#include "engine/scene/EventList.h"
#include "tutorial/TutorialData.h"
#include "util/MonoSingleton.h"
#include <map>

class Grid;
class ScrollView;

class UIFindableObject : public Component {
public:
    std::string enumValue; // A member of TutorialTarget.
    TutorialTarget findableType = TutorialTarget::None;

    virtual Vector2 GetCenter() { return areaCenter; } // Relative to the object's place.
    virtual void SetCenter(Vector2 center) { areaCenter = center; }
    virtual Vector2 GetSize() { return areaSize; }
    virtual void SetSize(Vector2 size) { areaSize = size; }
    Rect GetFocus(); // Size and centre in units of the screen, whatever the object's scale.
    virtual void InvokeEvents() { listEventDelegate(); } // Does what a tap would do.

    void OnCreated() override { ReadType(); }
    void OnShown() override;
    void OnDestroyed() override;

protected:
    Vector2 areaSize, areaCenter;
    EventList listEventDelegate;

private:
    void ReadType();
    DESCRIBE(UIFindableObject, Component, enumValue, findableType, areaSize, areaCenter, listEventDelegate)
};

class UIFindableButton : public UIFindableObject {
public:
    void InvokeEvents() override;
    void OnCreated() override;
    DESCRIBE(UIFindableButton, UIFindableObject)
};

// For steps that point at the cells of a grid or of a recycling list.
class UiFindableGrid : public UIFindableObject {
public:
    Vector2 GetCenter() override;
    Vector2 GetSize() override;
    Grid* GetGrid() const;
    int GetCellWidth() const { return int(GetCellSize().x); }
    int GetCellHeight() const { return int(GetCellSize().y); }

    void OnCreated() override;

private:
    void Measure();
    Vector2 GetCellSize() const;
    ScrollView* GetScrollView() const; // Null unless the grid is a recycling list.
    DESCRIBE(UiFindableGrid, UIFindableObject)
};

class FindableObjectRegistry : public MonoSingleton<FindableObjectRegistry> {
public:
    static UIFindableObject* Get(TutorialTarget target);
    static void Register(UIFindableObject* findable);   // Replaces another of its type.
    static void Unregister(UIFindableObject* findable); // Forgets whichever is known by its type.
    static void Clear();

    void Init() override { MakePersistent(); }
    void OnMainSceneLeft(SceneType) override { Clear(); }

private:
    std::map<TutorialTarget, Ref<UIFindableObject>> findables_;
    DESCRIBE(FindableObjectRegistry, MonoSingleton<FindableObjectRegistry>)
};
