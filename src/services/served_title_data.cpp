#include "services/served_title_data.h"

#include <algorithm>
#include <stdexcept>

#include "engine/device/whole_file.h"
#include "engine/strict_json.h"
#include "rules/dated_content.h"
#include "rules/title_data.h"
#include "services/fingerprint.h"

namespace Viza {

static std::int32_t HashOf(const std::map<std::string, std::string>& texts) {
  Fingerprint fingerprint;
  for (const auto& [key, text] : texts) fingerprint.Add(key).Add(text);
  return fingerprint.Value();
}

/// Among others that say what is paid, or how rare it is, an entry without it would mean coins and Common.
static void ExpectKinds(const JsonValue& value, const std::string& place) {
  if (const auto* object = std::get_if<JsonObject>(&value))
    for (const auto& [name, held] : object->members)
      ExpectKinds(held, place + (place.ends_with(' ') ? "" : ".") + name);
  const auto* list = std::get_if<JsonList>(&value);
  if (!list) return;
  for (std::size_t i = 0; i < list->size(); ++i) ExpectKinds((*list)[i], place + "." + std::to_string(i));
  for (const std::string_view kind : {"price", "rarity"}) {
    const auto lacksIt = [kind](const JsonValue& entry) {
      const auto* object = std::get_if<JsonObject>(&entry);
      return !object || !object->Find(kind);
    };
    const auto found = std::ranges::find_if(*list, lacksIt);
    if (found != list->end() && !std::ranges::all_of(*list, lacksIt))
      throw std::runtime_error(place + "." + std::to_string(found - list->begin()) + ": expected a " +
                               std::string(kind));
  }
}

ServedTitleData::ServedTitleData(const std::filesystem::path& folder) {
  if (!std::filesystem::exists(folder)) return;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() != ".json") continue;
    const std::string text = ReadWholeFile(entry.path()).value_or("");
    const JsonValue json = ParseStrictly(text, entry.path().string());
    ExpectKinds(json, entry.path().filename().string() + ": ");
    m_texts[entry.path().stem().string()] = WriteJsonText(json);
  }
  m_hashCode = HashOf(m_texts);
  const auto read = [&](std::string_view key, auto&& record) {
    const auto text = m_texts.find(std::string(key));
    const std::string file = (folder / key).string() + ".json";
    if (text == m_texts.end()) throw std::runtime_error("There is no " + file);
    FillStrictly(record, text->second, file);
  };
  read(TitleDataKey::Constants, TitleData_Constants());
  read(TitleDataKey::Season, m_season);
  read(TitleDataKey::Shop, Shop());
  read(TitleDataKey::Garage, Garage());
  read(TitleDataKey::QuestBundle, QuestBundle());
  read(TitleDataKey::AttendanceBundle, AttendanceBundle());
  read(TitleDataKey::Achievement, Achievement());
  read(TitleDataKey::Leaderboard, Leaderboard());
  read(TitleDataKey::Notice, Notice());
  read(TitleDataKey::Dungeon, m_dungeon);
  read(TitleDataKey::Gacha, TitleData_Gacha());
}

/// A season that was written ahead waits for its day, and a new one has a number of its own.
void ServedTitleData::FollowLast(Season& season, std::int64_t now) const {
  const auto& [number, displayNumber, start] = lastSeason;
  if (start == 0 || start > now) return;
  const bool isNext = season.startTimestamp > start && season.startTimestamp <= now;
  if (isNext && season.number <= number) {
    season.number = number + 1;
    season.displayNumber = displayNumber + 1;
  } else if (!isNext && (season.startTimestamp != start || season.number < number)) {
    season.number = number;
    season.displayNumber = displayNumber;
    season.startTimestamp = start;
  }
}

bool ServedTitleData::Renew(std::int64_t now) {
  bool isNew = false;
  const auto renew = [&](std::string_view key, auto& record) {
    const auto text = m_texts.find(std::string(key));
    if (text == m_texts.end()) return;
    DatedContent::Renew(record, static_cast<int>(now));
    const std::string before = std::exchange(text->second, WriteJson(record));
    isNew |= text->second != before;
  };
  Season season = m_season;
  FollowLast(season, now);
  renew(TitleDataKey::Season, season);
  lastSeason = {season.number, season.displayNumber, season.startTimestamp};
  Dungeon dungeon = m_dungeon;
  renew(TitleDataKey::Dungeon, dungeon);
  if (isNew) m_hashCode = HashOf(m_texts);
  return isNew;
}

std::string ServedTitleData::TemplateOf(std::string_view dungeonId) const {
  return DatedContent::TemplateOf(m_dungeon, dungeonId);
}

}  // namespace Viza
