#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "player/backend/shop_component.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

class PendingCover;

/// What all purchases of the shop have in common.
namespace ShopPurchase {

void Refuse(std::string_view reason);
/// Tells the player why the services have refused, or haven't answered.
void TellFailure(const std::string& reason);
/// Whether the player has the price. Otherwise he is told what he lacks.
bool CheckPrice(PriceType type, int amount);
/// The player has agreed to the price.
void PlayClickSound(PriceType type);
/// Covers the offer until what it returns is called.
std::function<void()> Cover(PendingCover& cover);
/// The same, and nothing else on the screen can be touched.
std::function<void()> CoverScreen(PendingCover& cover);
/// Shows what was bought; amounts fly from the offer.
ShopComponent::OnBought ShowFrom(Vec2 place);

}  // namespace ShopPurchase
}  // namespace Viza
