#include "services/functions/deals/emoticon_deal.h"

#include "records/functions/deals.h"
#include "records/functions/shop.h"
#include "records/player_keys.h"
#include "rules/constants/lobby.h"
#include "rules/global_common.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "services/functions/grants.h"
#include "services/random_picks.h"

namespace Viza {

using Emoticons = std::vector<Emoticon::Types>;

static Emoticons GetOwnedEmoticons(const FunctionCall& call) {
  return call.account.Read<Emoticons>(PlayerDataKey::emoticons);
}

/// Returns the emoticons for sale: with `areOwned` those that the player owns, otherwise those that they
/// don't.
static Emoticons GetEmoticonsForSale(const FunctionCall& call, bool areOwned) {
  const Emoticons owned = GetOwnedEmoticons(call);
  Emoticons found;
  for (const auto& [kind, name] : kValues<Emoticon::Types>)
    if (!EmoticonExtensions::IsBuiltin(kind) && !EmoticonExtensions::IsNonSales(kind) &&
        (std::ranges::count(owned, kind) > 0) == areOwned)
      found.push_back(kind);
  return found;
}

Emoticons GetMissingEmoticons(const FunctionCall& call) { return GetEmoticonsForSale(call, false); }

namespace Functions {
namespace {

constexpr std::size_t kEmoticonOfferCount = 3;

PlayerData_EmoticonDeal ReplaceEmoticonOffers(FunctionCall& call) {
  PlayerData_EmoticonDeal deal{
      .nextRefreshTimestamp = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime()),
      .deals = PickSeveral(call.random, GetMissingEmoticons(call), kEmoticonOfferCount)};
  // With fewer offers, the client would request new ones each time it reads the player's data. So the
  // remaining places are filled with emoticons that the player already owns.
  for (const auto kind :
       PickSeveral(call.random, GetEmoticonsForSale(call, true), kEmoticonOfferCount - deal.deals.size()))
    deal.deals.push_back(kind);
  call.account.Write(PlayerDataKey::emoticon_deal, deal);
  return deal;
}

PlayerData_EmoticonDeal RefreshEmoticonDealIfDue(FunctionCall& call) {
  auto deal = call.account.Read<PlayerData_EmoticonDeal>(PlayerDataKey::emoticon_deal);
  const bool isDue = deal.nextRefreshTimestamp <= call.now || deal.deals.size() < kEmoticonOfferCount;
  return isDue ? ReplaceEmoticonOffers(call) : deal;
}

EmoticonDealReply Handle(FunctionCall& call, const CheckEmoticonDeal&) {
  return {RefreshEmoticonDealIfDue(call)};
}
REGISTER_SERVER_FUNCTION(CheckEmoticonDeal)

EmoticonDealReply Handle(FunctionCall& call, const ForceRefreshEmoticonDeal&) {
  if (GlobalCommon::production) throw Refused("for developers only");
  return {ReplaceEmoticonOffers(call)};
}
REGISTER_SERVER_FUNCTION(ForceRefreshEmoticonDeal)

EmptyReply Handle(FunctionCall& call, const BuyEmoticon& request) {
  const Emoticon::Types kind = request.emoticonType;
  if (std::ranges::count(RefreshEmoticonDealIfDue(call).deals, kind) == 0 ||
      std::ranges::count(GetOwnedEmoticons(call), kind) > 0)
    throw Refused(std::string(kOfferChanged));
  Pay(call, PriceType::Diamond, Constants::EmoticonDiamondPrice);
  Grant(call, {.type = RewardType::Emoticon, .amount = 1, .emoticonType = kind});
  return {};
}
REGISTER_SERVER_FUNCTION(BuyEmoticon)

}  // namespace
}  // namespace Functions
}  // namespace Viza
