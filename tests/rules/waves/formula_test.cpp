#include "rules/waves/formula.h"

#include <gtest/gtest.h>

#include "rules/waves/formula_json.h"

namespace Viza {

using enum FormulaOpperator;

double Calculate(FormulaOpperator opp, double a, double b = 0) {
  return FormulaOperand::Function(opp, FormulaOperand::Number(a), FormulaOperand::Number(b)).Value(0);
}

TEST(Formula, CalculatesEachOperator) {
  struct Case {
    FormulaOpperator opp;
    double a, b, result;
  };
  for (const Case& c :
       {Case{Sum, 1, 2, 3}, Case{Sub, 1, 2, -1}, Case{Mul, 3, 2, 6}, Case{Div, 3, 2, 1.5},
        Case{Div, 3, 0.0000005, 1}, Case{Mod, -5, 3, -2}, Case{Mod, 5, 0, 1}, Case{Pow, 2, 10, 1024},
        Case{Max, 1, 2, 2}, Case{Min, 1, 2, 1}, Case{Abs, -3, 0, 3}, Case{Ceiling, 1.2, 0, 2},
        Case{Floor, -1.2, 0, -2}, Case{Round, 0.5, 0, 0}, Case{Round, 1.5, 0, 2}, Case{Round, -2.5, 0, -2},
        Case{static_cast<FormulaOpperator>(99), 1, 1, 0}})
    EXPECT_EQ(Calculate(c.opp, c.a, c.b), c.result) << NameOf(c.opp) << " " << c.a << ", " << c.b;
}

TEST(Formula, IsReadFromJsonAndWrittenBack) {
  const std::string text =
      R"({"type":1,"binary":{"opp":2,"a":{"type":1,"binary":{"opp":10,"a":{"type":1,"binary":{"opp":5,)"
      R"("a":{"type":3,"variable":0},"b":{"type":2,"value":2.3}}},"b":{"type":2}}},"b":{"type":2,"value":150}}})";
  const FormulaOperand formula = ReadJson<FormulaOperand>(text).value();
  EXPECT_EQ(formula.ToString(), "(Floor((x ^ 2.3)) * 150)");
  EXPECT_EQ(formula.Value(8), 17850);
  EXPECT_EQ(ReadJson<FormulaOperand>(WriteJson(formula)).value().ToString(), formula.ToString());

  const FormulaOperand y = ReadJson<FormulaOperand>(R"({"type": "Variable", "variable": "y"})").value();
  EXPECT_EQ(y.Value(3), 0);
  EXPECT_EQ(y.Value(3, 4), 4);
  for (const char* broken :
       {"oops", "5", R"({"type": 1, "binary": 5})", R"({"type": 1, "binary": {"a": 5}})"})
    EXPECT_FALSE(ReadJson<FormulaOperand>(broken)) << broken;
}

}  // namespace Viza
