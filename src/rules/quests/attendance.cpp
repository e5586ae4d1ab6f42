#include "rules/quests/attendance.h"

namespace Viza {

const OrderedMap<int, Attendance>& AttendanceBundle::AttendanceMap() const {
  if (m_attendanceMap.IsEmpty())
    for (const Attendance& attendance : attendances)
      if (!m_attendanceMap.Contains(attendance.id)) m_attendanceMap[attendance.id] = attendance;
  return m_attendanceMap;
}

}  // namespace Viza
