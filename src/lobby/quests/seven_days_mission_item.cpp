#include "lobby/quests/seven_days_mission_item.h"

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "player/backend/quest_component.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "popups/rewards/reward_queue.h"
#include "popups/rewards/shop_reward_icon.h"
#include "records/dungeons/dungeon_access.h"
#include "records/quests/seven_days_mission_helper.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "texts/enum_texts.h"
#include "texts/rarity_texts.h"
#include "texts/text_formats.h"
#include "widgets/badges/red_badge.h"

namespace Viza {

REGISTER_COMPONENT(SevenDaysMissionItem);

void SevenDaysMissionItem::Setup(Popup& popup, const SevenDaysMission_MissionInfo& mission) {
  const QuestFacts player = CurrentQuestFacts();
  m_popup = &popup;
  m_mission = mission;
  const bool isClaimable = SevenDaysMissionHelper::IsClaimable(player, mission);
  ShowGoal({.name = GetMissionTitleText(mission),
            .progress = SevenDaysMissionHelper::GetMissionProgress(player, mission),
            .maximum = SevenDaysMissionHelper::GetMaxValue(mission),
            .isDone = mission.isDone,
            .isClaimable = isClaimable});
  missionPointAmountText->text = Texts::GetCommonInt(mission.missionPoint);
  moveButton->SetActive(!mission.isDone && !isClaimable);
  rewardIcon->BindIcon(mission.rewardId);
  redBadge->SetIndex(mission.id);
}

std::string SevenDaysMissionItem::GetMissionTitleText(const SevenDaysMission_MissionInfo& mission) {
  const SevenDaysMissionType type = SevenDaysMissionHelper::GetMissionType(mission);
  const std::string_view pattern = Texts::sevenDaysMissionTypeToStringMap[type];
  const int first = mission.missionCondition1, second = mission.missionCondition2;
  if (pattern.empty()) return mission.type;
  if (type == SevenDaysMissionType::ClearDungeonLevelAtFloor)
    return Format(pattern, DungeonHelper::GetDungeonName(first, second));
  if (type == SevenDaysMissionType::AcquireTowersAboveGrade)
    return Format(pattern, Texts::GetRarity(SevenDaysMissionHelper::GetGrade(mission)), second);
  return Format(pattern, Texts::GetCommonInt(first), second);
}

void SevenDaysMissionItem::OnClickMove() {
  ILobbyCommand* lobby = Spotlight::lobbyCommand();
  CloseSafely(m_popup.Get());
  if (!lobby) return;
  switch (SevenDaysMissionHelper::GetMissionType(m_mission)) {
    case SevenDaysMissionType::ClearDungeonLevelAtFloor:
      return lobby->GoToDungeon();
    case SevenDaysMissionType::ReachTotalDiamonds:
      return lobby->FocusPanelItem(PanelContentType::ShopDiamond);
    case SevenDaysMissionType::OpenShopChests:
    case SevenDaysMissionType::AcquireTowersAboveGrade:
      return lobby->FocusPanelItem(PanelContentType::ShopChest);
    case SevenDaysMissionType::ReachLevelAnyTower:
    case SevenDaysMissionType::ExceedCriticalDamage:
      return lobby->GoToInventory();
    default:
      return;  // the page behind this popup already has the button for battles
  }
}

// ---- Claiming the reward

void SevenDaysMissionItem::OnClickComplete() {
  if (!IsClaimable()) return ShowWhyNotClaimable();
  const auto hideSpinner = ShowSpinner();
  const Ref<SevenDaysMissionItem> self = this;
  QuestComponent::RequestSevenDaysMissionDone(
      m_mission.id,
      [=, mission = m_mission, points = PlayerData::instance().Clover(),
       from = rewardIcon->Object().WorldPosition()](const AddedResult& added) {
        hideSpinner();
        QueueRewards({added}, from, [] { PlaySound("Purchased"); });
        if (self) self->OnRewardClaimed(mission, points);
      },
      [hideSpinner](const std::string& error) {
        hideSpinner();
        LogWarning("#ERROR " + error);
      });
}

/// Shows the points that the mission has given. The mission is a parameter, because the row may show another
/// one when the reply arrives.
void SevenDaysMissionItem::OnRewardClaimed(const SevenDaysMission_MissionInfo& mission, int pointsBefore) {
  AppService::Tracking().Event(
      Format("Seven_Day_Mission_D{0}_mission_{1}_complete", mission.id / 100, mission.id % 100));
  const int points = PlayerData::instance().Clover() - pointsBefore;
  if (points == 0) return;
  if (OnPointsStartFlying) OnPointsStartFlying();
  PlayerDataManager::instance().Show({.counter = AddAmountType::Clover,
                                      .addAmount = points,
                                      .from = missionPointObj->WorldPosition(),
                                      .overPopups = true,
                                      .flyingType = FlyingType::Mass,
                                      .onFinal = [changed = MissionPointChanged] {
                                        PlayerData::instance().InvokeGameProgressChanged();
                                        if (changed) changed();
                                      }});
}

}  // namespace Viza
