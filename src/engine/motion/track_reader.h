#pragma once
#include "engine/motion/animator_data.h"

namespace Engine {

// What the curves of a controller file say. Both throw when the text does not fit.

/// "move", "scale", "turn", "active", or a component's field: "Image.fillAmount", "Image.colour", or one part
/// of a colour: "Image.colour.a".
AnimatorData::Property ReadProperty(std::string_view text);

/// "0 0.7, 0.2 1": moments in seconds with the value there.
AnimatorData::Track ReadKeys(std::string_view text, const AnimatorData::Property& property, bool isFlag);

}  // namespace Engine
