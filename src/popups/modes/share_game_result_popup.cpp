#include "popups/modes/share_game_result_popup.h"

#include "engine/format.h"
#include "rules/ranks/trophy_rule.h"
#include "texts/battle.h"
#include "texts/clans.h"
#include "texts/text_formats.h"
#include "widgets/decks/share_game_player_deck.h"

namespace Viza {

REGISTER_COMPONENT(ShareGamePlayerInfo);
REGISTER_COMPONENT(ShareGameResultPopup);

void ShareGamePlayerInfo::Show(const ShareGamePlayer& player, bool isDuel) {
  nicknameLabel->text = player.nickname;
  tierLabel->text = ToText(TrophyRule::GetTier(player.trophy));
  trophyLabel->text = Texts::GetCommonInt(player.trophy);
  winPanel->SetActive(isDuel && player.win);
  deck->SetDeck(player.deck);
}

void ShareGameResultPopup::SetResult(const ShareGameResultMessage& result) {
  const bool isDuel = result.contentsType == ContentsMessageTypes::ShareBattleResult;
  const bool isDungeon = result.contentsType == ContentsMessageTypes::ShareWeeklyDungeonResult;
  titleText->text = Texts::clanChatMessage_ShareGameResultTitle();
  sharerInfo->Show(result.sharer, isDuel);
  joinerInfo->Show(result.joiner, isDuel);
  versus->SetActive(isDuel);
  waves->SetActive(!isDuel);
  waveCountLabel->text = Format(Texts::coopResultWaveText(), result.waveRound);
  ticketCountLabel->text = Texts::GetCommonInt(result.ticketCount());
  cleared->SetActive(isDungeon && result.cleared);
  failed->SetActive(isDungeon && !result.cleared);
}

static ShareGameResultMessage ExampleOf(ContentsMessageTypes type) {
  const ShareGameTowerInfo deck = ShareGamePlayerDeck::MakeExample();
  ShareGameResultMessage result;
  result.contentsType = type;
  result.sharer = {"Mira", 1'284, deck, true};
  result.joiner = {"Captain Quill", 3'020, deck, false};
  result.waveRound = result.finalWave = 30;
  result.cleared = true;
  return result;
}
void ShareGameResultPopup::Preview() { SetResult(ExampleOf(ContentsMessageTypes::ShareWeeklyDungeonResult)); }
void ShareGameResultPopup::PreviewDuel() { SetResult(ExampleOf(ContentsMessageTypes::ShareBattleResult)); }

}  // namespace Viza
