#pragma once
#include <string_view>

/// Texts that many screens use. Some contain rich text tags, or placeholders such as {0} that the caller
/// fills in with Format.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/common.inc"
#undef KEY

}  // namespace Viza::Texts
