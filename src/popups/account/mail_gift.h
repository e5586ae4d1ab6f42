#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "records/inbox.h"

namespace Viza {

class UIRewardFrame;

/// A reward in a mail. Tapping it shows its details.
class MailGift : public Component {
 public:
  void Show(const Mail& mail, const MailReward& reward);
  void OnClicked();

 private:
  Ref<UIRewardFrame> rewardFrame;
  Ref<Image> icon;
  Ref<Label> amountText;
  Ref<SceneObject> limitedObject;
  MailReward m_reward;
  COMPONENT(MailGift, Component, rewardFrame, icon, amountText, limitedObject, OnClicked)
};

}  // namespace Viza
