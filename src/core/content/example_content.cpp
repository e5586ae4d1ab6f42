#include "core/content/example_content.h"

#include "engine/device/assets.h"
#include "engine/json.h"
#include "rules/dated_content.h"
#include "rules/title_data.h"

namespace Viza {

template <class Record>
static void UpdateDates(std::string& text) {
  auto record = ReadJson<Record>(text).value_or(Record());
  BegunContent begun;
  DatedContent::Update(record, begun, TimeHelper::NowTimestamp());
  text = WriteJson(record);
}

void LoadExampleContent() {
  OrderedMap<std::string, std::string> texts;
  for (const std::string_view key :
       {TitleDataKey::Constants, TitleDataKey::Season, TitleDataKey::Shop, TitleDataKey::Garage,
        TitleDataKey::QuestBundle, TitleDataKey::AttendanceBundle, TitleDataKey::Achievement,
        TitleDataKey::Leaderboard, TitleDataKey::Dungeon, TitleDataKey::Gacha})
    texts[std::string(key)] = ReadAsset("content/titledata/" + std::string(key) + ".json").value_or("{}");
  UpdateDates<Season>(texts[std::string(TitleDataKey::Season)]);
  UpdateDates<Dungeon>(texts[std::string(TitleDataKey::Dungeon)]);
  TitleData::instance().Deserialize(texts);
}

}  // namespace Viza
