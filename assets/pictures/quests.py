"""A picture for each kind of quest. `QuestHelper` returns their names without `pool/`."""
from chests import BLUE, GOLD, GREEN, STEEL, VIOLET, WOOD, chest_box, chest_lid
from creatures import beholder, big, king_face, normal, reaper
from icons import *
from scenery import die as tower
from style import *

DOTS = ((-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1))


def corner(mark):
    return at(29, 27, mark, 0.46)


def chest(tone, trim=GOLD):
    return at(0, 2, chest_box(tone, trim) + chest_lid(tone, trim, "star"), 0.53)


def cards(tone):
    """Two cards in the colour of a rarity."""
    back = solid(
        "M-24,-40 H24 Q32,-40 32,-32 V32 Q32,40 24,40 H-24 Q-32,40 -32,32 V-32 Q-32,-40 -24,-40 Z",
        tone,
        6,
        0.3,
    )
    return at(-13, 2, back, 0.9, -12) + at(
        12, 0, back + path(star_shape(19, 9), "#FFFFFF", line(4, tone[2])), 0.95, 8
    )


PLUS = path("M-14,-46 H14 V-14 H46 V14 H14 V46 H-14 V14 H-46 V-14 H-14 Z", INK, line(22)) + path(
    "M-14,-46 H14 V-14 H46 V14 H14 V46 H-14 V14 H-46 V-14 H-14 Z", down(*GREEN)
)
UP = solid(ARROWS["up"], GREEN, 9, 0.3)
CHECK = thick("M-30,2 L-8,24 L32,-22", "#2ED39A", 24)
TURN = thick("M32,-22 A38,38 0 1 0 38,10 M36,-44 V-18 H10", "#3FB8FF", 16)
KING = at(0, 8, king_face("iron"), 0.46)
DUNGEON = at(0, 0, reaper(), 0.46)
FIRE = tower("Fire", 76, -8)

PICTURES = {
    "trophy": trophy(),
    "coin": coin(),
    "coin_spent": coin() + corner(bag()),
    "swords": swords(),
    "duel": swords() + corner(trophy()),
    "friends": people(),
    "monster": at(0, 4, normal(), 0.48),
    "boss": at(0, 2, beholder(), 0.46),
    "boss_named": at(0, 4, big(), 0.46) + corner(path(star_shape(44, 21), "#FFC02E", line(10))),
    "deal": bag(),
    "deal_new": bag() + corner(TURN),
    "skill": solid(BOLT, GOLD, 6, 0),
    "upgrade": FIRE + corner(UP),
    "chest": chest(VIOLET),
    "chest_friends": chest(GREEN) + corner(people()),
    "crown": crown(),
    "flag": flag_pole(),
    "common": cards(STEEL),
    "rare": cards(BLUE),
    "epic": cards(VIOLET),
    "legend": cards(GOLD),
    "king": KING + corner(UP),
    "equip": FIRE + corner(CHECK),
    "wave": people() + corner(UP),
    "boost": trophy() + corner(solid(BOLT, GOLD, 8, 0)),
    "summon": FIRE + corner(PLUS),
    "seven": tower("Digital", 76, -8),
    "merge": at(-15, -8, tower("Frozen", 58, -10, DOTS)) + at(16, 10, tower("Frozen", 62, 8, DOTS)),
    "day": calendar(),
    "mirror": at(-20, 0, tower("Soul", 52))
    + at(20, 0, tower("Soul", 52))
    + path("M0,-44 V44", "none", 'stroke="#fff" stroke-width="5" stroke-dasharray="8 8"'),
    "dungeon": DUNGEON,
    "dungeon_won": DUNGEON + corner(CHECK),
    "week": DUNGEON + corner(calendar()),
    "week_won": calendar() + corner(CHECK),
    "film": play(),
    "diamond": gem(BLUE),
    "level": solid(star_shape(48, 23), GOLD, 6, 0.4) + corner(UP),
    "power": FIRE + corner(solid(BOLT, GOLD, 8, 0)),
    "tower": FIRE,
    "any_chest": chest(WOOD, STEEL),
}

MAIN = """wincount trophy, goldearned coin, goldspent coin_spent, gameplayed swords, pvpplayed duel, coopplayed friends,
anytowerclasslevel upgrade, killmonsterscount monster, killbossescount boss, killbossspecificcount boss_named, buydailydealitem deal,
activeskillused skill, refreshdailydeal deal_new, upgradeanynormaltower upgrade, buycoopchest chest_friends, achievepvptier crown,
beginingofquest flag, collectcommontowers common, collectraretowers rare, collectepictowers epic, collectlegendtowers legend,
upgradeanykingtower king, equipnormaltower equip, maximumcoopwave wave, trybattleboost boost, normaltowersummonedcount summon,
dot7summonedcount seven, mergecount merge, beginingofdailyquest day, mirrorplayed mirror, dungeonplayed dungeon,
dungeoncleared dungeon_won, weeklydungeonplayed week, weeklydungeoncleared week_won"""
DAILY = """playanymode swords, bosskill boss, monsterkill monster, summontower summon, playbattlemode duel, playdungeonmode dungeon,
winbattlemode trophy, cleardungeonmode dungeon_won, anyadwatched film, mergetower merge, buydailydeal deal, refreshdailydeal deal_new,
openquorichest chest, poweruptower power, earntrophy boost, consumecoin coin_spent, consumediamond diamond, openanychest any_chest,
acquireanytower tower, acquirecommontower common, acquireraretower rare, acquireepictower epic, acquirelegendtower legend,
achievelevel level, dailyquestclear day"""

for prefix, table in (("questtype_", MAIN), ("newquesttype_", DAILY)):
    for entry in table.split(","):
        kind, shown = entry.split()
        icon(f"pool/{prefix}{kind}", PICTURES[shown])
