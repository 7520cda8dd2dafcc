"""The longer lists of rewards for seasons and rankings: AttendanceReward, RankReward, LeagueReward.

When events run stands in ../Table/ServerEvents.json; all of theirs belong to the group 1.
"""
from goods import (DIAMOND, FINE_PRESENT, GARDEN_PRESENT, GOLD, HEART, KITE, LITTLE_BUNDLE, PICNIC_BASKET, PRISM,
                   RANDOM_BOX, ROCKET, THREAD, TROWEL, character, endless, item, reward)
from rows import table

GROUP = 1

# ---- Attendance: a present each day of four weeks, and one list for the month with a guest on the way ----
WEEK = [item(GOLD, 200), item(ROCKET), item(HEART, 2), item(KITE), item(DIAMOND, 5), item(RANDOM_BOX, 3),
        item(LITTLE_BUNDLE)]
MONTH = [item(GOLD, 100), item(ROCKET), item(TROWEL), item(DIAMOND, 3), endless(HEART, 15), item(GOLD, 300),
         item(PRISM)]
GREAT_DAYS = {
    7: item(GARDEN_PRESENT),
    14: item(FINE_PRESENT),
    21: item(THREAD, 50),
    28: character('Willow_Festival'),
}


def attendance():
    """Week (0: of the month), day and present."""
    for week in range(1, 5):
        for day, (kind, id, count) in enumerate(WEEK, 1):
            yield week, day, (kind, id, count * (1 + week // 3))
    for day in range(1, 29):
        yield 0, day, GREAT_DAYS.get(day, MONTH[day % len(MONTH)])


table('AttendanceReward', [
    {'Id': 100 * GROUP + n, 'GroupId': GROUP, 'WeekCount': week, 'Step': day, **reward(present),
     'RewardDayColor': '#43284f'}
    for n, (week, day, present) in enumerate(attendance(), 1)])

# ---- Rankings: presents for the first three, and for all by what they reached ----
RANKED = {101: 'GUILD_TOWER', 102: 'GUILD_OCCUPATION', 1004: 'ALL_CLEAR_RANK', 1031: 'RUNNING'}
FIRST_THREE = [item(DIAMOND, 100), item(DIAMOND, 60), item(DIAMOND, 30)]
GRADES = [  # what one must have reached for each
    (100, item(PICNIC_BASKET)), (50, item(FINE_PRESENT)), (20, item(GARDEN_PRESENT)), (5, item(GOLD, 500))]


def ranking_rows():
    for number, event in RANKED.items():
        shared = {'EventType': 'eventType_' + event, 'EventTypeValue': number, 'Group': GROUP}
        for place, present in enumerate(FIRST_THREE, 1):
            yield {**shared, 'Number': place, 'Sum': 0, **reward(present), 'Grade': 0}
        for grade, (reached, present) in enumerate(GRADES, 1):
            yield {**shared, 'Number': 0, 'Sum': reached, **reward(present), 'Grade': grade}


table('RankReward', [{'Id': n, **row} for n, row in enumerate(ranking_rows(), 1)])

# ---- The league: more for higher grades and better places ----
LEAGUE = ['NEW_BRONZE', 'NEW_SILVER', 'NEW_GOLD', 'NEW_PLATINUM', 'NEW_DIA', 'NEW_DIA2', 'NEW_DIA3', 'NEW_DIA4',
          'NEW_DIA5']
PLACES = [(1, 1, 5), (2, 3, 3), (4, 10, 2), (11, 30, 1)]  # first, last, shares


def league_rows():
    for rank, grade in enumerate(LEAGUE, 1):
        for first, last, shares in PLACES:
            yield {'EventType': 'eventType_ALL_CLEAR_RANK', 'EventTypeValue': 1004, 'Grade': 'leagueGrade_' + grade,
                   'StartRank': first, 'LastRank': last,
                   **reward(item(DIAMOND, shares * (2 + 2 * rank))), 'ItemAtlas': 'Items', 'ItemIcon': 'Diamond',
                   **reward(item(GOLD, 100 * shares * rank), 'DataGroupType2', 'RewardId2', 'RewardCount2'),
                   'ItemAtlas2': 'Items', 'ItemIcon2': 'Gold'}


table('LeagueReward', [{'Id': n, **row} for n, row in enumerate(league_rows(), 1)])
