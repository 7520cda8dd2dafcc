/*
 * Tries the invitation by which a friend is won for a price. A copy of its template is hung into
 * the running lobby, its button is called by method name, and the checks read the purse, the owned
 * friends, the open popups and the id handed to the callback. The lobby must have been entered
 * before an invitation can be opened.
 */
#include "engine/content/Content.h"
#include "engine/scene/Template.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/Summon.h"
#include "rules/goods/RewardManager.h"
#include "scenes/characters/UICharacterSummonInfo.h"
#include "tables/Character.h"
#include "tests/scenes/lobby/Lobby.h"

class InvitationTest : public LobbyTest {
protected:
    static constexpr int Violet = 101'000, Dandelion = 101'900;

    UICharacterSummonInfo& Open(int characterId) {
        const auto original = Content::Load<Template>("UI/Invitation");
        SceneObject* object = AddChild(LobbySceneUI::GetInstance()->GetObject(), original->Root());
        auto* invitation = object->Get<UICharacterSummonInfo>();
        // The callback notes whom the player is led to. It keeps a pointer to the test, so the
        // invitation must not outlive it.
        invitation->Open(characterId, [this](int id) { visited = id; });
        return *invitation;
    }
    static void SetGold(int amount) {
        // Only the difference is booked, and it may be negative: from 3000 to 2999 adds -1.
        RewardManager::AddGold(amount - RewardManager::GetGold(), MorvLogType::None, LogKey::None);
    }
    int visited = 0;
};

// Three friends who are always there, stage 15, and 3,000 gold.
TEST_F(InvitationTest, AFriendComesWhenAllIsReadyAndPaid) {
    Begin();
    Reach(14);
    EnterFromTitle();
    SetGold(3000);
    auto& tooEarly = Open(Violet);
    // The gold would do, but stage 14 is one too few, so nothing may be paid.
    tooEarly.CallMethod("OnClicked_Get");
    EXPECT_EQ(RewardManager::GetGold(), 3000);
    EXPECT_TRUE(tooEarly.IsOpen());
    tooEarly.Close();

    Reach(15);
    SetGold(2999);
    auto& invitation = Open(Violet);
    // Gold isn't part of this state: 2999 is one short and the conditions still count as achieved.
    EXPECT_EQ(invitation.GetSummonState(), UICharacterSummonInfo::SummonState::Achieved);
    invitation.CallMethod("OnClicked_Get");
    EXPECT_FALSE(UserData::SavedCharacter::IsOwned(Violet));
    PopupScene::CloseAllPopups();

    SetGold(3000);
    invitation.CallMethod("OnClicked_Get");
    EXPECT_TRUE(UserData::SavedCharacter::IsOwned(Violet));
    EXPECT_EQ(RewardManager::GetGold(), 0);
    EXPECT_EQ(visited, Violet);
    EXPECT_FALSE(invitation.IsOpen());
    EXPECT_TRUE(PopupScene::IsActive(PopupId::RewardCharacter));
    // The purse is filled again, so that a lack of gold can't be the reason why nobody is left to
    // invite.
    SetGold(3000);
    EXPECT_FALSE(Characters::HasSummonable()) << "nobody is invited twice";
}

TEST_F(InvitationTest, WhoLacksMoreThanOneThingIsLedToTheFirst) {
    constexpr int saffron = 102'100;
    Begin();
    Reach(55);
    // All the friends she asks for are given, which leaves only the goods missing.
    for (const int member : Table::CharacterGet.TryGetCharacterGetByGroupId(saffron)->CharId)
        RewardManager::GiveCharacter(member, MorvLogType::Cheat);
    EnterFromTitle();
    Open(saffron).CallMethod("OnClicked_Get"); // Neither diamonds nor thread.
    // Two things are missing, but just one popup may open.
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 1);
    EXPECT_TRUE(PopupScene::IsActive(PopupId::Notify));
    EXPECT_FALSE(UserData::SavedCharacter::IsOwned(saffron));
}
