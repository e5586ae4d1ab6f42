#include "popups/rewards/reward_queue.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "engine/outcome.h"
#include "player/backend/callbacks.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "popups/modes/match_with_friend_popup.h"
#include "popups/modes/matching_popup.h"
#include "popups/progression/chest_result_popup.h"
#include "popups/progression/chest_unboxing_popup.h"
#include "popups/progression/earned_emoticon_popup.h"
#include "popups/progression/single_unboxing_popup.h"
#include "rules/rewards/reward_type.h"
#include "texts/common.h"

namespace Viza {

static std::deque<Gain>& RewardQueue() { return PlayerDataManager::instance().unseenGains; }

// ---- Grouping the rewards

/// Adds the towers to `all`, and combines cards of the same kind.
static void MergeTowers(std::vector<AddedTower>& all, const std::vector<AddedTower>& towers) {
  for (const AddedTower& tower : towers) {
    const auto same = std::ranges::find_if(all, [&](const AddedTower& other) {
      return other.towerType == tower.towerType && other.limitedId == tower.limitedId;
    });
    same == all.end() ? all.push_back(tower) : void(same->amount += tower.amount);
  }
}

void QueueRewards(const std::vector<AddedResult>& results, Vec2 from, std::function<void()> onSeen,
                  bool sortsTowersByRarity) {
  constexpr std::ptrdiff_t kMaxTowersPerPopup = 12;  // towers per popup
  const std::size_t sizeBefore = RewardQueue().size();
  const auto add = [&](std::vector<AddedResult> grouped) {
    RewardQueue().push_back({std::move(grouped), from, sortsTowersByRarity});
  };
  std::vector<AddedResult> chests;
  AddedResult all;
  for (const AddedResult& result : results) {
    if (result.type == RewardType::Chest) {
      chests.push_back(result);
      continue;
    }
    MergeTowers(all.towers, result.towers);
    all.kingTowers.insert(all.kingTowers.end(), result.kingTowers.begin(), result.kingTowers.end());
    all.emoticons.insert(all.emoticons.end(), result.emoticons.begin(), result.emoticons.end());
    for (const RewardAmountField& reward : kRewardAmountFields) all.*reward.amount += result.*reward.amount;
  }
  if (!chests.empty()) add(std::move(chests));
  for (auto next = all.towers.begin(); next != all.towers.end();) {
    const auto end = next + std::min(kMaxTowersPerPopup, all.towers.end() - next);
    add({{.towers = {next, end}}});
    next = end;
  }
  for (const AddedKingTower& king : all.kingTowers) add({{.kingTowers = {king}}});
  for (const Emoticon::Types emoticon : all.emoticons) add({{.emoticons = {emoticon}}});
  for (const RewardAmountField& reward : kRewardAmountFields) {
    AddedResult amount;
    amount.*reward.amount = all.*reward.amount;
    if (amount != AddedResult()) add({amount});
  }
  if (RewardQueue().size() == sizeBefore) add({});
  RewardQueue().back().onSeen = std::move(onSeen);
}

void OnAddedResults(std::vector<AddedResult> addedResults, const std::vector<AdditionalTowerInfo>& towerInfos,
                    const SceneObject* target, Vec2 effectFrom, Vec2 effectFromIfNotTarget) {
  for (AddedResult& result : addedResults)
    for (AddedTower& tower : result.towers)
      for (const AdditionalTowerInfo& info : towerInfos)
        if (info.TowerType == tower.towerType) tower.limitedId = info.LimitedId;
  QueueRewards(addedResults, target && target->IsActiveInScene() ? effectFrom : effectFromIfNotTarget);
}

// ---- Showing the rewards one after the other

template <class T>
static Popup* Open(const std::function<void(T&)>& fill) {
  return &Spotlight::sceneCommand()->OpenPopup<T>(fill);
}

/// Opens the popup for a gain. Returns null if it needs none.
static Popup* OpenRewardPopup(const Gain& gain) {
  if (gain.results.empty()) return nullptr;
  const AddedResult& first = gain.results.front();
  if (first.type == RewardType::Chest)
    return Open<ChestUnboxingPopup>(
        [&](auto& popup) { popup.SetContents(gain.results, gain.sortsTowersByRarity); });
  if (first.towers.size() > 1)
    return Open<ChestResultPopup>([&](auto& popup) {
      popup.SetTitle(Texts::gainedItem());
      popup.SetContent(first);
    });
  if (!first.towers.empty())
    return Open<SingleUnboxingPopup>([&](auto& popup) { popup.SetContent(first.towers.front()); });
  if (!first.kingTowers.empty())
    return Open<SingleUnboxingPopup>([&](auto& popup) { popup.SetContent(first.kingTowers.front()); });
  if (!first.emoticons.empty())
    return Open<EarnedEmoticonPopup>([&](auto& popup) { popup.Play(first.emoticons.front(), gain.from); });
  return nullptr;
}

static void AddAmountsToCounters(const Gain& gain) {
  for (const RewardAmountField& reward : kRewardAmountFields) {
    int amount = 0;
    for (const AddedResult& result : gain.results) amount += result.*reward.amount;
    PlayerCache::CounterUpdater{reward.counter}(amount, gain.from, true, true, FlyingType::Mass);
  }
}

/// Whether a popup for finding an opponent or partner is open. The battle may start while it is open, and
/// that closes all popups.
static bool IsMatchPopupOpen() {
  const BaseScene& scene = *Spotlight::sceneCommand();
  return !scene.GetPoups<MatchingPopup>().empty() || !scene.GetPoups<MatchWithFriendPopup>().empty();
}

Routine RunRewardQueue() {
  constexpr float kGainInterval = 1;  // seconds between two gains
  while (true) {
    co_await Until{[] { return !RewardQueue().empty() && !IsMatchPopupOpen(); }};
    const Outcome closed;
    if (Popup* popup = OpenRewardPopup(RewardQueue().front())) {
      popup->onClose.Add(popup, closed.SuccessCallback());
      co_await closed;
    }
    if (RewardQueue().empty()) continue;  // PlayerDataManager::Reset has cleared the queue
    const Gain shownGain = std::move(RewardQueue().front());
    RewardQueue().pop_front();
    AddAmountsToCounters(shownGain);
    Run(shownGain.onSeen);
    if (!RewardQueue().empty()) co_await Seconds{kGainInterval};
  }
}

}  // namespace Viza
