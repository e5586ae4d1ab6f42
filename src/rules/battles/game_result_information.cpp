#include "rules/battles/game_result_information.h"

namespace Viza {

void GameResultInformation::SetBossKillCountMine(BossType boss, int count) {
  m_bossKillCounts[std::string(NameOf(boss))] = count;
}

}  // namespace Viza
