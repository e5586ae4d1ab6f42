#include "popups/rewards/earn_reward.h"

#include "core/scenes/spotlight.h"
#include "player/changes/player_cache.h"
#include "popups/progression/chest_unboxing_popup.h"
#include "popups/progression/single_unboxing_popup.h"
#include "rules/rewards/chest_type_helper.h"

namespace Viza {

namespace {

using Update = void (PlayerCache::*)(int, Vec2, bool, bool, FlyingType);

/// False for a reward that is no amount.
bool AddToCounter(RewardType type, const AddedResult& added, const EarnedFrom& from) {
  const auto add = [&](Update update, int amount, FlyingType flying = FlyingType::Mass) {
    (PlayerCache::instance().*update)(amount, from.place, true, false, flying);
    return true;
  };
  switch (type) {
    case RewardType::Coin:
      return add(&PlayerCache::UpdateCoins, added.coin);
    case RewardType::Diamond:
      return add(&PlayerCache::UpdateDiamonds, added.diamond);
    case RewardType::Ruby:
      return add(&PlayerCache::UpdateRuby, added.ruby, from.rubyFlying);
    case RewardType::CoopTicket:
      return add(&PlayerCache::UpdateCoopTickets, added.coopTicket);
    case RewardType::MirrorTicket:
      return add(&PlayerCache::UpdateMirrorTickets, added.mirrorTicket);
    case RewardType::PlatinumTicket:
      return add(&PlayerCache::UpdatePlatinumTickets, added.platinumTicket);
    case RewardType::CoopAdmission:
      return add(&PlayerCache::UpdateCoopAdmission, added.coopAdmission);
    case RewardType::DungeonHeart:
      return add(&PlayerCache::UpdateDungeonHeart, added.dh);
    default:
      return false;
  }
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

/// Null when there is nothing to reveal.
Popup* Reveal(RewardType type, const AddedResult& added, const std::function<void()>& onClosed,
              const EarnedFrom& from) {
  const bool isTower = type == RewardType::Viza || type == RewardType::Tower;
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
  Popup* reveal = AddToCounter(type, added, from) ? nullptr : Reveal(type, added, onEaredAfter, from);
  if (!reveal && onEaredAfter) onEaredAfter();
  return reveal;
}

}  // namespace Viza
