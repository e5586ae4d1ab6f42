#pragma once
#include <functional>

#include "engine/routine.h"
#include "rules/rewards/gacha.h"

namespace Viza {

struct AddedResult;
struct CloudScriptError;

namespace GachaComponent {

using OnFailed = std::function<void(const CloudScriptError&)>;

/// Brings the counters of the player's pulls, and the tickets, up to date.
Routine CheckGacha(std::function<void()> onSuccess = {}, OnFailed onFailed = {});

/// Opens chests, for an advertisement or for the price that the player has read. `onFinal` comes last, in any
/// case.
Routine OpenGacha(GachaChestType gachaChestType, int amount, const PriceAmount& price, bool isAdWatched,
                  std::function<void()> onFinal, std::function<void(const AddedResult&)> onSuccess,
                  OnFailed onFailed);

}  // namespace GachaComponent
}  // namespace Viza
