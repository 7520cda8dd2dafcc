/*
 * Turns categories, stage ids, goods and scene kinds into the names under which content is stored.
 * Folder and scene names are the enum names themselves, so renaming an enum value moves its
 * content. Whatever has no place gives an empty text, which the loaders in AssetManager answer
 * with null.
 */
#include "util/AssetPaths.h"

namespace AssetPathUtil {
std::string GetFolder(AssetCategory category) {
    return category < AssetCategory::Max ? EnumText(category) : "";
}

std::string GetAddress(AssetCategory category, std::string_view name) {
    const std::string folder = GetFolder(category);
    return folder.empty() || name.empty() ? "" : fmt::format("{}/{}", folder, name);
}

AssetCategory GetStageCategory(int stageId) {
    // The millions of the id choose the folder: 1,000,005 / 1,000,000 is 1, so LevelNight. Ids
    // from 4,000,000 to 7,999,999 belong to no case and give Max, for which GetStageMapPath
    // returns an empty path.
    switch (stageId / 1'000'000) {
    case 0: return AssetCategory::LevelNormal;
    case 1: return AssetCategory::LevelNight;
    case 2: return AssetCategory::LevelTower;
    case 3: return AssetCategory::LevelOccupation;
    case 8: return AssetCategory::LevelTest;
    case 9: return AssetCategory::LevelStorage;
    default: return AssetCategory::Max;
    }
}

std::string GetStageMapPath(int stageId) {
    return GetAddress(GetStageCategory(stageId), std::to_string(stageId));
}

std::string GetCurrencyIconName(GoodsType type) {
    switch (type) {
    case GoodsType::Heart: return "Heart";
    case GoodsType::Gold: return "Gold";
    case GoodsType::Diamond: return "Diamond";
    case GoodsType::SummonTicket: return "SkinPart";
    case GoodsType::PassCoin: return "PassCoin";
    default: return "";
    }
}
}

std::string SceneNameUtil::GetSceneName(SceneType type, bool withFolder) {
    if (type == SceneType::None || type == SceneType::Loading || type >= SceneType::Max) return "";
    return withFolder ? "Scenes/" + EnumText(type) : EnumText(type);
}
