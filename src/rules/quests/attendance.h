#pragma once
#include <vector>

#include "engine/ordered_map.h"
#include "rules/quests/attendance_types.h"

namespace Viza {

/// A calendar of daily rewards.
struct Attendance {
  int id = 0;
  AttendanceType type{};
  AttendancePeriodType period{};
  int nextAttendanceId = 0;
  std::vector<int> rewardIds;  // ids of rewards in `Shop`, one per day
};
BOOST_DESCRIBE_STRUCT(Attendance, (), (id, type, period, nextAttendanceId, rewardIds))

struct AttendanceBundle {
  std::vector<Attendance> attendances;

  /// The calendars by id.
  const OrderedMap<int, Attendance>& AttendanceMap() const;
  /// Must be called after a change of `attendances`.
  void ClearCachedMap() { m_attendanceMap = {}; }

 private:
  mutable OrderedMap<int, Attendance> m_attendanceMap;
};
BOOST_DESCRIBE_STRUCT(AttendanceBundle, (), (attendances))

}  // namespace Viza
