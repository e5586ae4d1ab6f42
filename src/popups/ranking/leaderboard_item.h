#pragma once
#include "core/scenes/lobby_commands.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "records/leaderboard_records.h"

namespace Viza {

/// A player in a leaderboard: in the group of the battle arena, in the season, or in the week's dungeon.
class LeaderboardItem : public Component {
 public:
  using TabType = LeaderboardTabType;
  bool isLeaflet = false;  // pinned below the list, where it only tells the rank

  /// With `isSpecial` the rewards are those of the beginners' season.
  void SetData(const LeaderboardPlayer& data, TabType tabType, bool isViewingReward, bool isSpecial = false);
  /// Tells more of the player.
  void OnTapped();
  void OnRewardClicked();
  void Preview();

 private:
  std::vector<MailReward> Rewards() const;
  Sprite Chest() const;
  void ShowResult();
  void ShowReward(bool isViewingReward);

  Ref<Image> rankImage, back, flag, rewardImage;
  Ref<Label> rankText, playerName, clanName, pointText, waveText, dungeonPointText, rewardAmountText;
  Ref<SceneObject> rewardButton, dungeon, gradientObject, completedObject;
  LeaderboardPlayer m_data;
  TabType m_type = TabType::Global;
  bool m_isSpecial = false;
  COMPONENT(LeaderboardItem, Component, rankImage, back, flag, rewardImage, rankText, playerName, clanName,
            pointText, waveText, dungeonPointText, rewardAmountText, rewardButton, dungeon, gradientObject,
            completedObject, OnTapped, OnRewardClicked, Preview)
};

}  // namespace Viza
