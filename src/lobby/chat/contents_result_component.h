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
  Ref<SceneObject> versus, sharerWinObject, sharerLoseObject, joinerWinObject, joinerLoseObject;  // of a duel
  Ref<SceneObject> cleared, failed;  // of a dungeon
  ShareGameResultMessage m_result;
  COMPONENT(ContentsResultComponent, ClanMessageComponent, titleText, sharerNicknameLabel,
            joinerNicknameLabel, waveCountLabel, versus, sharerWinObject, sharerLoseObject, joinerWinObject,
            joinerLoseObject, cleared, failed, OnDetailClicked)
};

}  // namespace Viza
