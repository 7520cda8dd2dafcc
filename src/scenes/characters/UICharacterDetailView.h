// Another layout of a friend's page, which needs no screen of its own. The gallery alone opens it.
#pragma once
#include "scenes/characters/FriendPage.h"

class UICharacterDetailView : public FriendPage {
protected:
    bool HasWayToMeet() const override;
    void TellHowToMeet() override;

private:
    void OnClicked_Close();
    DESCRIBE(UICharacterDetailView, FriendPage, OnClicked_Close)
};
