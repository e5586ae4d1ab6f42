#include "rules/title_data.h"

#include "engine/format.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/read_number.h"
#include "rules/global_common.h"
#include "rules/sealed_contents.h"
#include "rules/towers/king_skills.h"

namespace Viza {

namespace {

void LogSeasonDate(std::string_view name, DateTime date) {
  const auto day = std::chrono::floor<std::chrono::days>(date);
  const std::chrono::year_month_day calendar(day);
  Log(Format("[season] {0}:{1:00}/{2:00}/{3} {4} ({5})", name, static_cast<unsigned>(calendar.month()),
             static_cast<unsigned>(calendar.day()), static_cast<int>(calendar.year()), date - day,
             TimeHelper::ToTimestamp(date)));
}

}  // namespace

const PerWorld<TitleData> TitleData::s_instance;

void TitleData::Deserialize(const OrderedMap<std::string, std::string>& texts) {
  // Fills the element from the text with this key. Returns false if there is no such text.
  const auto update = [&](std::string_view key, auto& element) {
    const std::string* text = texts.Find(std::string(key));
    if (!text) return false;
    const JsonProblems problems = FillFromJson(element, *text);
    if (!problems.empty()) LogError("TitleData::UpdateTitleDataElement : " + *text);
    for (const std::string& problem : problems) LogError(std::string(key) + ": " + problem);
    return true;
  };

  if (const std::string* code = texts.Find(std::string(TitleDataKey::HashCode)))
    m_hashCode = ReadNumber<int>(*code).value_or(0);
  if (update(TitleDataKey::Constants, m_constants) && !GlobalCommon::production)
    LogLines(LogLevel::Info, "Loaded TitleData.Constants\n" + m_constants.ToString());
  if (update(TitleDataKey::Season, m_season)) {
    m_season.UpdateTierIndexes();
    if (!GlobalCommon::production) {
      LogSeasonDate("StartDate", m_season.StartDate());
      LogSeasonDate("EndDate", m_season.EndDate());
    }
  }
  if (update(TitleDataKey::Shop, m_shop)) m_shop.UpdateAll();
  update(TitleDataKey::Garage, m_garage);
  update(TitleDataKey::QuestBundle, m_questBundle);
  if (update(TitleDataKey::AttendanceBundle, m_attendanceBundle)) m_attendanceBundle.ClearCachedMap();
  update(TitleDataKey::Achievement, m_achievement);
  update(TitleDataKey::Leaderboard, m_leaderboard);
  update(TitleDataKey::Notice, m_notice);
  update(TitleDataKey::Dungeon, m_dungeon);
  update(TitleDataKey::Gacha, m_gacha);
  update("sealedContents", SealedContentsData::Current());
  if (SkillContent skills; update("skills", skills)) KingSkills::Update(skills);
}

}  // namespace Viza
