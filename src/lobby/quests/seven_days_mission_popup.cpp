#include "lobby/quests/seven_days_mission_popup.h"

#include <algorithm>
#include <array>

#include "core/app_service.h"
#include "core/content/example_content.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/spinner_popup.h"
#include "engine/format.h"
#include "lobby/quests/seven_days_mission_item.h"
#include "lobby/quests/seven_days_mission_reward_box.h"
#include "lobby/quests/seven_days_mission_tab_button.h"
#include "lobby/quests/seven_days_mission_toast.h"
#include "player/backend/quest_component.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "popups/rewards/reward_queue.h"
#include "popups/rewards/shop_reward_icon.h"
#include "records/quests/seven_days_mission_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "texts/quests.h"
#include "texts/text_formats.h"
#include "widgets/badges/red_badge.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(SevenDaysMissionPopup);

static PerWorld<int> s_selectedDayIndex = -1;  // kept after the popup has closed
static auto& Missions() { return PlayerData::instance().sevenDaysMission; }

void SevenDaysMissionPopup::OnCreated() {
  Popup::OnCreated();
  tabGroup->onTabSelected.Add(this, &SevenDaysMissionPopup::SelectTab);
  std::vector<SevenDaysMissionTabButton*> days;
  Object().CollectHereAndBelow(days, true);
  for (SevenDaysMissionTabButton* day : days) {
    m_dayTabs.emplace_back(day);
    day->onDisabledTabClicked.Add(this,
                                  [this, number = std::ssize(m_dayTabs)] { OnLockedDayClicked(number); });
  }
  const auto refresh = [this] {
    if (Object().IsActiveInScene()) UpdateUI();
  };
  PlayerData::instance().SevenDaysMissionChanged.Add(this, [=, this] {
    refresh();
    // The points can also change without flying icons, for example if the reply to a claim was lost.
    if (Missions() && !m_arePointsFlying) UpdateMissionPoint();
  });
  PlayerData::instance().GameProgressChanged.Add(this, [=](ProgressType) { refresh(); });
}

void SevenDaysMissionPopup::OpenWithSetup(std::function<void()> onMissionsEnded) {
  m_onMissionsEnded = std::move(onMissionsEnded);
  if (!Missions()) return Close();
  if (s_selectedDayIndex < 0 || s_selectedDayIndex > Missions()->daysTabUnlockIndex)
    s_selectedDayIndex = std::clamp(Missions()->daysTabUnlockIndex, 0, 6);
  SetupRedBadgeIndex();
  missionPointSlider->SetSilently(SevenDaysMissionHelper::GetSliderValue(Missions()->mainReward));
  UpdateMissionPoint();
  tabGroup->SetTabs(s_selectedDayIndex);
  AppService::Tracking().Event("Seven_Day_Popup_Seen");
}

/// Sets the range of mission ids for each day's badge: from the day's smallest id to its largest.
void SevenDaysMissionPopup::SetupRedBadgeIndex() {
  const auto& days = Missions()->daysTabList;
  for (std::size_t day = 0; day < std::min(days.size(), m_dayTabs.size()); ++day) {
    if (days[day].empty()) continue;
    const auto [first, last] = std::ranges::minmax(days[day], {}, &SevenDaysMission_MissionInfo::id);
    m_dayTabs[day]->Badge().SetIndexRange(first.id, last.id);
  }
}

void SevenDaysMissionPopup::SelectTab(int day) {
  s_selectedDayIndex = day;
  m_order.Reset();
  missionScroll->SetPosition(0);
  UpdateUI();
}

void SevenDaysMissionPopup::OnLockedDayClicked(std::ptrdiff_t day) {
  dayTabLockMessageToast->Show(Format(Texts::sevenDaysMissionToastMessageText(), day), 2);
}

void SevenDaysMissionPopup::OnFrame() {
  const Ticks left = Missions() ? TimeHelper::LeftTicks(Missions()->totalLimitTimestamp) : Ticks(0);
  if (left > Ticks(0)) {
    limitTimeText->text =
        Format(Texts::sevenDaysMissionLimitTimeText(), SevenDaysMissionHelper::PopupTimeToString(left));
    return;
  }
  if (const auto call = std::exchange(m_onMissionsEnded, {})) call();
  Close();
}

void SevenDaysMissionPopup::UpdateUI() {
  if (!Missions()) return Close();
  const auto& rewards = Missions()->mainReward.rewardList;
  for (std::size_t i = 0; i < std::min(rewards.size(), rewardBoxes.size()); ++i)
    rewardBoxes[i]->Bind(rewards[i]);
  for (std::size_t day = 0; day < m_dayTabs.size(); ++day)
    m_dayTabs[day]->SetLock(Missions()->daysTabUnlockIndex < static_cast<int>(day));
  const auto& days = Missions()->daysTabList;
  const auto day = static_cast<std::size_t>(s_selectedDayIndex);
  UpdateMissions(day < days.size() ? days[day] : std::vector<SevenDaysMission_MissionInfo>());
}

void SevenDaysMissionPopup::UpdateMissionPoint() {
  m_arePointsFlying = false;
  currentMissionPointText->text = Texts::GetCommonInt(Missions()->mainReward.currentStepPoint);
  m_pointsTween.Cancel();
  m_pointsTween = TweenSlider(
      *missionPointSlider, SevenDaysMissionHelper::GetSliderValue(Missions()->mainReward), {.seconds = 0.5f});
}

