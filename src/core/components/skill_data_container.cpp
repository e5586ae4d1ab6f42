#include "core/components/skill_data_container.h"

namespace Viza {

REGISTER_COMPONENT(SkillDataContainer);

}  // namespace Viza
