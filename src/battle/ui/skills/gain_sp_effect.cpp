#include "battle/ui/skills/gain_sp_effect.h"

#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(GainSPEffect);

void GainSPEffect::SetEffect(const PassiveEffectParams& params) {
  animator->SetTrigger("Effect");
  text->text = Format("+{0}", params.Param1);
}

}  // namespace Viza
