#pragma once
#include "engine/json.h"
#include "rules/waves/formula.h"

namespace Engine {

/// Reads and writes formulas. They need their own JsonType, because they can contain other formulas.
class FormulaJsonType final : public JsonType {
 public:
  bool Read(const JsonValue& from, void* to, JsonProblems& problems) const override;
  JsonValue Write(const void* from, JsonEnumFormat enumFormat) const override;
  std::string ExpectedType() const override { return "a formula"; }
};

template <>
struct JsonTypeOf<Viza::FormulaOperand> {
  static constexpr FormulaJsonType type{};
};

}  // namespace Engine
