#include "battle/ui/viza_set.h"

#include "battle/ui/towers/king_tower_simple_info.h"
#include "battle/ui/towers/viza_info.h"
#include "core/images/picture_names.h"
#include "online/rooms/room.h"
#include "rules/battles/string_cache.h"
#include "rules/towers/viza_type.h"

namespace Viza {

REGISTER_COMPONENT(VizaSet);

void VizaSet::Setup(const RoomMember& member) { Setup(member.Properties().ToTable()); }

void VizaSet::Setup(const RoomTable& properties) {
  VizaSetInfo deck{.kingTowerType = static_cast<KingTowerType>(
                       properties.Get<int>(StringCache::KingTowerTypePropertyKey))};
  for (const auto& key : StringCache::handSlotToVizaTypeKeyName)
    deck.vizaTypes.push_back(static_cast<VizaType>(properties.Get<int>(key)));
  Setup(deck);
  for (std::size_t slot = 0; slot < limitedTags.size(); ++slot)
    limitedTags[slot]->SetActive(properties.Get<int>(StringCache::handSlotToLimitedKeyName[slot]) != 0);
  m_kingClassLevel = std::max(properties.Get<int>(StringCache::KingTowerClassPropertyKey), 1);
}

void VizaSet::Setup(const VizaSetInfo& deck) {
  m_towerTypes = deck.vizaTypes;
  m_towerTypes.resize(towers.size());
  for (std::size_t slot = 0; slot < towers.size(); ++slot) {
    const VizaType type = m_towerTypes[slot];
    towers[slot]->sprite = type == VizaType::None ? Sprite() : Sprite(PictureNames::TowerCard(type));
    towers[slot]->Object().SetActive(type != VizaType::None);
  }
  m_kingType = deck.kingTowerType;
  m_kingClassLevel = 1;
  SetupKingTower(m_kingType);
}

void VizaSet::SetupKingTower(KingTowerType type) {
  king->Object().SetActive(type != KingTowerType::None);
  if (type != KingTowerType::None) king->sprite = PictureNames::King(type);
}

void VizaSet::Preview() {
  using enum VizaType;
  Setup(VizaSetInfo{{Fire, Frozen, Wind, Electric, Soul}, KingTowerType::Frozen});
}

/// Returns the panel of type `T` that is nearest in the hierarchy, or null. Another open screen may contain a
/// panel of the same type.
template <class T>
T* VizaSet::FindNearestPanel() const {
  for (const SceneObject* around = &Object(); around; around = around->Parent())
    if (T* panel = around->GetHereOrBelow<T>()) return panel;
  return nullptr;
}

void VizaSet::OnClick(int slot) {
  const auto index = static_cast<std::size_t>(slot);
  const VizaType type = index < m_towerTypes.size() ? m_towerTypes[index] : VizaType::None;
  if (VizaInfo* panel = FindNearestPanel<VizaInfo>(); panel && type != VizaType::None)
    panel->OpenWithTowerInformation(type);
}

void VizaSet::OnClickKingTower() {
  if (auto* panel = FindNearestPanel<KingTowerSimpleInfo>(); panel && m_kingType != KingTowerType::None)
    panel->SetupAndOpen(m_kingType, m_kingClassLevel);
}

}  // namespace Viza
