/*
 * Shows one reward of the trophy road and claims it through LobbyComponent. The button's state is
 * worked out from the reward and maxTrophy, in SetUnit and again in each Refresh. When a claim
 * ends, whether it succeeded or failed, OnEarnTrophyReward tells the owner, which can then refresh
 * its rows.
 */
#include "popups/trophies/trophy_graph_unit.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/spinner_popup.h"
#include "engine/format.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"
#include "popups/rewards/reward_info.h"
#include "popups/rewards/reward_queue.h"
#include "popups/trophies/trophy_reward_button.h"
#include "rules/rewards/reward_type.h"
#include "texts/text_formats.h"
#include "widgets/badges/red_badge.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(TrophyGraphUnit);

void TrophyGraphUnit::SetUnit(const TrophyReward& reward, int maxTrophy) {
  m_reward = reward;
  trophyText->text = Texts::GetCommonInt(reward.trophy);
  nameText->text = RewardDisplay::Name(reward);
  normalButton->SetButton(reward, [this] { EarnTrophyReward(); }, [this] { ShowInfo(); });
  normalButton->SetState(StateOf(reward, maxTrophy));
}

void TrophyGraphUnit::SetUnitAsFirst() {
  rewardObject->SetActive(false);
  trophyText->text = "0";
}

void TrophyGraphUnit::Refresh(int maxTrophy) {
  normalButton->SetState(StateOf(m_reward, maxTrophy));
  // SetUnit leaves the badge alone, so a row needs a Refresh after it. TrophyGraph::Init does this
  // through AnimateTrophy.
  UpdateTrophyRewardBadge(*normalButton, m_reward, maxTrophy);
}

void TrophyGraphUnit::Preview() {
  SetUnit({.trophy = 1'400,
           .type = RewardType::Chest,
           .amount = 1,
           .name = "kingsDeath",
           .chest = {.id = "kingsDeath"}},
          1'500);
}

// ---- Taps

/// Called when the player taps the card behind the reward's button. The card works like the button.
void TrophyGraphUnit::OnTapped() { normalButton->OnTapped(); }

void TrophyGraphUnit::EarnTrophyReward() {
  normalButton->SetPending(true);
  // The row may be destroyed before the reply arrives, so the callbacks hold a Ref and test it.
  const Ref<TrophyGraphUnit> self = this;
  const auto endPending = [self] {
    if (self) self->normalButton->SetPending(false);
  };
  // The trophy number and the button's position are copied now, so the success callback can use
  // them even if the row is gone or shows another reward by then.
  LobbyComponent::EarnTrophyReward(
      m_reward.trophy,
      [=, trophy = m_reward.trophy, from = normalButton->Object().WorldPosition()](const AddedResult& added) {
        endPending();
        QueueRewards({added}, from);
        AppService::Tracking().Event(Format("Trophy_Road_claimed_{0}", trophy));
        // The steps above work without the row, so the reward is still queued and tracked if the
        // list has been closed in the meantime.
        if (!self) return;
        self->normalButton->SetState(TrophyRewardButtonState::Earned);
        if (self->OnEarnTrophyReward) self->OnEarnTrophyReward();
      },
      [=] {
        endPending();
        // Refreshes the list, because the reward may already have been claimed.
        if (self && self->OnEarnTrophyReward) self->OnEarnTrophyReward();
      },
      ShowSpinner());
}

void TrophyGraphUnit::ShowInfo() { ShowRewardInfo(normalButton->Object(), m_reward); }

}  // namespace Viza
