#pragma once
#include "lobby/frame/scene_sub_jobs.h"
#include "rules/notice.h"

namespace Viza {

class MainScene;

/// What the lobby has to do and to tell by itself after its start.
class MainSceneSubJobs : public SceneSubJobs {
 public:
  explicit MainSceneSubJobs(MainScene& scene);

  /// Whom a guide leads through the lobby isn't shown the calendar as well.
  void AddSubJobs(bool isGuided);
  /// Leads a new player into his first battle.
  void AddFirstGuide() { Add(SubJob{"firstGuide", FirstGuide()}); }
  /// At once for a season that the player hasn't closed, otherwise when the season ends.
  void AddEndOfSeason();
  /// The player enters a season that has begun, or that begins while the lobby is open.
  void AddResetSeason();
  /// The player's letters, as soon as nothing else talks to him.
  void AddShowInbox() { Add(SubJob{"inbox", ShowInbox()}); }
  /// The content's notice, once for each player, as soon as its pictures are here.
  void AddShowNotice();
  void AddCheckGrowthPopup() { Add(SubJob{"checkGrowthPopup", CheckGrowthPopup()}); }
  /// Suggests how the deck could be stronger, if it could.
  void OpenGrowthPopup();
  void AddShowLevelUp(int previous, int level) { Add(SubJob{"showLevelUp", ShowLevelUp(previous, level)}); }
  /// Today's reward, until it is taken.
  void AddAttendance() { Add(SubJob{"attendance", Attendance()}); }
  void AddCheckEventMode() { Add(SubJob{"checkEventMode", CheckEventMode()}); }

 private:
  static Routine FirstGuide();
  Routine FollowSeasons();
  Routine EndOfSeason();
  Routine ResetSeason();
  Routine ShowInbox();
  Routine LoadNotice();
  Routine ShowNotice(ImageNotice notice);
  Routine CheckGrowthPopup();
  Routine ShowLevelUp(int previous, int level);
  Routine Attendance();
  Routine CheckEventMode();

  MainScene& m_scene;
  int m_toldResult = 0, m_toldReset = 0;  // the seasons of which the player has read these
  RoutineHandle m_seasons;
};

}  // namespace Viza
