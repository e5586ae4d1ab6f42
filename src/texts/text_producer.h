#pragma once
#include <string_view>

namespace Viza {

/// Reads its text when it is called, so it follows the language.
using TextProducer = std::string_view (*)();

namespace Texts {
using Producer = TextProducer;
}

}  // namespace Viza
