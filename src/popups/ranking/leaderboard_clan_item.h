#pragma once
#include "core/components/clan_badge.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

struct LeaderboardClan;

/// A clan in the leaderboard of the week's dungeon.
class LeaderboardClanItem : public Component {
 public:
  void SetData(const LeaderboardClan& data);
  void Preview();

 private:
  Ref<Image> rankImage, back, rewardImage;
  Ref<Label> rankText, nameLabel, waveLabel, pointLabel;
  Ref<ClanBadge> badge;
  Ref<SceneObject> completedObject;
  COMPONENT(LeaderboardClanItem, Component, rankImage, back, rewardImage, rankText, nameLabel, waveLabel,
            pointLabel, badge, completedObject, Preview)
};

}  // namespace Viza
