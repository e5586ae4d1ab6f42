"""Medals for the ranks of a leaderboard. The game writes the number on them."""
from style import *

BRONZE = ("#FFD3A8", "#E0894A", "#8F4618")
PLAIN = ("#8E7AD8", "#5A45AE", "#2E1F75")


def medal(name, tone, ribbon):
    bands = "".join(
        path(f"M{side * 30},4 L{side * 44},60 L{side * 27},50 L{side * 12},62 L{side * 6},10 Z", ribbon, line(6))
        for side in (-1, 1)
    )
    disc = (
        circle(0, -8, 44, INK)
        + circle(0, -8, 39, down(*tone))
        + circle(0, -8, 29, down(tone[2], tone[1]))
        + oval(0, -36, 17, 5, "#FFFFFF", 'opacity=".6"')
    )
    picture(f"rank/{name}", 108, 124, at(54, 60, bands + disc))


medal("1", GOLD, ROSE[1])
medal("2", STEEL, BLUE[1])
medal("3", BRONZE, GREEN[1])
picture("rank/other", 108, 124, at(54, 52, circle(0, 8, 38, INK) + circle(0, 8, 33, down(*PLAIN))))
