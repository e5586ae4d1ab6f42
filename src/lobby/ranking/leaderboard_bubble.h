#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "rules/time_helper.h"

namespace Viza {

struct LeaderboardPlayer;

/// Shows the player's rank in the daily league beside the league's button.
class LeaderboardBubble : public Component {
 public:
  /// Shows the rank. Does nothing if the lobby hasn't announced the league to the player yet.
  void SetData(const LeaderboardPlayer& player, DateTime endTime, std::function<void()> onClick);
  void Close() { Object().SetActive(false); }
  void OnClick();
  void OnFrame() override { UpdateText(); }

 private:
  void UpdateText();

  Ref<Label> remainingValue, playerRankText;
  DateTime m_endTime;
  std::function<void()> m_onClick;
  std::int64_t m_shownRemainingSeconds = -1;
  COMPONENT(LeaderboardBubble, Component, remainingValue, playerRankText, OnClick)
};

}  // namespace Viza
