#include "lobby/counters/flying_unit.h"

#include <algorithm>
#include <map>

#include "engine/motion/animator.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(FlyingUnit);

static constexpr float flyingDelay = 0.5f;  // duration in seconds of a change without flying icons
static constexpr int flyingCount = 20;

static PerWorld<std::vector<FlyingUnit*>> s_units;

static const Flying::IconStyle& IconStyleOf(AddAmountType type) {
  const auto ticket = [](const char* picture) {
    return Flying::IconStyle{picture, "FlyTicketStart", "FlyTicketEnd", 0.08f, 0.04f, 0.5f};
  };
  const auto withDefaultSounds = [](const char* picture, float speed) {
    return Flying::IconStyle{.picture = picture, .speedFactor = speed};
  };
  static const std::map<AddAmountType, Flying::IconStyle> styles{
      {AddAmountType::Coin, withDefaultSounds("currency/coin", 0.5f)},
      {AddAmountType::Diamond, withDefaultSounds("currency/diamond", 0.5f)},
      {AddAmountType::Trophy, withDefaultSounds("currency/trophy", 0.5f)},
      {AddAmountType::Crown, withDefaultSounds("currency/crown", 0.4f)},
      {AddAmountType::Clover, withDefaultSounds("icon/star", 1)},
      {AddAmountType::DungeonHeart, withDefaultSounds("currency/dungeon_heart", 0.5f)},
      {AddAmountType::Ruby, {"currency/ruby", "FlyDiamondStart", "FlyDiamondEnd", 0.07f, 0.06f, 0.5f}},
      {AddAmountType::MirrorTicket, ticket("currency/mirror_ticket")},
      {AddAmountType::CoopTicket, ticket("currency/coop_ticket")},
      {AddAmountType::PlatinumTicket, ticket("currency/platinum_ticket")},
      {AddAmountType::CoopAdmission, ticket("currency/coop_admission")},
  };
  return styles.at(type);
}

/// Whether amounts such as "+1" have an icon, and also appear if no icons fly.
static bool IsCustomAddAmountType(AddAmountType type) { return type == AddAmountType::MirrorTicket; }

void FlyingUnit::OnCreated() {
  if (!shakingIcon) shakingIcon = &Object();
  if (!shakingIcon->Get<Animator>()) shakingIcon->Add<Animator>().SetController("counter");
}
void FlyingUnit::OnEnabled() { s_units->push_back(this); }
void FlyingUnit::OnDisabled() {
  std::erase(s_units.Get(), this);
  if (targetUnitText && !flyingQueue.empty())
    Flying::ShowNumber(*targetUnitText, flyingQueue.back().finalAmount);
  flyingQueue = {};  // the changes would be outdated when the counter becomes visible again
}

FlyingUnit* FlyingUnit::FindActive(AddAmountType type) {
  const auto found = std::find_if(s_units->rbegin(), s_units->rend(),
                                  [=](const FlyingUnit* unit) { return unit->type == type; });
  return found == s_units->rend() ? nullptr : *found;
}

bool FlyingUnit::IsAnyAnimating() { return std::ranges::any_of(s_units.Get(), &FlyingUnit::IsAnimating); }

void FlyingUnit::UpdateUnit(const PlayerDataChangeArgument& change) {
  if (change.addAmount != 0) return flyingQueue.push(change);
  if (targetUnitText) Flying::ShowNumber(*targetUnitText, change.finalAmount);
  if (change.onFinal) change.onFinal();
}

void FlyingUnit::OnFrame() {
  if (queuePlaying || flyingQueue.empty() || Flying::MustWaitForPopup(*this, flyingQueue.front())) return;
  queuePlaying = true;
  const PlayerDataChangeArgument change = std::move(flyingQueue.front());
  flyingQueue.pop();
  Play(change);
}

void FlyingUnit::Play(const PlayerDataChangeArgument& change) {
  const Flying::IconStyle& style = IconStyleOf(type);
  const auto finish = [this, onFinal = change.onFinal] {
    queuePlaying = false;
    if (onFinal) onFinal();
  };
  const Sprite amountPicture = IsCustomAddAmountType(type) ? style.picture : Sprite();
  if (change.addAmount < 0 || change.from == Vec2{} || change.flyingType == FlyingType::None) {
    const float delay = change.addAmount < 0 ? lossDelay : 0;
    Flying::AnimateLabel(targetUnitText, change.addAmount, change.finalAmount, flyingDelay, delay);
    if (amountPicture)
      Flying::ShowAddAmountEffect(shakingIcon->WorldPosition(), change.addAmount, amountPicture);
    return CallAfter(this, delay + flyingDelay, finish);
  }
  Flying::ShowAddAmountEffect(change.from, change.addAmount, amountPicture);
  Flying::FlyIconsToCounter(*this, change, std::min(flyingCount, change.addAmount), style,
                            {shakingIcon, targetUnitText}, [self = Ref<FlyingUnit>(this), finish] {
                              if (self) finish();
                            });
}

}  // namespace Viza
