#include "popups/rewards/earn_reward.h"

#include "core/scenes/spotlight.h"
#include "player/changes/player_cache.h"
#include "popups/progression/chest_result_popup.h"
#include "popups/progression/chest_unboxing_popup.h"
#include "popups/progression/earned_emoticon_popup.h"
#include "popups/progression/single_unboxing_popup.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/reward_type.h"
#include "texts/common.h"

namespace Viza {

namespace {

/// False for a reward that is no amount.
bool AddToCounter(RewardType type, const AddedResult& added, const EarnedFrom& from) {
  const RewardAmount* reward = AmountOf(type);
  if (!reward) return false;
  const PlayerCache::UpdateCounter update{reward->counter};
  update(added.*reward->amount, from.place, true, false,
         type == RewardType::Ruby ? from.rubyFlying : FlyingType::Mass);
  return true;
}

template <class T>
Popup* Open(const std::function<void()>& onClosed, int order, const std::function<void(T&)>& fill) {
  return &Spotlight::sceneCommand()->OpenPopup<T>(
      [&](T& popup) {
        fill(popup);
        if (onClosed) popup.onClose.Add(&popup, onClosed);
      },
      order);
}

void FlyEmoticons(const std::vector<Emoticon::Types>& emoticons, const EarnedFrom& from) {
  for (const Emoticon::Types emoticon : emoticons)
    Open<EarnedEmoticonPopup>({}, from.popupOrder, [&](auto& popup) { popup.Play(emoticon, from.place); });
  Spotlight::sceneCommand()->EventBus().Input(EventSourceTypes::PurchasedEmoticon);  // the deck has them
}

/// Null when there is nothing to reveal.
Popup* Reveal(RewardType type, const AddedResult& added, const std::function<void()>& onClosed,
              const EarnedFrom& from) {
  const bool isTower = type == RewardType::Viza || type == RewardType::Tower;
  if (isTower && added.towers.size() > 1)
    return Open<ChestResultPopup>(onClosed, from.popupOrder, [&](auto& popup) {
      popup.SetTitle(Texts::gainedItem());
      popup.SetContent(added);
    });
  if (isTower && !added.towers.empty())
    return Open<SingleUnboxingPopup>(onClosed, from.popupOrder,
                                     [&](auto& popup) { popup.SetContent(added.towers.front()); });
  if (type == RewardType::KingTower && !added.kingTowers.empty())
    return Open<SingleUnboxingPopup>(onClosed, from.popupOrder,
                                     [&](auto& popup) { popup.SetContent(added.kingTowers.front()); });
  if (!ChestTypeHelper::IsChest(type)) return nullptr;
  return Open<ChestUnboxingPopup>(onClosed, from.popupOrder, [&](auto& popup) {
    popup.SetEffectPosition(from.place);
    popup.SetContent(from.chest == ChestType::None ? ChestTypeHelper::GetChestType(type) : from.chest, added);
  });
}

}  // namespace

Popup* EarnReward(RewardType type, const AddedResult& added, std::function<void()> onEaredAfter,
                  const EarnedFrom& from) {
  if (type == RewardType::Emoticon) FlyEmoticons(added.emoticons, from);
  Popup* reveal = AddToCounter(type, added, from) ? nullptr : Reveal(type, added, onEaredAfter, from);
  if (!reveal && onEaredAfter) onEaredAfter();
  return reveal;
}

}  // namespace Viza
