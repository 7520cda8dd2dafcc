/*
 * Shows a number by swapping digit sprites and switching between a group for one digit and a group
 * for two.
 */
#include "board/gimmicks/DigitView.h"
#include "engine/render/Atlas.h"
#include "engine/render/SpriteRenderer.h"

DESCRIBED(DigitView)
DESCRIBED(GimmickOrderRemove)

void DigitView::ShowNumber(int number, std::string_view sprites) {
    const auto show = [&](SpriteRenderer& renderer, int digit) {
        renderer.sprite = FindSprite(fmt::format(fmt::runtime(sprites), digit));
    };
    const bool hasTens = number > 9;
    spriteCount1->GetObject()->Parent()->SetActive(!hasTens);
    spriteCount2.at(0)->GetObject()->Parent()->SetActive(hasTens);
    if (!hasTens) return show(*spriteCount1, number);
    // Meant for 0 to 99: 47 gives the sprites 4 and 7, while 120 would ask for a digit 12.
    show(*spriteCount2.at(0), number / 10);
    show(*spriteCount2.at(1), number % 10);
}
