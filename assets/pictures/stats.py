"""Signs for the values and skills of towers, and for the kings' skills."""
from creatures import beholder, eyes
from icons import *
from quests import PLUS, TURN, UP, corner
from style import *
from towers import GHOST, KINDS, SHIELD, SNOW, snake, swirl
from towers import ring as hoop


def shape(kind, tone):
    return solid(KINDS[kind][3], tone, 6, 0)


SWORD = at(
    0,
    2,
    solid("M-8,18 V-40 L0,-54 L8,-40 V18 Z", STEEL, 6, 0)
    + solid("M-22,16 H22 V26 H-22 Z", GOLD, 6, 0)
    + solid("M-6,27 H6 V48 H-6 Z", ("#C98A5B", "#9B5B34", "#6B3A1E"), 6, 0),
    1,
    40,
)
BURST = solid(star_shape(50, 26, 9), RED, 6, 0) + path(star_shape(28, 14, 9), "#FFE888")
SP = (
    circle(0, 0, 46, INK)
    + circle(0, 0, 40, ball(*VIOLET))
    + path(BOLT, "#FFF0A6", 'transform="scale(.52)" ' + line(10))
)
CLOCK = clock()
SKULL = shape("Virus", ("#FFFFFF", "#FFF1D6", "#D9BC8C"))
TRAP = shape("Trap", STEEL)
BOMB = shape("Landmine", ("#9C8CD0", "#4B3A86", "#241758"))
WALL = shape("Block", tones(28, 0.75, 0.95))
AIM = solid(hoop(46, 32), RED, 6, 0) + circle(0, 0, 15, INK) + circle(0, 0, 10, "#FF5B4A")
BOOT = solid("M-22,-46 H10 V4 Q44,8 46,34 V40 H-26 Q-30,10 -22,-46 Z", BLUE, 6, 0.3)
DICE_UP = die(RED) + corner(UP)
LASER = shape("Laser", ROSE)
SNOWFLAKE = solid(SNOW, BLUE, 6, 0)
POISON = shape("Infect", tones(128, 0.8, 0.85))
STUN = solid(swirl(3, 50), GOLD, 6, 0)
CHANGE = shape("Switch", BLUE)
GROW = shape("Growth", tones(112, 0.9, 0.95))
BOSS = at(0, 2, beholder(), 0.46)

VALUES = {
    "None": words(0, 30, "?", 84),
    "SplashDamage": BURST,
    "ElectricDamage": shape("Electric", GOLD),
    "AttackSpeedIncrease": shape("Speed", BLUE),
    "InfectDamage": POISON,
    "SlowEffect": SNOWFLAKE,
    "SPGenerated": SP + corner(PLUS),
    "Cooldown": CLOCK,
    "TrapDamage": TRAP,
    "TrapDuration": TRAP + corner(CLOCK),
    "WeakenRate": shape("Weakener", VIOLET),
    "CriticalIncreaseRate": AIM + corner(UP),
    "SPDamageRate": SP + corner(SWORD),
    "SPGain": SP,
    "FifthAttackDamage": SWORD + corner(words(0, 30, "5", 100)),
    "ChanceOfInstantDeath": SKULL,
    "LaserDamage": LASER,
    "LaserChargingDuration": LASER + corner(CLOCK),
    "VirusDamage": shape("Virus", tones(104)),
    "VirusDuration": shape("Virus", tones(104)) + corner(CLOCK),
    "ChainLightningDamage": shape("Tesla", BLUE),
    "TransformationDuration": CHANGE + corner(CLOCK),
    "TransformationCooldown": CLOCK + corner(CHANGE),
    "AttackDamageIncreaseRatePerConnectedViza": shape("Circuit", GREEN),
    "MaxAdditionalDamage": SWORD + corner(UP),
    "TimeToGrowToMaxDamage": shape("Inferno", RED) + corner(CLOCK),
    "DamageReduction": solid(SHIELD, STEEL, 6, 0.35),
    "SlowCooldown": SNOWFLAKE + corner(CLOCK),
    "GrowthDuration": GROW + corner(CLOCK),
    "Phase1Duration": CLOCK + corner(words(0, 34, "1", 100)),
    "DamagePerCombo": shape("Combo", RED),
    "PvPMoveSpeedIncreaseRate": BOOT + corner(UP),
    "CoopMoveSpeedDecreaseRate": BOOT + corner(solid(ARROWS["down"], ROSE, 9, 0.3)),
    "AtomicDamage": shape("Reactor", tones(72)),
    "RotationSpeed": TURN,
    "BlockInstallationInterval": WALL + corner(CLOCK),
    "BlockDuration": WALL,
    "SpecialLandmineDamage": BOMB,
    "SpecialLandmineProbability": BOMB + corner(die(RED)),
    "ChanceOfParalysis": STUN,
    "ParalysisDuration": STUN + corner(CLOCK),
    "BaseAttackDamageIncrease": SWORD + corner(PLUS),
    "SplashRange": BURST + corner(TURN),
    "BossDamage": BOSS,
    "Exponential": bars(),
    "DamagePerStack": shape("ComboII", BLUE),
    "MaxDamageAddRate": SWORD + corner(UP),
    "MergeLevelUpRate": DICE_UP,
    "Phase2Duration": CLOCK + corner(words(0, 34, "2", 100)),
    "MaxMoveSpeedIncreaseRate": BOOT + corner(path(star_shape(48, 22), "#FFC02E", line(10))),
    "AdditionalUpgradeProbability": DICE_UP,
    # Values that aren't in `AdditionalType`
    "Family": people(),
    "Target": AIM,
    "AttackDamage": SWORD,
    "AttackSpeed": shape("Speed", GOLD),
    "Additional": solid(star_shape(48, 23), GOLD, 6, 0.4),
}
for name, art in VALUES.items():
    icon(f"stat/{snake(name)}", art, 96)

