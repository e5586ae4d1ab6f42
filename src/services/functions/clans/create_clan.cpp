#include <algorithm>

#include "engine/device/encoding.h"
#include "engine/string_utils.h"
#include "engine/unicode.h"
#include "online/accounts/account_error.h"
#include "rules/constants/lobby.h"
#include "rules/language.h"
#include "rules/naming.h"
#include "rules/quests/quest_kinds.h"
#include "services/clans/clan_departures.h"
#include "services/functions/clans/clan_calls.h"
#include "services/functions/grants.h"

// Creating, changing and deleting a clan.

namespace Viza::Functions {
namespace {

constexpr int kMaxRequiredTrophies = 8'000;

bool IsColour(std::string_view text) {
  return text.size() == 6 && text.find_first_not_of("0123456789ABCDEF") == text.npos;
}
bool IsLanguage(std::string_view name) {
  return name == "All" || ValueOf<VimoLanguage>(name).value_or(VimoLanguage::None) != VimoLanguage::None;
}

ClanInfoObject RequireValidInfo(const CreateClanArgs& args) {
  const bool isValid = ValueOf<ClanTypes>(args.type) && IsLanguage(args.language) &&
                       IsColour(args.emblemColor) && args.emblemIndex >= 0 &&
                       args.emblemIndex < kClanEmblemCount && args.requiredTrophies >= 0 &&
                       args.requiredTrophies <= kMaxRequiredTrophies &&
                       DecodeUtf8(args.notice).size() <= std::size_t{Constants::ClanNoticeCharacterLimit};
  if (!isValid) throw ClanRefusal(ClanErrorCode::FailedSetInfoObject);
  return {args.type, args.notice, args.emblemIndex, args.emblemColor, args.requiredTrophies, args.language};
}

/// The refusal of a clan's name. The client recognises it by this error code of the account service.
Refused NameRefusal() {
  JsonObject error, info, details;
  error.Add("errorCode", static_cast<std::int64_t>(AccountErrorCode::GroupNameNotAvailable));
  error.Add("errorMessage", "The clan name is invalid or already in use");
  info.Add("apiError", std::move(error));
  details.Add("apiErrorInfo", std::move(info));
  return Refused(std::move(details));
}

CreateClan::Reply Handle(FunctionCall& call, const CreateClan& args) {
  Clans clans(call.account.GetDatabase());
  if (clans.FindMembership(call.account.PlayerId())) throw ClanRefusal(ClanErrorCode::JoinedAlready);
  const std::string name(Trim(args.name));
  if (name.empty()) throw ClanRefusal(ClanErrorCode::NeedClanName);
  if (!Naming::ValidateClanName(name)) throw NameRefusal();
  const Clan clan{ToHex(call.random.GetBytes(8)), name, RequireValidInfo(args)};
  if (!clans.TryCreate(clan, call.account.PlayerId(), call.now)) throw NameRefusal();
  Pay(call, PriceType::Coin, Constants::CreateClanCost);
  call.account.AddProgress(ProgressType::CreateClan, 1);
  return {{clan.Key()}};
}
REGISTER_SERVER_FUNCTION(CreateClan)

EditClan::Reply Handle(FunctionCall& call, const EditClan& args) {
  RequireMembership(call, args.groupKey, ClanRoles::admins);
  Clans clans(call.account.GetDatabase());
  ClanInfoObject info = RequireValidInfo(args);
  info.activePoints = clans.Find(args.groupKey.Id)->info.activePoints;
  clans.SetInfo(args.groupKey.Id, info, call.now);
  return {{info}};
}
REGISTER_SERVER_FUNCTION(EditClan)

EmptyReply Handle(FunctionCall& call, const DeleteClan& request) {
  RequireMembership(call, request.groupKey, ClanRoles::admins);
  const std::string& clan = request.groupKey.Id;
  Clans(call.account.GetDatabase()).Delete(clan);
  clanDepartures->push_back({call.now, clan, call.account.PlayFabId(), CommandMessageTypes::Deleted, {clan}});
  return {};
}
REGISTER_SERVER_FUNCTION(DeleteClan)

}  // namespace
}  // namespace Viza::Functions
