/*
 * Checks that records turn into JSON text and back without loss. The structs are described member
 * by member, and Everything gathers many kinds of members, so a single value exercises them
 * together. ReadJson makes a new record or fails as a whole with a problem text, while
 * FillFromJson changes an existing record, keeps what it can and returns a list of problems.
 */
#include "engine/json.h"

#include <gmock/gmock.h>

#include <cmath>
#include <limits>
#include <random>

namespace Engine {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

DEFINE_ENUM(Kind, None, Arrow, Fire)

struct Piece {
  int id = 7;
  float rate = 0;

  bool operator==(const Piece&) const = default;
};
// Boost.Describe knows only the members listed here, so a new member must be added to the list to
// be written and read.
BOOST_DESCRIBE_STRUCT(Piece, (), (id, rate))

struct NamedPiece : Piece {
  std::string name;
  std::string ownClass;

  // A C++ member can't be called class, so this gives it that name in the JSON text.
  static constexpr JsonName kJsonNames[] = {{"ownClass", "class"}};
  bool operator==(const NamedPiece&) const = default;
};
BOOST_DESCRIBE_STRUCT(NamedPiece, (Piece), (name, ownClass))

struct Everything {
  bool isOn = false;
  std::uint8_t small = 0;
  std::int64_t large = 0;
  double real = 0;
  Kind kind = Kind::None;
  Piece piece;
  std::optional<Piece> maybe;
  std::optional<std::string> text;
  std::vector<NamedPiece> list;
  OrderedMap<Kind, std::vector<int>> byKind;
  OrderedMap<int, std::string> byNumber;

  bool operator==(const Everything&) const = default;
};
BOOST_DESCRIBE_STRUCT(Everything, (),
                      (isOn, small, large, real, kind, piece, maybe, text, list, byKind, byNumber))

Everything Full() {
  // The text mixes characters that JSON must escape with ones that may stay as they are. Fire
  // stands before Arrow, and 5 before -1, so a map that sorted its keys would fail the tests.
  return {.isOn = true,
          .small = 255,
          .large = std::numeric_limits<std::int64_t>::min(),
          .real = 0.1,
          .kind = Kind::Fire,
          .piece = {1, 0.1f},
          .maybe = Piece{2, -2.0f},
          .text = "\"\\\n\x01 Pусский 简 😀",
          .list = {{{3, 0.5f}, "a", "b"}, {}},
          .byKind = {{Kind::Fire, {3, 1}}, {Kind::Arrow, {}}},
          .byNumber = {{5, "five"}, {-1, ""}}};
}

TEST(Json, WritesEveryMemberInOrder) {
  // 0.1f must appear as 0.1, without the extra digits that it has as a double, while -2.0 and 0.0
  // keep their decimal point. The members of the base struct come first.
  EXPECT_EQ(WriteJson(Full()),
            R"({"isOn":true,"small":255,"large":-9223372036854775808,"real":0.1,"kind":"Fire",)"
            R"("piece":{"id":1,"rate":0.1},"maybe":{"id":2,"rate":-2.0},"text":"\"\\\n\u0001 Pусский 简 😀",)"
            R"("list":[{"id":3,"rate":0.5,"name":"a","class":"b"},{"id":7,"rate":0.0,"name":"","class":""}],)"
            R"("byKind":{"Fire":[3,1],"Arrow":[]},"byNumber":{"5":"five","-1":""}})");
  EXPECT_THAT(WriteJson(Full(), JsonEnumFormat::Numbers), HasSubstr(R"("kind":2,)"));
  EXPECT_THAT(WriteJson(Everything{}), HasSubstr(R"("maybe":null,"text":null,"list":[],"byKind":{})"));
}

TEST(Json, ReadsBackWrittenRecords) {
  for (const auto& value : {Everything{}, Full()})
    for (const auto enums : {JsonEnumFormat::Names, JsonEnumFormat::Numbers}) {
      std::string problem;
      EXPECT_EQ(ReadJson<Everything>(WriteJson(value, enums), &problem), value) << problem;
    }
}

