#include "core/device/build_helper.h"

#include "engine/device/assets.h"
#include "engine/json.h"
#include "engine/log.h"

namespace Viza {

BuildInfo BuildHelper::GetBuildInfo() {
  const std::string text = ReadAsset("BuildInfo.json").value_or("");
  Log(text);
  return ReadJson<BuildInfo>(text).value_or(BuildInfo());
}

}  // namespace Viza
