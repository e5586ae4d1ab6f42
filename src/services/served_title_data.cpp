#include "services/served_title_data.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

#include "engine/json.h"
#include "rules/dated_content.h"
#include "rules/title_data.h"
#include "services/fingerprint.h"

namespace Viza {

static std::int32_t HashOf(const std::map<std::string, std::string>& texts) {
  Fingerprint fingerprint;
  for (const auto& [key, text] : texts) fingerprint.Add(key).Add(text);
  return fingerprint.Value();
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
  const auto read = [&](std::string_view key, auto& record) {
    const auto text = m_texts.find(std::string(key));
    if (text == m_texts.end()) return;
    if (const JsonProblems problems = FillFromJson(record, text->second); !problems.empty())
      throw std::runtime_error((folder / key).string() + ".json: " + problems.front());
  };
  read(TitleDataKey::Season, m_season);
  read(TitleDataKey::Dungeon, m_dungeon);
}

bool ServedTitleData::Renew(std::int64_t now) {
  bool isNew = false;
  const auto renew = [&](std::string_view key, auto record) {
    const auto text = m_texts.find(std::string(key));
    if (text == m_texts.end()) return;
    DatedContent::Renew(record, static_cast<int>(now));
    const std::string before = std::exchange(text->second, WriteJson(record));
    isNew |= text->second != before;
  };
  renew(TitleDataKey::Season, m_season);
  renew(TitleDataKey::Dungeon, m_dungeon);
  if (isNew) m_hashCode = HashOf(m_texts);
  return isNew;
}

std::string ServedTitleData::TemplateOf(std::string_view dungeonId) const {
  return DatedContent::TemplateOf(m_dungeon, dungeonId);
}

}  // namespace Viza
