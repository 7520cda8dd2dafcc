/*
 * Chooses the pictures of one piece of a big block by block and color, and plays its clips. Setup
 * prepares the piece for a new use, and a call of PlayClips that finds a clip replaces the
 * sequence still running.
 */
#include "board/chips/ChipBigColorUnit.h"
#include "board/IngameClock.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/render/Atlas.h"
#include "engine/render/SpriteRenderer.h"
#include "util/Definitions.h"

DESCRIBED(ChipBigColorUnit)

void ChipBigColorUnit::Setup(ChipElement block, ChipElement piece) {
    StopSequence(clips_);
    anim_ = GetObject()->GetBelow<ClipPlayer>(true);
    isOn = false;
    element = piece;
    if (const std::string picture = GetPictureName(block, piece); spriteMain && !picture.empty())
        spriteMain->sprite = FindSprite(picture);
    if (spriteLit) spriteLit->sprite = FindSprite(GetPictureName(block, piece) + "_On");
    PlayClips(ObjectAnimDefine::OB_idle);
}

std::string ChipBigColorUnit::GetPictureName(ChipElement block, ChipElement piece) {
    // An Invalid piece has no color part, so BigColorBomb then gives plain "Blocks/BombLamp".
    const std::string color = piece == ChipElement::Invalid ? "" : "_" + EnumText(piece);
    if (block == ChipElement::BigBasic || block == ChipElement::BigColor) return "Blocks/BigPiece" + color;
    return block == ChipElement::BigColorBomb ? "Blocks/BombLamp" + color : "";
}

bool ChipBigColorUnit::HasClip(std::string_view name) const {
    return anim_ && !name.empty() && anim_->Find(name);
}

float ChipBigColorUnit::GetClipLength(std::string_view name) const {
    return HasClip(name) ? anim_->Find(name)->Length() : 0;
}

void ChipBigColorUnit::PlayClips(std::string_view first, std::string_view next) {
    if (!HasClip(next)) next = {};
    // If only the second clip exists, it moves to the first place and nothing follows it.
    if (!HasClip(first)) first = std::exchange(next, {});
    if (first.empty() || !GetObject()->IsActive()) return;
    StopSequence(clips_);
    // The names are copied into strings, because the sequence may still need them after the
    // caller's text is gone.
    StartSequence(clips_, PlayInTurn(std::string(first), std::string(next)));
}

Sequence ChipBigColorUnit::PlayInTurn(std::string first, std::string next) {
    anim_->Play(first);
    if (next.empty()) co_return;
    co_await IngameClock::Wait(GetClipLength(first));
    anim_->Play(next);
}
