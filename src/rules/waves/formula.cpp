#include "rules/waves/formula.h"

#include <algorithm>
#include <cmath>

#include "engine/format.h"

namespace Viza {

FormulaOperand FormulaOperand::Function(FormulaOpperator opp, FormulaOperand a, FormulaOperand b) {
  return {.type = FormulaType::Function,
          .binary = std::make_shared<const FormulaBinary>(FormulaBinary{opp, std::move(a), std::move(b)})};
}

double FormulaOperand::Value(double x, double y, double z, double w) const {
  switch (type) {
    case FormulaType::Function:
      return binary ? binary->Value(x, y, z, w) : 0;
    case FormulaType::Const:
      return value;
    case FormulaType::Variable:
      switch (variable) {
        case FormulaVariable::x:
          return x;
        case FormulaVariable::y:
          return y;
        case FormulaVariable::z:
          return z;
        case FormulaVariable::w:
          return w;
      }
      return 0;
    default:
      return 0;
  }
}

std::string FormulaOperand::ToString() const {
  switch (type) {
    case FormulaType::Function:
      return binary ? binary->ToString() : "";
    case FormulaType::Const:
      return ToText(value);
    case FormulaType::Variable:
      return std::string(NameOf(variable));
    default:
      return "";
  }
}

double FormulaBinary::Value(double x, double y, double z, double w) const {
  constexpr double kNearZero = 0.000001;
  const double left = a.Value(x, y, z, w);
  const double right = b.Value(x, y, z, w);
  switch (opp) {
    case FormulaOpperator::Sum:
      return left + right;
    case FormulaOpperator::Sub:
      return left - right;
    case FormulaOpperator::Mul:
      return left * right;
    case FormulaOpperator::Div:
      return std::abs(right) < kNearZero ? 1 : left / right;
    case FormulaOpperator::Mod:
      return std::abs(right) < kNearZero ? 1 : std::fmod(left, right);
    case FormulaOpperator::Pow:
      return std::pow(left, right);
    case FormulaOpperator::Max:
      return std::max(left, right);
    case FormulaOpperator::Min:
      return std::min(left, right);
    case FormulaOpperator::Abs:
      return std::abs(left);
    case FormulaOpperator::Ceiling:
      return std::ceil(left);
    case FormulaOpperator::Floor:
      return std::floor(left);
    case FormulaOpperator::Round:
      return std::nearbyint(left);  // rounds 2.5 to 2, and 3.5 to 4
  }
  return 0;
}

std::string FormulaBinary::ToString() const {
  const auto text = [this](std::string_view pattern) { return Format(pattern, a.ToString(), b.ToString()); };
  switch (opp) {
    case FormulaOpperator::Sum:
      return text("({0} + {1})");
    case FormulaOpperator::Sub:
      return text("({0} - {1})");
    case FormulaOpperator::Mul:
      return text("({0} * {1})");
    case FormulaOpperator::Div:
      return text("({0} / {1})");
    case FormulaOpperator::Mod:
      return text("({0} % {1})");
    case FormulaOpperator::Pow:
      return text("({0} ^ {1})");
    case FormulaOpperator::Max:
    case FormulaOpperator::Min:
      return std::string(NameOf(opp)) + text("({0}, {1})");
    case FormulaOpperator::Abs:
    case FormulaOpperator::Ceiling:
    case FormulaOpperator::Floor:
    case FormulaOpperator::Round:
      return std::string(NameOf(opp)) + text("({0})");
  }
  return "";
}

}  // namespace Viza
