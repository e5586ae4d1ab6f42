#include "services/served_title_data.h"

#include <algorithm>
#include <stdexcept>

#include "engine/device/whole_file.h"
#include "engine/strict_json.h"
#include "records/player_records.h"
#include "rules/sealed_contents.h"
#include "rules/title_data.h"
#include "rules/towers/king_skills.h"
#include "services/fingerprint.h"

namespace Viza {

static std::int32_t HashOf(const std::map<std::string, std::string>& texts) {
  Fingerprint fingerprint;
  for (const auto& [key, text] : texts) fingerprint.Add(key).Add(text);
  return fingerprint.ToPositiveInt();
}

ServedTitleData::ServedTitleData(const std::filesystem::path& folder) {
  if (!std::filesystem::exists(folder)) return;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() != ".json") continue;
    const std::string text = ReadWholeFile(entry.path()).value_or("");
    m_texts[entry.path().stem().string()] = WriteJsonText(ParseStrictly(text, entry.path().string()));
  }
  const auto read = [&](std::string_view key, auto&& record, const OptionalMembers& optionalMembers = {}) {
    const auto text = m_texts.find(std::string(key));
    const std::string file = (folder / key).string() + ".json";
    if (text == m_texts.end()) throw std::runtime_error("Missing content file " + file);
    ReadStrictlyInto(record, text->second, file, optionalMembers);
    // Writes all members, because clients keep the old value of a missing one.
    text->second = WriteJson(record);
  };
  const OptionalMembers optionalPrizeMembers{"towerType", "limitedId", "emoticonType", "kingTowerType"};
  // The game has defaults for all of them.
  read(TitleDataKey::Constants, TitleData_Constants(), kAllMembersOptional);
  read(TitleDataKey::Season, m_season, {"index"});
  m_season.UpdateTierIndexes();
  read(TitleDataKey::Shop, Shop());
  read(TitleDataKey::Garage, Garage(),
       {"kind", "chance", "towerType", "kingTowerType", "limitedId", "tier", "currencyItem"});
  read(TitleDataKey::QuestBundle, QuestBundle(), {"targetId", "eventId", "reqTrophy"});
  read(TitleDataKey::AttendanceBundle, AttendanceBundle(), {"type", "period"});
  read(TitleDataKey::Achievement, Achievement());
  read(TitleDataKey::Leaderboard, Leaderboard(), optionalPrizeMembers);
  read(TitleDataKey::Notice, Notice(), {"linkButton"});
  read(TitleDataKey::Dungeon, m_dungeon, optionalPrizeMembers);
  read(TitleDataKey::Gacha, TitleData_Gacha());
  read("sealedContents", SealedContentsData());
  read("skills", SkillContent());
  read("validation", Validation());
  m_hashCode = HashOf(m_texts);
}

const Season& ServedTitleData::GetSeason(int number) const {
  const auto season = std::ranges::find(begunContent.seasons, number, &Season::number);
  return season == begunContent.seasons.end() || season->tiers.empty() ? m_season : *season;
}

bool ServedTitleData::UpdateDatedContent(std::int64_t now) {
  bool isNew = false;
  const auto renew = [&](std::string_view key, auto record) {
    const auto text = m_texts.find(std::string(key));
    if (text == m_texts.end()) return;
    DatedContent::Update(record, begunContent, static_cast<int>(now));
    const std::string before = std::exchange(text->second, WriteJson(record));
    isNew |= text->second != before;
  };
  renew(TitleDataKey::Season, m_season);
  renew(TitleDataKey::Dungeon, m_dungeon);
  if (isNew) m_hashCode = HashOf(m_texts);
  return isNew;
}

void ServedTitleData::ReplaceText(std::string_view key, std::string text) {
  m_texts[std::string(key)] = std::move(text);
  m_hashCode = HashOf(m_texts);
}

}  // namespace Viza
