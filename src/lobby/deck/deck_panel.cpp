#include "lobby/deck/deck_panel.h"

#include <algorithm>
#include <cmath>

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/platform/tracking_manager.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "engine/ui/layout.h"
#include "lobby/deck/draggable_viza.h"
#include "lobby/deck/emoticon_tab.h"
#include "lobby/deck/lobby_deck.h"
#include "lobby/deck/tower_collection.h"
#include "lobby/deck/ui_deck_menu_button.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "popups/progression/king_tower_info_popup.h"
#include "popups/progression/viza_info_popup.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/towers/viza_type.h"
#include "widgets/cards/collection_viza.h"
#include "widgets/cards/deck_slot_king.h"
#include "widgets/tabs/tab_group.h"

namespace Viza {

REGISTER_COMPONENT(DeckPanel);

void DeckPanel::OnCreated() {
  BasePanel::OnCreated();
  useVizaObject->SetActive(false);
  for (const Ref<LobbyDeck>& deck : lobbyDecks)
    deck->Setup([this](CollectionViza& card) { OnDeckVizaSelected(card); },
                [this](KingTowerType type) { OnClickKingTower(type); });
  towerCollection->OnTowerSelected = [this](VizaType type) {
    AppService::Tracking().Event("act_inv_touch_tower", {{"viza_type", std::string(NameOf(type))}});
    OnClickInfoViza(type);
  };
  for (const Ref<CollectionKingTower>& card : kingTowers)
    card->ClickSlotAction = [this](KingTowerType type) { OnClickKingTower(type); };
  categoryTabGroup->onTabSelected.Add(this, [this](int) { StopPlacing(); });
  useViza->onDrag = [this](Vec2 position) { FocusSlotAt(position); };
  useViza->onEndDrag = [this](Vec2 position) {
    const CollectionViza* slot = FindNearestSlot(position);
    for (const Ref<CollectionViza>& card : lobbyDecks[0]->Cards()) card->SetFocused(false);
    if (slot) OnClickReplaceViza(slot->index);
  };
  AppService::UINotification().OnInventoryNotificationChanged.Add(this, [] { PublishUpgradeableTowers(); });
}

void DeckPanel::OnStarted() {
  Init();
  PlayerDataManager::instance().OnCoinsChanged.Add(
      this, [](const PlayerDataChangeArgument&) { PublishUpgradeableTowers(); });
}

void DeckPanel::OnPlayerDataChanged() {
  BasePanel::OnPlayerDataChanged();
  RefreshContents();
}

void DeckPanel::RefreshContents() {
  towerCollection->Refresh();
  emoticonTab->Refresh();
  OnDeckChanged();
}

void DeckPanel::OnSelectDeckIndexChanged(int) {
  towerCollection->RefreshDeckMarks();
  OnDeckChanged();
}

void DeckPanel::OnDeckChanged() {
  // Stops placing the tower if the deck now contains it, because a deck can't contain a tower twice.
  if (PlayerData::instance().IsOnCurrentDeck(useViza->Type())) StopPlacingTower();
  ShowKings();
  PublishUpgradeableTowers();
}

/// Shows the player's own kings first, and then the others.
void DeckPanel::ShowKings() {
  std::vector<KingTowerType> types{KingTowerType::Frozen, KingTowerType::Iron, KingTowerType::Soul};
  std::ranges::stable_partition(types,
                                [](KingTowerType type) { return PlayerData::instance().HasKing(type); });
  for (std::size_t i = 0; i < std::min(types.size(), kingTowers.size()); ++i) {
    kingTowers[i]->SetKingView(types[i]);
    kingTowers[i]->SetIsUsingOnDeck();
  }
}

ScrollTargetContent* DeckPanel::ScrollTo(std::string_view key, bool immediately) {
  categoryTabGroup->SetTabs(0);
  return BasePanel::ScrollTo(key, immediately);
}

// ---- Information about towers and kings

void DeckPanel::OnDeckVizaSelected(CollectionViza& card) {
  if (IsUseViza()) return OnClickReplaceViza(card.index);
  OnClickInfoViza(card.Type());
}

void DeckPanel::OnClickInfoViza(VizaType type) {
  PlaySound("ClickTower");
  AppService::Tracking().Event("act_inv_info_open", {{"viza_type", std::string(NameOf(type))}});
  BaseScene* scene = Spotlight::sceneCommand();
  if (!scene) return;
  scene->OpenPopup<VizaInfoPopup>([this, type](VizaInfoPopup& popup) {
    popup.SetPopup(type, false, [self = Ref<DeckPanel>(this), type] {
      if (self) self->OnClickUseViza(type);
    });
  });
}

void DeckPanel::OnClickKingTower(KingTowerType type) {
  BaseScene* scene = Spotlight::sceneCommand();
  if (!scene) return;
  scene->OpenPopup<KingTowerInfoPopup>([type](KingTowerInfoPopup& popup) { popup.SetupAndOpen(type); });
  AppService::Tracking().Event("act_inv_king_info_open", {{"king_type", std::string(NameOf(type))}});
}

// ---- Placing a tower in the deck

void DeckPanel::OnClickUseViza(VizaType type) {
  const auto tower = PlayerData::instance().GetViza(type);
  if (!tower) return;
  categoryTabGroup->SetTabs(0);
  m_scrollPositionBeforePlacing = scroll->Position();
  ScrollToTop();
  towerCollection->Object().SetActive(false);
  useVizaObject->SetActive(true);
  useViza->SetViza(type, tower->ClassLevel);
  useViza->SetCount(tower->Count);
  AppService::Tracking().Event("act_inv_use_open", {{"viza_type", std::string(NameOf(type))}});
}

void DeckPanel::OnClickReplaceViza(int slot) {
  if (!IsUseViza()) return;
  const VizaType type = useViza->Type();
  if (!PlayerData::instance().UpdateDeck(slot, type)) return;
  lobbyDecks[0]->Cards()[static_cast<std::size_t>(slot)]->PlayPlacedAnimation();
  PlaySound("EquipTowerToBag");
  AppService::Tracking().Event("act_inv_use", {{"viza_type", std::string(NameOf(type))}});
}

void DeckPanel::StopPlacingTower() {
  useVizaObject->SetActive(false);
  towerCollection->Object().SetActive(true);
}

/// Cancels the placing of a tower or emoticon when the player opens another tab or page. Otherwise a later
/// tap could place it by mistake.
void DeckPanel::StopPlacing() {
  StopPlacingTower();
  emoticonTab->CancelSelection();
}

void DeckPanel::OnClickCancelUse() {
  StopPlacingTower();
  RebuildLayout(*scroll->content);
  scroll->GlideTo(m_scrollPositionBeforePlacing);
}

/// Returns the slot that a tower at this world position touches: the nearest if there are several, null if
/// there is none.
CollectionViza* DeckPanel::FindNearestSlot(Vec2 position) const {
  CollectionViza* nearest = nullptr;
  float nearestDistance = 0;
  for (const Ref<CollectionViza>& card : lobbyDecks[0]->Cards()) {
    const Vec2 offset = card->Object().ToWorld().Inverse() * position, maxOffset = card->Object().Size();
    const float distance = std::hypot(offset.x, offset.y);
    if (std::abs(offset.x) > maxOffset.x || std::abs(offset.y) > maxOffset.y ||
        (nearest && distance >= nearestDistance))
      continue;
    nearest = card.Get();
    nearestDistance = distance;
  }
  return nearest;
}

void DeckPanel::FocusSlotAt(Vec2 position) {
  const CollectionViza* slot = FindNearestSlot(position);
  for (const Ref<CollectionViza>& card : lobbyDecks[0]->Cards()) card->SetFocused(card.Get() == slot);
}

// ---- Page events and previews

bool DeckPanel::TryCloseMenuOrCancel() {
  std::vector<UIDeckMenuButton*> menus;
  Object().CollectHereAndBelow(menus);
  const auto open = std::ranges::find_if(menus, &UIDeckMenuButton::IsOpen);
  if (open != menus.end()) {
    (*open)->Close();
    return true;
  }
  if (emoticonTab->HasSelection()) {
    emoticonTab->CancelSelection();
    return true;
  }
  const bool isPlacing = IsUseViza();
  if (isPlacing) OnClickCancelUse();
  return isPlacing;
}

void DeckPanel::OnPanelChanged(bool isCurrent) {
  BasePanel::OnPanelChanged(isCurrent);
  if (!isCurrent) StopPlacing();
}

void DeckPanel::OnPanelVisible(bool isVisible) {
  BasePanel::OnPanelVisible(isVisible);
  towerCollection->SetGaugesAnimated(isVisible);
}

void DeckPanel::Preview() {
  PlayerData& player = PlayerData::instance();
  using enum VizaType;
  player.decks = {{KingTowerType::Frozen, {Fire, Electric, Wind, Speed, SolarWind}}};
  player.normalTowers.clear();
  int count = 3;
  for (const VizaType type :
       {Fire, Electric, Wind, Speed, SolarWind, Infect, Lucky, Sniper, Boxer, Growth, Tesla})
    player.normalTowers.push_back({{type, 3, 0}, count += 4});
  player.kingTowers = {{{KingTowerType::Frozen, 4}, 60}};
  player.coins = 25'000;
  RefreshContents();
  for (const Ref<LobbyDeck>& deck : lobbyDecks) deck->Preview();
}
void DeckPanel::PreviewKings() {
  Preview();
  categoryTabGroup->selected = 1;
}
void DeckPanel::PreviewEmoticons() {
  PlayerData::instance().emoticons = {Emoticon::Types::girl_1, Emoticon::Types::girl_2};
  Preview();
  categoryTabGroup->selected = 2;
}
void DeckPanel::PreviewPlacing() {
  Preview();
  OnClickUseViza(VizaType::Sniper);
}

}  // namespace Viza
