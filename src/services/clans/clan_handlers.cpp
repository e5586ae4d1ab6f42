#include "services/clans/clan_handlers.h"

#include "services/accounts/account.h"
#include "services/clans/clan_history.h"
#include "services/clans/clans.h"

namespace Viza {
namespace {

struct ListRequest {
  struct Data {
    std::string method;  // "recommended", or "like" to search by name
    std::string name, language;
    int requiredTrophies = 0;  // the player's own trophies
    ClanListStartKey exclusiveStartKey;
    BOOST_DESCRIBE_CLASS(Data, (), (method, name, language, requiredTrophies, exclusiveStartKey), (), ())
  } data;
  BOOST_DESCRIBE_CLASS(ListRequest, (), (data), (), ())
};

struct ListReply {
  bool success = false;
  GetClanListResponse data;
};
BOOST_DESCRIBE_STRUCT(ListReply, (), (success, data))

}  // namespace

void AddClanHandlers(RoomApi& api, Database& database) {
  api.AddHandler<ListRequest, ListReply>("/clan", [&database](auto& request, std::int64_t) -> ListReply {
    const auto& parameters = request.data;
    const Clans clans(database);
    if (parameters.method == "like") return {true, clans.Search(parameters.name)};
    if (parameters.method != "recommended") return {};
    return {true,
            clans.Recommend(parameters.requiredTrophies, parameters.language, parameters.exclusiveStartKey)};
  });
  api.AddUserHandler<GetClanChatResponse::RequestParam, GetClanChatResponse>(
      "/getclanchat", [&database](auto& user, auto& request, std::int64_t now) -> GetClanChatResponse {
        const auto account = FindHumanAccount(database, user);
        const auto membership = account ? Clans(database).FindMembership(account->PlayerId()) : std::nullopt;
        if (!membership || membership->clan != request.clanId) return {};
        return {true, ClanHistory(database).Read(request, now)};
      });
}

}  // namespace Viza
