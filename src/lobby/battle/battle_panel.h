#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "lobby/scene/base_panel.h"
#include "player/lobby/battle_arena_notifier.h"

namespace Viza {

class AdvertisementBuffLobby;
class BattleButton;
class LeaderboardBubble;
class MenuBox;
class QuorinButton;
class ShopShortcutButton;

/// The lobby's start page, on which the player starts battles.
class BattlePanel : public BasePanel {
 public:
  BattlePanel() : BasePanel(PageType::Battle) {}
  std::function<void()> OnClickBattleButton, OnClickCoopButton;  // set by the scene

  /// Shows the button of the seven-day missions if they are running, and hides it otherwise.
  void SetSevenDaysMissionButtonActiveBasedOnCheck();
  ShopShortcutButton& GetShopShortcutButton() const { return *shopShortcutButton; }
  void RefreshShopShortcut();

  void OnCreated() override;
  void OnStarted() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;
  void OnPlayerDataChanged() override;
  void OnTierChanged(int previous, int tier) override;
  void OnLevelChanged(int previous, int level) override;
  void OnPanelChanged(bool isCurrent) override;
  bool TryCloseMenuOrCancel() override;
  void Preview();

 private:
  Routine StartUp();
  Routine PollRank();
  Routine ShowSevenDaysCountdown();
  void ShowLoadingState();
  bool IsCentred() const;
  void OnLocalLeaderboardChanged(const LeaderboardPlayer& player, const LeaderboardPlayer* rival,
                                 DateTime endTime);

  void OnQuestButtonClicked();
  void OnMissionButtonClicked();
  void OnLeagueButtonClicked();
  void OnAdBuffButtonClicked();
  void OnAdStoreButtonClicked();
  void OnClickCardChestBtn();
  /// Whether the player has enough tickets for one card chest. If not, shows a message. Ignores `amount`.
  bool CheckPrice(int amount);

  Ref<BattleButton> battleButton;
  Ref<QuorinButton> quorinButton;
  Ref<Button> cardChestButton;
  Ref<SceneObject> sevenDaysMissionButton;
  Ref<Label> sevenDaysTimeText;
  Ref<Label> loadingText;  // the session's loading state, for developers
  Ref<MenuBox> menuBox;
  Ref<LeaderboardBubble> leaderboardBubble;
  Ref<AdvertisementBuffLobby> adBuffLobby;
  Ref<ShopShortcutButton> shopShortcutButton;
  RoutineHandle sevenDaysMissionBtnTimeRoutine, m_leaderboardRoutine;
  bool isNotLobbyStarted = true;
  COMPONENT(BattlePanel, BasePanel, battleButton, quorinButton, cardChestButton, sevenDaysMissionButton,
            sevenDaysTimeText, loadingText, menuBox, leaderboardBubble, adBuffLobby, shopShortcutButton,
            OnQuestButtonClicked, OnMissionButtonClicked, OnLeagueButtonClicked, OnAdBuffButtonClicked,
            OnAdStoreButtonClicked, OnClickCardChestBtn, CheckPrice, Preview)
};

}  // namespace Viza
