#include "battle/ui/results/result_column.h"

#include <algorithm>

#include "battle/core/player.h"
#include "battle/ui/results/result_streak_icon.h"
#include "battle/ui/viza_set.h"
#include "core/components/clan_badge.h"
#include "core/images/picture_names.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "texts/battle.h"

namespace Viza {

REGISTER_COMPONENT(ResultColumn);

/// Returns the win rate in percent. Treats negative counts as 0, because the other client may have sent wrong
/// ones.
int GetWinRateAfterGame(int wins, int losses, bool hasWon, bool isCounted) {
  const std::int64_t won = std::max(wins, 0), games = won + std::max(losses, 0) + isCounted;
  return games == 0 ? 0 : static_cast<int>(100 * (won + (hasWon && isCounted)) / games);
}

void ResultColumn::Show(const Player& player) {
  board->sprite = player.IsPlayerSelf() ? "board/mine" : "board/theirs";
  nickName->text = player.GetNickName();
  seasonPass->SetActive(player.IsPassQuorinPurchased());
  flag->sprite = PictureNames::Flag(player.GetCountryCode());
  if (player.GetClanName().empty()) {
    clanBadge->SetNoClan();
  } else {
    clanBadge->Bind(player.GetClanEmblemIndex(), player.GetClanEmblemColor());
  }
  vizaSet->Setup(player.Properties());
  m_oldTrophies = m_newTrophies = player.GetTrophy();
  m_shownTrophies = static_cast<float>(m_oldTrophies);
  trophy->text = ToText(m_oldTrophies, "N0");
}

void ResultColumn::HideProfileDetails() {
  HideTrophies();
  seasonPass->SetActive(false);
  flag->Object().SetActive(false);
  clanBadge->Object().SetActive(false);
  nickName->alignment = {};
}

void ResultColumn::ShowDuel(const Player& player, bool hasWon, bool isCounted) {
  Show(player);
  trophyDiff->text = "";
  desc->text = Format("{0} {1}%", Texts::winRate(),
                      GetWinRateAfterGame(player.GetWinCount(), player.GetLoseCount(), hasWon, isCounted));
  streakIcon->SetIcon(isCounted ? GetStreakChange(hasWon, player.GetWinStreak()) : StreakChange());
}

void ResultColumn::SetTrophyDiff(int diff, std::string_view text) {
  m_newTrophies = m_oldTrophies + diff;
  trophyDiff->text = text;
  trophyDiff->colour =
      (diff < 0 ? Colour::FromBytes(0xFF, 0x9D, 0xBB) : Colour::FromBytes(0x7D, 0xF5, 0xC4)).WithAlpha(0);
}

bool ResultColumn::AdvanceTrophyAnimation(float trophiesPerSecond) {
  constexpr float kPulseScale = 1.15f, kPulseSpeed = 10, kFadeSpeed = 2;
  const float seconds = World::Current().GetClock().DeltaTime(), end = static_cast<float>(m_newTrophies);
  const int before = static_cast<int>(m_shownTrophies);
  const float step = trophiesPerSecond * seconds;
  m_shownTrophies =
      trophiesPerSecond > 0 ? std::min(m_shownTrophies + step, end) : std::max(m_shownTrophies + step, end);
  const bool isFinished = m_shownTrophies == end;
  const int shown = static_cast<int>(m_shownTrophies);
  if (shown != before) trophy->text = ToText(shown, "N0");

  const bool isNormalSize = isFinished || (shown - m_oldTrophies) / 2 % 2 != 0;  // changes every two trophies
  Vec2& scale = trophy->Object().scale;
  scale =
      scale + (Vec2{1, 1} * (isNormalSize ? 1 : kPulseScale) - scale) * std::min(1.0f, kPulseSpeed * seconds);
  trophyDiff->colour.a += (1 - trophyDiff->colour.a) * std::min(1.0f, kFadeSpeed * seconds);
  return !isFinished;
}

}  // namespace Viza
