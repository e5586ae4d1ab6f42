#include "rules/waves/formula_json.h"

namespace Viza {

/// One node of a formula, whose operands are still JSON.
struct FormulaNode {
  FormulaType type{};
  JsonValue binary;
  FormulaVariable variable{};
  double value = 0;
};
BOOST_DESCRIBE_STRUCT(FormulaNode, (), (type, binary, variable, value))

struct FormulaOperation {
  FormulaOpperator opp{};
  JsonValue a;
  JsonValue b;
};
BOOST_DESCRIBE_STRUCT(FormulaOperation, (), (opp, a, b))

}  // namespace Viza

namespace Engine {

using Viza::FormulaBinary;
using Viza::FormulaNode;
using Viza::FormulaOperand;
using Viza::FormulaOperation;
using Viza::FormulaType;

bool FormulaJsonType::Read(const JsonValue& from, void* to, JsonProblems& problems) const {
  FormulaNode node;
  if (!JsonTypeOf<FormulaNode>::type.Read(from, &node, problems)) return false;
  FormulaOperand formula{.type = node.type, .variable = node.variable, .value = node.value};
  if (node.type == FormulaType::Function) {
    FormulaOperation operation;
    FormulaBinary binary;
    if (!ReadJsonMember("binary", JsonTypeOf<FormulaOperation>::type, node.binary, &operation, problems))
      return false;
    binary.opp = operation.opp;
    ReadJsonMember("a", *this, operation.a, &binary.a, problems);
    ReadJsonMember("b", *this, operation.b, &binary.b, problems);
    formula.binary = std::make_shared<const FormulaBinary>(std::move(binary));
  }
  *static_cast<FormulaOperand*>(to) = std::move(formula);
  return true;
}

JsonValue FormulaJsonType::Write(const void* from, JsonEnumFormat) const {
  const FormulaOperand& formula = *static_cast<const FormulaOperand*>(from);
  FormulaNode node{formula.type, {}, formula.variable, formula.value};
  if (formula.binary) {
    const FormulaOperation operation{formula.binary->opp, Write(&formula.binary->a, {}),
                                     Write(&formula.binary->b, {})};
    node.binary = ToJson(operation, JsonEnumFormat::Numbers);
  }
  return ToJson(node, JsonEnumFormat::Numbers);
}

}  // namespace Engine
