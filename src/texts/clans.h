#pragma once
#include <string_view>

namespace Viza {
enum class ClanRoles;
enum class ClanTypes;
}  // namespace Viza

/// Texts of clans and their chat.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/clans.inc"
#undef KEY

inline std::string_view clanError_failedSetInfoObject() { return clanError_failedCreateClan(); }
inline std::string_view clanError_failedCreateDynamoDB() { return clanError_failedCreateClan(); }

std::string_view GetClanRole(ClanRoles role);
std::string_view GetClanRole(std::string_view roleId);
std::string_view GetClanTypeText(ClanTypes type);

}  // namespace Viza::Texts
