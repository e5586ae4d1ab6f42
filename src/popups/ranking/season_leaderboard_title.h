#pragma once
#include <memory>

#include "core/images/cloud_sprite_binder.h"
#include "engine/draw/label.h"
#include "rules/time_helper.h"

namespace Viza {

/// The header of a season's leaderboard.
class SeasonLeaderboardTitle : public Component {
 public:
  /// `rank` is 0 if the player has none.
  void SetInfo(int seasonNumber, int rank, bool isBeginner);

  /// Whether the season of the title data is running, and the time until it begins.
  static bool CurrentSeasonActive();
  static Ticks TitleDataSeasonStartLeftTicks();

  void Preview() { SetInfo(9, 1'204, false); }

 private:
  Ref<Image> titleBgImage;
  Ref<Label> seasonText, seasonTitle, seasonRank, seasonJoinCondition;
  std::unique_ptr<CloudSpriteBinder> m_backgroundBinder;
  COMPONENT(SeasonLeaderboardTitle, Component, titleBgImage, seasonText, seasonTitle, seasonRank,
            seasonJoinCondition, Preview)
};

}  // namespace Viza
