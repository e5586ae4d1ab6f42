#include "rules/towers/viza_type.h"

#include "engine/json_type.h"

namespace Engine {

static_assert(kValues<Viza::VizaType>.size() <= Viza::kVizaTypes);

constinit const JsonEnumType JsonTypeOf<Viza::VizaType>::type = JsonEnumOf<Viza::VizaType>::type;

}  // namespace Engine
