#pragma once
#include <functional>
#include <string>

#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "player/changes/player_data_change_argument.h"

/// How rewards fly to their counter: icons burst out around the place where they were earned and land in the
/// counter's icon, one after the other, and its number steps up with each.
namespace Viza::Flying {

/// What a kind of reward looks and sounds like on its way.
struct Look {
  Sprite picture;
  std::string startSound = "FlyTrophyStart", endSound = "FlyTrophyEnd";
  float startSoundIntv = 0.06f, endSoundIntv = 0.06f;  // seconds from one to the next
  float speedFactor = 1;
};

/// Where it lands. The label may be absent: then the counter counts by itself.
struct Counter {
  Ref<SceneObject> icon;  // shakes with each that lands
  Ref<Label> label;
};

/// Whether a window lies over a counter, and the gain would fly unseen.
bool IsCovered(const Component& counter, const PlayerDataChangeArgument& gain);

/// Icons for one change; `onLanded` follows the last of them, also when none could fly.
void FlyAll(Component& host, const PlayerDataChangeArgument& change, int count, const Look& look,
            const Counter& counter, std::function<void()> onLanded);

/// The number that a counter shows while this many icons, each worth the same, are still to come.
int SteppedAmount(int coming, bool isFinal, int addAmount, int finalAmount, int each);

/// Counts up or down to the final amount.
void AnimateLabel(const Ref<Label>& label, int addAmount, int finalAmount, float seconds, float delay = 0,
                  std::function<void()> onFinal = {});
void ShowNumber(Label& label, int amount);

/// "+120" where a gain begins, with a picture where the number alone would not tell of what. Below another
/// that is still shown there: as that one has begun to rise before, they stay apart.
void ShowAddAmountEffect(Vec2 position, int amount, const Sprite& picture = {});

}  // namespace Viza::Flying
