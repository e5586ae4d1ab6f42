#include "popups/progression/upgrade_popup.h"

#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/towers/info_item.h"
#include "battle/ui/towers/viza_upgrade_property.h"
#include "core/images/colours.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "engine/letters.h"
#include "engine/motion/tween.h"
#include "player/player_data.h"
#include "popups/progression/tower_upgrade.h"
#include "rules/towers/king_tower_rule.h"
#include "rules/towers/rarity_rule.h"
#include "texts/stat_texts.h"
#include "texts/texts.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/pictures/viza_pool.h"

namespace Viza {

REGISTER_COMPONENT(UpgradePopup);

static constexpr float kCharge = 0.65f, kRow = 0.14f, kCount = 0.5f;  // seconds

void UpgradePopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

std::string UpgradePopup::CriticalDamageTitle() {
  std::string title(Trim(Texts::deckPanelCriticalDamage()));
  if (title.ends_with(':')) title.pop_back();
  return std::string(Trim(title));
}

void UpgradePopup::Show(VizaType type, int addedLevels) {
  m_tower = type;
  m_king = KingTowerType::None;
  const PlayerData& player = PlayerData::instance();
  const InventoryViza owned = player.GetTower(type);
  const Rarity rarity = RarityRule::GetRarity(type);
  const int before = owned.ClassLevel - addedLevels;

  m_growth.clear();
  const auto tower = VizaPool::GetVizaBase(type, before);
  for (const auto& property : GetVizaUpgradeProperties(*tower, 1, std::nullopt))
    if (property && property->upgradeValue != 0)
      m_growth.push_back({property->sprite, std::string(property->title), property->value,
                          property->value + property->upgradeValue * static_cast<float>(addedLevels),
                          property->unit});
  const float critical = static_cast<float>(player.criticalDamage()) / 100;
  const auto gain = static_cast<float>(RarityRule::GetQuickCriticalDamage(rarity, before, addedLevels)) / 100;
  m_growth.push_back({"stat/critical_increase_rate", CriticalDamageTitle(), critical - gain, critical,
                      Common::Unit::Percent});

  // Whoever took several levels at once has taken all there were
  const int cost = RarityRule::GetNextCostCoin(rarity, owned.ClassLevel);
  m_offersMore = addedLevels == 1 && player.Coins() >= cost &&
                 RarityRule::IsUpgradable(rarity, owned.ClassLevel, owned.Count);
  upgradeCostText->text = ToText(cost, "N0");
  Play(Texts::GetVizaInfo(type).fullName, UIPools::GetVizaInventorySprite(type), ColourOf(type),
       RarityRule::GetVizaLevel(rarity, before), RarityRule::GetVizaLevel(rarity, owned.ClassLevel));
}

void UpgradePopup::Show(KingTowerType type) {
  m_tower = VizaType::None;
  m_king = type;
  const PlayerData& player = PlayerData::instance();
  const InventoryKingTower owned = player.GetKing(type).value_or(InventoryKingTower{{type, 1}, 0});
  const Rarity rarity = KingTowerRule::GetRarity(type);

  KingTowerBase before, after;
  before.classLevel = owned.ClassLevel - 1;
  after.classLevel = owned.ClassLevel;
  m_growth = {{"stat/attack_damage", std::string(Texts::vizaInfoBasicDamage()),
               static_cast<float>(before.GetDefaultDamage()), static_cast<float>(after.GetDefaultDamage()),
               Common::Unit::Integer}};
  const int cost = KingTowerRule::GetNextCostCoin(rarity, owned.ClassLevel);
  m_offersMore = player.Coins() >= cost && KingTowerRule::IsUpgradable(rarity, owned.ClassLevel, owned.Count);
  upgradeCostText->text = ToText(cost, "N0");
  Play(Texts::GetKingTextInfo(type).fullName, UIPools::GetKingSprite(type), Colour::Bytes(0xFF, 0xD2, 0x3E),
       before.classLevel, after.classLevel);
}

void UpgradePopup::Play(std::string_view name, const Sprite& shown, Colour hue, int levelBefore,
                        int levelAfter) {
  nameText->text = name;
  picture->sprite = shown;
  rays->colour = hue.WithAlpha(rays->colour.a);
  levelText->text = Format(Texts::classText(), levelBefore);
  m_isHurried = false;
  buttons->SetActive(false);
  for (const Ref<InfoItem>& item : items) item->Object().SetActive(false);
  Start(Celebrate(levelAfter), m_celebration);
}

Routine UpgradePopup::Celebrate(int levelAfter) {
  pictureAnimator->Play("Charge");
  PlaySound("UpgradeCharge");
  co_await Seconds{kCharge};
  pictureAnimator->Play("Burst");
  PlaySound("Purchased");
  levelText->text = Format(Texts::classText(), levelAfter);
  for (std::size_t row = 0; row < std::min(m_growth.size(), items.size()); ++row) {
    if (!m_isHurried) co_await Seconds{kRow};
    items[row]->Object().SetActive(true);
    PlaySound("GaugePoint1");
    TweenValue(items[row]->Object(), 0, 1, [this, row](float share) { ShowGrowth(row, share); },
               {.seconds = m_isHurried ? 0 : kCount});
  }
  if (!m_isHurried) co_await Seconds{kCount};
  upgradeButton->SetActive(m_offersMore);
  buttons->SetActive(true);
}

void UpgradePopup::ShowGrowth(std::size_t row, float share) {
  if (row >= m_growth.size()) return;  // the next upgrade has begun
  const auto& [icon, title, before, after, unit] = m_growth[row];
  const float gain = after - before;
  items[row]->SetItem(
      icon, title, VizaHelper::GetText(before + gain * share, unit, false),
      VizaHelper::GetText(gain, unit == Common::Unit::FireInterval ? Common::Unit::Float : unit, true));
}

void UpgradePopup::OnUpgradePressed() {
  const Vec2 from = upgradeButton->WorldPosition();
  if (m_king != KingTowerType::None) {
    TowerUpgrade::Upgrade(m_king, from, [self = Ref<UpgradePopup>(this), king = m_king] {
      if (self) self->Show(king);
    });
  } else {
    TowerUpgrade::Upgrade(m_tower, 1, from, [self = Ref<UpgradePopup>(this), tower = m_tower] {
      if (self) self->Show(tower, 1);
    });
  }
}

void UpgradePopup::OnTouchDown(PointerEvent& touch) {
  FullPopup::OnTouchDown(touch);
  m_isHurried = true;
}

void UpgradePopup::Preview() {
  PlayerData::instance().normalTowers = {{{VizaType::SolarWind, 5, 0}, 200}};
  PlayerData::instance().coins = 100'000;
  Show(VizaType::SolarWind, 1);
}

}  // namespace Viza
