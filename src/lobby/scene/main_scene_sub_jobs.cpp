#include "lobby/scene/main_scene_sub_jobs.h"

#include <algorithm>

#include "core/debug_extension.h"
#include "core/images/cloud_sprite_cache.h"
#include "core/popups/spinner_popup.h"
#include "engine/clock.h"
#include "engine/json.h"
#include "lobby/scene/main_scene.h"
#include "player/backend/play_fab_communicator.h"
#include "player/backend/season_component.h"
#include "player/badges/sealed_contents_manager.h"
#include "player/changes/player_data_manager.h"
#include "player/guidance/guidance.h"
#include "player/lobby/event_mode_checker.h"
#include "player/player_data.h"
#include "popups/account/image_notice_popup.h"
#include "popups/account/inbox_popup.h"
#include "popups/progression/growth_popup.h"
#include "popups/progression/level_up_popup.h"
#include "popups/quests/attendance_popup.h"
#include "popups/season/season_end_popup.h"
#include "popups/season/season_reset_popup.h"
#include "records/quests/attendance_helper.h"
#include "rules/title_data.h"

namespace Viza {

MainSceneSubJobs::MainSceneSubJobs(MainScene& scene) : SceneSubJobs(scene), m_scene(scene) {}

void MainSceneSubJobs::AddSubJobs(bool isFirstGuideDue) {
  m_scene.StartRoutine(WatchSeasons(), m_seasonRoutine);
  AddShowNotice();
  if (!isFirstGuideDue) AddAttendance();
  AddLoadEventMode();
}

/// Starts the first guide. The next jobs wait until it has ended.
Routine MainSceneSubJobs::StartFirstGuide() {
  GuidanceHelper::CheckMainSceneGuide();
  co_return;
}

// ---- Seasons

/// Converts a time to the clock's UTC ticks. Adds a few ticks, so that a job for this time doesn't run too
/// early.
static std::int64_t UtcTicksJustAfter(DateTime date) {
  constexpr int kSafetyTicks = 10;
  return World::Current().GetClock().UtcTicks() + TimeHelper::LeftTicks(date).count() + kSafetyTicks;
}

static std::int64_t UtcTicksInAMinute() {
  return UtcTicksJustAfter(TimeHelper::UtcNow() + std::chrono::minutes(1));
}

/// Watches for the next season while the lobby is open. The server may publish it some time after the current
/// season has ended.
Routine MainSceneSubJobs::WatchSeasons() {
  constexpr float kPollIntervalSeconds = 15;
  const Season& season = TitleData::instance().season();
  while (true) {
    const int scheduledSeason = season.number;
    AddEndOfSeason();
    AddResetSeason();
    while (season.number == scheduledSeason) {
      co_await Seconds{1};
      if (TimeHelper::LeftTicks(season.EndDate()) > Ticks::zero()) continue;
      co_await RunWithRetries(PlayFabCommunicator::LoadTitleData);
      if (season.number == scheduledSeason) co_await Seconds{kPollIntervalSeconds};
    }
  }
}

void MainSceneSubJobs::AddEndOfSeason() {
  const PlayerData_Season& player = PlayerData::instance().season;
  const Season& season = TitleData::instance().season();
  const bool hasResultToShow = !player.CheckedResult && (player.Number != season.number || !season.ongoing());
  if (hasResultToShow) return Add(SubJob{"endOfSeason", EndOfSeason()});
  if (TimeHelper::LeftTicks(season.EndDate()).count() < 0) return;
  Add(ScheduledSubJob("endOfSeason", EndOfSeason(), UtcTicksJustAfter(season.EndDate())));
  DebugExtension::LogSubjob("Added ScheduledSubJob. (endOfSeason)");
}

void MainSceneSubJobs::AddResetSeason() {
  const Season& season = TitleData::instance().season();
  if (season.ongoing()) {
    if (PlayerData::instance().season.Number != season.number) Add(SubJob{"resetSeason", ResetSeason()});
  } else if (TimeHelper::LeftTicks(season.StartDate()).count() >= 0) {
    Add(ScheduledSubJob("resetSeason", ResetSeason(), UtcTicksJustAfter(season.StartDate())));
    DebugExtension::LogSubjob("Added ScheduledSubJob. (resetSeason)");
  }
}

// EndOfSeason and ResetSeason send a request, and can open a popup with its result. No popup opens if the
// player has left the lobby when the reply arrives, or if the lobby has already shown this result.

Routine MainSceneSubJobs::EndOfSeason() {
  if (PlayerData::instance().season.CheckedResult) co_return;
  const auto hideSpinner = ShowSpinner();
  const auto show = [this, scene = Ref<MainScene>(&m_scene)](const PlayerSeasonResult& result) {
    if (scene && std::exchange(m_shownResultSeason, result.Number) != result.Number)
      scene->OpenPopup<SeasonEndPopup>([&](SeasonEndPopup& popup) { popup.SetData(result); });
  };
  co_await SeasonComponent::EndOfSeason(show, {});
  co_await EndOfFrame{};
  hideSpinner();
}

Routine MainSceneSubJobs::ResetSeason() {
  if (PlayerData::instance().season.Number == TitleData::instance().season().number) co_return;
  const auto hideSpinner = ShowSpinner();
  const auto show = [this, scene = Ref<MainScene>(&m_scene)](const PlayerSeasonResetData& data) {
    const int number = TitleData::instance().season().number;
    if (!scene || std::exchange(m_shownResetSeason, number) == number) return;
    scene->OpenPopup<SeasonResetPopup>([&](SeasonResetPopup& popup) {
      popup.SetData(data);
      popup.onClose.Add(scene.Get(), [] { PlayerDataManager::instance().RefreshLobby(); });
    });
  };
  co_await SeasonComponent::ResetUserSeason(show, {});
  hideSpinner();
  co_await EndOfFrame{};
  if (PlayerData::instance().season.Number != TitleData::instance().season().number)
    Add(ScheduledSubJob("resetSeason", ResetSeason(), UtcTicksInAMinute()));
  AddEndOfSeason();
}

// ---- Inbox and notices

Routine MainSceneSubJobs::ShowInbox() {
  // The mail may have been read or have expired while this job was waiting.
  if (PlayerData::instance().inbox.unread.empty()) co_return;
  // Other jobs, such as the end of the season, can bring more mail. The inbox should only open once.
  if (HasJobs()) co_return AddShowInbox();
  m_scene.OpenPopup<InboxPopup>([](InboxPopup& popup) { popup.SetPopup(PlayerData::instance().inbox); });
}

void MainSceneSubJobs::AddShowNotice() { m_scene.StartRoutine(LoadAndQueueNotice()); }

/// Loads the notice's pictures, and then adds the job that shows it. The notice isn't shown if its title
/// picture is missing, or if it is about a feature that hasn't been opened and announced to the player yet.
Routine MainSceneSubJobs::LoadAndQueueNotice() {
  if (!PlayerData::instance().notice.HasNotice()) co_return;
  const ImageNotice notice = TitleData::instance().notice().imageNotice;
  if (notice.tellsOf && !SealedContentsManager::instance().IsUnsealed(*notice.tellsOf).Confirmed()) co_return;
  const VimoLanguage language = PlayerData::instance().Language();
  std::vector<std::shared_ptr<CloudSprite>> pictures;
  const auto load = [&](const std::string& key) {
    pictures.push_back(CloudSpriteCache::instance()->GetCloudSprite(key));
  };
  load(notice.GetTitleSpriteName(language));
  load(notice.GetBgSpriteName(language));
  if (const ImageNotice::Button* button = notice.GetLinkButton()) load(button->cloudSprite);
  co_await Until{
      [&] { return std::ranges::none_of(pictures, [](const auto& picture) { return picture->IsBusy(); }); }};
  if (pictures.front()->Picture()) Add(SubJob{"imageNotice", ShowNotice(notice)});
}

Routine MainSceneSubJobs::ShowNotice(ImageNotice notice) {
  PlayerData& player = PlayerData::instance();
  if (!player.notice.HasNotice()) co_return;
  m_scene.OpenPopup<ImageNoticePopup>(
      [&](ImageNoticePopup& popup) { popup.SetPopup(notice, player.Language()); });
  player.notice.Read(notice);
}

// ---- Progress, attendance and event mode

void MainSceneSubJobs::OpenGrowthPopup() {
  PlayerDataManager& changes = PlayerDataManager::instance();
  changes.PublishGrowthPopupAvailableNoti();
  if (changes.Suggestion().type == GrowthPopupType::None) return;
  m_scene.OpenPopup<GrowthPopup>([&](GrowthPopup& popup) { popup.SetPopup(changes.Suggestion()); });
}

Routine MainSceneSubJobs::CheckGrowthPopup() {
  OpenGrowthPopup();
  co_await NextFrame{};
}

/// Shows the new level. When the popup is closed, the lobby updates the displayed coins, trophies and so on.
/// It doesn't check for a new tier then.
Routine MainSceneSubJobs::ShowLevelUp(int previous, int level) {
  PlayerDataManager::instance().levelBeforeLevelUp.reset();
  m_scene.OpenPopup<LevelUpPopup>([&](LevelUpPopup& popup) {
    popup.SetPopup(previous, level);
    popup.onClose.Add(&popup, [] { PlayerDataManager::instance().Refresh(false); });
  });
  co_await NextFrame{};
}

Routine MainSceneSubJobs::Attendance() {
  if (!AttendanceHelper::IsPlayerAttendancedToday(PlayerData::instance().attendance,
                                                  TimeHelper::NowTimestamp()))
    m_scene.OpenPopup<AttendancePopup>([](AttendancePopup& popup) { popup.Setup(); });
  co_return;
}

/// Checks whether there is an event mode. Repeats a failed check after a minute, because the lobby may stay
/// open for the whole event.
Routine MainSceneSubJobs::LoadEventMode() {
  EventModeChecker checker;
  co_await checker.Check(true);
  const EventMode* mode = EventModeChecker::CurrentMode();
  Log("[event_mode] result mode: " + (mode ? WriteJson(*mode) : std::string()));
  if (EventModeChecker::CurrentState() == EventModeChecker::State::Failed)
    Add(ScheduledSubJob("loadEventMode", LoadEventMode(), UtcTicksInAMinute()));
}

}  // namespace Viza
