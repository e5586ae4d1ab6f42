#include "services/served_title_data.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

#include "engine/json_value.h"

namespace Viza {

static std::int32_t HashOf(const std::map<std::string, std::string>& texts) {
  std::uint32_t hash = 2'166'136'261;
  const auto add = [&](std::string_view text) {
    for (const char letter : text) hash = (hash ^ static_cast<unsigned char>(letter)) * 16'777'619;
    hash = (hash ^ 256) * 16'777'619;  // where a text ends
  };
  for (const auto& [key, text] : texts) add(key), add(text);
  return std::max(static_cast<std::int32_t>(hash & 0x7fff'ffff), 1);
}

ServedTitleData::ServedTitleData(const std::filesystem::path& folder) {
  if (!std::filesystem::exists(folder)) return;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() != ".json") continue;
    std::ifstream file(entry.path(), std::ios::binary);
    const std::string text(std::istreambuf_iterator<char>(file), {});
    const ParsedJson parsed = ParseJson(text);
    if (!parsed.problem.empty()) throw std::runtime_error(entry.path().string() + ": " + parsed.problem);
    m_texts[entry.path().stem().string()] = WriteJsonText(parsed.value);
  }
  m_hashCode = HashOf(m_texts);
}

}  // namespace Viza
