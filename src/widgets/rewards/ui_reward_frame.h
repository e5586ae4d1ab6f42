#pragma once
#include "engine/draw/image.h"
#include "rules/rewards/chest_types.h"
#include "rules/towers/tower_types.h"
#include "widgets/rewards/reward_frame_helper.h"

namespace Viza {

struct MailReward;
struct RewardItem;
struct TrophyReward;

/// The frame of a reward, whose rim shows the rarity. Legendary rewards can also have a glow behind the
/// frame, and a light that moves across it from time to time.
class UIRewardFrame : public Component {
 public:
  void Show(const RewardItem& reward);
  void Show(const TrophyReward& reward);
  void Show(const MailReward& reward);

  // These don't change the frame if the rarity is unknown or `None`.
  void Init(RewardType type);
  void SetupTower(RewardType type, VizaType tower);
  void SetupChest(ChestType chest);
  void UpdateRewardFrame(RewardRarity rarity);

  void OnEnabled() override;

 private:
  void OnShinyEffect(bool on);  // starts or stops the moving light
  Routine Shine();

  Ref<Image> rewardFrame;
  Ref<SceneObject> legendaryBack, shinyEffect;  // shinyEffect contains the moving light; both may be absent
  RoutineHandle m_shine;
  COMPONENT(UIRewardFrame, Component, rewardFrame, legendaryBack, shinyEffect)
};

}  // namespace Viza
