#pragma once
#include <functional>
#include <queue>

#include "core/components/clan_badge.h"
#include "core/scenes/panel_content_type.h"
#include "engine/motion/animator.h"
#include "engine/ui/slider.h"
#include "lobby/counters/flying_unit.h"
#include "lobby/counters/subscribe_player_data.h"

namespace Viza {

/// The lobby's own bar, or one in a popup that covers it: that can only be read.
DEFINE_ENUM(TopBarTypes, LobbyMain, Viewer)

/// Who the player is and what they own, across the top of the lobby. Each change is shown: coins and diamonds
/// fly in, one change after the other, and the numbers count.
class TopBar : public ISubscribePlayerData {
 public:
  std::function<void(PanelContentType)> OnClickFocusEvent;  // more coins or diamonds are wanted

  /// It goes up and out of the way.
  void SetHide(bool hide) { m_animator->SetBool("Hide", hide); }
  /// Coins or diamonds still fly in.
  bool IsCounting() const { return queuePlaying || !flyingQueue.empty(); }
  void BindInfo();
  TopBarTypes Type() const { return m_type; }

  void OnCreated() override;
  void OnStarted() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnPlayerDataChanged() override;
  void OnTrophiesChanged(const PlayerDataChangeArgument& change) override;
  void OnExpChanged(const PlayerDataChangeArgument& change) override;
  void OnCounterChanged(const PlayerDataChangeArgument& change) override;
  void OnCoinsChanged(const PlayerDataChangeArgument& change);
  void OnDiamondsChanged(const PlayerDataChangeArgument& change);

 private:
  bool IsAway() const;
  Routine ShowWhatTheLobbyLastShowed();
  void FollowClan();
  void SetClanInfo();
  void Enqueue(const PlayerDataChangeArgument& change, float iconsByLog, const Flying::Look& look,
               const Flying::Counter& counter);
  void AnimateExpSlider(float from, float to, float delay, std::function<void()> onFinal = {});

  void OnClickProfile();
  void OnClickTrophy();
  void OnClickAddCoin();
  void OnClickAddDiamond();

  Ref<ClanBadge> clanBadge;
  Ref<Label> nicknameLabel, levelLabel, trophyLabel, coinText, diamondText;
  Ref<Label> devPlaycountLabel;  // for developers
  Ref<SceneObject> coinIcon, diamondIcon;
  Ref<Slider> expSlider;
  Ref<FlyingUnit> trophyUnit;
  std::queue<std::pair<PlayerDataChangeArgument, std::function<void()>>> flyingQueue;
  bool queuePlaying = false;
  TopBarTypes m_type{};
  Ref<Animator> m_animator;
  COMPONENT(TopBar, ISubscribePlayerData, clanBadge, nicknameLabel, levelLabel, trophyLabel, coinText,
            diamondText, devPlaycountLabel, coinIcon, diamondIcon, expSlider, trophyUnit, OnClickProfile,
            OnClickTrophy, OnClickAddCoin, OnClickAddDiamond)
};

/// What only one type of the bar has.
class TopBarActivationComponent : public Component {
 public:
  TopBarTypes activationType{};
  void OnStarted() override;
  COMPONENT(TopBarActivationComponent, Component, activationType)
};

}  // namespace Viza
