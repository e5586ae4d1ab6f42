/*
 * Checks how numbers, enumerations, texts and durations are written, alone through ToText or
 * inside a pattern through Format.
 */
#include "engine/format.h"

#include <gtest/gtest.h>

#include <limits>

namespace Engine {
namespace {

DEFINE_ENUM(Light, Red, Green)

struct NumberCase {
  FormatArgument value;
  std::string_view format;
  std::string_view expected;
};

TEST(FormatTest, NumbersFollowTheirFormat) {
  // Halves round away from zero, so 0.5f gives 1 and 1.25f gives 1.3, and a result of zero has no
  // minus sign. Without a format, a float gets up to 7 significant digits and a double up to 15.
  const NumberCase cases[] = {
      {0, "", "0"},
      {-12, "", "-12"},
      {std::numeric_limits<std::int64_t>::min(), "", "-9223372036854775808"},
      {0, "N0", "0"},
      {999, "N0", "999"},
      {1000, "n0", "1,000"},
      {-1234567, "N0", "-1,234,567"},
      {1234, "N1", "1,234.0"},
      {1234.565, "N2", "1,234.57"},
      {999.95f, "N1", "1,000.0"},
      {0.5f, "F0", "1"},
      {0.04f, "F0", "0"},
      {-0.04f, "F0", "0"},
      {2.5, "F2", "2.50"},
      {42, "D6", "000042"},
      {-7, "D2", "-07"},
      {1200, "D", "1200"},
      {5, "00", "05"},
      {1.25f, "0.0", "1.3"},
      {1.5f, "0.##", "1.5"},
      {2.0f, "0.##", "2"},
      {0.1254, "#0.###", "0.125"},
      {0.0004, "#0.###", "0"},
      {0.3f * 100, "", "30"},
      {0.1f, "", "0.1"},
      {1.0f / 3, "", "0.3333333"},
      {1.0 / 3, "", "0.333333333333333"},
      {1e10f, "", "1E+10"},
      {0.00001234, "", "1.234E-05"},
      {std::numeric_limits<double>::quiet_NaN(), "N0", "NaN"},
  };
  for (const NumberCase& each : cases)
    EXPECT_EQ(ToText(each.value, each.format), each.expected) << each.format;
}

TEST(FormatTest, FormatsEnumerationsTextsAndDurations) {
  // Light has no name for 7, so the number is written.
  EXPECT_EQ(Format("{0} {1} {2}", Light::Green, static_cast<Light>(7), std::string("x")), "Green 7 x");
  // 25 hours and 184 seconds are one day and 01:03:04, and hh leaves out the day.
  EXPECT_EQ(ToText(std::chrono::hours(25) + std::chrono::seconds(184), "hh\\:mm\\:ss"), "01:03:04");
  EXPECT_EQ(ToText(std::chrono::minutes(5), "mm:ss"), "05:00");
}

TEST(FormatTest, PlaceholdersAreFilledOnceInAnyOrder) {
  EXPECT_EQ(Format("{1:N0} of {0}, {1}", "towers", 1500), "1,500 of towers, 1500");
  // Inserted text isn't searched for placeholders, or the {1} from the first argument would be
  // replaced too.
  EXPECT_EQ(Format("{0} {1}", "{1}", "{0}"), "{1} {0}");
  EXPECT_EQ(Format("{{0}} {0}}}", 1), "{0} 1}");
}

TEST(FormatTest, InvalidPlaceholdersStayUnchanged) {
  for (const std::string_view text :
       {"{1} left", "{", "}", "{}", "{a}", "{0", "{-1}", "{99999999999999999999}"})
    EXPECT_EQ(Format(text, 1), text);
}

}  // namespace
}  // namespace Engine
