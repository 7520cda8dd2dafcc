/*
 * Turns a reward, given as a group type and an id, into a tooltip bubble. The type selects the
 * table to look in; profiles, character parts and plain items yield a name and a description,
 * while package items get a bubble that lists what they hold. A bubble is spawned under the
 * target, then set up, and only then handed to PopupScene::ShowTooltip.
 */
#include "ui/Tooltips.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/ItemIngame.h"
#include "tables/Names.h"
#include "tables/Profile.h"
#include "tables/Say.h"
#include "ui/PopupScene.h"
#include "ui/UIBaseTooltip.h"
#include "userdata/UserData.h"

namespace {
struct TooltipTexts {
    std::string name, description;
};

TooltipTexts TextsOf(const Table::tb_Profile& profile) {
    const auto texts = [](std::string_view name, std::string_view description) {
        return TooltipTexts{Say(name), Say(description)};
    };
    switch (profile.ProfileType) {
    case ProfileType::Image: return texts(LocaleKey::ProfileImageTitle, LocaleKey::ProfileImageDesc);
    case ProfileType::Frame: return texts(LocaleKey::ProfileFrameTitle, LocaleKey::ProfileFrameDesc);
    case ProfileType::Background: return texts(LocaleKey::ProfileBackTitle, LocaleKey::ProfileBackDesc);
    // Other types give two empty texts, not a failure, so ShowReward still shows a bubble for
    // them.
    default: return {};
    }
}

TooltipTexts PartTextsOf(const Table::tb_Character& character) {
    // The name is looked up first because both texts of the part take it as their argument.
    const std::string name = Say(character.Locale);
    return {Say(character.LocalePieceName, name), Say(character.LocalePieceDesc, name)};
}

TooltipTexts TextsOf(const Table::tb_Item& item) {
    TooltipTexts texts{Say(item.Locale), Say(item.LocaleDesc)};
    const auto* ingame = Table::ItemIngame.TryGetItemIngameById(item.Id);
    if (!ingame) return texts;
    // Without a parameter the description skips Format and stays exactly as Say returned it.
    if (!ingame->Parameter.empty()) texts.description = Text::Format(texts.description, ingame->Parameter);
    // With StartStageID 30, a player whose highest stage is 29 gets the extra line, and one at 30
    // does not.
    if (UserData::GetMaxStageId() < ingame->StartStageID)
        texts.description += "\n" + Say(LocaleKey::ItemLocked, ingame->StartStageID);
    return texts;
}
}

namespace Tooltips {
UIBaseTooltip* ShowReward(TooltipArrow arrow, DataGroupType type, int id, SceneObject* target, Camera* camera,
                          bool greyWhenNotOwned) {
    // Only a negative scale has an effect in the end, as ApplyScale takes others for 1. Profiles
    // pass 1 and so are not mirrored.
    const float scale = target->LocalScale().x;
    const auto show = [&](const TooltipTexts& texts, float by) {
        UIBaseTooltip* tooltip = UIBaseTooltip::Spawn("Tooltip", target);
        if (!tooltip) return tooltip;
        tooltip->SetupNameAndDesc(camera, arrow, texts.name, texts.description, by);
        PopupScene::ShowTooltip(tooltip);
        return tooltip;
    };
    if (type == DataGroupType::Profile) {
        if (const auto* profile = Table::Profile.TryGetActiveProfileById(id)) return show(TextsOf(*profile), 1);
    } else if (type == DataGroupType::Characterpart) {
        const auto* character = Table::Character.TryGetActiveCharacterById(id);
        // A variant is explained by the character it refers to. If that one has no active row, the
        // pointer becomes null and the error below is logged.
        if (character && !character->IsBase())
            character = Table::Character.TryGetActiveCharacterById(character->ReferenceId);
        if (character) return show(PartTextsOf(*character), scale);
    } else if (type == DataGroupType::Item) {
        const auto* item = Table::Item.TryGetItemById(id);
        if (item && item->Type != ItemType::Package) return show(TextsOf(*item), scale);
        if (item) {
            UIBaseTooltip* tooltip = UIBaseTooltip::Spawn("TooltipPackage", target);
            if (!tooltip) return tooltip;
            // The item's id doubles as the id of its package group.
            tooltip->SetupPackage(camera, arrow, id, scale, greyWhenNotOwned);
            PopupScene::ShowTooltip(tooltip);
            return tooltip;
        }
    }
    // Reached for other types and for missing or inactive rows. A bubble that could not be spawned
    // returns null earlier, without this message.
    Log::Error("no tooltip for {} {}: expected a profile, a character part or an item with a row", EnumText(type), id);
    return nullptr;
}
}
