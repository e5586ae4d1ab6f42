"""Pictures that the content server hands out by their key, so that they can change without a new build."""
from icons import crown, ticket
from scenery import die, podium, sky, title
from style import *


def battlements(width, foot, height, tone, size):
    """A wall that runs across the picture, its teeth lit from above."""
    tops = f"M-20,{foot}"
    for x in range(-20, width + size, 2 * size):
        tops += f" V{foot - height} H{x + size} V{foot - height + size * .7} H{x + 2 * size}"
    wall = f"{tops} V{foot} Z"
    return path(wall, INK, line(12)) + path(wall, down(*tone))


def season(name, width, height, seed, middle):
    """Dice keep watch on a wall under the stars."""
    four = ((-1, -1), (1, -1), (-1, 1), (1, 1))
    inner = (
        sky(width, height, seed)
        + oval(width / 2, height * 0.46, width * 0.3, height * 0.5, halo("#FFD98A", 0.5))
        + battlements(width, height + 20, height * 0.44, ("#6A4FD0", "#4A34A8", "#241758"), 52)
        + at(width * 0.16, height * 0.55, die("Fire", height * 0.3, -9, four))
        + at(width * 0.84, height * 0.55, die("Frozen", height * 0.3, 9, ((-1, -1), (0, 0), (1, 1))))
        + battlements(width, height + 20, height * 0.24, ("#B79BFF", "#7E5BE0", "#4A34A8"), 64)
        + at(width / 2, height * 0.46, middle, height / 210)
    )
    picture(f"remote/{name}", width, height, inner)


picture("remote/title_theme", 1440, 1920, sky(1440, 1920, 11))
picture("remote/titleLogo_theme", 900, 460, title())
picture("remote/loading_theme", 1440, 1920, sky(1440, 1920, 23))
picture("remote/loadingTower_theme", 1080, 900, podium())

season("season_banner", 1200, 480, 31, crown())
season("season_pass_banner", 1200, 480, 37, ticket(GOLD, crown()))
season("leaderboard_title", 1200, 360, 41, crown())