/// Shows the day's missions. When the player opens the day, missions whose reward can be claimed come first,
/// and claimed ones last.
void SevenDaysMissionPopup::UpdateMissions(const std::vector<SevenDaysMission_MissionInfo>& dayMissions) {
  const auto missions =
      m_order.SortRowsOnce(dayMissions, [player = CurrentQuestFacts()](const auto& mission) {
        if (mission.isDone) return 2;
        return SevenDaysMissionHelper::IsMissionGoalSatisfied(player, mission) ? 0 : 1;
      });
  while (m_items.size() < missions.size()) {
    m_items.emplace_back(Instantiate(itemTemplate.name, missionList.Get()).Get<SevenDaysMissionItem>());
    m_items.back()->OnPointsStartFlying = [this] { m_arePointsFlying = true; };
    m_items.back()->MissionPointChanged = [this] {
      if (Missions()) UpdateMissionPoint();
    };
  }
  for (std::size_t i = 0; i < m_items.size(); ++i) {
    m_items[i]->Object().SetActive(i < missions.size());
    if (i < missions.size()) m_items[i]->Setup(*this, missions[i]);
  }
}

// ---- The main rewards, and previews

void SevenDaysMissionPopup::OnClickRewardItem(int index) {
  const auto at = static_cast<std::size_t>(index);
  if (!Missions() || at >= Missions()->mainReward.rewardList.size()) return;
  const SevenDaysMission_MainRewardInfo& reward = Missions()->mainReward.rewardList[at];
  const bool isReached = Missions()->mainReward.currentStepPoint >= reward.missionStepPoint;
  if (isReached && !reward.isDone) return ClaimReward(index, reward);
  rewardBoxes[at]->Icon().ShowInfo();
}

void SevenDaysMissionPopup::ClaimReward(int index, const SevenDaysMission_MainRewardInfo& reward) {
  const auto hideSpinner = ShowSpinner();
  const auto at = static_cast<std::size_t>(index);
  QuestComponent::RequestSevenDaysMissionClaimReward(
      reward.id,
      [=, from = rewardBoxes[at]->Object().WorldPosition()](const AddedResult& added) {
        constexpr std::array kOrdinals{"1st", "2nd", "3rd", "4th", "5th", "6th", "7th"};
        hideSpinner();
        QueueRewards({added}, from);
        AppService::Tracking().Event(at < kOrdinals.size()
                                         ? Format("Seven_Day_Mission_{0}_reward_earned", kOrdinals[at])
                                         : "Seven_Day_Mission_final_reward_earned");
      },
      [hideSpinner](const std::string& error) {
        hideSpinner();
        LogWarning("#ERROR " + error);
      });
}

void SevenDaysMissionPopup::Preview() {
  LoadExampleContent();
  const int now = TimeHelper::NowTimestamp();
  PlayerData_SevenDaysMission missions{.totalLimitTimestamp = now + 500'000, .daysTabUnlockIndex = 2};
  missions.mainReward.currentStepPoint = 240;
  constexpr std::array kStepPoints{100, 200, 300, 400, 600, 800, 1000, 1200};
  constexpr std::array kRewards{1105, 4002, 1007, 1401, 4003, 1108, 1403, 2008};
  for (std::size_t i = 0; i < kStepPoints.size(); ++i)
    missions.mainReward.rewardList.push_back({.id = static_cast<int>(i) + 1,
                                              .missionStepPoint = kStepPoints[i],
                                              .rewardId = kRewards[i],
                                              .isDone = i == 0});
  const std::vector<SevenDaysMission_MissionInfo> day{
      {.id = 301, .type = "Login", .missionCondition1 = 3, .missionPoint = 30, .rewardId = 1102},
      {.id = 302, .type = "KillMonsters", .missionCondition1 = 200, .missionPoint = 30, .rewardId = 1102},
      {.id = 303,
       .type = "AcquireTowersAboveGrade",
       .missionCondition1 = 3,
       .missionCondition2 = 20,
       .missionPoint = 40,
       .rewardId = 1102},
      {.id = 304,
       .type = "ClearDungeonLevelAtFloor",
       .missionCondition1 = 1,
       .missionCondition2 = 2,
       .missionPoint = 40,
       .rewardId = 1102},
      {.id = 305,
       .type = "ReachTotalDiamonds",
       .missionCondition1 = 500,
       .missionPoint = 40,
       .rewardId = 1102,
       .isDone = true}};
  missions.daysTabList.assign(7, day);
  Missions() = missions;
  PlayerData::instance().gameProgress.Set(ProgressType::KillMonstersCount, 230);
  OpenWithSetup();
}
/// Shows the last day, with its missions and the main rewards claimed.
void SevenDaysMissionPopup::PreviewDone() {
  Preview();
  PlayerData_SevenDaysMission& missions = *Missions();
  missions.daysTabUnlockIndex = 6;
  missions.mainReward.currentStepPoint = 1'200;
  for (SevenDaysMission_MainRewardInfo& reward : missions.mainReward.rewardList) reward.isDone = true;
  for (SevenDaysMission_MissionInfo& mission : missions.daysTabList[6]) mission.isDone = true;
  s_selectedDayIndex = 6;
  OpenWithSetup();
}

}  // namespace Viza
