// A row of dots that shows which of several pages is open.
#pragma once
#include "engine/scene/Component.h"

class Grid;
class SpriteWidget;

class UIPageUnit : public Component { // A dot.
public:
    void Select() { Show(true); }
    void Deselect() { Show(false); }

private:
    void Show(bool isSelected);
    Ref<SceneObject> selectObject, normalObject;
    DESCRIBE(UIPageUnit, Component, selectObject, normalObject)
};

class UIPage : public Component {
public:
    using PageChanged = Delegate<void(int page)>;
    int lastPageIndex = 0, currentPage = 0;

    void SetPages(int current, int lastPage, const PageChanged& onPageChanged); // A single page needs no dots.
    void SelectPage(int index);
    void ClearUnits();
    int GetLastPage() const { return lastPageIndex; }

    void OnCreated() override;
    void OnDestroyed() override { ClearUnits(); }

private:
    MaybeRef<SceneObject> prefabPreview; // A dot that only the preview of the template shows.
    Ref<SpriteWidget> spriteBG;
    Ref<UIPageUnit> pageUnit; // The template of the dots.
    Ref<Grid> gridPage;

    std::vector<Ref<UIPageUnit>> units_;
    PageChanged onPageChanged_;
    DESCRIBE(UIPage, Component, prefabPreview, spriteBG, pageUnit, gridPage)
};
