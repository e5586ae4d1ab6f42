#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/scenes/base_scene.h"
#include "core/scenes/lobby_commands.h"
#include "engine/templates.h"
#include "lobby/scene/main_scene_sub_jobs.h"

namespace Viza {

enum class SealedContentsTypes;
class BasePanel;
class MainCover;
class MainServerChecker;
class MatchingPopup;
class NaviBar;
class PageSwiper;
class SceneScheduler;
class TopBar;

/// The lobby. It creates the pages, shows announcements, and has functions that open a page or start a match.
///
/// Its functions are in three files: main_scene.cpp has the life cycle and the pages,
/// main_scene_navigation.cpp the navigation, and main_scene_matches.cpp the matches.
class MainScene : public BaseScene, public IMatchCommand, public ILobbyCommand {
 public:
  static MainScene* Instance();

  // ---- Pages and state
  /// Returns the page of class T, or null if it doesn't exist yet.
  template <class T>
  T* GetPanel() const {
    for (const Ref<BasePanel>& panel : panels)
      if (T* found = dynamic_cast<T*>(panel.Get())) return found;
    return nullptr;
  }
  /// Registers the page for the key of one of its sections. Returns false if the key is already taken.
  bool AddPanelContentType(const std::string& key, BasePanel& page);
  PageType CurrentPage() const override;
  /// Whether the pages exist and can be touched.
  bool CanBeTouched() const;
  /// Whether no guide runs, no popup is open and no gains wait to be shown.
  bool IsIdle() const override;

  // ---- Matches
  void PlayBattle();
  void OpenFriendMatchUI(GameMode gameMode, std::string_view dungeonId, int dungeonLevel) override;
  void OpenQuickMatchUI(GameMode gameMode, std::string_view dungeonId, int dungeonLevel) override;
  void OpenPlayInClan(GameMode gameMode, std::string_view dungeonId, int dungeonLevel) override;
  void OpenMirrorModeInfoUI() override;
  void PlayEvent(GameMode mode) override;
  /// Opens the popup with the Quorin modes, and then calls `onOpened`.
  void OpenQuorinModePopup(const std::function<void()>& onOpened = {});

  // ---- Navigation, announcements and other commands
  void GoToLeaderboard(LeaderboardTabType tab, LeaderboardWeeklyTab weeklyTab, bool immediately) override;
  void GoToClan() override;
  void GoToInventory() override;
  void GoToDungeon() override;
  void SetLockSwipe(bool on) override;
  void FocusPanelItem(PanelContentType panelType) override;
  ScrollTargetContent* FocusPanelItem(std::string_view targetKey) override;
  void FocusQuorinChestImmediately() override;
  void AddShowTierPackage() override;
  void AddShowSupportPackageLegend1(VizaType type) override;
  void AddCheckGrowthPopup(bool withoutSubjob) override;
  void AddSceneSchedule(std::int32_t timestamp, std::function<void()> action) override;
  /// Updates the data and the announcements of a lobby that is open at midnight in UTC.
  Routine UpdateForNewDay();
  /// Queues the popup that shows the new level.
  void QueueLevelUpPopup(int previous, int level);
  void SetQuorinPopupFlow(const QuorinPopupFlow& flow) override { quorinPopupFlow = flow; }
  QuorinPopupMovement GetQuorinPopupMovement() const override { return quorinPopupFlow.Movement; }
  SceneObject* EffectsRoot() const override;
  void OnEscapeButtonClicked() override;
  void ChangedHasNewMessage(bool hasNewMessage) override;

  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void OnPauseChanged(bool paused) override;
  void OnFocusChanged(bool focus) override;
  void OnDestroyed() override;
  void Preview();

 private:
  Routine StartUp();
  void ReportMissedBattle(const std::string& message);
  Routine OpenWhatIsDue(QuorinPopupFlow lastDungeon);
  static Routine WaitForLoadingToEnd();
  static Routine ShowRewardsAfterLoading();
  Routine WaitUntilIdle();
  Routine AnnounceUnsealedFeatures(std::vector<SealedContentsTypes> types);
  void AddUnsealedFeatures(const std::vector<SealedContentsTypes>& types);
  static Routine CheckNickName();  // gives the player a name if they have none
  Routine WelcomeNewPlayer();
  static void CheckWinnerBoost();  // if the player has used the boost, starts the wait for the next one
  void SetupPushAction();
  Routine ShowNewMail();
  void LoadPanels();
  template <class T>
  T* AddPanel(const TemplateName& source);
  void OnPanelChanged(PageType page);
  void OnPanelVisible(PageType page, bool visible);
  void SetExitTime();
  Routine RestartSession(std::string reason);

  void OpenMatchingPopup(int estimatedSeconds, std::function<void()> afterCancel);
  void NotifyMatchingUIOpened();
  void OnMatchFailed();
  void AskToUseMirrorTicket();
  void AskToBuyMirrorTicket();
  void PayAndPlayMirrorMode();
  void PlayMirrorMode();
  void SearchAgain();
  void ReturnMirrorModeTicket();
  void Alert(std::string_view title, std::string_view text);
  void OpenExitPopup();

  TemplateName shopPanelTemplate, deckPanelTemplate, battlePanelTemplate, guildPanelTemplate;
  Ref<PageSwiper> panelHolder;
  Ref<MainCover> mainCover;
  Ref<NaviBar> naviBar;
  Ref<MainServerChecker> serverChecker;
  Ref<TopBar> topBar;
  Ref<SceneScheduler> sceneScheduler;
  /// The page of each section, by the section's key.
  std::map<std::string, Ref<BasePanel>, std::less<>> panelContentMap;
  std::vector<Ref<BasePanel>> panels;
  std::unique_ptr<MainSceneSubJobs> subJobs;
  QuorinPopupFlow quorinPopupFlow;  // selects the dungeon to which QuorinPopup scrolls when it opens
  int pauseBeginTime = 0;           // Unix time at which the game last lost the focus or was paused; 0: never
  RoutineHandle m_startUpRoutine, m_newMailRoutine;
  Ref<MatchingPopup> m_matchingPopup;  // shown during a search for an opponent or partner
  COMPONENT(MainScene, BaseScene, shopPanelTemplate, deckPanelTemplate, battlePanelTemplate,
            guildPanelTemplate, panelHolder, mainCover, naviBar, topBar, Preview)
};

}  // namespace Viza
