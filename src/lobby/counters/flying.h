#pragma once
#include <functional>
#include <string>

#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "player/changes/player_data_change_argument.h"

/// Animates rewards: icons fly one after the other from the place where a reward was earned to its counter.
/// The counter's number rises with each icon.
namespace Viza::Flying {

/// The picture, sounds and speed of a reward's icons.
struct IconStyle {
  Sprite picture;
  std::string startSound = "FlyTrophyStart", endSound = "FlyTrophyEnd";
  float startSoundIntv = 0.06f, endSoundIntv = 0.06f;  // seconds between two sounds
  float speedFactor = 1;
};

/// The target of the icons. `label` may be null.
struct CounterWidgets {
  Ref<SceneObject> icon;  // shakes whenever a flying icon lands
  Ref<Label> label;
};

/// Whether the gain should wait, because a popup covers the counter.
bool MustWaitForPopup(const Component& counter, const PlayerDataChangeArgument& gain);

/// Shows `count` flying icons for one change. Calls `onAllLanded` when the last icon has landed, or at once
/// if none can fly.
void FlyIconsToCounter(Component& host, const PlayerDataChangeArgument& change, int count,
                       const IconStyle& style, const CounterWidgets& counter,
                       std::function<void()> onAllLanded);

/// Returns the number that a counter shows while `flyingIconCount` icons, each worth `amountPerIcon`, are
/// still flying.
int AmountWhileFlying(int flyingIconCount, bool isFinal, int addAmount, int finalAmount, int amountPerIcon);

/// Animates the label's number until it shows the final amount.
void AnimateLabel(const Ref<Label>& label, int addAmount, int finalAmount, float seconds, float delay = 0,
                  std::function<void()> onFinal = {});
void ShowNumber(Label& label, int amount);

/// Shows an amount, such as "+120", at the position for a second. If other amounts are shown there, it
/// appears below them.
void ShowAddAmountEffect(Vec2 position, int amount, const Sprite& picture = {});

}  // namespace Viza::Flying
