#include "board/gimmicks/DigitView.h"
#include "engine/render/SpriteRenderer.h"
#include "util/AssetManager.h"

DESCRIBED(DigitView)
DESCRIBED(GimmickOrderRemove)

void DigitView::ShowNumber(int number, std::string_view sprites) {
    const auto show = [&](SpriteRenderer& renderer, int digit) {
        renderer.sprite = AssetManager::LoadSprite(fmt::format(fmt::runtime(sprites), digit));
    };
    const bool hasTens = number > 9;
    sprCount1->GetObject()->Parent()->SetActive(!hasTens);
    sprCount2.at(0)->GetObject()->Parent()->SetActive(hasTens);
    if (!hasTens) return show(*sprCount1, number);
    show(*sprCount2.at(0), number / 10);
    show(*sprCount2.at(1), number % 10);
}
