#include "popups/ranking/leaderboard_item.h"

#include "core/images/picture_names.h"
#include "core/objects/engine_extensions.h"
#include "core/scenes/spotlight.h"
#include "engine/string_utils.h"
#include "engine/ui/button.h"
#include "player/player_data.h"
#include "player/player_progress.h"
#include "popups/account/player_tooltip.h"
#include "popups/ranking/reward_info_popup.h"
#include "records/dungeons/dungeon_access.h"
#include "records/leaderboard_rows.h"
#include "rules/title_data.h"
#include "texts/clans.h"
#include "texts/ranking.h"
#include "texts/text_formats.h"
#include "widgets/ranks/rank_pictures.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(LeaderboardItem);

using EngineExtensions::SetActiveSafetly;

void LeaderboardItem::SetData(const LeaderboardPlayer& data, TabType tabType, bool isViewingReward,
                              bool isBeginner) {
  m_data = data;
  m_type = tabType;
  m_isBeginnerLeaderboard = isBeginner;
  const int rank = data.position + 1;
  rankText->text = Texts::GetCommonInt(rank);
  rankImage->sprite = RankPictures::Medal(rank);
  back->sprite = RankPictures::Row(rank, data.me());
  flag->sprite = PictureNames::Flag(ToLower(data.country));
  playerName->text = data.name;
  clanName->text = data.clanName.empty() ? std::string(Texts::userInfoNoClan()) : data.clanName;
  SetActiveSafetly(gradientObject, data.quorinPass());
  if (auto* row = Object().Get<Button>()) row->interactable = !isLeaflet && !data.playfab_id.empty();
  ShowResult();
  ShowReward(isViewingReward);
}

void LeaderboardItem::ShowResult() {
  const bool isDungeon = m_type == TabType::Weekly;
  const auto result = LeaderboardRows::ReadWeeklyResult(
      m_data.weekly_point, DungeonHelper::GetCurrentWeekly(CurrentDungeonFacts()).finalWave);
  dungeon->SetActive(isDungeon);
  completedObject->SetActive(isDungeon && result.completed);
  waveText->text = Texts::GetCommonInt(result.wave);
  dungeonPointText->text = Texts::GetCommonInt(result.points);
  pointText->Object().SetActive(!isDungeon);
  pointText->text = Texts::GetCommonInt(m_data.point);
}

std::vector<MailReward> LeaderboardItem::Rewards() const {
  const Leaderboard& table = TitleData::instance().leaderboard();
  const int rank = m_data.position + 1;
  if (m_type == TabType::Global) return table.GetSeasonReward(rank, m_isBeginnerLeaderboard);
  if (m_type == TabType::Weekly)
    return table.GetWeeklyReward(DungeonHelper::GetCurrentWeekly(CurrentDungeonFacts()).rewardId, rank);
  // The daily league only rewards players who have points.
  if (m_data.point == 0) return {};
  const PlayerData& player = PlayerData::instance();
  const std::string& group = player.leaderboard.group;
  std::vector<MailReward> rewards = table.GetGroupReward(group.substr(0, group.find('-')), rank);
  for (MailReward& reward : rewards) reward.amount = player.battleArena.CalcualteBoostReward(reward.amount);
  return rewards;
}

Sprite LeaderboardItem::ChestPicture() const {
  const int rank = m_data.position + 1;
  if (m_type == TabType::Global) return RankPictures::SeasonChest(rank, m_isBeginnerLeaderboard);
  if (m_type == TabType::Weekly)
    return RankPictures::DungeonChest(DungeonHelper::GetCurrentWeekly(CurrentDungeonFacts()).rewardId, rank);
  return RankPictures::Chest(rank);
}

void LeaderboardItem::ShowReward(bool isViewingReward) {
  const std::vector<MailReward> rewards = Rewards();
  const bool showsAmount = m_type == TabType::Local;
  rewardButton->SetActive(isViewingReward && !rewards.empty());
  rewardAmountText->Object().SetActive(showsAmount);
  if (rewards.empty()) return;
  rewardImage->sprite = showsAmount ? Sprite(RewardDisplay::PictureName(rewards.front())) : ChestPicture();
  rewardAmountText->text = Texts::GetCommonInt(rewards.front().amount);
}

void LeaderboardItem::OnTapped() {
  Spotlight::sceneCommand()->OpenPopup<PlayerTooltip>([this](PlayerTooltip& tooltip) {
    tooltip.Bind(m_data.playfab_id, m_data.name, Object().WorldPosition());
  });
}

void LeaderboardItem::OnRewardClicked() {
  if (isLeaflet) return;
  Spotlight::sceneCommand()->OpenPopup<RewardInfoPopup>([this](RewardInfoPopup& popup) {
    popup.SetPopup(Texts::leaderboardRankReward(), Rewards(), m_data.position + 1, ChestPicture());
  });
}

void LeaderboardItem::Preview() {
  SetData({.position = 1,
           .point = 12'850,
           .name = "Mira",
           .country = "FR",
           .purchased = "true",
           .clanName = "Night Watch",
           .weekly_point = "35_1200"},
          TabType::Weekly, true);
}

}  // namespace Viza
