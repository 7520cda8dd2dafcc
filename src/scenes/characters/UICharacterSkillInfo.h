// The value of a friend's ability at every level, without its costumes.
#pragma once
#include "scenes/characters/SlidingPanel.h"
#include "ui/ReuseScrollListGrid.h"

class Grid;
class Label;
class SpriteWidget;

class UICharacterSkillDescListUnit : public ReuseScrollItem {
public:
    // Set uses these values as indexes into its sprite and colour tables, so a new or moved state
    // needs the same change there.
    enum class LineState { PrevLevel, CurrentLevel, NextLevel };
    void Set(int level, std::string_view description, LineState state, bool isOnTrial);

private:
    Ref<Label> labelLevel, labelSkillDesc;
    Ref<SceneObject> objTrialCharacter;
    DESCRIBE(UICharacterSkillDescListUnit, ReuseScrollItem, labelLevel, labelSkillDesc, objTrialCharacter)
};

class UICharacterSkillInfo : public SlidingPanel {
public:
    // Scrolls to the level in play, which may be a trial's.
    void Open(int characterId);
    void ShowState() override { reuseGrid->RefreshAll(); }

private:
    // The index counts from 0 and stands for the level one higher.
    void FillLine(ReuseScrollItem* item, int index);

    Ref<ReuseScrollListGrid> reuseGrid;
    Ref<SpriteWidget> spriteType;
    Ref<Grid> tableSkillInfo;
    std::vector<Ref<SceneObject>> objBonusStageType;
    // Kept for FillLine, which gets only an item and an index from the grid.
    int characterId_ = 0;
    DESCRIBE(UICharacterSkillInfo, SlidingPanel, reuseGrid, spriteType, tableSkillInfo, objBonusStageType)
};
