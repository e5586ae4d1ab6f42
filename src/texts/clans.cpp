#include "texts/clans.h"

#include "engine/read_number.h"
#include "rules/clan_types.h"

namespace Viza {

std::string_view Texts::GetClanRole(ClanRoles role) {
  switch (role) {
    case ClanRoles::admins:
      return clanRole_admins();
    case ClanRoles::co_admins:
      return clanRole_co_admins();
    default:
      return clanRole_members();
  }
}

std::string_view Texts::GetClanRole(std::string_view roleId) {
  if (const auto role = ValueOf<ClanRoles>(roleId)) return GetClanRole(*role);
  const auto number = ReadNumber<int>(roleId);
  return GetClanRole(number ? static_cast<ClanRoles>(*number) : ClanRoles::members);
}

std::string_view Texts::GetClanTypeText(ClanTypes type) {
  return type == ClanTypes::PublicApply ? clanTypes_publicApply() : clanTypes_public();
}

}  // namespace Viza
