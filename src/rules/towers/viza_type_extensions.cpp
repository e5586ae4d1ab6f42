#include "rules/towers/viza_type_extensions.h"

#include "rules/towers/viza_type.h"

namespace Viza::VizaTypeExtensions {

std::string_view ToStringForPelk(VizaType type) {
  switch (type) {
    case VizaType::RedCross:
      return "Temp2";
    case VizaType::Architect:
      return "Temp3";
    case VizaType::Solo:
      return "Temp4";
    case VizaType::Magnet:
      return "Temp5";
    case VizaType::Blender:
      return "Std1";
    default:
      return NameOf(type);
  }
}

bool InvalidTypes(VizaType type) {
  return type == VizaType::None || (type >= VizaType::Std1 && type <= VizaType::Std5) ||
         (type >= VizaType::UnknownCommon && type <= VizaType::UnknownLegend) || type == VizaType::ENDOFDICES;
}

}  // namespace Viza::VizaTypeExtensions
