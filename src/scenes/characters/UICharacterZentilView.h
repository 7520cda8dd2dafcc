// A friend's page in the friends' screen, with its wardrobe and, for some who are still to come, an invitation.
#pragma once
#include "scenes/characters/FriendPage.h"

class UICharacterSummonInfo;

class UICharacterZentilView : public FriendPage {
public:
    void OpenInvitation(); // Does nothing for friends who need no invitation.

protected:
    void TellHowToMeet() override;
    bool HasWayToMeet() const override;
    void OnSelectSkinUnit(int characterId) override;
    void MoveCharacter(int delta) override;

private:
    Ref<UICharacterSummonInfo> uICharacterSummonInfo;
    DESCRIBE(UICharacterZentilView, FriendPage, uICharacterSummonInfo)
};
