#include "scenes/stage/StageBackground.h"
#include "engine/content/Content.h"
#include "engine/render/Texture.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/IngameState.h"

DESCRIBED(StageBackground)

namespace {
std::string GetName() {
    switch (IngameState::CurrentType) {
    case IngameType::Night:
    case IngameType::League:
    case IngameType::Tower:
    case IngameType::Occupy: return EnumText(IngameState::CurrentType);
    default: return EnumText(std::max(IngameState::GetDifficulty(), StageDifficulty::Normal));
    }
}
}

void StageBackground::OnCreated() {
    Get<TextureWidget>()->SetTexture(Content::Load<Texture>("Tex_IngameBg/Stage_" + GetName()));
}
