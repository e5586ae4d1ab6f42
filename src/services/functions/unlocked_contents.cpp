#include "services/functions/unlocked_contents.h"

#include "records/lobby_records.h"
#include "records/player_keys.h"
#include "records/progress.h"
#include "rules/quests/quest_kinds.h"
#include "rules/sealed_contents.h"

namespace Viza {

bool HasUnlocked(const Account& account, SealedContentsTypes type) {
  if (account.Read<PlayerData_Guidance>(PlayerDataKey::guidance).AlreadyUnsealed(type)) return true;
  const auto progress = account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  return SealedContentsData::Current().IsUnlocked(type, progress.GetProgressValue(ProgressType::GamePlayed));
}

}  // namespace Viza
