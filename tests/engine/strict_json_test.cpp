/*
 * Reads small JSON texts into described structs and compares the error message with the expected
 * one, where an empty message means success. The table covers missing and unknown keys, values of
 * the wrong type and broken syntax.
 */
#include "engine/strict_json.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Engine {
namespace {

// A coin may be given by name or by number: 1 is accepted, but 2 belongs to no listed coin and is
// refused.
DEFINE_ENUM(Coin, Copper, Gold)

struct Offer {
  Coin coin{};
  int price = 0;
  std::string note;
};
BOOST_DESCRIBE_STRUCT(Offer, (), (coin, price, note))

struct Stall {
  std::vector<Offer> offers;
  std::optional<int> until;
  int rent = 0;
};
BOOST_DESCRIBE_STRUCT(Stall, (), (offers, until, rent))

TEST(StrictJson, ReportsMistakesWithTheirPlace) {
  const std::pair<const char*, std::string> cases[] = {
      {R"({"offers": [{"coin": "Gold", "price": 3}], "until": null})", ""},
      {R"({"rent": 5})", ""},
      {R"({"offers": [{"coin": "Gold", "price": 3}, {"price": 3}]})", "f: offers.1: coin is missing"},
      {R"({"offers": [{"coin": "Gold"}]})", "f: offers.0: price is missing"},
      {R"({"offers": [{"coin": 1, "price": 3}]})", ""},
      {R"({"offers": [{"coin": 2, "price": 3}]})", "f: offers.0.coin: expected one of Copper, Gold, not 2.0"},
      {R"({"offers": [{"coin": "Gold", "price": null}]})", "f: offers.0.price: expected a value, not null"},
      {R"({"offers": null})", "f: offers: expected a value, not null"},
      {R"({"ofers": []})", "f: ofers: unknown key, expected one of offers, until, rent"},
      {R"({"rent": "5"})", "f: rent: expected a whole number, not \"5\""},
      {"null", "f: expected a value, not null"},
      {"", "f: invalid JSON at byte 0: incomplete JSON"},
      {"{\n\"rent\" 5\n}", "f: invalid JSON at line 2: syntax error"},
      {"{\"rent\": 5\n\"until\": 6\n}", "f: invalid JSON at line 1 or 2: syntax error"},
      {"{\n\"rent\": 5,\n}", "f: invalid JSON at line 2 or 3: syntax error"},
      {"{\n\"note\": \"a\n}", "f: invalid JSON at line 2: syntax error"},
      {"{\n\"rent\": 5\n\n", "f: invalid JSON at line 2: incomplete JSON"},
      {"{\n}\n\n}\n", "f: invalid JSON at line 2 or 4: extra data"}};
  for (const auto& [text, expected] : cases) {
    std::string problem;
    try {
      // The rent is listed here, so it may be missing, whereas coin and price may not. A missing
      // list, optional value or string is no error either.
      ReadStrictly<Stall>(text, "f", {"rent"});
    } catch (const std::runtime_error& error) {
      problem = error.what();
    }
    EXPECT_EQ(problem, expected) << text;
  }
}

}  // namespace
}  // namespace Engine
