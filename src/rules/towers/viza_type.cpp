#include "rules/towers/viza_type.h"

#include "engine/json_type.h"

namespace Engine {

constinit const JsonEnumType JsonTypeOf<Viza::VizaType>::type = JsonEnumOf<Viza::VizaType>::type;

}  // namespace Engine
