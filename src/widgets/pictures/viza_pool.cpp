#include "widgets/pictures/viza_pool.h"

#include <algorithm>

#include "battle/core/towers/normal_tower_base.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"

namespace Viza {

bool VizaPool::IsCollectible(VizaType type) {
  return !VizaTypeExtensions::InvalidTypes(type) &&
         !std::ranges::count(TitleData::instance().constants().general.exts, type);
}

std::vector<VizaType> VizaPool::GetCollectibleTypes() {
  std::vector<VizaType> types;
  for (const auto& [type, _] : kValues<VizaType>)
    if (IsCollectible(type)) types.push_back(type);
  return types;
}

std::unique_ptr<NormalTowerBase> VizaPool::GetVizaBase(VizaType type, int classLevel) {
  std::unique_ptr<NormalTowerBase> tower = NormalTowerBase::Make(type);
  if (tower) tower->SetClassLevel(classLevel);
  return tower;
}

}  // namespace Viza
