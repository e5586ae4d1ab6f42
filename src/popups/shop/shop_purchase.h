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
bool CanPay(PriceType type, int amount);
/// Shows why the player can't pay the price.
void ShowPaymentError(PriceType type, int amount);
/// Plays the sound for agreeing to a price.
void PlayClickSound(PriceType type);
/// Covers the offer. The returned function removes the cover.
std::function<void()> CoverOffer(PendingCover& cover);
/// Like CoverOffer(), but also blocks the rest of the screen.
std::function<void()> CoverScreen(PendingCover& cover);
/// Returns a callback that shows the purchased reward. Coins and other amounts fly from `position` to their
/// counters.
ShopComponent::OnBought MakePurchaseHandler(Vec2 position);

}  // namespace ShopPurchase
}  // namespace Viza
