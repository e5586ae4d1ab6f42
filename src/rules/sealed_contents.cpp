#include "rules/sealed_contents.h"

#include "engine/device/assets.h"
#include "engine/json.h"
#include "engine/world.h"

namespace Viza {

SealedContentsData& SealedContentsData::Current() {
  struct DefaultSealedContents : SealedContentsData {
    DefaultSealedContents() {
      FillFromJson<SealedContentsData>(*this,
                                       ReadAsset("content/titledata/sealedContents.json").value_or("{}"));
    }
  };
  static const PerWorld<DefaultSealedContents> s_current;
  return s_current;
}

}  // namespace Viza
