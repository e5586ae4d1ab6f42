#include "rules/sealed_contents.h"

#include "engine/device/assets.h"
#include "engine/json.h"
#include "engine/world.h"

namespace Viza {

SealedContentsData& SealedContentsData::Current() {
  struct OfThisGame : SealedContentsData {
    OfThisGame() {
      FillFromJson<SealedContentsData>(*this,
                                       ReadAsset("content/titledata/sealedContents.json").value_or("{}"));
    }
  };
  static const PerWorld<OfThisGame> s_current;
  return s_current;
}

}  // namespace Viza
