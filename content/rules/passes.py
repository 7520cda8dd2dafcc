"""The season passes and the steps of their rewards: Pass, PassReward."""
from figures import id_of
from goods import (BAMBOO, CAN, CHOICE_BOX, DIAMOND, GOLD, HEART, KITE, LANTERN_COSTUME, LUNARIA, MEDAL, PINWHEEL, PRISM,
                   RAIN_COSTUME, RANDOM_BOX, ROCKET, THREAD, TROWEL, endless, item, reward)
from quests import look
from rows import table

# The first and the last step, with thread for who has them from a pass before.
GUEST_OF = {101: BAMBOO, 102: LUNARIA}
COSTUME_OF = {101: RAIN_COSTUME, 102: LANTERN_COSTUME}
STEPS, MEDALS_A_STEP = 30, 200

# group: who comes along, the costume at the end, the looks on the way (by step)
PASSES = {
    101: ('Bamboo', 'Bamboo_Rain', {10: 'Cupcake', 20: 'Autumn'}),
    102: ('Lunaria', 'Lunaria_Lantern', {10: 'Lanterns'}),
    1: ('Dandelion', 'Willow_Festival', {}),  # without a track: coins buy its goods
}
FREE = [item(THREAD, 10), item(ROCKET), item(RANDOM_BOX + 4, 2), item(GOLD, 250), item(TROWEL), item(DIAMOND, 3)]
PAID = [item(GOLD, 600), item(KITE, 2), endless(HEART, 60), item(DIAMOND, 12), item(CAN, 2), item(THREAD, 15),
        item(PRISM, 2), item(CHOICE_BOX + 2, 10), item(PINWHEEL, 2), item(CHOICE_BOX + 4, 8), item(CHOICE_BOX + 5, 6)]


def paid_reward(group, step):
    if step == 1:
        return item(GUEST_OF[group])
    if step == STEPS:
        return item(COSTUME_OF[group])
    looks = PASSES[group][2]
    return look(looks[step]) if step in looks else PAID[step % len(PAID)]


def step_rows(group):
    for step in range(1, STEPS + 1):
        id = 100 * group + step
        yield {'Id': id, 'Group': group, 'Step': step, 'PreId': id - 1 if step > 1 else 0,
               'NextId': id + 1 if step < STEPS else 0,
               'GoalCount': MEDALS_A_STEP * (step - 1),
               **reward(FREE[step % len(FREE)] if 1 < step < STEPS else None, 'FreeRewardDataGroupType', 'FreeRewardId',
                        'FreeRewardCount'),
               **reward(paid_reward(group, step), 'PayRewardDataGroupType', 'PayRewardId', 'PayRewardCount')}


table('Pass', [{
    'Group': group, 'Title': f'PASS_{group}', 'Desc': f'PASS_{group}_DESC',
    'EventFormType': 'TypeA' if group == 102 else 'Default', 'Img': 'Icon', 'StageCoinMultiple': 2,
    **reward(item(MEDAL, 200)), 'TrialCharacterId': id_of(guest) if guest else 0,
    'MainSkinId': id_of(costume) if costume else 0, 'RepeatReqPoint': 200,
    **reward(item(DIAMOND, 2), 'RepeatDataGroupType', 'RepeatRewardId', 'RepeatRewardCount'),
} for group, (guest, costume, _) in PASSES.items()])
table('PassReward', [row for group in PASSES if group > 99 for row in step_rows(group)])