SKILLS = {
    "RapidGrowth": GROW + corner(shape("Speed", BLUE)),
    "UnlimitedGrowth": GROW + corner(TURN),
    "AdditionalSummon": shape("Summoner", VIOLET) + corner(PLUS),
    "EquivalentSummon": at(-18, -8, die(RED), 0.7) + at(18, 10, die(RED), 0.7),
    "DoubleCombo": shape("Combo", RED) + corner(words(0, 34, "2", 100)),
    "UnlimitedCombo": shape("Combo", RED) + corner(TURN),
    "ContinuousTransformation": CHANGE + corner(TURN),
    "GhostlyTouch": at(0, 0, solid(GHOST, VIOLET, 6, 0) + eyes(13, -10, 8, (0, 0))),
    "StunPunch": shape("Boxer", ROSE) + corner(STUN),
    "SupersonicBullet": shape("Railgun", BLUE),
    "DeadlyBoomerang": shape("Boomerang", GOLD) + corner(SKULL),
    "BondOfSeven": shape("Digital", GREEN) + corner(path(star_shape(48, 22), "#FFC02E", line(10))),
    "DoubleIncrease": shape("Increment", GREEN) + corner(words(0, 34, "2", 100)),
    "LandmineEnhancement": BOMB + corner(UP),
    "SoloRampage": shape("Solo", GOLD) + corner(BURST),
    "NanoMagnet": shape("Magnet", RED) + corner(SP),
    # The skills of the kings
    "EncourageTower": shape("Power", RED),
    "DoubleSP": SP + corner(words(0, 34, "2", 100)),
    "FrostNova": SNOWFLAKE,
    # The kinds of effects that a king's skill can have
    "SlotBuff": DICE_UP,
    "Debuff": shape("Weakener", VIOLET),
    "GainDoubleSPRate": SP + corner(PLUS),
    "Installation": WALL,
}
for name, art in SKILLS.items():
    icon(f"skill/{snake(name)}", art, 96)
for i, tone in enumerate((STEEL, GOLD)):
    picture(
        f"skill/frame{i + 1}",
        120,
        120,
        box(4, 4, 112, 112, 34, INK)
        + box(8, 8, 104, 104, 30, down(*tone))
        + box(17, 17, 86, 86, 22, down("#5540A8", "#241758")),
    )

for name, art in {
    "BattleTrophyBonus": trophy() + corner(PLUS),
    "BattleCoinBonus": coin() + corner(PLUS),
    "DungeonQuorinTicketBonus": QUORIN_TICKET + corner(PLUS),
    "DungeonStartSoulBonus": SP + corner(UP),
}.items():
    icon(f"bonus/{snake(name)}", art)
