// Where content is found: every category of assets has a folder of its own name.
#pragma once
#include "util/ItemKinds.h"
#include "util/SceneType.h"

enum class AssetCategory {
    Table,
    Locale,
    Tutorial,
    Character,
    Zone,
    LevelNormal,
    LevelNight,
    LevelTower,
    LevelOccupation,
    LevelTest,
    LevelStorage,
    Atlas,
    NativeAtlas,
    ChipContainer,
    Fx,
    Object,
    PostProcess,
    Slot,
    UI,
    Popup,
    PrefabComponent,
    PrefabOutgame,
    PrefabUIFx,
    Tex_Background,
    Tex_IngameBg,
    Tex_Popup,
    Tex_Scene,
    Tex_Album,
    Material,
    MaterialChange,
    SoundBgm,
    SoundSfx,
    Font,
    Scenes,
    Max
};
DESCRIBE_ENUM(AssetCategory, Table, Locale, Tutorial, Character, Zone, LevelNormal, LevelNight, LevelTower,
              LevelOccupation, LevelTest, LevelStorage, Atlas, NativeAtlas, ChipContainer, Fx, Object, PostProcess,
              Slot, UI, Popup, PrefabComponent, PrefabOutgame, PrefabUIFx, Tex_Background, Tex_IngameBg, Tex_Popup,
              Tex_Scene, Tex_Album, Material, MaterialChange, SoundBgm, SoundSfx, Font, Scenes, Max)

namespace AssetPathUtil {
std::string GetFolder(AssetCategory category);                         // Empty: no such category.
std::string GetAddress(AssetCategory category, std::string_view name); // "Popup/Option"; empty: no such category.
AssetCategory GetStageCategory(int stageId);                           // Max: no stage has such an id.
std::string GetStageMapPath(int stageId);                              // "LevelNight/1000005".
std::string GetCurrencyIconName(GoodsType type);                       // Empty: it has none.
}

namespace SceneNameUtil {
// Of its template, or with the folder, of the scene that the engine loads. Empty: none has this kind.
std::string GetSceneName(SceneType type, bool withFolder);
}
