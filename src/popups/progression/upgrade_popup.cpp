#include "popups/progression/upgrade_popup.h"

#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/towers/viza_upgrade_property.h"
#include "core/images/picture_colours.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "core/sound/sound_fx.h"
#include "core/sound/sound_manager.h"
#include "engine/format.h"
#include "engine/string_utils.h"
#include "player/player_data.h"
#include "popups/progression/tower_upgrade.h"
#include "popups/progression/upgrade_popup_item.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "texts/towers.h"
#include "widgets/cards/viza_gauge.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/pictures/viza_pool.h"

namespace Viza {

REGISTER_COMPONENT(UpgradePopup);

static constexpr float GaugeDuration = 2, kCriticalDamageAnimationSeconds = 1;  // seconds

void UpgradePopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
  TowerUpgrade::RefreshOnAccountChange(*this, &UpgradePopup::Refresh);
}

std::string UpgradePopup::CriticalDamageTitle() {
  std::string title(Trim(Texts::deckPanelCriticalDamage()));
  for (const std::string_view colon : {":", "："})
    if (title.ends_with(colon)) title.resize(title.size() - colon.size());
  return std::string(Trim(title));
}

void UpgradePopup::Open(VizaType vizaType, int gainedLevels) {
  Spotlight::sceneCommand()->OpenPopup<UpgradePopup>(
      [=](UpgradePopup& popup) { popup.Init(vizaType, gainedLevels); });
}

void UpgradePopup::Init(VizaType vizaType, int gainedLevels) {
  const PlayerData& player = PlayerData::instance();
  const Rarity rarity = RarityRule::GetRarity(vizaType);
  currentVizaType = vizaType;
  addLevel = gainedLevels;
  beforeClassLevel = player.GetTower(vizaType).ClassLevel - gainedLevels;
  isClosing = false;
  SetSpeed(1);

  nameText->text = Texts::GetVizaInfo(vizaType).fullName;
  picture->sprite = UIPools::GetVizaInventorySprite(vizaType);
  for (const Ref<Image>& card : cards) card->sprite = UIPools::GetVizaCardSprite(vizaType);
  rays->colour = ColourOf(vizaType).WithAlpha(rays->colour.a);
  ShowLevel(beforeClassLevel);
  const int cards = RarityRule::GetNextCostViza(rarity, beforeClassLevel + addLevel - 1);
  upgradedGauge->SetGauge(cards, cards);
  FillPropertyRows(beforeClassLevel);

  nextCriticalDamage = RarityRule::GetQuickCriticalDamage(rarity, beforeClassLevel, addLevel);
  critialText->text = CriticalDamageTitle();
  critialValueText->text = Format("{0}%", player.criticalDamage() - nextCriticalDamage);
  buttonGroup->SetActive(false);
  animator->Play("Celebrate");
}

/// Fills one row for each property that the upgrade has changed.
void UpgradePopup::FillPropertyRows(int classLevel) {
  propertyCount = 0;
  const auto tower = VizaPool::GetVizaBase(currentVizaType, classLevel);
  for (const auto& property : GetVizaUpgradeProperties(*tower, 1, std::nullopt))
    if (property && property->upgradeValue != 0 && propertyCount < items.size())
      items[propertyCount++]->SetItem(*property, addLevel);
  for (const Ref<UpgradePopupItem>& item : items) item->Object().SetActive(false);
}

void UpgradePopup::ShowLevel(int classLevel) {
  levelNumberText->text =
      std::to_string(RarityRule::GetVizaLevel(RarityRule::GetRarity(currentVizaType), classLevel));
}

// ---- The steps of the animation, and the offer of another level

void UpgradePopup::PlaySoundUpgradeCharge() { currentSoundFxUpgradeCharge = PlaySound("UpgradeCharge"); }
void UpgradePopup::StopSoundUpgradeCharge() {
  SoundManager::StopSound(std::exchange(currentSoundFxUpgradeCharge, nullptr).Get());
}

/// Empties the gauge while the cards fly into the tower. `from` is the fraction that is still full.
void UpgradePopup::DrainGauge(float from) {
  const int cards =
      RarityRule::GetNextCostViza(RarityRule::GetRarity(currentVizaType), beforeClassLevel + addLevel - 1);
  const auto show = [this, cards](float fraction) {
    m_gaugeFraction = fraction;
    upgradedGauge->SetGauge(static_cast<int>(static_cast<float>(cards) * fraction), cards);
  };
  m_gaugeAnimation.Cancel();
  m_gaugeAnimation =
      TweenValue(Object(), from, 0, show, {.seconds = GaugeDuration * from / m_animationSpeed});
}

