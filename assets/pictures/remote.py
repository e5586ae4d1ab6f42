"""The pictures that the game downloads from the content server."""
from clans import BANNER, HERALDRY
from festive import versus
from icons import crown, gift, ticket, trophy
from scenery import die, sky, title
from style import *


def battlements(width, foot, height, tone, size):
    """A wall with battlements across the picture."""
    tops = f"M-20,{foot}"
    for x in range(-20, width + size, 2 * size):
        tops += f" V{foot - height} H{x + size} V{foot - height + size * .7} H{x + 2 * size}"
    wall = f"{tops} V{foot} Z"
    return path(wall, INK, line(12)) + path(wall, down(*tone))


def season(name, width, height, seed, middle=""):
    """Two dice between castle walls, under the stars. `middle` is drawn between the dice."""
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


def pass_offer(width, height):
    """The season pass in the shop. The upper left is free for its name, and the lower right for its price."""
    corners = ((-1, -1), (1, -1), (-1, 1), (1, 1))
    return (
        sky(width, height, 37)
        + oval(width * 0.74, height * 0.34, width * 0.24, height * 0.5, halo("#FFD98A", 0.6))
        + battlements(width, height + 20, height * 0.38, ("#6A4FD0", "#4A34A8", "#241758"), 52)
        + at(width * 0.15, height * 0.66, die("Fire", height * 0.32, -9, corners))
        + at(width * 0.34, height * 0.68, die("Frozen", height * 0.32, 7, ((-1, -1), (0, 0), (1, 1))))
        + battlements(width, height + 20, height * 0.2, ("#B79BFF", "#7E5BE0", "#4A34A8"), 64)
        + at(width * 0.78, height * 0.36, ticket(GOLD, at(0, 0, crown(), 0.42)), 2.4)
    )


def duel(width, height):
    """Two dice that fly towards each other."""
    middle = height / 2
    trails = "".join(
        box(x, middle + dy, length, 14, 7, across(*fade), 'opacity=".55"')
        for x, dy, length, fade in (
            (0, -70, 190, (("#FF8A3D", 0), ("#FF8A3D", 1))),
            (30, 0, 150, (("#FFD98A", 0), ("#FFD98A", 1))),
            (0, 64, 190, (("#FF8A3D", 0), ("#FF8A3D", 1))),
            (width - 190, -70, 190, (("#6FD6FF", 1), ("#6FD6FF", 0))),
            (width - 180, 0, 150, (("#D8F6FF", 1), ("#D8F6FF", 0))),
            (width - 190, 64, 190, (("#6FD6FF", 1), ("#6FD6FF", 0))),
        )
    )
    return (
        oval(width / 2, middle, width * 0.44, height * 0.5, halo("#FFD98A", 0.55))
        + trails
        + at(width * 0.23, middle, die("Fire", 230, 12, ((-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1))))
        + at(width * 0.77, middle, die("Frozen", 230, -12, ((-1, -1), (1, -1), (0, 0), (-1, 1), (1, 1))))
        + at(width / 2, middle, versus(), 1.45)
    )


def banners(width, height):
    """The banners of three clans, with the best in the middle below a crown."""

    def banner(x, y, size, tone, emblem):
        inner = path(BANNER, INK, line(16)) + path(BANNER, down(*tone))
        return at(width * x, height * y, inner + at(0, -4, path(HERALDRY[emblem], "#FFFFFF"), 0.78), size)

    return (
        oval(width / 2, height / 2, width * 0.46, height * 0.5, halo("#FFD98A", 0.6))
        + banner(0.2, 0.62, 1.5, ("#8FE3FF", "#3AA8F0", "#1C5FB8"), 3)
        + banner(0.8, 0.62, 1.5, ("#FFB3C7", "#F0567F", "#A82450"), 6)
        + banner(0.5, 0.58, 1.75, ("#FFE9A3", "#FFB936", "#C97A12"), 1)
        + at(width / 2, height * 0.13, crown(), 0.8)
    )


CLANS = {  # the texts, by language
    "english": ("en", "Clans", "Create a clan or join one:", "talk, play together and win prizes!"),
    "german": ("de", "Clans", "Gründe einen Clan oder tritt einem bei:", "Redet, spielt und gewinnt gemeinsam!"),
    "french": ("fr", "Clans", "Créez un clan ou rejoignez-en un :", "discutez, jouez et gagnez ensemble !"),
    "spanish": ("es", "Clanes", "Crea un clan o únete a uno:", "¡habla, juega y gana premios!"),
    "portuguese": ("pt", "Clãs", "Crie um clã ou entre em um:", "converse, jogue e ganhe prêmios!"),
    "russian": ("ru", "Кланы", "Создайте клан или вступите в него:", "играйте вместе и получайте призы!"),
    "korean": ("ko", "클랜", "클랜을 만들거나 가입해 보세요.", "함께 대화하고 즐기며 보상도 받으세요!"),
    "japanese": ("ja", "クラン", "クランを作るか、加入してみましょう。", "みんなで話して、遊んで、賞品をゲット！"),
    "simplified": ("zh-Hans", "战队", "创建或加入一个战队吧：", "和队员聊天，一起玩，赢取奖励！"),
    "traditional": ("zh-Hant", "戰隊", "創建或加入一個戰隊吧：", "和隊員聊天，一起玩，贏取獎勵！"),
}


def clans_title(width, language, heading, *lines):
    """The banners of the clans, and below them the advantages of a clan."""
    tongue = f'xml:lang="{language}"'
    return (
        banners(width, 352)
        + words(width / 2, 446, heading, 96, "#FFE9A3", extra=tongue)
        + "".join(words(width / 2, 526 + 62 * i, line, 42, extra=tongue) for i, line in enumerate(lines))
    )


def clans_notice(width, height):
    """A trophy between two dice, and gifts below, in front of castle walls."""
    corners = ((-1, -1), (1, -1), (-1, 1), (1, 1))
    return (
        sky(width, height, 47)
        + oval(width / 2, height * 0.66, width * 0.5, height * 0.24, halo("#FFD98A", 0.6))
        + battlements(width, height + 20, height * 0.42, ("#6A4FD0", "#4A34A8", "#241758"), 60)
        + at(width * 0.2, height * 0.63, die("Fire", width * 0.26, -9, corners))
        + at(width * 0.8, height * 0.63, die("Frozen", width * 0.26, 9, ((-1, -1), (0, 0), (1, 1))))
        + battlements(width, height + 20, height * 0.26, ("#B79BFF", "#7E5BE0", "#4A34A8"), 76)
        + at(width * 0.5, height * 0.66, trophy(), 2.6)
        + at(width * 0.27, height * 0.87, gift(), 1.9)
        + at(width * 0.73, height * 0.87, gift(), 1.9)
    )


picture("remote/title_theme", 1440, 1920, sky(1440, 1920, 11))
picture("remote/titleLogo_theme", 900, 460, title())
picture("remote/loading_theme", 1440, 1920, sky(1440, 1920, 23))
picture("remote/loadingTower_theme", 1000, 420, duel(1000, 420))

season("season_banner", 1200, 480, 31)  # nothing in the middle, because text covers it
season("season_pass_banner", 1200, 480, 37, ticket(GOLD, at(0, 0, crown(), 0.42)))
picture("remote/season_pass_shop", 1016, 400, pass_offer(1016, 400))
season("leaderboard_title", 1200, 360, 41)

for name, told in CLANS.items():
    picture(f"remote/notice_clan_title_{name}", 880, 620, clans_title(880, *told))
picture("remote/notice_clan_bg_english", 960, 1440, clans_notice(960, 1440))  # no text, so it fits all languages
