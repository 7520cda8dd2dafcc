/*
 * Fills a popup with two localised texts and the one picture that belongs to the requested kind,
 * then plays its opening.
 */
#include "ui/PopupTextureGuide.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "tables/Item.h"
#include "tables/Texts.h"
#include "ui/Icons.h"

DESCRIBED(PopupTextureGuide)

void PopupTextureGuide::Setup(GuideType guide, std::string_view titleKey, std::string_view descriptionKey,
                              const Table::tb_Item* item) {
    Texts::SetLocaleText(labelTitle, titleKey);
    Texts::SetLocaleText(labelDesc, descriptionKey);
    for (size_t kind = 0; kind < spriteGuide.size(); ++kind) {
        if (!spriteGuide[kind]) continue;
        // The place in spriteGuide is the number of the kind, so both must keep the same order.
        const bool isShown = kind == size_t(guide);
        spriteGuide[kind]->GetObject()->SetActive(isShown);
        if (isShown && item) Icons::ShowItem(item->Id, spriteGuide[kind]);
    }
    PlayOpenTween();
}
