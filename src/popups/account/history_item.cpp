/*
 * Fills one entry of the battle log from a saved game. SetItem() works out the other side's name
 * and trophies, reads the dungeon from the game's id, and hands both on to three steps: title and
 * mode, wave and gains, decks. The steps set visibility both ways, showing what applies and hiding
 * what does not, so an entry can be filled again with another game.
 */
#include "popups/account/history_item.h"

#include "engine/format.h"
#include "player/player_progress.h"
#include "popups/account/history_deck.h"
#include "records/dungeons/dungeon_access.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/account.h"
#include "texts/battle.h"
#include "texts/modes.h"
#include "texts/text_formats.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(HistoryItem);

// 12 gives "+12" and 0 gives "0"; a negative number brings its own sign.
static std::string FormatWithSign(int difference) { return (difference > 0 ? "+" : "") + ToText(difference); }

/// Sets the text, and shows or hides it together with its icon.
static void ShowGain(const Ref<Label>& gain, int amount, bool isShown) {
  gain->text = FormatWithSign(amount);
  // Hides the label's parent, so two gains must not share one parent.
  gain->Object().Parent()->SetActive(isShown);
}

// This one test decides the title, the wave text and the versus picture, which keeps them in
// agreement.
static bool HasWaves(const PlayerData_History& game) { return GameModeHelper::IsCoopLike(game.gameMode); }

void HistoryItem::SetItem(const PlayerData_History& game) {
  // The record is kept by winner and loser, but the entry shows the other side: after a win that
  // is the loser, otherwise the winner.
  const int trophy = game.isWin ? game.loserTrophy : game.winnerTrophy;
  nicknameText->text = game.isWin ? game.loserNickName : game.winnerNickName;
  tierText->text = ToText(TrophyRule::GetTier(trophy));
  trophyText->text = Texts::GetCommonInt(trophy, true);
  endedAtText->text = Texts::GetEndedAtString(game.endedAt);
  // Parsed once here and passed on, since the title, the colour and the trophy panel all depend on
  // it.
  const DungeonSelection dungeon = RoomName::Parse(game.gameId).dungeon;
  ShowOutcomeAndMode(game, dungeon);
  ShowWaveAndGains(game, dungeon);
  ShowDecks(game);
}

// ---- Mode, outcome and gains

static std::string DungeonTitle(const DungeonSelection& dungeon) {
  // Weekly and clan dungeons have one fixed title each; only the others are named by id and level.
  if (DungeonHelper::IsWeekly(dungeon.id)) return std::string(Texts::weeklyDungeon());
  if (DungeonHelper::IsClan(dungeon.id)) return std::string(Texts::clanDungeon());
  return DungeonHelper::GetDungeonName(dungeon.id, dungeon.level, CurrentDungeonFacts());
}

static Colour DungeonColour(const std::string& id) {
  constexpr Colour kWeeklyColour = Colour::FromBytes(0xFF, 0xC9, 0xDC),
                   kClanColour = Colour::FromBytes(0xB4, 0xF0, 0xE4);
  constexpr Colour kChapterColours[] = {Colour::FromBytes(0xC4, 0xF2, 0xB8),
                                        Colour::FromBytes(0xFF, 0xD9, 0xA8),
                                        Colour::FromBytes(0xB8, 0xDC, 0xFF)};
  if (DungeonHelper::IsWeekly(id)) return kWeeklyColour;
  if (DungeonHelper::IsClan(id)) return kClanColour;
  const int chapter = DungeonHelper::GetDungeonChapter(id, CurrentDungeonFacts());
  // Chapters 2 and 3 take the second and third colour. Every other number, such as 1 or 7, takes
  // the first, which keeps the index inside the array.
  return kChapterColours[chapter == 2 || chapter == 3 ? chapter - 1 : 0];
}

static std::string_view ModePictureName(GameMode mode) {
  if (mode == GameMode::Coop) return "icon/heart";
  if (mode == GameMode::Mirror) return "currency/mirror_ticket";
  // Modes not named above get the swords.
  return mode == GameMode::Dungeon ? "currency/dungeon_heart" : "art/swords";
}

static std::string_view TitleOf(BattleOutcome outcome) {
  // Has no default, so that compilers can warn when a new outcome is not handled. The empty title
  // below serves only values outside the enum's names.
  switch (outcome) {
    case BattleOutcome::Won:
      return Texts::historyPopupWin();
    case BattleOutcome::Lost:
      return Texts::historyPopupLose();
    case BattleOutcome::Draw:
      return Texts::drawText();
    case BattleOutcome::Void:
      return Texts::voidText();
  }
  return {};
}

/// Shows the game's mode and its title. For duels and void games, the title is the outcome. For other games,
/// it is the dungeon or the mode.
void HistoryItem::ShowOutcomeAndMode(const PlayerData_History& game, const DungeonSelection& dungeon) {
  const BattleOutcome outcome = game.Outcome();
  const bool isDungeon = game.gameMode == GameMode::Dungeon;
  const bool showsModeAsTitle = HasWaves(game) && outcome != BattleOutcome::Void;
  // Only a win gets the first panel; losses, draws and void games share the dark one.
  back->sprite = Sprite(outcome == BattleOutcome::Won ? "panel/first" : "panel/dark");
  // White also removes the tint of a dungeon that this entry showed before.
  back->colour = isDungeon ? DungeonColour(dungeon.id) : kWhite;
  titleIcon->sprite = Sprite(ModePictureName(game.gameMode));
  titleText->Object().SetActive(!showsModeAsTitle);
  titleText->text = TitleOf(outcome);
  titleExText->Object().SetActive(showsModeAsTitle);
  titleExText->text = isDungeon ? DungeonTitle(dungeon) : std::string(Texts::popupPreMatchingTitleCoopMode());
}

