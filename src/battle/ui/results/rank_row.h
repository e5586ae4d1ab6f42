#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

struct LeaderboardPlayer;

/// A row with a player's rank and points in the daily league.
class RankRow : public Component {
 public:
  void SetData(const LeaderboardPlayer& player);

 private:
  Ref<Image> flag;
  Ref<Label> rankText, playerName, point;
  COMPONENT(RankRow, Component, flag, rankText, playerName, point)
};

}  // namespace Viza
