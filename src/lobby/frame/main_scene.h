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
#include "lobby/frame/main_scene_sub_jobs.h"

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

/// The lobby: home between the battles. It builds the pages, shows what there is to tell, and answers whoever
/// wants to lead the player to a page or into a match.
///
/// Its operations stand in chapters: this one's .cpp has its life and its pages, lobby_commands.cpp the ways
/// through the lobby, match_commands.cpp those into a match.
class MainScene : public BaseScene, public IMatchCommand, public ILobbyCommand {
 public:
  static MainScene* Instance();

  // ---- Pages
  /// The page of a class; null while it isn't built.
  template <class T>
  T* GetPanel() const {
    for (const Ref<BasePanel>& panel : panels)
      if (T* found = dynamic_cast<T*>(panel.Get())) return found;
    return nullptr;
  }
  /// False when another page has the key already.
  bool AddPanelContentType(const std::string& key, BasePanel& page);
  PageType CurrentPage() const override;
  /// The pages are there, and touches reach them.
  bool CanBeTouched() const;
  /// Nothing talks to the player.
  bool IsIdle() const override;

  // ---- Into a match
  void PlayBattle();
  void OpenFriendMatchUI(GameMode gameMode, std::string_view dungeonId, int dungeonLevel) override;
  void OpenQuickMatchUI(GameMode gameMode, std::string_view dungeonId, int dungeonLevel) override;
  void OpenPlayInClan(GameMode gameMode, std::string_view dungeonId, int dungeonLevel) override;
  void OpenMirrorModeInfoUI() override;
  void PlayEvent(GameMode mode) override;
  /// The choice of the other game modes. The callback runs once it stands.
  void OpenQuorinModePopup(const std::function<void()>& onOpened = {});

  // ---- Through the lobby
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
  /// All that a freshly started game would know and tell, for a lobby that has stayed open over midnight.
  Routine BeginDay();
  /// As soon as nothing else talks to the player.
  void ShowLevelUp(int previous, int level);
  void SetQuorinPopupFlow(const QuorinPopupFlow& flow) override { quorinPopupFlow = flow; }
  QuorinPopupMovement GetQuorinPopupMovement() const override { return quorinPopupFlow.Movement; }
  SceneObject* EffectsRoot() const override;
  void OnEscapeButtonClicked() override;
  void ChangedHasNewMessage(bool hasNewMessage) override;

  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void OnPaused(bool paused) override;
  void OnFocus(bool focus) override;
  void OnDestroyed() override;
  void Preview();

 private:
  Routine StartUp();
  static Routine LetLoadingFade();
  static Routine ShowWhatIsWon();
  Routine LetGainsBeSeen();
  Routine ShowUnsealed(std::vector<SealedContentsTypes> types);
  static Routine CheckNickName();
  Routine WelcomeNewPlayer();
  static void CheckWinnerBoost();
  void SetupPushAction();
  void LoadPanels();
  template <class T>
  T* AddPanel(const TemplateName& source);
  void OnPanelChanged(PageType page);
  void OnPanelVisible(PageType page, bool visible);
  void SetExitTime();
  Routine BeginAnew(std::string reason);

  void OpenMatching(int estimatedSeconds, std::function<void()> afterLeave);
  void TellOfMatching();
  void GiveUpMatch();
  void AskForMirrorTicket();
  void OfferMirrorTicket();
  void PayForMirrorMode();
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
  std::map<std::string, Ref<BasePanel>, std::less<>>
      panelContentMap;  // which page has the place with this key
  std::vector<Ref<BasePanel>> panels;
  std::unique_ptr<MainSceneSubJobs> subJobs;
  QuorinPopupFlow quorinPopupFlow;  // for the next time that the game modes are opened
  int pauseBeginTime = 0;           // in Unix seconds; 0: the player was never away
  Ref<MatchingPopup> m_matching;    // while an opponent is looked for
  COMPONENT(MainScene, BaseScene, shopPanelTemplate, deckPanelTemplate, battlePanelTemplate,
            guildPanelTemplate, panelHolder, mainCover, naviBar, topBar, Preview)
};

}  // namespace Viza
