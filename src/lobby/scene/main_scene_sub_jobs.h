#pragma once
#include "lobby/scene/scene_sub_jobs.h"
#include "rules/notice.h"

namespace Viza {

class MainScene;

/// The lobby's jobs, such as popups that open when the player is idle.
class MainSceneSubJobs : public SceneSubJobs {
 public:
  explicit MainSceneSubJobs(MainScene& scene);

  /// Adds the jobs for the season, the notice, the attendance calendar and the event mode. With
  /// `isFirstGuideDue`, the calendar is left out.
  void AddSubJobs(bool isFirstGuideDue);
  /// Starts the guide that leads a new player into their first battle.
  void AddFirstGuide() { Add(SubJob{"firstGuide", StartFirstGuide()}); }
  /// Shows the result of the player's season if it has ended and they haven't seen the result yet. Otherwise,
  /// schedules this for the end of the current season, unless that has passed.
  void AddEndOfSeason();
  /// Enters the player into the current season. If it hasn't begun yet, schedules this for its start.
  void AddResetSeason();
  void AddShowInbox() { Add(SubJob{"inbox", ShowInbox()}); }
  /// If the title data has an unread notice for the player, loads its pictures and then shows it.
  void AddShowNotice();
  void AddCheckGrowthPopup() { Add(SubJob{"checkGrowthPopup", CheckGrowthPopup()}); }
  /// Suggests how to strengthen the deck, if there is a suggestion.
  void OpenGrowthPopup();
  void AddShowLevelUp(int previous, int level) { Add(SubJob{"showLevelUp", ShowLevelUp(previous, level)}); }
  /// Shows the attendance calendar if today's reward hasn't been claimed yet.
  void AddAttendance() { Add(SubJob{"attendance", Attendance()}); }
  void AddLoadEventMode() { Add(SubJob{"loadEventMode", LoadEventMode()}); }

 private:
  static Routine StartFirstGuide();
  Routine WatchSeasons();
  Routine EndOfSeason();
  Routine ResetSeason();
  Routine ShowInbox();
  Routine LoadAndQueueNotice();
  Routine ShowNotice(ImageNotice notice);
  Routine CheckGrowthPopup();
  Routine ShowLevelUp(int previous, int level);
  Routine Attendance();
  Routine LoadEventMode();

  MainScene& m_scene;
  int m_shownResultSeason = 0, m_shownResetSeason = 0;  // the seasons whose result and reset were shown
  RoutineHandle m_seasonRoutine;
};

}  // namespace Viza
