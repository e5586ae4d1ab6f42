#pragma once
#include <string_view>

/// Texts that many screens use. They may contain placeholders such as {0}, which the caller fills in with
/// Format, and rich text tags.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/common.inc"
#undef KEY

}  // namespace Viza::Texts
