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

/// LobbyMain is the lobby's own bar. Viewer is a bar in a popup; the buttons of this bar don't react.
DEFINE_ENUM(TopBarTypes, LobbyMain, Viewer)

/// Shows the player's name, clan badge, level, trophies, coins and diamonds at the top of the screen.
class TopBar : public ISubscribePlayerData {
 public:
  // Called when the player taps the button for more coins or diamonds.
  std::function<void(PanelContentType)> OnClickFocusEvent;

  /// Moves the bar out of the screen, or back into it.
  void SetHide(bool hide) { m_animator->SetBool("Hide", hide); }
  /// Whether a change of coins or diamonds is being animated or waits for its turn.
  bool IsAnimating() const { return queuePlaying || !flyingQueue.empty(); }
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
  bool IsInClosedPopup() const;
  Routine ShowLastDisplayedValues();
  void SubscribeToClanChanges();
  void SetClanInfo();
  void AnimateChange(const PlayerDataChangeArgument& change, float iconCountFactor,
                     const Flying::IconStyle& style, const Flying::CounterWidgets& counter);
  void AnimateExpSlider(float from, float to, float delay, std::function<void()> onFinal = {});

  void OnClickProfile();
  void OnClickTrophy();
  void OnClickAddCoin();
  void OnClickAddDiamond();

  Ref<ClanBadge> clanBadge;
  Ref<Label> nicknameLabel, levelLabel, trophyLabel, coinText, diamondText;
  Ref<Label> devPlaycountLabel;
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

/// Shows its object only in bars of the type `activationType`.
class TopBarActivationComponent : public Component {
 public:
  TopBarTypes activationType{};
  void OnStarted() override;
  COMPONENT(TopBarActivationComponent, Component, activationType)
};

}  // namespace Viza
