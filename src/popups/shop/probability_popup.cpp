/*
 * Fills a list with one row for each chance that GachaRule computes from the title data. A caller
 * either binds once through BindPopup or hands a callback to FillNowAndDaily, which runs it
 * through OnFrame and has it repeated whenever the stored time has passed.
 */
#include "popups/shop/probability_popup.h"

#include "core/content/example_content.h"
#include "popups/shop/probability_popup_item.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "texts/shop.h"

namespace Viza {

REGISTER_COMPONENT(ProbabilityPopup);

void ProbabilityPopup::BindPopup(const std::vector<RarityDistribution>& probDists,
                                 const std::vector<GachaLowChanceInfo>& lowChanceInfos,
                                 const std::vector<VizaType>& chanceUpTowers, std::string_view chestName) {
  titleLabel->text = std::string(Texts::gacha_rateRule()).append(chestName.empty() ? "" : " - ") += chestName;
  const auto chances = GachaRule::GetChances(TitleData::instance().constants().general, probDists,
                                             lowChanceInfos, chanceUpTowers);
  // Rows are added but not removed, so a later call with fewer chances hides the surplus. With 12
  // rows and 9 chances, rows 9 to 11 become inactive.
  while (m_items.size() < chances.size())
    m_items.emplace_back(Instantiate(itemTemplate.name, list.Get()).Get<ProbabilityPopupItem>());
  for (std::size_t i = 0; i < m_items.size(); ++i) {
    m_items[i]->Object().SetActive(i < chances.size());
    if (i < chances.size()) m_items[i]->BindItem(chances[i]);
  }
  scroll->SetPosition(0);
}

void ProbabilityPopup::FillNowAndDaily(std::function<void()> fill) {
  m_fill = std::move(fill);
  // Clearing the time lets the OnFrame call below run the new callback at once, even if an earlier
  // one has already run today.
  m_nextFillAt = {};
  OnFrame();
}

void ProbabilityPopup::OnFrame() {
  if (!m_fill || TimeHelper::UtcNow() < m_nextFillAt) return;
  m_nextFillAt = TimeHelper::NextDailyTime();
  m_fill();
}

void ProbabilityPopup::Preview() {
  LoadExampleContent();
  const TitleData_Gacha& gacha = TitleData::instance().gacha();
  BindPopup(gacha.legendary.probDists, gacha.lowChance,
            {VizaType::Joker, VizaType::Summoner, VizaType::Digital}, Texts::gacha_legendaryChest());
}

}  // namespace Viza
