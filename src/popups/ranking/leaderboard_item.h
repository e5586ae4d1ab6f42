#pragma once
#include "core/scenes/lobby_commands.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "records/leaderboard_records.h"

namespace Viza {

/// A player in a leaderboard: of the daily league, the season, or the weekly dungeon.
class LeaderboardItem : public Component {
 public:
  using TabType = LeaderboardTabType;
  bool isLeaflet = false;  // whether it is the player's own row below the list, which can't be tapped

  /// `isBeginner` selects the rewards of the beginners' leaderboard. It only matters for a season's
  /// leaderboard.
  void SetData(const LeaderboardPlayer& data, TabType tabType, bool isViewingReward, bool isBeginner = false);
  /// Opens a tooltip with a button for the player's profile.
  void OnTapped();
  void OnRewardClicked();
  void Preview();

 private:
  std::vector<MailReward> Rewards() const;
  Sprite ChestPicture() const;
  void ShowResult();
  void ShowReward(bool isViewingReward);

  Ref<Image> rankImage, back, flag, rewardImage;
  Ref<Label> rankText, playerName, clanName, pointText, waveText, dungeonPointText, rewardAmountText;
  Ref<SceneObject> rewardButton, dungeon, gradientObject, completedObject;
  LeaderboardPlayer m_data;
  TabType m_type = TabType::Global;
  bool m_isBeginnerLeaderboard = false;
  COMPONENT(LeaderboardItem, Component, rankImage, back, flag, rewardImage, rankText, playerName, clanName,
            pointText, waveText, dungeonPointText, rewardAmountText, rewardButton, dungeon, gradientObject,
            completedObject, OnTapped, OnRewardClicked, Preview)
};

}  // namespace Viza
