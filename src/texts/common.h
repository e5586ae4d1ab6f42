#pragma once
#include <string_view>

/// Words that many screens show. A text may hold items such as {0}, which the caller fills with Format, and
/// tags of the label.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/common.inc"
#undef KEY

}  // namespace Viza::Texts
