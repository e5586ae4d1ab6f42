"""Writes the wave files of all dungeons: waves.py FOLDER.

titledata/dungeon.json lists the dungeons, with their rewards. `make simulate ARGS='--dungeons D001,D002'` shows how
often players of different strength win them.

A dungeon has its bosses by wave, and the rocks and towers on its field at the start (row, column, kind …).
`growth` is (power, start, level_time): the first monsters of a wave have about (wave ^ power) * start hit points.
Every level_time seconds, new monsters get more.
`only` lists waves with their own monsters: (wave, ticks between two monsters, kinds in repeated order).
"""

import itertools
import json
import pathlib
import sys


class Formula:
    """Turns Python's arithmetic into the formulas of the wave files."""

    def __init__(self, node):
        self.node = node

    def __mul__(self, other):
        return call("Mul", self, other)

    def __truediv__(self, other):
        return call("Div", self, other)

    def __sub__(self, other):
        return call("Sub", self, other)

    def __pow__(self, other):
        return call("Pow", self, other)


def node(value):
    return value.node if isinstance(value, Formula) else {"type": "Const", "value": value}


def call(operator, a, b=0):
    return Formula({"type": "Function", "binary": {"opp": operator, "a": node(a), "b": node(b)}})


x = Formula({"type": "Variable", "variable": "x"})  # the number of the wave
WAVE_TIME = 20
TICKS = 1000  # per wave

waves = {}


def dungeon(name, bosses, growth, rocks=(), towers=(), only=()):
    power, start, level_time = growth
    waves[name] = {
        "bosses": {wave: kinds.split() for wave, kinds in bosses.items()},
        "bossScenarios": [100, 300, 500, 700],
        "spawnScenarios": {
            wave: dict(zip(range(every, TICKS, every), itertools.cycle(kinds.split())))
            for wave, every, kinds in only
        },
        "waveTime": WAVE_TIME,
        "levelCoefDiff": 0.15,
        "levelDiffCoefDiff": 0.15,
        "gimmickDrawing": [dict(zip(("i", "j", "type", "itemType", "hp"), rock)) for rock in rocks],
        "towerDrawing": [dict(zip(("i", "j", "type", "ml"), tower)) for tower in towers],
        "initialHP": node(call("Max", call("Floor", x**power) * start, x * 51)),  # 100 hit points in the first wave
        "levelTime": node(level_time),
        "diffHP": node(call("Max", x * 10, x * round(start * 1.7) - start * 10)),
        "coeffSP": node(call("Min", 6, call("Ceiling", x / 3))),
    }


# Each dungeon introduces one more boss. Rocks contain nothing that is thrown at opponents, because the partners in a
# dungeon have none.
dungeon(  # practises merging
    "D001",
    {3: "Snake", 6: "Snake", 10: "Snake Snake"},
    growth=(1.6, 66, 1.6),
    towers=[(1, 2, "Fire", 1), (1, 3, "Frozen", 1)],
)
dungeon(  # practises powering up; breaking a rock gives SP
    "D002",
    {4: "Hunter", 8: "Snake Hunter", 12: "Hunter Hunter"},
    growth=(1.65, 59, 1.6),
    rocks=[(1, 1, "Rock", "Soul1", 2), (1, 4, "Rock", "Soul1", 2)],
)
dungeon(  # practises preparing for fast monsters
    "D003",
    {4: "Matrix", 9: "Hunter", 12: "Matrix", 15: "Snake Matrix"},
    growth=(1.6, 48, 1.6),
    rocks=[(0, 0, "Rock", "Soul1", 3), (2, 5, "Rock", "Summon", 3)],
    only=[(5, 40, "Speed"), (8, 30, "Speed"), (13, 60, "Speed Speed Speed Big")],
)
dungeon(  # practises playing with less space, until the right dice are merged beside the steel blocks
    "D004",
    {3: "Snake Snake", 8: "Silencer", 12: "Matrix", 16: "Silencer Hunter"},
    growth=(1.7, 36, 1.6),
    rocks=[
        (0, 1, "SteelBlock", "None", 2),
        (1, 1, "SteelBlock", "None", 3),
        (2, 1, "SteelBlock", "None", 2),
        (0, 4, "SteelBlock", "None", 2),
        (1, 4, "SteelBlock", "None", 3),
        (2, 4, "SteelBlock", "None", 2),
        (1, 2, "Rock", "Soul2", 4),
        (1, 3, "Rock", "Soul2", 4),
    ],
)
dungeon(  # practises dealing enough damage at once, as bosses recover otherwise
    "D005",
    {5: "Healer", 10: "Healer Snake", 15: "Silencer Hunter", 18: "Healer Healer"},
    growth=(1.7, 39, 1.6),
    rocks=[(0, 2, "Rock", "Soul2", 4), (2, 3, "Rock", "Summon", 4)],
    only=[(12, 20, "Speed")],
)
dungeon(  # practises building around a given tower, which becomes stronger over time
    "D006",
    {4: "Reinforcer", 9: "Hunter Matrix", 14: "Reinforcer Snake", 20: "Reinforcer Healer"},
    growth=(1.7, 59, 1.6),
    rocks=[(0, 0, "SteelBlock", "None", 3), (0, 5, "SteelBlock", "None", 3), (2, 2, "Rock", "Soul3", 5)],
    towers=[(1, 2, "Inferno", 4)],
)
dungeon(  # practises stopping big monsters
    "D007",
    {5: "Silencer Silencer", 10: "GrimReaper", 16: "Reinforcer Healer", 22: "GrimReaper GrimReaper Snake"},
    growth=(1.7, 35, 1.6),
    rocks=[(1, 1, "Rock", "Summon", 5), (1, 4, "Rock", "Summon", 5), (2, 2, "SteelBlock", "None", 4)],
    only=[(7, 300, "Big"), (13, 250, "Big"), (19, 200, "Big")],
)
dungeon(  # practises breaking the right rocks first
    "D008",
    {5: "Hunter Hunter Hunter", 12: "Beholder Matrix", 18: "Silencer GrimReaper", 25: "Healer Healer Beholder"},
    growth=(1.65, 20, 1.6),
    rocks=[
        (0, 1, "Rock", "None", 2),
        (0, 4, "Rock", "None", 2),
        (1, 2, "SteelBlock", "None", 3),
        (1, 3, "SteelBlock", "None", 4),
        (2, 1, "Rock", "Soul3", 6),
        (2, 4, "Rock", "Soul3", 6),
    ],
)
dungeon(  # practises all of these
    "D009",
    {
        5: "Snake Snake Snake",
        10: "GrimReaper Hunter",
        15: "Matrix Silencer",
        20: "Souler Reinforcer",
        25: "Beholder Healer",
        30: "GrimReaper Souler Beholder Reinforcer",
    },
    growth=(1.75, 17.7, 1.6),
    rocks=[
        (0, 2, "SteelBlock", "None", 4),
        (0, 3, "SteelBlock", "None", 5),
        (1, 0, "Rock", "Soul2", 6),
        (1, 5, "Rock", "Soul3", 8),
        (2, 2, "Rock", "Summon", 6),
    ],
    only=[(13, 25, "Speed"), (28, 120, "Normal Normal Big")],
)

