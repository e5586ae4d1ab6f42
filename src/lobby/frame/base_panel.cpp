#include "lobby/frame/base_panel.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/kits/tracking_manager.h"
#include "engine/motion/tween.h"
#include "engine/ui/touch_area.h"
#include "lobby/frame/main_scene.h"
#include "lobby/frame/scroll_target_content.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/player_data_ready.h"
#include "player/session/auth_manager.h"

namespace Viza {

constexpr float SCREEN_HEIGHT = 1920;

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

// ---- Places on the page

void BasePanel::BindPanelContents(ScrollTargetContent& target) {
  if (!mainScene) return;
  for (const std::string& key : target.GetPanelTypeStrings())
    if (mainScene->AddPanelContentType(key, *this)) panels.emplace(key, &target);
  target.Init(*mainScene);
}

ScrollTargetContent* BasePanel::ScrollTo(std::string_view key, bool immediately) {
  const auto found = panels.find(key);
  ScrollTargetContent* target = found == panels.end() ? nullptr : found->second.Get();
  if (target && hasScroll && contentRect) ScrollTo(*target, immediately);
  return target;
}

void BasePanel::ScrollTo(const ScrollTargetContent& target, bool immediately) {
  const Vec2 place{contentRect->LocalPosition().x, GetScrollContentRectPosition(target.Object())};
  TweenPosition(*contentRect, place, {.seconds = immediately ? 0 : 0.3f, .ease = Ease::QuartInOut});
}

/// How high the content must hang for the target to be seen; never so high that its end leaves the screen.
float BasePanel::GetScrollContentRectPosition(const SceneObject& target) const {
  float depth = 0;
  for (const SceneObject* at = &target; at && at != contentRect.Get(); at = at->Parent())
    depth -= at->LocalPosition().y;
  return std::min(depth, contentRect->Size().y - SCREEN_HEIGHT / 2);
}

}  // namespace Viza
