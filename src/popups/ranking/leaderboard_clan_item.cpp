#include "popups/ranking/leaderboard_clan_item.h"

#include "player/backend/clan_component.h"
#include "player/player_progress.h"
#include "records/dungeons/dungeon_access.h"
#include "records/leaderboard_rows.h"
#include "rules/dungeons/dungeon.h"
#include "texts/text_formats.h"
#include "widgets/ranks/rank_pictures.h"

namespace Viza {

REGISTER_COMPONENT(LeaderboardClanItem);

void LeaderboardClanItem::SetData(const LeaderboardClan& data) {
  m_data = data;
  const int rank = data.position + 1;
  const Dungeon_WeeklyDungeon dungeon = DungeonHelper::GetCurrentClan(CurrentDungeonFacts());
  const auto result = LeaderboardRows::ReadWeeklyResult(data.weeklyPoint, dungeon.finalWave);
  rankText->text = Texts::GetCommonInt(rank);
  rankImage->sprite = RankPictures::Medal(rank);
  back->sprite = RankPictures::Row(rank, ClanComponent::IsMyClanByName(data.name));
  rewardImage->sprite = RankPictures::DungeonChest(dungeon.rewardId, rank);
  rewardImage->Object().SetActive(static_cast<bool>(rewardImage->sprite));  // only some ranks win a chest
  badge->Bind(data.emblemIndex, data.emblemColor);
  nameLabel->text = data.name;
  waveText->text = Texts::GetCommonInt(result.wave);
  dungeonPointText->text = Texts::GetCommonInt(result.points);
  completedObject->SetActive(result.completed);
}

void LeaderboardClanItem::Preview() {
  SetData({.position = 1,
           .name = "Night Watch",
           .emblemIndex = 3,
           .emblemColor = "FF4D6D",
           .weeklyPoint = "35_1200"});
}

}  // namespace Viza
