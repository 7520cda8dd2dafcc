/*
 * Looks ids up in the tables and gives sprites the atlas and sprite name found there. Apart from
 * SpawnSprite, the functions end in Show, directly or through ShowItem and ShowCharacter, and Show
 * is where a null sprite is caught. An id without a row leaves the sprite as it was.
 */
#include "ui/Icons.h"
#include "engine/render/Atlas.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/Items.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/League.h"
#include "ui/CharacterLooks.h"
#include "util/AssetManager.h"
#include "util/PoolManager.h"

namespace Icons {
void Show(SpriteWidget* sprite, std::string_view atlasName, std::string_view spriteName) {
    if (!sprite) return;
    // The name is set even when the atlas fails to load; it then applies to the atlas that the
    // sprite already has.
    if (const AssetRef<Atlas> atlas = AssetManager::LoadAtlas(atlasName)) sprite->SetAtlas(atlas);
    sprite->SetSpriteName(spriteName);
}

SpriteWidget* SpawnSprite(SceneObject* original, SceneObject* parent, std::string_view atlasName,
                          std::string_view spriteName, const Delegate<void(SpriteWidget*)>& onSpawned) {
    // The atlas comes first, so that without it no object is taken from the pool.
    const AssetRef<Atlas> atlas = AssetManager::LoadAtlas(atlasName);
    SceneObject* object = atlas ? PoolManager::Spawn(original, parent) : nullptr;
    if (!object) return nullptr;
    auto* sprite = object->GetOrAdd<SpriteWidget>();
    sprite->SetAtlas(atlas);
    sprite->SetSpriteName(spriteName);
    onSpawned(sprite);
    return sprite;
}

void ShowItem(int itemId, SpriteWidget* sprite) {
    if (const auto* item = Table::Item.TryGetItemById(itemId)) Show(sprite, item->Atlas, item->Icon);
}

void ShowCharacter(int characterId, SpriteWidget* sprite) {
    if (const auto* character = Table::Character.TryGetActiveCharacterById(characterId))
        Show(sprite, character->Atlas, character->Icon);
}

void ShowCharacterAndGrade(int characterId, SpriteWidget* icon, SpriteWidget* grade) {
    ShowCharacter(characterId, icon);
    if (const auto* character = Table::Character.TryGetActiveCharacterById(characterId))
        Show(grade, "Marks", CharacterLooks::BadgeOfGrade(character->Grade));
}

void ShowLeagueGrade(SpriteWidget* sprite, int grade) {
    // The sprite stays as it was for 1 to 99; 0 and 100 are still looked up.
    if (grade >= 1 && grade <= 99) return; // Numbers of the league as it once was.
    if (const auto* row = Table::LeagueGrade.TryGetLeagueGradeByGrade(grade)) Show(sprite, row->Atlas, row->Sprite);
}

void ShowReward(DataGroupType type, int id, SpriteWidget* sprite) {
    // For a Characterpart, the id is taken as that of a character.
    if (type == DataGroupType::Character || type == DataGroupType::Characterpart) ShowCharacter(id, sprite);
    if (type == DataGroupType::Item) ShowItem(id, sprite);
}

void ShowCurrency(ShopGoodsType goods, SpriteWidget* sprite) {
    // An id of 0 means that no item stands for these goods.
    if (const int item = Items::GetIdOfGoodsType(goods)) ShowItem(item, sprite);
}
}
