#pragma once
#include <string>

#include "rules/language.h"

namespace Viza {

/// The translation of a content text into one language.
struct LocalizedText {
  VimoLanguage language = VimoLanguage::None;
  std::string value;
};
BOOST_DESCRIBE_STRUCT(LocalizedText, (), (language, value))

}  // namespace Viza
