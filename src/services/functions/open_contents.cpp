#include "services/functions/open_contents.h"

#include "records/player_keys.h"
#include "rules/quests/quest_kinds.h"
#include "services/service_tables.h"

namespace Viza {

bool HasOpened(const Account& account, SealedContentsTypes type) {
  const auto progress = account.Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  return ServiceTables::Instance().sealedContents.IsOpen(type,
                                                         progress.GetProgressValue(ProgressType::GamePlayed));
}

}  // namespace Viza
