#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "player/backend/shop_component.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

class PendingCover;

namespace ShopPurchase {

void ShowPurchaseError(std::string_view reason);
void ShowRequestError(const std::string& reason);
/// Returns whether the player can pay the price. If not, shows what is missing.
bool CheckPrice(PriceType type, int amount);
/// Plays the sound for agreeing to a price.
void PlayClickSound(PriceType type);
/// Covers the offer. The returned function removes the cover.
std::function<void()> ShowCover(PendingCover& cover);
/// Like ShowCover(), but also blocks the rest of the screen.
std::function<void()> CoverScreen(PendingCover& cover);
/// Returns a callback that shows the purchased reward. Coins and other amounts fly from `place` to their
/// counters.
ShopComponent::OnBought MakeOnBoughtHandler(Vec2 position);

}  // namespace ShopPurchase
}  // namespace Viza
