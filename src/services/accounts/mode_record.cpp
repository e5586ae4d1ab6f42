#include "services/accounts/mode_record.h"

#include <algorithm>

#include "engine/json.h"

namespace Viza {

ModeRecord GetModeRecord(GameMode mode, const PlayerData_Player& player) {
  if (mode == GameMode::Dungeon) return {};
  if (mode != GameMode::Mirror) return {mode, player.win, player.lose, player.win_streak};
  const auto records = ReadJson<std::vector<ModeRecord>>(player.mode_records);
  if (!records) return {};
  const auto record = std::ranges::find(*records, mode, &ModeRecord::gameMode);
  return record == records->end() ? ModeRecord() : *record;
}

}  // namespace Viza
