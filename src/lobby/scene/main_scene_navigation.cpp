// Functions of MainScene for navigation, scheduled actions and events.
#include <algorithm>

#include "core/app_service.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/scene_scheduler.h"
#include "lobby/scene/base_panel.h"
#include "lobby/scene/main_scene.h"
#include "lobby/scene/navi_bar.h"
#include "lobby/scene/page_swiper.h"
#include "popups/ranking/leaderboard_popup.h"
#include "texts/lobby.h"

namespace Viza {

// ---- Pages

void MainScene::GoToLeaderboard(LeaderboardTabType tab, LeaderboardWeeklyTab weeklyTab, bool immediately) {
  if (panelHolder->lockSwipe) return;
  panelHolder->GoToPage(PageType::Battle, immediately);
  OpenPopup<LeaderboardPopup>([&](LeaderboardPopup& popup) { popup.Show(tab, weeklyTab); });
}
void MainScene::GoToClan() { panelHolder->GoToPage(PageType::Guild, false); }
void MainScene::GoToInventory() { panelHolder->GoToPage(PageType::Deck, true); }
void MainScene::GoToDungeon() {
  panelHolder->GoToPage(PageType::Battle, true);
  OpenQuorinModePopup();
}

void MainScene::SetLockSwipe(bool on) {
  panelHolder->lockSwipe = on;
  naviBar->Lock(on, CurrentPage());
}

// ---- Sections of a page, scheduled actions and effects

void MainScene::FocusPanelItem(PanelContentType panelType) { FocusPanelItem(GetTypeString(panelType)); }

ScrollTargetContent* MainScene::FocusPanelItem(std::string_view targetKey) {
  const auto found = panelContentMap.find(targetKey);
  if (found == panelContentMap.end()) return nullptr;
  panelHolder->GoToPage(found->second->PageType(), false);
  return found->second->ScrollTo(targetKey, false);
}

void MainScene::FocusQuorinChestImmediately() {
  const std::string key = GetTypeString(PanelContentType::ShopChest);
  const auto found = panelContentMap.find(key);
  panelHolder->GoToPage(PageType::Shop, true);
  if (found != panelContentMap.end()) found->second->ScrollTo(key, true);
}

void MainScene::AddSceneSchedule(std::int32_t timestamp, std::function<void()> action) {
  sceneScheduler->Schedule(timestamp, std::move(action));
}

SceneObject* MainScene::EffectsRoot() const { return canvas->Object().Find("Effects"); }

// ---- Events

void MainScene::ChangedHasNewMessage(bool hasNewMessage) {
  panelHolder->SetActiveClanMessageReddot(hasNewMessage);
}

/// Passes the Escape key to the front popup. Without a popup, closes the page's open menu or cancels its
/// current action. If there is nothing to close or cancel, asks whether to quit.
void MainScene::OnEscapeButtonClicked() {
  if (Popup* popup = GetCurrentPopup()) return popup->OnEscapeButtonClicked();
  const auto tryCloseMenuOrCancel = [](const Ref<BasePanel>& panel) {
    return panel->IsCurrent() && panel->TryCloseMenuOrCancel();
  };
  if (!std::ranges::any_of(panels, tryCloseMenuOrCancel)) OpenExitPopup();
}

void MainScene::OpenExitPopup() {
  OpenPopup<YesNoPopup>([this](YesNoPopup& popup) {
    popup.SetPopup(Texts::exitGamePopupTitle(), Texts::exitGamePopupBody());
    popup.onYes.Add(this, [] { AppService::instance()->Quit(); });
  });
}

}  // namespace Viza
