#pragma once
#include "engine/motion/animator_data.h"

namespace Engine {

// These read the tracks of a controller file. Both throw if the text is invalid.

/// Reads "move", "scale", "turn", "active", a component's field such as "Image.fillAmount" or "Image.colour",
/// or one channel of a colour, such as "Image.colour.a".
AnimatorData::Property ReadProperty(std::string_view text);

/// Reads keys such as "0 0.7, 0.2 1": each is a time in seconds and the value at that time.
AnimatorData::Track ReadKeys(std::string_view text, const AnimatorData::Property& property, bool isFlag);

}  // namespace Engine
