#pragma once
#include "engine/draw/image.h"
#include "engine/ui/button.h"
#include "lobby/chat/clan_message_component.h"
#include "rules/time_helper.h"

namespace Viza {

class ShareGamePlayerDeck;

/// An invitation to a battle, to a co-op game or into the clan's dungeon, with a button to join.
class ContentsMessageComponent : public ClanMessageComponent {
 public:
  void OnFrame() override;

 protected:
  void Show(const ClanMessage& message) override;

 private:
  void UpdateDungeonInfo();
  void OnJoinClicked();

  Ref<Image> modeImage;
  Ref<Label> nicknameLabel, descText, joinText, finalWaveText, heartCountText;
  Ref<SceneObject> dungeonInfo;
  Ref<Button> joinButton;
  Ref<ShareGamePlayerDeck> deck;
  ShareGameMessage m_invitation;
  TimeHelper::SecondTicker m_updateTimer;
  COMPONENT(ContentsMessageComponent, ClanMessageComponent, modeImage, nicknameLabel, descText, joinText,
            finalWaveText, heartCountText, dungeonInfo, joinButton, deck, OnJoinClicked)
};

}  // namespace Viza
