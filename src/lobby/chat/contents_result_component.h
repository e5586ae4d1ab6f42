#pragma once
#include "lobby/chat/clan_message_component.h"

namespace Viza {

/// The result of a game that began with an invitation in the clan's chat. A button opens the details.
class ContentsResultComponent : public ClanMessageComponent {
 protected:
  void Show(const ClanMessage& message) override;

 private:
  void OnDetailClicked();

  Ref<Label> titleText, sharerNicknameLabel, joinerNicknameLabel, waveCountLabel;
  // Shown for duels.
  Ref<SceneObject> versusObject, sharerWinObject, sharerLoseObject, joinerWinObject, joinerLoseObject;
  Ref<SceneObject> cleared, failed;  // for dungeons
  ShareGameResultMessage m_result;
  COMPONENT(ContentsResultComponent, ClanMessageComponent, titleText, sharerNicknameLabel,
            joinerNicknameLabel, waveCountLabel, versusObject, sharerWinObject, sharerLoseObject,
            joinerWinObject, joinerLoseObject, cleared, failed, OnDetailClicked)
};

}  // namespace Viza