# The weekly dungeons
dungeon(
    "WKLY001",
    {5: "Snake Snake", 10: "Hunter Matrix", 15: "GrimReaper", 20: "Healer Reinforcer"},
    growth=(1.8, 47.5, 1.5),
    towers=[(1, 1, "Boomerang", 2), (1, 4, "Blizzard", 2)],
)
dungeon(
    "WKLY002",
    {4: "Silencer", 9: "Beholder", 14: "Snake Souler", 20: "GrimReaper GrimReaper"},
    growth=(1.8, 33.5, 1.5),
    rocks=[(0, 0, "Rock", "Soul2", 5), (2, 5, "Rock", "Soul2", 5)],
)
dungeon(
    "WKLY003",
    {5: "Reinforcer", 10: "Healer Healer", 15: "Hunter Hunter", 20: "Matrix Beholder"},
    growth=(1.8, 30, 1.5),
    rocks=[(1, 2, "Rock", "Soul2", 6), (1, 3, "Rock", "Summon", 6)],
    towers=[(0, 0, "Combo", 1), (2, 5, "Combo", 1)],
)
dungeon(
    "WKLY004",
    {3: "Hunter", 8: "Snake Snake Snake", 14: "Silencer Silencer", 20: "Healer Souler"},
    growth=(1.8, 32, 1.5),
    rocks=[(0, 5, "SteelBlock", "None", 4), (2, 0, "SteelBlock", "None", 4)],
    only=[(11, 25, "Speed")],
)

# The clan dungeons
dungeon(
    "CLAN001",
    {5: "GrimReaper", 10: "Beholder Snake", 20: "Souler Souler", 30: "Healer Reinforcer GrimReaper"},
    growth=(1.8, 19.3, 1.5),
    rocks=[(1, 0, "Rock", "Soul3", 8), (1, 5, "Rock", "Soul3", 8)],
)
dungeon(
    "CLAN002",
    {6: "Matrix Matrix", 12: "Hunter Silencer", 20: "Beholder Snake", 30: "Hunter Reinforcer Souler"},
    growth=(1.8, 21.7, 1.5),
    rocks=[(0, 1, "SteelBlock", "None", 4), (2, 4, "SteelBlock", "None", 4), (1, 3, "Rock", "Summon", 8)],
)

# For developers' test battles
dungeon("D901", {5: "Snake", 10: "Hunter Matrix", 20: "GrimReaper"}, growth=(2, 82, 1.6))
dungeon("D902", {5: "Healer", 10: "Souler Beholder", 20: "Reinforcer"}, growth=(2.4, 164, 1.2), rocks=[(1, 2, "Rock", "Soul1", 3)])

folder = pathlib.Path(sys.argv[1])
folder.mkdir(parents=True, exist_ok=True)
for name, content in waves.items():
    (folder / f"wave_info_{name}.json").write_text(json.dumps(content))
