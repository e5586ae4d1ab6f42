#include "player/clans/clan_data.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "engine/device/zoned_time.h"
#include "player/backend/play_fab_communicator.h"

namespace Viza {

ClanRoles ClanData::MyRole() const {
  const ClanMember* me = Members.Find(PlayFabCommunicator::TitlePlayerAccount->Id);
  return me ? me->GetRole() : ClanRoles::members;
}

void ClanData::SetupClanResponse(const GetClanResponse& response) {
  Info = response.Info;
  Applications = response.Applications;
  Members.Clear();
  for (const ClanMember& member : response.Members) Members[member.Entity.Id] = member;
}

void ClanData::UpdateMembers(const std::vector<ClanMember>& members) {
  for (const ClanMember& member : members) {
    ClanMember* known = Members.Find(member.Entity.Id);
    if (!known) continue;
    known->player = member.player;
    known->LastLogin = member.LastLogin;
    known->PassQuori = member.PassQuori;
  }
}

void ClanData::UpdateLastLogin(const std::string& masterId) {
  for (auto& [id, member] : Members)
    if (member.MasterId == masterId) member.LastLogin = ToIso8601(ZonedTime::Now());
}

void ClanData::Kickout(const std::string& memberId) { Members.Erase(memberId); }

void ClanData::AddApplication(const std::string& accountId) {
  if (std::ranges::find(Applications, accountId) == Applications.end()) Applications.push_back(accountId);
}
void ClanData::RemoveApplication(const std::string& accountId) { std::erase(Applications, accountId); }

void ClanData::UpdateRole(const std::string& memberId, const std::string& role) {
  ClanMember* member = Members.Find(memberId);
  if (member && ValueOf<ClanRoles>(role)) member->RoleId = role;
}

void NotifyUpdate(const SharedClan& clan) {
  if (BaseScene* scene = Spotlight::sceneCommand())
    scene->EventBus().Input(EventSourceTypes::UpdatedClan, clan);
}

bool CheckItsMe(const ClanMember& member) {
  const std::string& me = PlayFabCommunicator::TitlePlayerAccount->Id;
  return !me.empty() && member.Entity.Id == me;
}

}  // namespace Viza
