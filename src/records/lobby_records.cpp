/*
 * Records guides, features and offers by their enum names in three lists, where each method that
 * adds a name first checks that it is missing.
 */
#include "records/lobby_records.h"

#include <algorithm>

namespace Viza {

bool PlayerData_Guidance::AlreadyUnsealed(SealedContentsTypes type) const {
  return std::ranges::count(unsealed, NameOf(type)) > 0;
}

bool PlayerData_Guidance::AddUnsealed(SealedContentsTypes type) {
  if (AlreadyUnsealed(type)) return false;
  unsealed.emplace_back(NameOf(type));
  return true;
}

// Has the opposite sense of the other two checks: true while the name is missing from the list.
bool PlayerData_Guidance::Available(GuidanceTrigger trigger) const {
  return std::ranges::count(done, NameOf(trigger)) == 0;
}

void PlayerData_Guidance::UpdateDone(GuidanceTrigger trigger) {
  if (Available(trigger)) done.emplace_back(NameOf(trigger));
}

bool PlayerData_Guidance::AlreadyOffered(OfferedPackage offer) const {
  return std::ranges::count(offered, NameOf(offer)) > 0;
}

void PlayerData_Guidance::AddOffered(OfferedPackage offer) {
  if (!AlreadyOffered(offer)) offered.emplace_back(NameOf(offer));
}

}  // namespace Viza
