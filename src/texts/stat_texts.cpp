#include "texts/stat_texts.h"

#include "engine/format.h"
#include "texts/towers.h"

namespace Viza {

std::string VizaHelper::GetText(float value, Common::Unit unit, bool additional, bool withoutTag) {
  if (value == 0) return additional ? "" : "-";
  const std::string sign = additional && value > 0 ? "+" : "";
  const std::string number = sign + ToText(value, "0.##");
  switch (unit) {
    case Common::Unit::Integer:
      return sign + ToText(value, "N0");
    case Common::Unit::Percent:
      return sign + ToText(value * 100, "0.##") + (withoutTag ? "%" : "<size=70%> %</size>");
    case Common::Unit::Seconds:
      return Format(Texts::secondText(), number);
    case Common::Unit::FireInterval:
      return Format(Texts::fireIntervalText(), number);
    default:
      return sign + ToText(value, "0.###");
  }
}

}  // namespace Viza
