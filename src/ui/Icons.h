// Puts the icons that the tables name into sprites.
#pragma once
#include "engine/base/Delegate.h"
#include "protocol/Enums.h"
#include <string_view>

class SceneObject;
class SpriteWidget;

namespace Icons {
// Does nothing without a sprite. If the atlas can't be found, the sprite keeps its own.
void Show(SpriteWidget* sprite, std::string_view atlasName, std::string_view spriteName);
// From the pool of a template. Null if there is none, or no such atlas.
SpriteWidget* SpawnSprite(SceneObject* original, SceneObject* parent, std::string_view atlasName,
                          std::string_view spriteName, const Delegate<void(SpriteWidget*)>& onSpawned = {});
void ShowItem(int itemId, SpriteWidget* sprite);
void ShowCharacter(int characterId, SpriteWidget* sprite);
void ShowCharacterAndGrade(int characterId, SpriteWidget* icon, SpriteWidget* grade);
void ShowLeagueGrade(SpriteWidget* sprite, int grade);
void ShowReward(DataGroupType type, int id, SpriteWidget* sprite);
void ShowCurrency(ShopGoodsType goods, SpriteWidget* sprite);
}
