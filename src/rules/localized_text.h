#pragma once
#include <string>

#include "rules/language.h"

namespace Viza {

/// One language's variant of a text that comes with the game's content.
struct LocalizedText {
  VimoLanguage language = VimoLanguage::None;
  std::string value;
};
BOOST_DESCRIBE_STRUCT(LocalizedText, (), (language, value))

}  // namespace Viza
