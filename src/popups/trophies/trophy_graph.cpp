/*
 * Lays out rewards as evenly spaced rows on a vertical road and converts trophies to heights with
 * LengthTo. Init stores the rewards first, since LengthTo reads them, then places the rows, sizes
 * the road and ends with AnimateTrophy and GoToTrophy. A claim in one row leads back to Refresh,
 * which updates the visible rows for m_maxTrophy.
 */
#include "popups/trophies/trophy_graph.h"

#include "core/components/tier_icon.h"
#include "popups/trophies/trophy_graph_unit.h"
#include "records/trophy_road.h"
#include "rules/ranks/trophy_rule.h"
#include "texts/ranking.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(TrophyGraph);

static constexpr float kUnitHeight = TrophyGraphUnit::Height, kTopSpace = 170;  // above `road`

float TrophyGraph::LengthTo(int trophy) const {
  // A progress of 2.5 rewards gives 2.5 unit heights, so the bars line up with the rows, which
  // Init places at multiples of kUnitHeight.
  return kUnitHeight * TrophyRoad::GetProgressInRewards(m_rewards, trophy);
}

void TrophyGraph::Init(const std::vector<TrophyReward>& rewards, int trophy, int maxTrophy,
                       int targetTrophy) {
  m_rewards = rewards;
  // The unit for zero trophies is created once and kept out of m_rewardRows, as it has no reward
  // to refresh.
  if (!m_startUnit) {
    m_startUnit = Instantiate(unitTemplate.name, road.Get()).Get<TrophyGraphUnit>();
    m_startUnit->SetUnitAsFirst();
  }
  while (m_rewardRows.size() < rewards.size())
    m_rewardRows.emplace_back(Instantiate(unitTemplate.name, road.Get()).Get<TrophyGraphUnit>());
  for (std::size_t i = 0; i < m_rewardRows.size(); ++i) {
    m_rewardRows[i]->Object().SetActive(i < rewards.size());
    if (i >= rewards.size()) continue;
    // Height 0 belongs to the start unit, so the first reward sits one unit height above it.
    m_rewardRows[i]->Object().GetOrAddRect().position.y = kUnitHeight * static_cast<float>(i + 1);
    m_rewardRows[i]->SetUnit(rewards[i], maxTrophy);
    m_rewardRows[i]->OnEarnTrophyReward = [this] { Refresh(); };
  }
  std::string title(Texts::yourTrophies());
  // Only the Japanese text has a line break. It is removed without a space in its place, as Japanese needs
  // none.
  std::erase(title, '\n');
  titleText->text = title;
  const float length = kUnitHeight * static_cast<float>(rewards.size());
  road->SetSize({road->Size().x, length});
  // Besides the road, the content has to include the space above it and the road's own offset, or
  // its ends couldn't be scrolled into view.
  scroll->content->SetSize({scroll->content->Size().x, kTopSpace + length + road->GetOrAddRect().position.y});
  AnimateTrophy(trophy, maxTrophy);
  GoToTrophy(targetTrophy < 0 ? trophy : targetTrophy);
}

void TrophyGraph::AnimateTrophy(int trophy, int maxTrophy) {
  m_maxTrophy = maxTrophy;
  gauge->SetSize({gauge->Size().x, LengthTo(trophy)});
  maxGauge->SetSize({maxGauge->Size().x, LengthTo(maxTrophy)});
  trophyText->text = Texts::GetCommonInt(trophy);
  maxTrophyText->text = Texts::GetCommonInt(maxTrophy);
  tierIcon->SetTier(TrophyRule::GetTier(trophy));
  Refresh();
}

// Heights grow upwards but the scroll position counts from the top. With a road of 1,000 and a
// trophy height of 400, the target is 170 + 1,000 - 400 = 770.
void TrophyGraph::GoToTrophy(int trophy) { ScrollTo(kTopSpace + road->Size().y - LengthTo(trophy)); }

/// Scrolls so that `middle`, measured from the top of the content, is in the middle of the view.
void TrophyGraph::ScrollTo(float middle) { scroll->GlideTo(middle - scroll->ViewLength() / 2); }

void TrophyGraph::Refresh() {
  // Inactive rows still hold a reward from an earlier Init, so they are skipped.
  for (const Ref<TrophyGraphUnit>& unit : m_rewardRows)
    if (unit->Object().IsSelfActive()) unit->Refresh(m_maxTrophy);
}

}  // namespace Viza
