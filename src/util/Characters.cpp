/*
 * Answers questions about characters from the Character, Grade and CharacterLevel tables, and puts
 * their figures on the screen. A character's row leads to its grade, and the grade sets the
 * highest level and the parts that each level costs. An unknown id gives no row, and each lookup
 * then falls back to a value of its own, such as 0, null or DefaultText.
 */
#include "util/Characters.h"
#include "core/PoolManager.h"
#include "engine/base/Log.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "ui/FigureObject.h"
#include "userdata/SyncDataCharacter.h"
#include "util/GameUtil.h"

namespace GameUtil {
namespace {
const Table::tb_Grade* GetGradeRow(int characterId) {
    const auto* row = Table::Character.TryGetCharacterById(characterId);
    return row ? Table::Grade.TryGetGradeById(row->Grade) : nullptr;
}
}

const Table::tb_Character* GetBaseCharacterRow(int id) {
    const auto* row = Table::Character.TryGetCharacterById(id);
    // A row that is no base is followed one step through ReferenceId, and the result is null if
    // that row is missing.
    return row && !row->IsBase() ? Table::Character.TryGetCharacterById(row->ReferenceId) : row;
}
int GetBaseCharacterGrade(int id) {
    const auto* row = GetBaseCharacterRow(id);
    return row ? row->Grade : 0;
}
bool IsSameBaseCharacter(int id, int otherId) {
    const auto *row = Table::Character.TryGetCharacterById(id), *other = Table::Character.TryGetCharacterById(otherId);
    // Compares the references, not the ids, so two variants of one base match as well. An unknown
    // id matches nothing, not even itself.
    return row && other && row->ReferenceId == other->ReferenceId;
}
int GetCharacterMaxLevel(int id) {
    const auto* grade = GetGradeRow(id);
    return grade ? grade->MaxLevel : 0;
}
int GetOwnedCharacterLevel(int /*id*/) {
    NOT_BUILT();
    return {};
}
int GetCharacterLevelForPlay(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool IsAtMaxLevel(int id, int level) {
    const auto* grade = GetGradeRow(id);
    // A character without a grade row counts as fully levelled. The test is for equality, so a
    // level above the maximum gives false.
    return !grade || level == grade->MaxLevel;
}
// Adds up the cost of each level still to come and takes off the parts already held. From level 3
// to a maximum of 5, with costs of 10 and 20 and 12 parts held, 18 are missing. More parts than
// needed give 0, while -1 is kept for an unknown grade.
int GetPartsToMaxLevel(int grade, int level, int partsHeld) {
    const auto* gradeRow = Table::Grade.TryGetGradeById(grade);
    if (!gradeRow) return -1;
    int parts = 0;
    for (int next = level + 1; next <= gradeRow->MaxLevel; ++next)
        if (const auto* row = Table::CharacterLevel.TryGetCharacterLevelByGradeAndLevel(grade, next))
            parts += row->PartCount;
    return std::max(0, parts - partsHeld);
}
// Shows parts held against the cost of the next level, such as "12:20". A character with no row
// for a next level gets DefaultText.
std::string FormatLevelUpPartsText(const UserData::SyncDataCharacter& character) {
    const auto* grade = GetGradeRow(character.id);
    if (!grade) return DefaultText;
    const auto* next = Table::CharacterLevel.TryGetCharacterLevelByGradeAndLevel(grade->Id, character.level + 1);
    return next ? fmt::format("{}:{}", character.partCount, next->PartCount) : DefaultText;
}
int GetCharacterShownId(int /*id*/) {
    NOT_BUILT();
    return {};
}
int GetModeCharacterShownId(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetModeCharacterSkinId(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetModeCharacterLevel(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetCharacterAcquireLogCode(int id, morvLogType logType) {
    const auto* row = Table::Character.TryGetCharacterById(id);
    if (!row) return 0;
    // How the character was obtained this time goes before how its row says it is usually
    // obtained, so a Shop character from a coupon gives 7, not 3. Only log types not listed here
    // reach the second switch. These numbers go into logs, so changing one breaks the match with
    // earlier entries.
    switch (logType) {
    case morvLogType::BuyPass: return 9;
    case morvLogType::InappPurchase: return 8;
    case morvLogType::Coupon: return 7;
    case morvLogType::PurchaseOrder: return 10;
    default: break;
    }
    switch (row->AcquireType) {
    case GetType::Default: return 1;
    case GetType::Star: return 2;
    case GetType::Shop: return 3;
    case GetType::Achieve: return 4;
    case GetType::Pass: return 5;
    case GetType::Collection: return 9;
    default: return 6;
    }
}
std::string GetCharacterAcquireText(GetType /*type*/) {
    NOT_BUILT();
    return {};
}
std::string GetCharacterObtainText(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool IsEventOrShopAcquireType(GetType type) {
    using enum GetType;
    return type == Shop || type == Sns || type == Event || type == ConclearEvent || type == HelpieEvent ||
           type == HelpieNightEvent;
}
bool IsEventShopCharacter(const Table::tb_Character& /*row*/) {
    NOT_BUILT();
    return {};
}
bool IsMonthlyAttendanceCharacter(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool HasSummonableCharacter() {
    NOT_BUILT();
    return {};
}
bool IsGroupGetCondition(characterGetCondition condition) {
    // Names the two exceptions only, so a condition added to the enum counts as a group condition
    // unless it is excluded here.
    return condition != characterGetCondition::Charcount && condition != characterGetCondition::Level;
}

static Sequence ShowNextFrame(FigureObject* figure) { // dies with the figure
    co_await NextFrame();
    figure->SetAlpha(1);
}

// Returns null if the template gives no object or one without a FigureObject. In the second case
// the object goes back to the pool, as the caller would have no pointer to return it by.
FigureObject* SpawnFigureCharacter(std::string_view templateName, float scale, SceneObject* parent, bool isLeftFacing,
                                   bool isFrontFacing, bool hasSounds, bool isOutlineOff) {
    constexpr int figureLayer = 11;
    SceneObject* object = PoolManager::SpawnAsset(AssetCategory::Character, templateName, parent);
    FigureObject* figure = object ? object->Get<FigureObject>() : nullptr;
    if (!figure) {
        PoolManager::Despawn(object);
        return nullptr;
    }
    object->SetLayerOfAll(figureLayer);
    figure->Setup(isLeftFacing, isFrontFacing, scale, hasSounds, isOutlineOff);
    // Started after Setup, so the figure has its direction and scale a frame before it is made
    // fully opaque.
    figure->StartSequence(ShowNextFrame(figure));
    return figure;
}
}
