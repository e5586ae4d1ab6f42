#include "popups/rewards/added_results.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "engine/json.h"
#include "engine/log.h"
#include "player/changes/granted_moment.h"
#include "player/changes/player_cache.h"
#include "popups/progression/chest_result_popup.h"
#include "popups/progression/chest_unboxing_popup.h"
#include "popups/progression/earned_emoticon_popup.h"
#include "popups/progression/single_unboxing_popup.h"
#include "popups/rewards/collected_rewards.h"
#include "texts/common.h"

namespace Viza {

// Rewards are shown one step after the other. The steps wait in the player's cache: those left when a scene
// ends are shown by the next, so each asks for the scene of its own time.

template <class... T>
static bool IsAnyOpen() {
  return (!Spotlight::sceneCommand()->GetPoups<T>().empty() || ...);
}

static Routine DoNextAction(float delay) {
  co_await Seconds{delay};
  co_await Until{[] {  // a reward from elsewhere may be on the screen
    return !IsAnyOpen<ChestUnboxingPopup, ChestResultPopup, SingleUnboxingPopup, EarnedEmoticonPopup>();
  }};
  auto& queue = PlayerCache::instance().actionQueue;
  if (queue.empty()) co_return;
  const auto step = std::move(queue.front());
  queue.pop();
  step();
}

void ScheduleNextAction(float delay) {
  if (BaseScene* scene = Spotlight::sceneCommand()) scene->Start(DoNextAction(delay));
}

/// Opens a popup; the next step comes when it closes.
template <class T>
static void ShowUntilClosed(const std::function<void(T&)>& fill) {
  Spotlight::sceneCommand()->OpenPopup<T>([&](T& popup) {
    fill(popup);
    popup.onClose.Add(&popup, [] { ScheduleNextAction(); });
  });
}

/// A single tower has its own stage. Several, as from many letters at once, come together.
static void ShowTowers(const std::vector<AddedTower>& towers) {
  if (towers.size() == 1)
    return ShowUntilClosed<SingleUnboxingPopup>(
        [&](SingleUnboxingPopup& popup) { popup.SetContent(towers.front()); });
  ShowUntilClosed<ChestResultPopup>([&](ChestResultPopup& popup) {
    popup.SetTitle(Texts::gainedItem());
    popup.SetContent({.towers = towers});
  });
}

void OnAddedResults(const std::vector<AddedResult>& addedResults,
                    const std::vector<AdditionalTowerInfo>& towerInfos, const SceneObject* target,
                    Vec2 effectFrom, Vec2 effectFromIfNotTarget) {
  Vec2 flyFrom;
  if (target) flyFrom = target->ActiveInScene() ? effectFrom : effectFromIfNotTarget;

  for (const AddedResult& result : addedResults) Log("$$$" + WriteJson(result));
  const CollectedRewards rewards = CollectRewards(addedResults, towerInfos);
  PlayerCache& cache = PlayerCache::instance();
  const GrantedMoment granted;
  const auto addCounter = [&](int amount, PlayerCache::UpdateCounter update) {
    if (amount <= 0) return;
    cache.actionQueue.push([=] {
      update(amount, flyFrom, true, granted.IsCounted(), FlyingType::Mass);
      ScheduleNextAction();
    });
  };

  if (!rewards.chests.empty()) {
    cache.actionQueue.push([chests = rewards.chests] {
      ShowUntilClosed<ChestUnboxingPopup>([&](ChestUnboxingPopup& popup) { popup.SetContents(chests); });
    });
  }
  constexpr std::ptrdiff_t kMostTogether = 12;  // more find no room on the screen
  for (auto next = rewards.towers.begin(); next != rewards.towers.end();) {
    const auto end = next + std::min(kMostTogether, rewards.towers.end() - next);
    cache.actionQueue.push([towers = std::vector(next, end)] { ShowTowers(towers); });
    next = end;
  }
  addCounter(rewards.coins, PlayerCache::UpdateCoins);
  addCounter(rewards.diamonds, PlayerCache::UpdateDiamonds);
  addCounter(rewards.coopTickets, PlayerCache::UpdateCoopTickets);
  addCounter(rewards.platinumTickets, PlayerCache::UpdatePlatinumTickets);
  addCounter(rewards.mirrorTickets, PlayerCache::UpdateMirrorTickets);
  for (const Emoticon::Types emoticon : rewards.emoticons) {
    cache.actionQueue.push([=] {
      ShowUntilClosed<EarnedEmoticonPopup>(
          [&](EarnedEmoticonPopup& popup) { popup.Play(emoticon, effectFrom); });
    });
  }
  addCounter(rewards.coopAdmission, PlayerCache::UpdateCoopAdmission);
  addCounter(rewards.dungeonHearts, PlayerCache::UpdateDungeonHeart);
  ScheduleNextAction(0);
}

}  // namespace Viza
