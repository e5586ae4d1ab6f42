#pragma once
#include <functional>

#include "engine/routine.h"
#include "rules/rewards/gacha.h"

namespace Viza {

struct AddedResult;
struct CloudScriptError;

namespace GachaComponent {

using OnFailed = std::function<void(const CloudScriptError&)>;

/// Reads the player's tickets and their record of opened chests from the server.
Routine CheckGacha(std::function<void()> onSuccess = {}, OnFailed onFailed = {});

/// Opens chests for an advertisement, or for the price that was displayed to the player. Calls `onFinal`
/// after `onSuccess` or `onFailed`.
Routine OpenGacha(GachaChestType gachaChestType, int amount, const PriceAmount& price, bool isAdWatched,
                  std::function<void()> onFinal, std::function<void(const AddedResult&)> onSuccess,
                  OnFailed onFailed);

}  // namespace GachaComponent
}  // namespace Viza
