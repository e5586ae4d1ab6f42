#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/describe.h"
#include "engine/geometry.h"
#include "engine/json_value.h"
#include "engine/routine.h"
#include "player/backend/callbacks.h"
#include "rules/rewards/gacha.h"
#include "rules/towers/tower_types.h"

namespace Viza {

struct AddedResult;
struct PlayerData_BonusPromotion;

/// The store from which the game was installed. Editor stands for a build without a store.
DEFINE_ENUM(MarketType, Google, Apple, Editor)
inline constexpr MarketType CurrentMarket = MarketType::Editor;

/// Purchases with the game's own currencies, and the shop's temporary offers. Any callback may be empty.
namespace ShopComponent {

using Done = std::function<void()>;

// ---- Purchases. `price` is the price that was displayed to the player; the server refuses to charge any
// other. `effectFrom` is the world position of the offer.

using OnBought = std::function<void(const AddedResult&)>;

/// `dailyDealId` is the index of the offer in the daily deal.
void BuyDailyDeal(int dailyDealId, const PriceAmount& price, Vec2 effectFrom, OnBought onBought,
                  ErrorAction onError = {}, Done onFinished = {});
/// `quoriChestId` is the index of the chest in PlayerData::quoriChests.
void BuyQuoriChest(int quoriChestId, const PriceAmount& price, Vec2 effectFrom, OnBought onBought,
                   ErrorAction onError = {}, Done onFinished = {});
/// `diamonds` is the price, and selects the pack.
void BuyCoins(int diamonds, Vec2 effectFrom, OnBought onBought, ErrorAction onError = {});
void BuyCardCoopChest(int count, const PriceAmount& price, Vec2 effectFrom, OnBought onBought,
                      ErrorAction onError = {}, Done onFinished = {});
void BuyExtraDeal(int id, const std::string& extraId, const PriceAmount& price, Vec2 effectFrom,
                  std::function<void(const std::vector<AddedResult>&)> onSuccess, ErrorAction onError = {},
                  Done onFinished = {});
void BuyEmoticon(Emoticon::Types target, Vec2 effectFrom, Done succeed, ErrorAction failed = {});

// ---- Offers, most of which are stored in PlayerData

using OnCheck = std::function<void(bool hasChanged)>;

void CheckDailyDeal(OnCheck onCheck = {}, ErrorAction onError = {});
void RenewDailyDeal(const PriceAmount& price, OnCheck onCheck = {}, ErrorAction onError = {},
                    Done onFinished = {});
void RenewDailyDealByQuest(OnCheck onCheck = {}, ErrorAction onError = {});
void CheckLegendDeal(OnCheck onCheck = {}, ErrorAction onError = {});
void RenewLegendDeal(const PriceAmount& price, OnCheck onCheck = {}, ErrorAction onError = {},
                     Done onFinished = {});
/// `reason` becomes part of the argument of SpecialDealChanged.
void CheckSpecialDeal(OnCheck onCheck, ErrorAction onError, const std::string& reason);
Routine CheckSupportDeal(OnCheck onCheck, ErrorAction onError);
void CheckEmoticonDeal(Done finished = {});
/// Replaces the offered emoticons at once. Only for developers.
void ForceRefreshEmoticonDeal(Done finished = {});
void CheckBonusPromotion(std::function<void(const PlayerData_BonusPromotion&)> onSuccess = {},
                         ErrorAction onError = {});
void UpdateHotDeal(OnCheck onCheck = {}, ErrorAction onError = {});

void CheckFreeDiamondDeal(OnCheck onCheck = {}, ErrorAction onError = {});
/// Claims the diamonds for watching an advertisement. `updatedAt` is that of the displayed deal.
void EarnFreeDiamondDeal(int updatedAt, OnBought onEarned, ErrorAction onError = {}, Done onFinished = {});

/// Calls `onSuccess` if the server allows the game to offer the support package for this tower.
void CheckSupportPackageLegend1(VizaType towerType, const std::string& productId,
                                std::function<void(const JsonObject&)> onSuccess, ErrorAction onError = {},
                                Done onFinished = {});

}  // namespace ShopComponent
}  // namespace Viza
