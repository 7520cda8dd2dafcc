// Slots tell about their rewards in tooltips, which come from a pool and go back to it by themselves.
#include "engine/content/Content.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Label.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/ItemIngame.h"
#include "tests/ui/Fixture.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UISlotItemTooltip.h"

// A slot may put away only the tooltip that it is showing itself. The steps build on each other:
// first its own tooltip goes with a change of item, then one runs out by time, and then another
// one is shown while the slot changes again.
TEST_F(PopupTest, SlotsLeaveTheTooltipsOfOthersAlone) {
    Table::Item.Load(
        "Id,Locale,LocaleDesc,Atlas,Icon\n1,Coins,Buys things,Items,Gold\n4,Diamonds,Buys more,Items,Diamond\n");
    Table::ItemIngame.Load("Id,StartStageID\n1,1\n"); // It opens in the very stage that is reached.
    Camera* camera = PopupScene::GetTopCamera();
    SceneObject* object =
        Instantiate(Content::Load<Template>("UI/SlotReward")->Root(), SceneObject::Create("view", camera->GetObject()));
    auto* slot = object->Get<UISlotItemTooltip>();
    const auto setItem = [&](int id) {
        slot->SetItemWithTooltip(DataGroupType::Item, id, 5, TooltipArrow::DownLeft, camera);
    };
    // Searches all labels below the host, so it does not matter which object from the pool carries
    // the text.
    const auto isTelling = [&](std::string_view text) {
        for (const Label* label : host->GetObject()->GetAllBelow<Label>())
            if (label->Text() == text) return true;
        return false;
    };
    setItem(1);
    slot->ShowTooltip();
    Wait(0.1f);
    EXPECT_TRUE(isTelling("Buys things"));
    setItem(4); // Its slot is gone.
    // No wait comes before this, so setItem itself has to put the tooltip away.
    EXPECT_FALSE(isTelling("Buys things"));

    slot->ShowTooltip();
    Wait(4);
    EXPECT_FALSE(isTelling("Buys more")) << "went back to the pool";
    // The pool may hand out the very object that the slot used last. If the slot still held on to
    // it, the next setItem would close this text.
    UIBaseTooltip::ShowText(host->GetObject(), camera, TooltipArrow::DownLeft, "Of somebody else");
    Wait(0.1f);
    setItem(1);
    EXPECT_TRUE(isTelling("Of somebody else"));
    PopupScene::ClearTooltip();
    DestroyNow(object->Parent());
}

TEST_F(PopupTest, ATooltipTellsWhereAnAbilityIsStronger) {
    Camera* camera = PopupScene::GetTopCamera();
    SceneObject* view = SceneObject::Create("view", camera->GetObject());
    auto* tooltip = PoolManager::SpawnAsset(AssetCategory::UI, "TooltipAbility", view)->Get<UIBaseTooltip>();
    Table::tb_Character character;
    // The two lists belong together by index: the 5 is the bonus for Night, the type that is asked
    // for below.
    character.BonusIngameType = {IngameType::Night};
    character.BonusIngameValue = {5};
    tooltip->SetupAbility(camera, TooltipArrow::DownLeft, "Grows kites", character, IngameType::Night);
    PopupScene::ShowTooltip(tooltip);
    Wait(0.2f);
    Draw("tooltip-ability");
    const SceneObject* stat = tooltip->GetObject()->FindBelow("labelStat");
    ASSERT_TRUE(stat);
    EXPECT_THAT(stat->Get<Label>()->Text(), testing::HasSubstr("+5"));
    // The tooltip was spawned inside the view, so it is put away before the view is destroyed.
    PopupScene::ClearTooltip();
    DestroyNow(view);
}
