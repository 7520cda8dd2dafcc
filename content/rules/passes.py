"""The season passes and the steps of their rewards: Pass, PassReward."""
from figures import id_of
from goods import (AUTUMN_LOOK, BAMBOO, CAN, CHOICE_BOX, CUPCAKE_LOOK, DIAMOND, GOLD, HEART, KITE, LANTERN_COSTUME,
                   LANTERNS_LOOK, LUNARIA, MEDAL, PINWHEEL, PRISM, RAIN_COSTUME, RANDOM_BOX, ROCKET, THREAD, TROWEL,
                   endless, item, reward)
from rows import table

STEPS, MEDALS_A_STEP = 30, 200
# A guest, looks and a costume, with thread for who has them from a pass before.
PRIZES = {101: {1: BAMBOO, 10: CUPCAKE_LOOK, 20: AUTUMN_LOOK, STEPS: RAIN_COSTUME},
          102: {1: LUNARIA, 10: LANTERNS_LOOK, STEPS: LANTERN_COSTUME}}

# group: who comes along, the costume at the end
PASSES = {
    101: ('Bamboo', 'Bamboo_Rain'),
    102: ('Lunaria', 'Lunaria_Lantern'),
    1: ('Dandelion', 'Willow_Festival'),  # without a track: coins buy its goods
}
FREE = [item(THREAD, 10), item(ROCKET), item(RANDOM_BOX + 4, 2), item(GOLD, 250), item(TROWEL), item(DIAMOND, 3)]
PAID = [item(GOLD, 600), item(KITE, 2), endless(HEART, 60), item(DIAMOND, 12), item(CAN, 2), item(THREAD, 15),
        item(PRISM, 2), item(CHOICE_BOX + 2, 10), item(PINWHEEL, 2), item(CHOICE_BOX + 4, 8), item(CHOICE_BOX + 5, 6)]


def step_rows(group, prizes):
    for step in range(1, STEPS + 1):
        id = 100 * group + step
        yield {'Id': id, 'Group': group, 'Step': step, 'PreId': id - 1 if step > 1 else 0,
               'NextId': id + 1 if step < STEPS else 0,
               'GoalCount': MEDALS_A_STEP * (step - 1),
               **reward(FREE[step % len(FREE)] if step < STEPS else None, 'FreeRewardDataGroupType', 'FreeRewardId',
                        'FreeRewardCount'),
               **reward(item(prizes[step]) if step in prizes else PAID[step % len(PAID)], 'PayRewardDataGroupType',
                        'PayRewardId', 'PayRewardCount')}


table('Pass', [{
    'Group': group, 'Title': f'PASS_{group}', 'Desc': f'PASS_{group}_DESC',
    'EventFormType': 'TypeA' if group == 102 else 'Default', 'Img': 'Icon', 'StageCoinMultiple': 2,
    **reward(item(MEDAL, 200)), 'TrialCharacterId': id_of(guest) if guest else 0,
    'MainSkinId': id_of(costume) if costume else 0, 'RepeatReqPoint': 200,
    **reward(item(DIAMOND, 2), 'RepeatDataGroupType', 'RepeatRewardId', 'RepeatRewardCount'),
} for group, (guest, costume) in PASSES.items()])
table('PassReward', [row for group, prizes in PRIZES.items() for row in step_rows(group, prizes)])
