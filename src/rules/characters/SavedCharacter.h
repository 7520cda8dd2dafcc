// What the player has of one friend: its level, the charms for the next ones, and its costumes. The friend itself
// counts as the first of them; it is activated while that is owned and one is worn.
#pragma once
#include "rules/log/LogContext.h"
#include "userdata/SavedBlock.h"
#include <optional>

namespace Table {
struct SummonQuest;
struct tb_Item;
}

namespace UserData {
enum class CharacterReddotKind { All = 1, CharacterNew, Skin, Pass };

class SavedCharacter : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Character;

    int id = 0;
    int level = 0;
    std::vector<int> skins; // Owned costumes, oldest first.
    int skin = 0;           // The worn costume; 0: none.
    std::vector<int> skinFlags;
    int partCount = 0;
    int createdTime = 0;

    SavedCharacter() = default;
    explicit SavedCharacter(int id);

    // By the id of the friend or of one of its costumes.
    static SavedCharacter* GetSavedCharacter(int id);
    static SavedCharacter* GetSavedCharacterWithDefaultData(int id); // Null if there is no such friend.
    static SavedCharacter* GetIsActivatedCharacter(int id);
    static bool IsOwned(int id);
    static std::vector<SavedCharacter*> GetAllCharacterInfo();
    static int GetCharacterCount();
    static int GetRandomExistCharacterId();                              // 0: the player has none.
    static int GetGradeRandomCharacterId(const Table::tb_Item& itemRow); // 0: no friend of the rolled grade.

    static void StopCharacter(int characterId);
    static int AddPartCount(int characterId, int count, MorvLogType logType, LogKey key, bool isRandomPart);
    static bool AddSkin(int characterId, int skinId, MorvLogType logType, const std::optional<LogCounterSet>& context);
    static void TakeSkin(int skinId); // The companion can't be one that was taken.
    static bool SkinExist(int characterId, int skinId);
    static std::vector<int> GetCharacterSkins(int id); // The friend itself isn't listed.
    static void ResetTrialEquipSkin(int characterId);

    static bool CheckCharacterReddot();
    static bool CheckCharacterReddot(int id, CharacterReddotKind kind);
    static bool CheckCharacterAllReddot(int id) { return CheckCharacterReddot(id, CharacterReddotKind::All); }
    static bool CheckCharacterNewReddot(int id) { return CheckCharacterReddot(id, CharacterReddotKind::CharacterNew); }
    static bool CheckCharacterSkinReddot(int id) { return CheckCharacterReddot(id, CharacterReddotKind::Skin); }
    static bool CheckCharacterPassReddot(int id) { return CheckCharacterReddot(id, CharacterReddotKind::Pass); }
    static void UpdateZentilScore(); // The score sums up levels and costumes of all friends.

    void Activate(MorvLogType logType);
    void StopCharacter();
    bool AddSkin(int skin, MorvLogType logType, const std::optional<LogCounterSet>& context);
    bool SetSkin(int skin);
    bool RemoveSkin(int skin);
    bool CheckSkinExist(int skin) const;
    bool CheckSkinFlagExist(int skin) const;
    void AddSkinFlag(int skin);
    // Returns by how much the count changed.
    int AddPartCount(int count, MorvLogType logType, LogKey key, bool isRandomPart);
    void LevelUP(int level, int partChange, MorvLogType logType, int gold, LogKey key);
    void SetLevelForCheat(int level, MorvLogType logType);
    int GetLevelScore() const;
    int GetSkinScore() const;
    int GetConditionCount(CharacterGetCondition condition) const;
    bool CheckCharacterGetState(const Table::SummonQuest& quest) const;

    void CheckValidation() override;
    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedCharacter, SavedBlock, id, level, skins, skin, skinFlags, partCount, createdTime)
};

void SetMainCharacter(int characterId); // Ignored for a friend whom the player doesn't have.
void ResetMainCharacter();              // The default friend comes, even if the player doesn't own it.
}
