#include "popups/ranking/season_leaderboard_title.h"

#include "engine/format.h"
#include "player/player_data.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"
#include "texts/localization_manager.h"
#include "texts/ranking.h"
#include "texts/season.h"

namespace Viza {

REGISTER_COMPONENT(SeasonLeaderboardTitle);

bool SeasonLeaderboardTitle::CurrentSeasonActive() { return TitleData::instance().season().ongoing(); }
Ticks SeasonLeaderboardTitle::TitleDataSeasonStartLeftTicks() {
  return TimeHelper::LeftTicks(TitleData::instance().season().StartDate());
}

void SeasonLeaderboardTitle::SetInfo(int seasonNumber, int rank, bool isBeginner) {
  constexpr int kLastSeasonWithoutLeaderboard = 2;
  const Season& season = TitleData::instance().season();
  const PlayerData& player = PlayerData::instance();
  const bool isCurrentSeason = seasonNumber == season.number;
  const bool hasLeaderboard = seasonNumber > kLastSeasonWithoutLeaderboard;

  std::string name;
  if (hasLeaderboard)
    name = Format(Texts::leaderboardLastSeason(), seasonNumber + season.displayNumber - season.number);
  if (!isBeginner) name += " (" + std::string(Texts::leaderboardExpertText()) + ")";
  seasonText->text = name;
  if (isCurrentSeason) {
    seasonTitle->text = LocalizationManager::GetLocalizedText(player.Language(), season.titles, season.name);
  } else {
    seasonTitle->text = hasLeaderboard ? Texts::leaderboardSeasonEnd() : Texts::seasonPreparingNextSeason();
  }

  seasonRank->Object().SetActive(rank > 0);
  seasonRank->text = Texts::GetOridinalRank(rank);
  const bool isSeasonOver = isCurrentSeason && !CurrentSeasonActive();
  const bool needsMoreTrophies = !isBeginner && isCurrentSeason && !isSeasonOver &&
                                 player.BattleTrophy() < Constants::MAX_BEGINNER_BATTLE_TROPHY;
  seasonJoinCondition->Object().SetActive(isSeasonOver || needsMoreTrophies);
  seasonJoinCondition->text =
      isSeasonOver ? std::string(Texts::leaderboardSeasonEnd())
                   : Format(Texts::leaderboardSeasonCondition(), Constants::MAX_BEGINNER_BATTLE_TROPHY);

  const std::string picture = "leaderboard_title_" + std::to_string(seasonNumber);
  if (!m_backgroundBinder) m_backgroundBinder = std::make_unique<CloudSpriteBinder>(this, titleBgImage.Get());
  if (hasLeaderboard && m_backgroundBinder->BoundKey() != picture) m_backgroundBinder->Bind(picture);
}

}  // namespace Viza
