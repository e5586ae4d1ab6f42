#include "lobby/scene/base_panel.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "engine/ui/touch_area.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/scroll_target_content.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/auth_manager.h"

namespace Viza {

void BasePanel::OnCreated() {
  mainScene = MainScene::Instance();
  Object().GetOrAdd<TouchArea>();
}

void BasePanel::Init() {
  if (isPlayerDataReady) OnPlayerDataChanged();
  AuthManager::instance().OnPlayerDataChanged.Add(this, [this] { OnPlayerDataChanged(); });
}

void BasePanel::OnPlayerDataChanged() {
  if (std::exchange(subscribePlayerData, true)) return;
  PlayerData& player = PlayerData::instance();
  PlayerDataManager& changes = PlayerDataManager::instance();
  OnSelectDeckIndexChanged(player.SelectedDeck());
  player.SelectDeckIndexChanged.Add(this, &BasePanel::OnSelectDeckIndexChanged);
  changes.OnTierChanged.Add(this, &BasePanel::OnTierChanged);
  changes.OnLevelChanged.Add(this, &BasePanel::OnLevelChanged);
  changes.OnTrophyRoadChanged.Add(this, &BasePanel::OnTrophyRoadChanged);
}

void BasePanel::OnPanelVisible(bool isVisible) {
  visible = isVisible;
  if (visible) AppService::Tracking().Event("focus_page", {{"page", std::string(NameOf(m_pageType))}});
}

// ---- Sections of the page

void BasePanel::BindPanelContents(ScrollTargetContent& target) {
  if (!mainScene) return;
  for (const std::string& key : target.GetPanelTypeStrings())
    if (mainScene->AddPanelContentType(key, *this)) panels.emplace(key, &target);
  target.Init(*mainScene);
}

ScrollTargetContent* BasePanel::ScrollTo(std::string_view key, bool immediately) {
  const auto found = panels.find(key);
  ScrollTargetContent* target = found == panels.end() ? nullptr : found->second.Get();
  if (!target || !scroll || !EngineExtensions::IsWithin(&target->Object(), *scroll->content)) return target;
  const float position = GetScrollContentRectPosition(target->Object());
  immediately ? scroll->SetPosition(position) : scroll->GlideTo(position);
  return target;
}

void BasePanel::ScrollToTop() {
  if (scroll) scroll->SetPosition(0);
}

float BasePanel::GetScrollContentRectPosition(const SceneObject& target) const {
  const float above = std::max(0.0f, scroll->ViewLength() - target.Size().y) / 2;
  return std::clamp(scroll->PositionOf(target) - above, 0.0f, scroll->MaxPosition());
}

}  // namespace Viza
