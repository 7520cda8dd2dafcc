// The friends' screen of a player who has reached a given stage.
#pragma once
#include "core/SceneEscapeEventManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "scenes/characters/CharacterScene.h"
#include "tests/scenes/lobby/Lobby.h"
#include "ui/BasePopup.h"
#include "ui/RewardResults.h"
#include "util/PopupId.h"

// Base of the tests around the friends' screen. It gives out goods, opens scenes and reads popups
// as a player would, and looks widgets up by name.
class FriendsTest : public LobbyTest {
protected:
    static constexpr int Clover = 100'100, Lily = 100'200, Bluebell = 100'300, Sunny = 100'400, Thistle = 100'500,
                         Violet = 101'000, Maple = 101'100, Saffron = 102'100, Snapdragon = 102'200, Lunaria = 102'500;

    void SetUp() override {
        LobbyTest::SetUp();
        Begin();
        Reach(25);
    }
    // Grants through RewardManager, so the goods arrive by the same path as in play rather than by
    // editing the save.
    static void Give(DataGroupType type, int id, int count) {
        RewardManager::GiveReward(type, id, count, MorvLogType::Cheat, LogKey::None);
    }
    static void Own(std::initializer_list<int> ids) { // Friends and costumes.
        for (const int id : ids) Give(DataGroupType::Character, id, 1);
    }
    // Dereferenced without a check: the id must have a saved record.
    static UserData::SavedCharacter& Block(int id) { return *UserData::SavedCharacter::GetSavedCharacter(id); }

    // Returns only once the scene is shown and has had 0.2 seconds to settle, so widgets can be
    // looked up right away.
    static void Open(SceneType scene, std::optional<SceneParam> param = {}) {
        SceneEscapeEventManager::Open(scene, param);
        PlayUntil([&] { return SceneLoadingManager::IsSceneShown(scene); });
        Play(0.2);
    }
    // As a player who reads what opens, and leaves the choices for later: their popups know no back key.
    static void ReadUntil(const std::function<bool()>& isOver) {
        // Each turn asks first whether it is over, then waits half a second and closes at most one
        // popup. Returning false lets the game run before the next look, so popups that open one
        // after another are all met.
        PlayUntil([&] {
            if (isOver()) return true;
            Play(0.5);
            if (auto* choice = PopupScene::GetOpenPopup<BasePopup>(PopupId::RewardSelectPiece))
                choice->OnClose();
            else if (PopupScene::GetOpenPopupCount() > 0)
                Press(Key::Escape);
            return false;
        });
    }
    static void ReadAll() {
        // Results may still be running between two popups, so an empty screen alone doesn't mean
        // the end.
        ReadUntil([] { return PopupScene::GetOpenPopupCount() == 0 && !RewardResults::IsRunning(); });
    }
    static CharacterScene& Friends() { return *CharacterScene::GetInstance(); }
    static SceneObject* Find(std::string_view name) { // Null if it is hidden.
        // Searches below the current scene only; a widget of a scene underneath isn't found.
        return SceneLoadingManager::GetController(GameManager::GetCurrentSceneType())->GetObject()->FindBelow(name);
    }
    // Gives "(hidden)" for a hidden object or one without a label, so a failed comparison prints
    // something readable instead of crashing.
    static std::string TextOf(std::string_view name) {
        SceneObject* object = Find(name);
        Label* label = object ? object->GetBelow<Label>() : nullptr;
        return label ? std::string(label->Text()) : "(hidden)";
    }
};
