#include "popups/trophies/trophy_graph.h"

#include "core/components/tier_icon.h"
#include "popups/trophies/trophy_graph_unit.h"
#include "records/trophy_road.h"
#include "rules/ranks/trophy_rule.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(TrophyGraph);

void TrophyGraph::Init(const std::vector<TrophyReward>& rewards, int trophy, int maxTrophy,
                       int targetTrophy) {
  constexpr float kHeight = TrophyGraphUnit::Height, kFree = 170;  // above the last reward, below the first
  const float length = kHeight * static_cast<float>(rewards.size());
  const auto lengthTo = [&](int trophies) { return kHeight * TrophyRoad::PlaceOf(rewards, trophies); };
  m_maxTrophy = maxTrophy;
  while (m_units.size() < rewards.size())
    m_units.emplace_back(Instantiate(unitTemplate.name, road.Get()).Get<TrophyGraphUnit>());
  for (std::size_t i = 0; i < m_units.size(); ++i) {
    SceneObject& unit = m_units[i]->Object();
    unit.SetActive(i < rewards.size());
    if (i >= rewards.size()) continue;
    unit.GetRect().position.y = kHeight * static_cast<float>(i + 1);
    m_units[i]->SetUnit(rewards[i], maxTrophy);
    m_units[i]->OnEarnTrophyReward = [this] { Refresh(); };
  }
  road->SetSize({road->Size().x, length});
  gauge->SetSize({gauge->Size().x, lengthTo(trophy)});
  maxGauge->SetSize({maxGauge->Size().x, lengthTo(maxTrophy)});
  std::string title(Texts::yourTrophies());
  std::erase(title, '\n');  // only Japanese has one, and joins its lines without a blank
  titleText->text = title;
  trophyText->text = Texts::GetCommonInt(trophy);
  maxTrophyText->text = Texts::GetCommonInt(maxTrophy);
  tierIcon->SetTier(TrophyRule::GetTier(trophy));
  Refresh();

  scroll->content->SetSize({scroll->content->Size().x, length + 2 * kFree});
  const float fromTop = kFree + length - lengthTo(targetTrophy < 0 ? trophy : targetTrophy);
  scroll->GlideTo(fromTop - scroll->ViewLength() / 2);
}

void TrophyGraph::Refresh() {
  for (const Ref<TrophyGraphUnit>& unit : m_units)
    if (unit->Object().OwnActive()) unit->Refresh(m_maxTrophy);
}

}  // namespace Viza
