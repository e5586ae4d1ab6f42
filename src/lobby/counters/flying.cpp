#include "lobby/counters/flying.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "core/objects/object_pools.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "engine/draw/canvas.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/image.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/random_index.h"
#include "texts/text_formats.h"

namespace Viza::Flying {

// The durations are in seconds, and are divided by IconStyle::speedFactor. Later icons start later, but fly
// for a shorter time.
constexpr float initialDuration = 0.5f, flyingInitialEachDelay = 0.05f;
constexpr float flyingDuration = 0.6f, kDurationDecreasePerIcon = 0.025f;
constexpr float initialSpinSpeed = 0.2f, flyingSpinSpeed = 1;
// How far the icons spread before they fly to the counter, in world units
constexpr float circleRadius = 1.6f, circleRadiusMass = 0.2f;
constexpr int kOrderAbovePopups = 19'000;

/// Takes an effect from the global pools and adds it to the lobby's effects. Returns null if the lobby or the
/// pools don't exist.
static SceneObject* CreateEffect(const char* id, bool overPopups) {
  const ILobbyCommand* lobby = Spotlight::lobbyCommand();
  SceneObject* root = lobby ? lobby->EffectsRoot() : nullptr;
  SceneObject* effect = root && GlobalPools::instance() ? GlobalPools::instance()->Instantiate(id) : nullptr;
  if (!effect) return nullptr;
  effect->SetParent(root);
  effect->scale = {1, 1};
  if (Canvas* canvas = effect->Get<Canvas>()) canvas->SetOrder(overPopups ? kOrderAbovePopups : 1);
  return effect;
}

bool MustWaitForPopup(const Component& counter, const PlayerDataChangeArgument& gain) {
  const BaseScene* scene = Spotlight::sceneCommand();
  if (gain.addAmount < 0 || gain.overPopups || gain.onFinal)
    return false;  // if `onFinal` is set, the caller may be waiting for the animation
  return scene && scene->GetCurrentPopup() && !counter.Object().GetHereOrAbove<Popup>();
}

static Vec2 RandomPointInCircle(float radius) {
  const auto random = [] { return static_cast<float>(RandomIndex(1001)) * 0.001f; };
  const float angle = random() * 6.2831853f, distance = radius * std::sqrt(random());
  return Vec2{std::cos(angle), std::sin(angle)} * distance;
}

/// Counts the flying icons of one change.
struct FlightProgress {
  int iconCount = 0, departedCount = 0, landedCount = 0;
};

static void FlyToTarget(SceneObject& icon, int index, Vec2 to, float speed, std::function<void()> onLanded) {
  const Vec2 from = icon.WorldPosition();
  const float seconds = (flyingDuration - kDurationDecreasePerIcon * static_cast<float>(index)) / speed;
  const auto move = [&icon, from, to](float progress) {
    icon.SetWorldPosition(from + (to - from) * progress);
  };
  const auto land = [&icon, onLanded = std::move(onLanded)] {
    ReturnOrDestroy(icon);
    onLanded();
  };
  TweenValue(icon, 0, 1, move, {.seconds = seconds, .ease = Ease::QuadIn, .onEnd = land});
}

/// Moves an icon a short way from `change.from`, and then to the counter.
static void FlyIcon(const PlayerDataChangeArgument& change, const IconStyle& style, int index, Vec2 to,
                    std::function<void()> onDeparted, std::function<void()> onLanded) {
  SceneObject* icon = CreateEffect("Effects/FlyingIcon", change.overPopups);
  Image* picture = icon ? icon->GetHereOrBelow<Image>(true) : nullptr;
  if (!picture) return onLanded();
  picture->sprite = style.picture;
  icon->SetActive(true);
  icon->SetWorldPosition(change.from);
  auto* group = icon->Get<CanvasGroup>();
  auto* spin = icon->GetHereOrBelow<Animator>();
  group->alpha = 0;
  spin->SetFloat("speed", initialSpinSpeed * style.speedFactor);

  const Vec2 from = change.from;
  const Vec2 offset =
      RandomPointInCircle(change.flyingType == FlyingType::Mass ? circleRadiusMass : circleRadius);
  const auto spread = [=](float progress) {
    group->alpha = progress;
    icon->SetWorldPosition(from + offset * progress);
  };
  const auto departForCounter = [=, speed = style.speedFactor] {
    spin->SetFloat("speed", flyingSpinSpeed * speed);
    onDeparted();
    FlyToTarget(*icon, index, to, speed, onLanded);
  };
  TweenValue(*icon, 0, 1, spread,
             {.seconds = initialDuration / style.speedFactor,
              .delay = flyingInitialEachDelay * static_cast<float>(index) / style.speedFactor,
              .ease = Ease::QuartOut,
              .onEnd = departForCounter});
}

/// Plays the sounds of the icons, each at most once per icon.
static Routine PlaySounds(std::shared_ptr<const FlightProgress> progress, IconStyle style) {
  for (int played = 0; progress->departedCount < progress->iconCount && progress->landedCount == 0;
       ++played) {
    if (played < progress->iconCount) PlaySound(style.startSound);
    co_await Seconds{style.startSoundIntv};
  }
  co_await Until{[progress] { return progress->landedCount > 0; }};
  for (int played = 0; played < progress->iconCount; ++played) {
    PlaySound(style.endSound);
    if (progress->landedCount == progress->iconCount) break;
    co_await Seconds{style.endSoundIntv};
  }
}

void FlyIconsToCounter(Component& host, const PlayerDataChangeArgument& change, int count,
                       const IconStyle& style, const CounterWidgets& counter,
                       std::function<void()> onAllLanded) {
  // The count is set first, as an icon may land at once.
  const auto progress = std::make_shared<FlightProgress>(FlightProgress{.iconCount = count});
  const int amountPerIcon = change.addAmount / count;
  const auto land = [=, add = change.addAmount, final = change.finalAmount] {
    const int flyingIconCount = progress->iconCount - ++progress->landedCount;
    if (counter.label)
      ShowNumber(*counter.label,
                 AmountWhileFlying(flyingIconCount, flyingIconCount == 0, add, final, amountPerIcon));
    if (Animator* animator = counter.icon ? counter.icon->Get<Animator>() : nullptr) animator->Play("Shake");
    if (flyingIconCount == 0) onAllLanded();
  };
  const Vec2 to = counter.icon ? counter.icon->WorldPosition() : Vec2{};
  for (int i = 0; i < count; ++i)
    FlyIcon(change, style, i, to, [progress] { ++progress->departedCount; }, land);
  if (progress->landedCount < count) host.StartRoutine(PlaySounds(progress, style));
}

// ---- Numbers

int AmountWhileFlying(int flyingIconCount, bool isFinal, int addAmount, int finalAmount, int amountPerIcon) {
  if (isFinal) return finalAmount;
  return std::clamp(finalAmount - flyingIconCount * amountPerIcon, finalAmount - addAmount, finalAmount);
}

void ShowNumber(Label& label, int amount) { label.text = Texts::GetCommonInt(amount, label.rich); }

void AnimateLabel(const Ref<Label>& label, int addAmount, int finalAmount, float seconds, float delay,
                  std::function<void()> onFinal) {
  if (!label || addAmount == 0) {
    if (label) ShowNumber(*label, finalAmount);
    if (onFinal) onFinal();
    return;
  }
  ShowNumber(*label, finalAmount - addAmount);
  const auto show = [=](float remainingFraction) {
    ShowNumber(*label, finalAmount - static_cast<int>(static_cast<float>(addAmount) * remainingFraction));
  };
  TweenValue(label->Object(), 1, 0, show, {.seconds = seconds, .delay = delay, .onEnd = std::move(onFinal)});
}

/// Moves the amount into the window's width, and below other amounts that it would cover.
static void AvoidOverlap(SceneObject& amount) {
  constexpr Vec2 kAmountSize{300, 80};
  const float maxX = (amount.Parent()->Size().x - kAmountSize.x) / 2;
  const Vec2 position = amount.LocalPosition();
  amount.SetLocalPosition({std::clamp(position.x, -maxX, maxX), position.y});
  const auto isInTheWay = [&](const SceneObject* other) {
    const Vec2 distance = other->LocalPosition() - amount.LocalPosition();
    return other != &amount && other->name == amount.name && other->IsActiveInScene() &&
           std::abs(distance.x) < kAmountSize.x && std::abs(distance.y) < kAmountSize.y;
  };
  while (std::ranges::any_of(amount.Parent()->Children(), isInTheWay))
    amount.SetLocalPosition(amount.LocalPosition() - Vec2{0, kAmountSize.y});
}

void ShowAddAmountEffect(Vec2 position, int amount, const Sprite& picture) {
  SceneObject* effect = amount == 0 ? nullptr : CreateEffect("Effects/AddAmount", true);
  if (!effect) return;
  effect->SetActive(true);
  effect->Child(0)->SetActive(true);  // the effect's animation hides this object at the end
  effect->SetWorldPosition(position);
  AvoidOverlap(*effect);
  effect->GetHereOrBelow<Label>()->text = (amount > 0 ? "+" : "") + Texts::GetCommonInt(amount);
  auto* icon = effect->GetHereOrBelow<Image>(true);
  icon->sprite = picture;
  icon->Object().SetActive(bool(picture));
  effect->GetHereOrBelow<Animator>()->SetTrigger(amount > 0 ? "additive" : "subtractive");
  CallAfter(effect, 1, [effect] { ReturnOrDestroy(*effect); });
}

}  // namespace Viza::Flying
