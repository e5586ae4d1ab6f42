#include "records/clans/clan_records.h"

#include "rules/time_helper.h"

namespace Viza {

int ClanMember::GetLastLoginDays() const {
  return TimeHelper::GetLastDays(TimeHelper::ToDateTimeIso8601Format(LastLogin));
}

}  // namespace Viza
