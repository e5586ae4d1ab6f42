#include "rules/battles/game_result_information.h"

namespace Viza {

int GameResultInformation::GetBossKillCount(BossType boss) const {
  const int* count = m_bossKillCounts.Find(std::string(NameOf(boss)));
  return count ? *count : 0;
}

void GameResultInformation::SetBossKillCountMine(BossType boss, int count) {
  m_bossKillCounts[std::string(NameOf(boss))] = count;
}

}  // namespace Viza
