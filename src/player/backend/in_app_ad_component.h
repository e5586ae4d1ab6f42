#pragma once
#include <functional>

#include "engine/routine.h"
#include "player/backend/callbacks.h"
#include "rules/player_types.h"

namespace Viza {

struct AddedResult;
struct AdProductPurchaseInfo;
struct CloudScriptError;

/// Takes what the player has watched an advertisement for.
namespace InAppAdComponent {

/// The codes of a refusal, in CloudScriptError.
enum class ErrorCode {
  Unknown = 0,
  NeedAdBuffType = 1,
  UnableActiveBuff = 2,
  InvalidAdCoinIndex = 11,
  UpdateIAAFailed = 100,
};
DESCRIBE_ENUM(ErrorCode, Unknown, NeedAdBuffType, UnableActiveBuff, InvalidAdCoinIndex, UpdateIAAFailed)

using OnFailed = std::function<void(const CloudScriptError&)>;

Routine ActiveAdBuffAsync(AdBuffTypes type, std::function<void()> onCompleted, OnFailed onFailed);
using OnEarned = std::function<void(const AddedResult&)>;
Routine BuyAdCoins(int index, OnEarned onCompleted, OnFailed onFailed);
Routine PurchaseAdProduct(AdProductPurchaseInfo info, OnEarned onCompleted, OnFailed onFailed);

}  // namespace InAppAdComponent
}  // namespace Viza
