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

/// Where the game was installed from; a machine without a store counts as the developers' own.
DEFINE_ENUM(MarketType, Google, Apple, Editor)
inline constexpr MarketType CurrentMarket = MarketType::Editor;

/// The shop's purchases with the game's own currencies, and its offers, which come and go. Every callback may
/// be absent.
namespace ShopComponent {

using Done = std::function<void()>;

// ---- Purchases. The price is what the player has read: the server takes no other. Once it has agreed, that
// flies away from `effectFrom`.

using OnBought = std::function<void(const AddedResult&)>;

/// The id is the offer's place in the daily deal.
void BuyDailyDeal(int dailyDealId, const PriceAmount& price, Vec2 effectFrom, OnBought onBought,
                  ErrorAction onError = {}, Done onFinished = {});
/// The id is the chest's place among PlayerData::quoriChests.
void BuyQuoriChest(int quoriChestId, const PriceAmount& price, Vec2 effectFrom, OnBought onBought,
                   ErrorAction onError = {}, Done onFinished = {});
/// The diamonds are the price, and choose the pack.
void BuyCoins(int diamonds, Vec2 effectFrom, OnBought onBought, ErrorAction onError = {});
void BuyCardCoopChest(int count, const PriceAmount& price, Vec2 effectFrom, OnBought onBought,
                      ErrorAction onError = {}, Done onFinished = {});
void BuyExtraDeal(int id, const std::string& extraId, const PriceAmount& price, Vec2 effectFrom,
                  std::function<void(const std::vector<AddedResult>&)> onSuccess, ErrorAction onError = {},
                  Done onFinished = {});
void BuyEmoticon(Emoticon::Types target, Vec2 effectFrom, Done succeed, ErrorAction failed = {});

// ---- Offers. Each call stores what the server sends in PlayerData and raises its event; `onCheck` tells
// whether the offer has changed. To renew one early costs coins.

using OnCheck = std::function<void(bool hasChanged)>;

void CheckDailyDeal(OnCheck onCheck = {}, ErrorAction onError = {});
void RenewDailyDeal(const PriceAmount& price, OnCheck onCheck = {}, ErrorAction onError = {},
                    Done onFinished = {});
void RenewDailyDealByQuest(OnCheck onCheck = {}, ErrorAction onError = {});
void CheckLegendDeal(OnCheck onCheck = {}, ErrorAction onError = {});
void RenewLegendDeal(const PriceAmount& price, OnCheck onCheck = {}, ErrorAction onError = {},
                     Done onFinished = {});
/// The reason goes into the event.
void CheckSpecialDeal(OnCheck onCheck, ErrorAction onError, const std::string& reason);
Routine CheckSupportDeal(OnCheck onCheck, ErrorAction onError);
void CheckEmoticonDeal(Done finished = {});
/// For developers.
void ForceRefreshEmoticonDeal(Done finished = {});
void CheckBonusPromotion(std::function<void(const PlayerData_BonusPromotion&)> onSuccess = {},
                         ErrorAction onError = {});
void UpdateHotDeal(OnCheck onCheck = {}, ErrorAction onError = {});

void CheckFreeDiamondDeal(OnCheck onCheck = {}, ErrorAction onError = {});
/// Takes the diamonds, for an advertisement. `updatedAt` is that of the deal that the player sees.
void EarnFreeDiamondDeal(int updatedAt, OnBought onEarned, ErrorAction onError = {}, Done onFinished = {});

/// Whether the store may sell the package that helps with a legendary tower.
void CheckSupportPackageLegend1(VizaType towerType, const std::string& productId,
                                std::function<void(const JsonObject&)> onSuccess, ErrorAction onError = {},
                                Done onFinished = {});

}  // namespace ShopComponent
}  // namespace Viza
