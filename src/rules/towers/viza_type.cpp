#include "rules/towers/viza_type.h"

#include "engine/json_type.h"

DEFINE_JSON_ENUM(Viza::VizaType)
