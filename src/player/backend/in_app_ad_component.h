#pragma once
#include <functional>

#include "engine/routine.h"
#include "player/backend/callbacks.h"
#include "rules/player_types.h"

namespace Viza {

struct AddedResult;
struct AdProductPurchaseInfo;
struct CloudScriptError;

/// Claims rewards for watching an advertisement.
namespace InAppAdComponent {

/// The server's error codes for the functions below, in CloudScriptError::ErrorCode.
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
