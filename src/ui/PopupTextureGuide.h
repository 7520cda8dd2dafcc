// A picture that shows what to do, with a title and a line of text.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Label;
class SpriteWidget;
namespace Table {
struct tb_Item;
}

class PopupTextureGuide : public BasePopup {
public:
    enum class GuideType { StarAdventureAddPlay, NormalMorePlay, GetSkinPlay, LaboratoryPlay, NightLaboratoryPlay };
    void Setup(GuideType guide, std::string_view titleKey, std::string_view descriptionKey, const Table::tb_Item* item);

    PopupId GetPopupId() const override { return PopupId::TextureGuide; }

private:
    std::vector<Ref<SpriteWidget>> spriteGuide; // One for each kind.
    Ref<Label> labelTitle, labelDesc;
    DESCRIBE(PopupTextureGuide, BasePopup, spriteGuide, labelTitle, labelDesc)
};
