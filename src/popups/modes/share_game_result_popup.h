#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "records/clans/clan_messages.h"

namespace Viza {

class ShareGamePlayerDeck;

/// One of the two players of a shared game, with their trophies and deck.
class ShareGamePlayerInfo : public Component {
 public:
  void Show(const ShareGamePlayer& player, bool isDuel);

 private:
  Ref<Label> nicknameLabel, tierLabel, trophyLabel;
  Ref<SceneObject> winPanel;
  Ref<ShareGamePlayerDeck> deck;
  COMPONENT(ShareGamePlayerInfo, Component, nicknameLabel, tierLabel, trophyLabel, winPanel, deck)
};

/// The result of a game that two members of a clan have arranged in the clan's chat.
class ShareGameResultPopup : public Popup {
 public:
  void SetResult(const ShareGameResultMessage& result);
  void Preview();
  void PreviewDuel();

 private:
  Ref<Label> titleText, waveCountLabel, ticketCountLabel;
  Ref<SceneObject> versus, waves, cleared, failed;
  Ref<ShareGamePlayerInfo> sharerInfo, joinerInfo;
  COMPONENT(ShareGameResultPopup, Popup, titleText, waveCountLabel, ticketCountLabel, versus, waves, cleared,
            failed, sharerInfo, joinerInfo, Preview, PreviewDuel)
};

}  // namespace Viza