TEST(Json, NumbersKeepTheirExactValues) {
  std::mt19937_64 random(1);
  std::vector<double> doubles{5e-324, std::numeric_limits<double>::max(), -0.0, 9007199254740993.0, 0.3};
  std::vector<float> floats{1e-45f, std::numeric_limits<float>::max(), -0.0f, 16777216.0f, 1.29999995f};
  for (int i = 0; i < 20'000; ++i) {
    // Random bits reach very small and very large exponents too. NaN and infinity are left out:
    // JSON has no number for them, and NaN doesn't equal itself.
    if (const auto real = std::bit_cast<double>(random()); std::isfinite(real)) doubles.push_back(real);
    if (const auto real = std::bit_cast<float>(static_cast<std::uint32_t>(random())); std::isfinite(real))
      floats.push_back(real);
  }
  EXPECT_EQ(ReadJson<std::vector<double>>(WriteJson(doubles)), doubles);
  EXPECT_EQ(ReadJson<std::vector<float>>(WriteJson(floats)), floats);
  // -0.0 equals 0.0, so the comparisons above wouldn't notice a lost sign.
  EXPECT_TRUE(std::signbit(ReadJson<float>("-0.0").value()));
  EXPECT_EQ(WriteJson(std::nan("")), "null");
}

TEST(Json, ReadsEnumerationsByNameInAnyCaseAndByNumber) {
  for (const char* text : {R"("Fire")", R"("fIRE")", R"("2")", "2"})
    EXPECT_EQ(ReadJson<Kind>(text), Kind::Fire) << text;
  EXPECT_EQ(ReadJson<Kind>(R"("Water")"), std::nullopt);
  const auto later = ReadJson<Kind>("99");
  ASSERT_TRUE(later) << "a newer server may send values that this client doesn't know";
  EXPECT_EQ(WriteJson(*later), "99") << "an unknown value should be written unchanged";
}

