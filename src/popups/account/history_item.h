/*
 * Declares a log entry that is filled by one call: SetItem() runs the three Show methods, each of
 * which looks after its own widgets. The previews go through SetItem() too, with sample games.
 */
#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "records/player_history.h"

namespace Viza {

// The names suffice here, as this header uses both types only through references and Ref.
class HistoryDeck;
struct DungeonSelection;

/// A finished game in the battle log: its outcome, the opponent or partner, the rewards, and both decks.
class HistoryItem : public Component {
 public:
  void SetItem(const PlayerData_History& game);
  void Preview();
  void PreviewVoidGame();

 private:
  void ShowOutcomeAndMode(const PlayerData_History& game, const DungeonSelection& dungeon);
  void ShowWaveAndGains(const PlayerData_History& game, const DungeonSelection& dungeon);
  void ShowDecks(const PlayerData_History& game);

  Ref<Image> back, titleIcon, versus;
  // titleText holds the outcome and titleExText the dungeon or mode; only one of them is visible.
  Ref<Label> titleText, titleExText, nicknameText, tierText, trophyText, endedAtText, waveText;
  Ref<Label> trophyDiffText, maxWaveDiffText, coopTicketText, earnedCrownText, wonCoinText, wonDiamondText;
  Ref<SceneObject> trophyPanel;
  // The player's own deck, then the opponent's or partner's.
  Ref<HistoryDeck> deck, otherDeck;
  COMPONENT(HistoryItem, Component, back, titleIcon, titleText, titleExText, nicknameText, tierText,
            trophyText, endedAtText, waveText, trophyDiffText, maxWaveDiffText, coopTicketText,
            earnedCrownText, wonCoinText, wonDiamondText, trophyPanel, versus, deck, otherDeck, Preview,
            PreviewVoidGame)
};

}  // namespace Viza
