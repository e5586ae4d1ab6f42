#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/describe.h"
#include "engine/routine.h"
#include "engine/world.h"
#include "online/accounts/account_calls.h"

namespace Viza {

/// How a clan presents itself, and how busy it is.
struct ClanInfoObject {
  int emblemIndex = 0;
  std::string emblemColor;
  int activePoints = 0;
};
BOOST_DESCRIBE_STRUCT(ClanInfoObject, (), (emblemIndex, emblemColor, activePoints))

/// The player's own clan.
struct ClanData {
  EntityKey Key;
  std::string Name;
  ClanInfoObject Info;
};
BOOST_DESCRIBE_STRUCT(ClanData, (), (Key, Name, Info))

/// A clan as the list shows it.
struct ClanLeafletInfo {
  std::string Id, Name, Type;
  int EmblemIndex = 0;
  std::string EmblemColor;
  int MemberCount = 0, RequiredTrophies = 0;
  std::string Language;
  std::int64_t UpdatedAt = 0, CreatedAt = 0;
};
BOOST_DESCRIBE_STRUCT(ClanLeafletInfo, (),
                      (Id, Name, Type, EmblemIndex, EmblemColor, MemberCount, RequiredTrophies, Language,
                       UpdatedAt, CreatedAt))

/// Where the next page of a list begins.
struct ClanListStartKey {
  std::string id;
  int unique = 0, members = 0;
};
BOOST_DESCRIBE_STRUCT(ClanListStartKey, (), (id, unique, members))

struct GetClanListResponse {
  ClanListStartKey ExclusiveStartKey;  // without an id on the last page
  std::vector<ClanLeafletInfo> Data;
};
BOOST_DESCRIBE_STRUCT(GetClanListResponse, (), (ExclusiveStartKey, Data))

namespace ClanComponent {

/// The player's own clan; nothing outside of clans.
inline PerWorld<std::optional<ClanData>> Data;
/// Reads it after a sign-in. `cacheRemoved` comes first when there is none.
void Load(std::function<void()> onSuccess, std::function<void()> onFailed,
          std::function<void()> cacheRemoved = {});
void RemoveCache();

/// A page of the clans whose names are like the text, or of those recommended to the player when it is empty.
Routine GetList(std::string text, std::optional<ClanListStartKey> next,
                std::function<void(const GetClanListResponse&)> onSuccess, std::function<void()> onFailed);

}  // namespace ClanComponent
}  // namespace Viza
