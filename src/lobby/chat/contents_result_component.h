#pragma once
#include "lobby/chat/clan_message_component.h"

namespace Viza {

/// How a battle ended that had begun with an invitation. The details are a tap away.
class ContentsResultComponent : public ClanMessageComponent {
 protected:
  void Show(const ClanMessage& message) override;

 private:
  void OnDetailClicked();

  Ref<Label> titleText, sharerNicknameLabel, joinerNicknameLabel, waveCountLabel;
  Ref<SceneObject> sharerWinObject, joinerWinObject;  // of a duel
  Ref<SceneObject> waves, cleared, failed;
  ShareGameResultMessage m_result;
  COMPONENT(ContentsResultComponent, ClanMessageComponent, titleText, sharerNicknameLabel,
            joinerNicknameLabel, waveCountLabel, sharerWinObject, joinerWinObject, waves, cleared, failed,
            OnDetailClicked)
};

}  // namespace Viza
