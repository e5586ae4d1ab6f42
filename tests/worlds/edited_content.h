#pragma once
#include "engine/format.h"
#include "engine/json.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "worlds/temporary_folder.h"

namespace Viza {

/// A copy of the game's content that a test edits.
class EditedContent {
 public:
  explicit EditedContent(const std::filesystem::path& from = ASSETS_SOURCE "/content") {
    std::filesystem::copy(from, folder.path, std::filesystem::copy_options::recursive);
  }
  /// Changes a record of the title data.
  template <class Record>
  void Edit(std::string_view key, const std::function<void(Record&)>& edit) const {
    const std::string file = "titledata/" + std::string(key) + ".json";
    Record record = ReadJson<Record>(folder.Read(file)).value();
    edit(record);
    folder.Write(file, WriteJson(record));
  }

  const TemporaryFolder folder;
};

/// A copy of the game's content with dates that fit the clocks of the tests. The season and the first weekly
/// and clan dungeons begin on 2 October 2023. Version 1.0.0 is allowed to play.
inline const std::filesystem::path& ContentOfThen() {
  static const EditedContent content;
  static const bool isEdited = [] {
    constexpr std::chrono::sys_days begin(std::chrono::year(2023) / 10 / 2);
    content.Edit<Season>(TitleDataKey::Season, [&](Season& season) {
      season.number = 3;
      season.startTimestamp = TimeHelper::ToTimestamp(begin);
    });
    content.Edit<Dungeon>(TitleDataKey::Dungeon, [&](Dungeon& dungeon) {
      const auto date = [&](int week) {
        const std::chrono::year_month_day day(begin + std::chrono::weeks(week));
        return Format("2023-{0:00}-{1:00}T00:00Z", static_cast<unsigned>(day.month()),
                      static_cast<unsigned>(day.day()));
      };
      const auto move = [&](auto& dungeons) {
        for (int week = 0; auto& each : dungeons) {
          each.startDate = date(week);
          each.endDate = date(++week);
        }
      };
      move(dungeon.weeklyDungeons);
      move(dungeon.clanDungeons);
    });
    content.folder.Write("version/version_info", "1.0.0\n1.0.0\n");
    content.folder.Write("revision/revision_1.0.0", "0\n");
    return true;
  }();
  static_cast<void>(isEdited);
  return content.folder.path;
}

}  // namespace Viza
