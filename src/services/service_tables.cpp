#include "services/service_tables.h"

#include "engine/device/whole_file.h"
#include "engine/strict_json.h"
#include "engine/world.h"

namespace Viza {

template <class Table>
static void ReadTable(Table& table, const std::filesystem::path& path) {
  table = ReadStrictly<Table>(ReadWholeFile(path).value_or(""), path.string());
}

ServiceTables& ServiceTables::Instance() {
  static const PerWorld<ServiceTables> s_instance;
  return s_instance;
}

void ServiceTables::Read(const std::filesystem::path& content) {
  const std::filesystem::path folder = content / "services";
  if (!std::filesystem::exists(folder)) return;
  ReadTable(quests, folder / "quests.json");
  ReadTable(sevenDaysMission, folder / "seven_days_mission.json");
  ReadTable(mails, folder / "mails.json");
  ReadTable(promotions, folder / "promotions.json");
  ReadTable(sealedContents, content / "SealedContents.json");
}

}  // namespace Viza
