// Remembers which screens were opened over each other, and returns to them.
#pragma once
#include "core/SceneLoadingManager.h"
#include "core/SceneSingleton.h"
#include "util/MonoSingleton.h"

class SceneEscapeEventManager : public MonoSingleton<SceneEscapeEventManager> {
public:
    // Going back restores the current screen as escapeParam describes it, or as it is now, and then runs the callback.
    // Opening the current screen again restarts it and adds nothing to the history.
    static void Open(SceneType moveScene, std::optional<SceneParam> startParam, std::optional<SceneParam> escapeParam,
                     const Action& escapeCallback);
    static void Open(SceneType moveScene, std::optional<SceneParam> startParam = {}, const Action& escapeCallback = {});
    static void GoBack();
    static bool HasHistory();
    static void ClearHistory();
    static SceneType CurrentScene(); // None when nothing is open.

    void Init() override { MakePersistent(); }

private:
    struct Entry {
        SceneType scene;
        std::optional<SceneParam> param;
        Action callback;
    };
    static void Leave(SceneType scene);
    static void Enter(SceneType scene, const std::optional<SceneParam>& param);
    void Return(const Entry& entry);
    static bool IsPassOpen();
    void LeaveClosedPass();

    SceneType current_ = SceneType::None;
    std::vector<Entry> history_;
    DESCRIBE(SceneEscapeEventManager, MonoSingleton<SceneEscapeEventManager>)
};
