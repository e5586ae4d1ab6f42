#pragma once
#include <string>

#include "engine/ordered_map.h"
#include "engine/world.h"
#include "rules/dungeons/dungeon.h"
#include "rules/notice.h"
#include "rules/quests/achievement.h"
#include "rules/quests/attendance.h"
#include "rules/quests/quest_bundle.h"
#include "rules/ranks/leaderboard.h"
#include "rules/ranks/season.h"
#include "rules/rewards/gacha.h"
#include "rules/rewards/garage.h"
#include "rules/rewards/shop.h"
#include "rules/title_data_constants.h"

namespace Viza {

namespace TitleDataKey {
inline constexpr std::string_view HashCode = "hashCode";
inline constexpr std::string_view Constants = "constants";
inline constexpr std::string_view Season = "season";
inline constexpr std::string_view Shop = "shop";
inline constexpr std::string_view Garage = "garage";
inline constexpr std::string_view QuestBundle = "questBundle";
inline constexpr std::string_view AttendanceBundle = "attendanceBundle";
inline constexpr std::string_view Achievement = "achievement";
inline constexpr std::string_view Leaderboard = "leaderboard";
inline constexpr std::string_view Notice = "notice";
inline constexpr std::string_view Dungeon = "dungeon";
inline constexpr std::string_view Gacha = "gacha";
}  // namespace TitleDataKey

/// Content and balance values that the operators can change without a new build. An update changes the
/// members in place, so a reference from `garage()` stays valid.
class TitleData {
 public:
  /// The title data of the current world.
  static TitleData& instance() { return s_instance; }

  int HashCode() const { return m_hashCode; }
  const TitleData_Constants& constants() const { return m_constants; }
  const Season& season() const { return m_season; }
  const Shop& shop() const { return m_shop; }
  const Garage& garage() const { return m_garage; }
  const QuestBundle& questBundle() const { return m_questBundle; }
  const AttendanceBundle& attendanceBundle() const { return m_attendanceBundle; }
  const Achievement& achievement() const { return m_achievement; }
  const Leaderboard& leaderboard() const { return m_leaderboard; }
  const Notice& notice() const { return m_notice; }
  const Dungeon& dungeon() const { return m_dungeon; }
  const TitleData_Gacha& gacha() const { return m_gacha; }

  /// Updates the title data from `texts`, which contains JSON texts by key. Values that are missing there
  /// don't change. Logs the parts that can't be read.
  void Deserialize(const OrderedMap<std::string, std::string>& texts);

 private:
  static const PerWorld<TitleData> s_instance;

  int m_hashCode = 0;
  TitleData_Constants m_constants;
  Season m_season;
  Shop m_shop;
  Garage m_garage;
  QuestBundle m_questBundle;
  AttendanceBundle m_attendanceBundle;
  Achievement m_achievement;
  Leaderboard m_leaderboard;
  Notice m_notice;
  Dungeon m_dungeon;
  TitleData_Gacha m_gacha;
};

}  // namespace Viza
