#pragma once
#include "engine/motion/animator_data.h"

namespace Engine {

// These read the tracks of a controller file. Both throw if the text can't be parsed.

/// Reads the name of an animated property: "move", "scale", "turn", "active", or a component's field such as
/// "Image.fillAmount". "Image.colour.a" is one channel of a colour.
AnimatorData::Property ReadProperty(std::string_view text);

/// Reads keys such as "0 0.7, 0.2 1": each is a time in seconds and the value at that time.
AnimatorData::Track ReadKeys(std::string_view text, const AnimatorData::Property& property, bool isFlag);

}  // namespace Engine
