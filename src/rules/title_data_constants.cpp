#include "rules/title_data_constants.h"

#include <algorithm>

#include "engine/json.h"

namespace Viza {

std::int64_t TitleData_Constants::GetDPS(VizaType towerType, int classLevel, int powerUp) const {
  const auto entry = std::ranges::find(dps, towerType, &TitleDataDPS::t);
  return entry == dps.end() ? 0 : entry->v + entry->cl * (classLevel - 1) + entry->pu * (powerUp - 1);
}

namespace {

/// Adds a line such as `exts[0]:"Fire"` for each entry of a list, and one line for any other value.
void AddLines(std::string& text, const std::string& name, const JsonValue& value) {
  if (const auto* list = std::get_if<JsonList>(&value)) {
    for (std::size_t i = 0; i < list->size(); ++i)
      text += name + "[" + std::to_string(i) + "]:" + WriteJsonText((*list)[i]) + "\n";
  } else {
    text += name + ":" + WriteJsonText(value) + "\n";
  }
}

std::vector<JsonMember> MembersOf(const JsonValue& record) { return std::get<JsonObject>(record).members; }

}  // namespace

std::string TitleData_Constants::ToString() const {
  std::string text = "general:\n";
  for (const auto& [name, value] : MembersOf(ToJson(general))) AddLines(text, name, value);
  text += "boss:\n";
  for (const auto& [name, factor] : MembersOf(ToJson(boss))) {
    text += "- " + name + " -\n";
    for (const auto& [member, value] : MembersOf(factor)) AddLines(text, member, value);
  }
  text += "towers:\n";
  for (const auto& [name, factor] : MembersOf(ToJson(towers))) {
    text += "- tower: " + name + " -\n";
    for (const auto& [member, value] : MembersOf(factor)) text += member + ":" + WriteJsonText(value) + "  ";
    text += "\n";
  }
  AddLines(text, "gp", ToJson(gp));
  AddLines(text, "dps", ToJson(dps));
  return text;
}

}  // namespace Viza
