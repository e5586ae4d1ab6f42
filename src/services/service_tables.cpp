#include "services/service_tables.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

#include "engine/json.h"
#include "engine/world.h"

namespace Viza {

template <class Table>
static void ReadTable(Table& table, const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  const std::string text(std::istreambuf_iterator<char>(file), {});
  std::string problem;
  auto read = ReadJson<Table>(text, &problem);
  if (!read) throw std::runtime_error(path.string() + ": " + problem);
  table = std::move(*read);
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
