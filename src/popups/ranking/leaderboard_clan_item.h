#pragma once
#include "core/components/clan_badge.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "popups/clans/clan_information_popup.h"
#include "records/leaderboard_records.h"

namespace Viza {

/// A clan in the leaderboard of the clan dungeon.
class LeaderboardClanItem : public Component {
 public:
  void SetData(const LeaderboardClan& data);
  void OnTapped() { OpenClan({m_data.id, "group"}, m_data.name); }
  void Preview();

 private:
  Ref<Image> rankImage, back, rewardImage;
  Ref<Label> rankText, nameLabel, waveText, dungeonPointText;
  Ref<ClanBadge> badge;
  Ref<SceneObject> completedObject;
  LeaderboardClan m_data;
  COMPONENT(LeaderboardClanItem, Component, rankImage, back, rewardImage, rankText, nameLabel, waveText,
            dungeonPointText, badge, completedObject, OnTapped, Preview)
};

}  // namespace Viza