void UpgradePopup::SetGaugeUpgraded() { ShowLevel(beforeClassLevel + addLevel); }

/// Fills the gauge with the remaining cards, which count for the next level. Also activates the rows of the
/// properties, which stay invisible until ShowItem.
void UpgradePopup::ReadyItems() {
  m_gaugeAnimation.Cancel();
  const Rarity rarity = RarityRule::GetRarity(currentVizaType);
  const int level = beforeClassLevel + addLevel,
            count = PlayerData::instance().GetTower(currentVizaType).Count;
  upgradedGauge->SetGauge(rarity, level, count,
                          {.gained = count - RarityRule::GetSpentCostViza(rarity, level)});
  for (std::size_t i = 0; i < propertyCount; ++i) items[i]->Object().SetActive(true);
}

void UpgradePopup::ShowItem(int row) {
  if (static_cast<std::size_t>(row) < propertyCount) items[static_cast<std::size_t>(row)]->Show();
}

void UpgradePopup::ShowCriticalRate() {
  const int final = PlayerData::instance().criticalDamage();
  const auto show = [this, final](float fraction) {
    critialValueText->text =
        Format("{0}%", final - static_cast<int>(static_cast<float>(nextCriticalDamage) * fraction));
  };
  TweenValue(critialValueText->Object(), 1, 0, show,
             {.seconds = kCriticalDamageAnimationSeconds / m_animationSpeed});
  if (nextCriticalDamage == 0) return;
  criticalGainText->text = Format("+{0}%", nextCriticalDamage);
  criticalGainEffect->Object().SetActive(true);
  criticalGainEffect->Play("Gained");
}

void UpgradePopup::OnOpenFinished() {
  UpdateOffer();
  buttonGroup->SetActive(true);
}

/// Offers another level if the player can afford it. Offers none after an upgrade by several levels, because
/// that upgrade included all possible levels.
void UpgradePopup::UpdateOffer() {
  const PlayerData& player = PlayerData::instance();
  const InventoryViza owned = player.GetTower(currentVizaType);
  const Rarity rarity = RarityRule::GetRarity(currentVizaType);
  m_cost = RarityRule::GetNextCostCoin(rarity, owned.ClassLevel);
  upgradeCostText->text = ToText(m_cost, "N0");
  const bool offersNextLevel = addLevel == 1 && player.Coins() >= m_cost &&
                               RarityRule::IsUpgradable(rarity, owned.ClassLevel, owned.Count);
  isClosing = !offersNextLevel;
  upgradeButton->SetActive(offersNextLevel);
}

void UpgradePopup::Refresh() {
  if (buttonGroup->IsSelfActive()) UpdateOffer();
}

// ---- Input

void UpgradePopup::SetSpeed(float factor) { animator->speed = m_animationSpeed = factor; }

void UpgradePopup::OnTapped(PointerEvent&) {
  constexpr float kFastSpeed = 4;
  if (isClosing) return Close();
  if (m_animationSpeed == kFastSpeed) return;
  SetSpeed(kFastSpeed);
  if (m_gaugeAnimation.IsRunning()) DrainGauge(m_gaugeFraction);
}

void UpgradePopup::OnUpgradePressed() {
  TowerUpgrade::Upgrade(currentVizaType, 1, m_cost, upgradeButton->WorldPosition(),
                        [self = Ref<UpgradePopup>(this), tower = currentVizaType] {
                          if (self && self->IsOpen()) self->Init(tower, 1);
                        });
}

void UpgradePopup::CloseByManager() {
  StopSoundUpgradeCharge();
  m_gaugeAnimation.Cancel();
  SetSpeed(1);
  FullPopup::CloseByManager();
}

void UpgradePopup::Preview() {
  PlayerData::instance().normalTowers = {{{VizaType::SolarWind, 5, 0}, 200}};
  PlayerData::instance().coins = 100'000;
  Init(VizaType::SolarWind, 1);
}
void UpgradePopup::PreviewLastLevel() {
  PlayerData::instance().normalTowers = {{{VizaType::Electric, 15, 0}, 90'000}};
  Init(VizaType::Electric, 3);
}

}  // namespace Viza
