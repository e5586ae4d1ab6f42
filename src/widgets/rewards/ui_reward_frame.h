#pragma once
#include "engine/draw/image.h"
#include "rules/rewards/chest_types.h"
#include "rules/towers/tower_types.h"
#include "widgets/rewards/reward_frame_helper.h"

namespace Viza {

struct MailReward;
struct RewardItem;
struct TrophyReward;

/// The frame of a reward, whose rim tells how precious it is. Behind something legendary it glows, and now
/// and then a light goes over it.
class UIRewardFrame : public Component {
 public:
  void Show(const RewardItem& reward);
  void Show(const TrophyReward& reward);
  void Show(const MailReward& reward);

  // Each leaves the frame as it is when it can't tell the worth.
  void Init(RewardType type);
  void SetupTower(RewardType type, VizaType tower);
  void SetupChest(ChestType chest);
  void UpdateRewardFrame(RewardRarity rarity);

  void OnEnabled() override;

 private:
  void OnShinyEffect(bool on);
  Routine Shine();

  Ref<Image> rewardFrame;
  Ref<SceneObject> legendaryBack, shinyEffect;  // the latter holds the light; both may be absent
  RoutineHandle m_shine;
  COMPONENT(UIRewardFrame, Component, rewardFrame, legendaryBack, shinyEffect)
};

}  // namespace Viza
