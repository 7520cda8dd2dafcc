// Everything that the season passes need to be shown.
#include "engine/base/Text.h"
#include "rules/quests/QuestProgress.h"
#include "tools/robot/Commands.h"

namespace {
const Command gather("gather", [](std::string_view count) { // So much of all that the passes' quests ask for.
    using enum QuestConditionType;
    const int value = Text::ParseInt(count).value_or(0);
    QuestProgressUpdater::Batch batch{{PassUseHeart, value}, {PassNormalBlock, value}, {PassSpecialBlock, value}};
    for (const char* colour : {"Red", "Green", "Blue", "Yellow"}) batch.emplace_back(PassNormalBlock, colour, value);
    for (const char* chip : {"SmallBomb", "BigBomb", "Prism"}) batch.emplace_back(PassSpecialBlock, chip, value);
    QuestProgressUpdater::ApplyQuestUpdates(batch);
});
}
