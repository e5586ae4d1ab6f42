#pragma once
#include <memory>
#include <string>

#include "engine/describe.h"

namespace Viza {

DEFINE_ENUM(FormulaType, None, Function, Const, Variable)
DEFINE_ENUM(FormulaVariable, x, y, z, w)
DEFINE_ENUM(FormulaOpperator, Sum, Sub, Mul, Div, Mod, Pow, Max, Min, Abs, Ceiling, Floor, Round)

struct FormulaBinary;

/// A formula with up to four variables, as used in the wave files: a number, a variable, or an operator with
/// its operands.
struct FormulaOperand {
  FormulaType type{};
  std::shared_ptr<const FormulaBinary> binary;  // null unless `type` is Function
  FormulaVariable variable{};
  double value = 0;  // used if `type` is Const

  double Value(double x, double y = 0, double z = 0, double w = 0) const;
  std::string ToString() const;

  static FormulaOperand X() { return {.type = FormulaType::Variable}; }
  static FormulaOperand Number(double value) { return {.type = FormulaType::Const, .value = value}; }
  static FormulaOperand Function(FormulaOpperator opp, FormulaOperand a, FormulaOperand b = Number(0));
};

struct FormulaBinary {
  FormulaOpperator opp{};
  FormulaOperand a;
  FormulaOperand b;  // ignored if the operator needs only one operand

  double Value(double x, double y, double z, double w) const;
  std::string ToString() const;
};

}  // namespace Viza