TEST(Json, ReadingFailsIfAnyMemberIsInvalid) {
  // The unknown member is skipped, and null is accepted even for `small`, which isn't optional.
  const auto read =
      ReadJson<Everything>(R"( {"unknown":[{}],"piece":{"rate":2},"small":null,"maybe":null} )");
  ASSERT_TRUE(read);
  EXPECT_EQ(read->piece, (Piece{7, 2})) << "an absent member has the default of a new record";
  EXPECT_EQ(ReadJson<Everything>("null"), Everything{});

  // The path in a message leads to the wrong value, with list entries counted from 0.
  // 9223372036854775808 is one more than the largest signed 64-bit integer, so it is shown as a
  // floating-point number with .0 at its end.
  const struct {
    const char* text;
    const char* problem;
  } kInvalidInputs[] = {
      {R"({"piece":{"id":"word"}})", R"(piece.id: expected a whole number, not "word")"},
      {R"({"list":[{},{"rate":{}}]})", "list.1.rate: expected a number, not an object"},
      {R"({"maybe":5})", "maybe: expected an object, not 5"},
      {R"({"small":256})", "small: expected a whole number from 0 to 255, not 256"},
      {R"({"small":1.5})", "small: expected a whole number from 0 to 255, not 1.5"},
      {R"({"large":9223372036854775808})", "large: expected a whole number, not 9223372036854775808.0"},
      {R"({"isOn":1})", "isOn: expected true or false, not 1"},
      {R"({"byNumber":{"x":"y"}})", "byNumber.x: unexpected key"},
      {R"([])", "expected an object, not a list"},
      {R"({"isOn":tru})", "invalid JSON at "},
      {R"({"isOn":true)", "invalid JSON at "},
      {R"({} {})", "invalid JSON at "},
      {"{\"text\":\"\xff\"}", "invalid JSON at "},
      {"", "invalid JSON at "},
  };
  for (const auto& wrong : kInvalidInputs) {
    std::string problem;
    EXPECT_EQ(ReadJson<Everything>(wrong.text, &problem), std::nullopt) << wrong.text;
    EXPECT_THAT(problem, HasSubstr(wrong.problem)) << wrong.text;
  }
  EXPECT_EQ(ReadJson<JsonValue>(std::string(100'000, '[')), std::nullopt)
      << "deep nesting must not overflow the stack";
}

TEST(Json, FillingKeepsMembersMissingInTheText) {
  Everything value = Full();
  EXPECT_THAT(
      FillFromJson(value, R"({"piece":{"rate":9},"maybe":{"id":8},"list":[{"name":"new"}],"real":3})"),
      IsEmpty());
  // `piece` and `maybe` keep what the text leaves out, so their id 1 and rate -2 stay. A list is
  // replaced as a whole: its new entry starts from the defaults, with id 7, and not from the
  // former first entry with id 3.
  Everything expected = Full();
  expected.piece = {1, 9};
  expected.maybe = Piece{8, -2};
  expected.list = {{{7, 0}, "new", ""}};
  expected.real = 3;
  EXPECT_EQ(value, expected);
}

TEST(Json, FillingSkipsInvalidValues) {
  Everything value;
  EXPECT_THAT(
      FillFromJson(value, R"({"small":"x","piece":{"id":[],"rate":1},"maybe":3,"list":[{"id":1},4,{"id":2}],)"
                          R"("byNumber":{"1":"one","2":2},"kind":"Arrow"})"),
      ElementsAre(R"(small: expected a whole number from 0 to 255, not "x")",
                  "piece.id: expected a whole number, not a list", "maybe: expected an object, not 3",
                  "list.1: expected an object, not 4", "byNumber.2: expected a text, not 2"));
  // Each problem costs only its own value: rate is taken although id is wrong, and the entry 4 is
  // dropped, which leaves two. The message still calls it list.1, its position in the text.
  Everything expected;
  expected.piece.rate = 1;
  expected.list = {{{1, 0}, "", ""}, {{2, 0}, "", ""}};
  expected.byNumber = {{1, "one"}};
  expected.kind = Kind::Arrow;
  EXPECT_EQ(value, expected);
}

TEST(Json, FillingStopsAtASyntaxError) {
  Everything value = Full();
  EXPECT_THAT(FillFromJson(value, R"({"small":1,"piece":{"id":2,"rate":3},"list":[{"id":1},{"i)"),
              ElementsAre(HasSubstr("invalid JSON at ")));
  // `small` and `piece` were complete before the error, so they are kept.
  Everything expected = Full();
  expected.small = 1;
  expected.piece = {2, 3};
  EXPECT_EQ(value, expected) << "an incomplete list must not be taken over";
}

TEST(Json, WritingReplacesInvalidUtf8) {
  // Both characters take three bytes, so five bytes leave the first one whole and two bytes of the
  // second. With the two bytes added here that makes four invalid ones, and each becomes its own
  // U+FFFD.
  const std::string cut = std::string("简体").substr(0, 5) + "\xC0\x80!";
  EXPECT_EQ(ReadJson<std::string>(WriteJson(cut)), "简\uFFFD\uFFFD\uFFFD\uFFFD!");
}

TEST(Json, ReadsAndWritesObjectsWithoutARecord) {
  const auto reply =
      ReadJson<JsonObject>(R"({"success":true,"count":3,"kind":"Fire","towers":[{"id":1}],"x":null})");
  ASSERT_TRUE(reply);
  EXPECT_TRUE(reply->Get<bool>("success"));
  EXPECT_EQ(reply->Get<int>("count"), 3);
  EXPECT_EQ(reply->Get<Kind>("kind"), Kind::Fire);
  EXPECT_THAT(reply->Get<std::vector<Piece>>("towers"), ElementsAre(Piece{1, 0}));
  EXPECT_EQ(reply->Get<int>("success", -1), -1) << "a value of another type should count as missing";
  EXPECT_EQ(reply->Get<std::string>("missing", "none"), "none");

  auto request = std::get<JsonObject>(ToJson(Piece{1, 0.1f}));
  // Add puts the member at the end and refuses a name that is already there, so the object can't
  // hold id twice.
  request.Add("actionId", 12);
  EXPECT_EQ(WriteJson(request), R"({"id":1,"rate":0.1,"actionId":12})");
  EXPECT_THROW(request.Add("id", 2), std::invalid_argument);
}

}  // namespace Engine
