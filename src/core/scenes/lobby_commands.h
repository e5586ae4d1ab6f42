#pragma once
#include <cstdint>
#include <functional>
#include <string_view>

#include "core/scenes/panel_content_type.h"
#include "core/scenes/quorin_popup_flow.h"
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class ScrollTargetContent;
enum class LeaderboardTabType { Local, Global, Weekly };
enum class LeaderboardWeeklyTab { Clan, Individual };

/// The lobby's commands for starting a game.
class IMatchCommand {
 public:
  // Called once, when one of the next three functions opens its popup or page. The popup from which the
  // match was started can then close.
  std::function<void()> OpenedMatchingUI;
  virtual void OpenFriendMatchUI(GameMode gameMode, std::string_view dungeonId = {},
                                 int dungeonLevel = 0) = 0;
  virtual void OpenQuickMatchUI(GameMode gameMode, std::string_view dungeonId = {}, int dungeonLevel = 0) = 0;
  virtual void OpenPlayInClan(GameMode gameMode, std::string_view dungeonId = {}, int dungeonLevel = 0) = 0;
  virtual void OpenMirrorModeInfoUI() = 0;
  /// Asks the player whether to use a ticket for a mirror duel, whatever the mode.
  virtual void PlayEvent(GameMode mode) = 0;

 protected:
  ~IMatchCommand() = default;
};

/// Gives popups and widgets access to the lobby, for example to open one of its pages.
class ILobbyCommand {
 public:
  virtual void GoToLeaderboard(LeaderboardTabType tab = LeaderboardTabType::Global,
                               LeaderboardWeeklyTab weeklyTab = LeaderboardWeeklyTab::Clan,
                               bool immediately = false) = 0;
  virtual void GoToClan() = 0;
  virtual void GoToInventory() = 0;
  virtual void GoToDungeon() = 0;
  virtual void SetLockSwipe(bool on) = 0;
  virtual void FocusPanelItem(PanelContentType panelType) = 0;
  virtual void FocusQuorinChestImmediately() = 0;
  virtual ScrollTargetContent* FocusPanelItem(std::string_view targetKey) = 0;
  // These two add a job that opens a package's popup. The job waits until no other popup, guide or reward is
  // shown, and the player isn't typing or touching the screen.
  virtual void AddShowTierPackage() = 0;
  virtual void AddShowSupportPackageLegend1(VizaType type) = 0;
  /// Opens a popup with a suggestion for a stronger deck, if there is one. With `withoutSubjob`, it opens at
  /// once. Otherwise it waits like the two above.
  virtual void AddCheckGrowthPopup(bool withoutSubjob) = 0;
  virtual void AddSceneSchedule(std::int32_t timestamp, std::function<void()> action) = 0;
  virtual void SetQuorinPopupFlow(const QuorinPopupFlow& flow) = 0;
  virtual QuorinPopupMovement GetQuorinPopupMovement() const = 0;
  virtual SceneObject* EffectsRoot() const = 0;

 protected:
  ~ILobbyCommand() = default;
};

}  // namespace Viza
