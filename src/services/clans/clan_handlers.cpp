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
    const auto& wanted = request.data;
    const Clans clans(database);
    if (wanted.method == "like") return {true, clans.Search(wanted.name)};
    if (wanted.method != "recommended") return {};
    return {true, clans.Recommend(wanted.requiredTrophies, wanted.language, wanted.exclusiveStartKey)};
  });
  api.AddUserHandler<GetClanChatResponse::RequestParam, GetClanChatResponse>(
      "/getclanchat", [&database](auto& user, auto& request, std::int64_t now) -> GetClanChatResponse {
        const auto account = FindHuman(database, user);
        const auto place = account ? Clans(database).FindMembership(account->PlayerId()) : std::nullopt;
        if (!place || place->clan != request.clanId) return {};
        return {true, ClanHistory(database).Read(request, now)};
      });
}

}  // namespace Viza