void HistoryItem::ShowWaveAndGains(const PlayerData_History& game, const DungeonSelection& dungeon) {
  // Wave 12 of 30 reads "12/30 WAVE", with the reached wave largest; without a final wave it reads
  // "12 WAVE".
  constexpr std::string_view kWaveFormat = "{0}<size=80%> WAVE</size>",
                             kWaveProgressFormat = "{0}<size=90%>/{1}</size><size=80%> WAVE</size>";
  const GameMode mode = game.gameMode;
  const bool isDungeon = mode == GameMode::Dungeon, isCoop = mode == GameMode::Coop;
  // Duels are what remains once games with waves and Mirror games are excluded.
  const bool isDuel = !HasWaves(game) && mode != GameMode::Mirror,
             isVoid = game.Outcome() == BattleOutcome::Void;
  // Clan dungeons are the only dungeons that keep the trophy panel.
  trophyPanel->SetActive(!isDungeon || DungeonHelper::IsClan(dungeon.id));
  waveText->Object().SetActive(HasWaves(game));
  waveText->text = !HasWaves(game)                   ? ""
                   : isDungeon && game.finalWave > 0 ? Format(kWaveProgressFormat, game.wave, game.finalWave)
                                                     : Format(kWaveFormat, game.wave);
  // A duel shows its trophy change even when that is 0 or negative, unless the game is void.
  ShowGain(trophyDiffText, game.trophyDiff, isDuel && !isVoid);
  ShowGain(wonCoinText, game.GetCoinsWithBoost(), isDuel && game.wonCoin > 0);
  ShowGain(maxWaveDiffText, game.maxWaveDiff, isCoop && game.maxWaveDiff > 0);
  // A coop game that is not void shows its tickets even at 0. Any other game, including a void
  // coop game, shows them only if some were won.
  ShowGain(coopTicketText, game.wonTicket, (isCoop && !isVoid) || game.wonTicket > 0);
  // Mirror games likewise show 0 diamonds, but void ones show none.
  ShowGain(wonDiamondText, game.wonDiamond, mode == GameMode::Mirror && !isVoid);
  ShowGain(earnedCrownText, game.earnedCrown, game.earnedCrown > 0);
}

// ---- The decks

/// Returns the king from a text such as "Soul|3", which contains his type and level.
static KingTowerType ParseKing(const std::string& text) {
  // Without a '|', find() returns npos and substr() keeps the whole text, so a plain "Soul" is
  // read too. An unknown name gives None, for which SetDeck() hides the king.
  return ValueOf<KingTowerType>(text.substr(0, text.find('|'))).value_or(KingTowerType::None);
}

/// Shows both decks, one of them smaller: in dungeons the partner's, otherwise the player's own.
void HistoryItem::ShowDecks(const PlayerData_History& game) {
  constexpr Vec2 kSmallScale{0.62f, 0.62f}, kNormalScale{1, 1};
  constexpr float kVersusOffset = 88;
  // Without the winner's attributes, no king is shown on either side. The previews set none, so
  // they show towers only.
  const bool hasKings = !game.winnerVizaAttrs.empty();
  // `deck` is the player's own side, so after a win it takes the winner's towers and otherwise the
  // loser's.
  HistoryDeck& winner = game.isWin ? *deck : *otherDeck;
  HistoryDeck& loser = game.isWin ? *otherDeck : *deck;
  winner.SetDeck(hasKings ? ParseKing(game.winnerKing) : KingTowerType::None, game.winnerVizaTypes);
  loser.SetDeck(hasKings ? ParseKing(game.loserKing) : KingTowerType::None, game.loserVizaTypes);
  const bool isDungeon = game.gameMode == GameMode::Dungeon;
  deck->Object().scale = isDungeon ? kNormalScale : kSmallScale;
  otherDeck->Object().scale = isDungeon ? kSmallScale : kNormalScale;
  versus->sprite = HasWaves(game) ? "art/together" : "art/versus";
  SceneObject& versusObject = versus->Object();
  // Changes sides along with the smaller deck: x is 88 in dungeons and -88 elsewhere, while y
  // stays as laid out.
  versusObject.SetLocalPosition({isDungeon ? kVersusOffset : -kVersusOffset, versusObject.LocalPosition().y});
}

void HistoryItem::PreviewVoidGame() {
  using enum VizaType;
  // Because isWin is set, SetItem() takes the opponent from the loser's fields. The end lies 7,300
  // seconds back, which is 2 hours, 1 minute and 40 seconds.
  SetItem({.outcome = BattleOutcome::Void,
           .isWin = true,
           .winnerVizaTypes = {Fire, Soul, Wind, Laser, Joker},
           .loserNickName = "Captain Quill",
           .loserTrophy = 3'020,
           .loserVizaTypes = {Electric, Thermo, Lucky, Sniper, Combo},
           .endedAt = TimeHelper::NowTimestamp() - 7'300});
}

void HistoryItem::Preview() {
  using enum VizaType;
  // Shows "+42" tickets and "+3" crowns. The partner stands in the winner's fields, where
  // SetItem() looks when isWin is not set.
  SetItem({.gameMode = GameMode::Dungeon,
           .gameId = "kr-1.0.0-GDD001_1-17",
           .isCompleted = true,
           .wonTicket = 42,
           .earnedCrown = 3,
           .winnerNickName = "Captain Quill",
           .winnerTrophy = 3'020,
           .winnerVizaTypes = {Fire, Electric, Wind, Speed, Soul},
           .loserVizaTypes = {Fire, Sniper, Wind, Speed, Soul},
           .wave = 30,
           .endedAt = TimeHelper::NowTimestamp() - 7'300,
           .finalWave = 30});
}

}  // namespace Viza
