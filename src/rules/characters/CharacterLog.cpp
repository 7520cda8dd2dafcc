/*
 * Turns events about friends, costumes, profiles and collections into lines of the client log.
 * Each function fills named columns and passes them to Write with the id of its event. The columns
 * are shared by all events, so what a number column holds depends on the LogId beside it. The
 * functions check nothing and, but for the charms' line, which takes a stored context, log just
 * what the caller passes.
 */
#include "rules/characters/CharacterLog.h"
#include "rules/log/LogColumns.h"

namespace ClientLogManager {
using namespace Columns;

// The old friend goes to the old_num columns, while the entity columns describe the new one. Grade
// and level must therefore be those of the new friend.
void WriteCharacterChoiceLog(int oldId, int oldLevel, int newId, int grade, int level) {
    Write(LogId::CharChoice, entity_code = Entity::Character, entity_id = newId, entity_grade = grade,
          entity_lv = level, old_num1 = oldId, old_num2 = oldLevel);
}

void WriteCharacterActiveLog(int id, int grade, int acquireCode) {
    Write(LogId::CharActive, entity_code = Entity::Character, entity_id = id, entity_grade = grade,
          log_detail_code = acquireCode);
}

// Besides the count of charms, the line tells what caused the change, which is looked up by the
// key. The texts before and after are made by the caller.
void WriteCharacterExpChangeLog(int id, int grade, int level, const std::string& before, int count,
                                const std::string& after, LogKey key, MorvLogType logType, bool isRandom) {
    // Without a context for this key and type the line is still written, with the cause at its
    // default values.
    const LogCounterSet cause = TakeCheckedLogContext(key, logType).value_or(LogCounterSet{});
    Write(LogId::CharExpChange, entity_code = Entity::Character, entity_id = id, entity_grade = grade,
          entity_lv = level, old_str3 = before, new_str3 = after, use_num1 = count, log_detail_code = logType,
          data_num7 = ToLogFlag(isRandom), data_num5 = cause.logType, data_num6 = cause.tableType,
          data_num4 = cause.tableId);
}

// Gold takes the second pair of columns: use_num2 is what was spent and new_num2 is the caller's
// gold figure. The first old column holds the old level.
void WriteCharacterLevelUpLog(int id, int grade, int level, int oldLevel, int goldSpent, int gold,
                              const std::string& parts) {
    Write(LogId::CharLevelUp, entity_code = Entity::Character, entity_id = id, entity_grade = grade, entity_lv = level,
          old_num1 = oldLevel, use_num2 = goldSpent, new_num2 = gold, new_str3 = parts);
}

// The entity is of the kind Skin, but entity_id carries the id argument. The costumes themselves
// are in old_num1 and new_num1.
void WriteCharacterSkinChoiceLog(int id, int grade, int level, int oldSkin, int skin) {
    Write(LogId::CharSkinChoice, entity_code = Entity::Skin, entity_id = id, entity_grade = grade, entity_lv = level,
          old_num1 = oldSkin, new_num1 = skin);
}

void WriteGetSkinLog(int skinId, int shopId) {
    Write(LogId::GetSkin, new_num1 = skinId, new_num2 = shopId);
}

// The group's id is written twice, as the entity and as old_num1. The three data numbers are gold,
// diamonds and skin coins, in this order.
void WriteSummonLog(int groupId, int grade, int gold, int diamonds, int skinCoins) {
    Write(LogId::SummonZentil, entity_code = Entity::Character, entity_id = groupId, old_num1 = groupId,
          entity_grade = grade, data_num1 = gold, data_num2 = diamonds, data_num3 = skinCoins);
}

void WriteProfileActiveLog(MorvLogType logType, int profileId) {
    Write(LogId::ProfileActive, entity_id = profileId, log_detail_code = logType);
}

// The backgrounds have no old and new columns of their own here: data_num1 is the one before and
// data_num2 the one after.
void WriteSetProfileLog(const ShownProfile& before, const ShownProfile& after) {
    Write(LogId::SetProfile, old_num1 = before.imageId, old_num2 = before.frameId, old_str3 = before.nickname,
          new_num1 = after.imageId, new_num2 = after.frameId, new_str3 = after.nickname, data_num1 = before.backId,
          data_num2 = after.backId);
}

// The detail code is 2 for a group that is now complete and 1 for one that still lacks members.
// The grade column carries the collection's type.
void WriteCollectionCollectedLog(bool isComplete, int groupId, int collectionType, const std::string& progress,
                                 int targetId) {
    Write(LogId::CollectionCollected, log_detail_code = isComplete ? 2 : 1, entity_id = groupId,
          entity_grade = collectionType, new_str3 = progress, data_num1 = targetId);
}

void WriteCollectionRewardLog(int collectionId, int collectionType, const std::string& rewards) {
    Write(LogId::CollectionReward, entity_id = collectionId, entity_grade = collectionType, data_str4 = rewards);
}
}
