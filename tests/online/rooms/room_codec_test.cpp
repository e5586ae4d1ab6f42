#include <gtest/gtest.h>

#include <limits>

#include "online/rooms/room_messages.h"

namespace Viza {
namespace {

std::optional<RoomTable> WriteAndRead(const RoomTable& table) {
  Bytes bytes;
  if (!WriteRoomMessage<ToClient::Any>(ToClient::PropertiesChanged{1, 2, table}, bytes)) return std::nullopt;
  ToClient::Any message;
  EXPECT_TRUE(ReadRoomMessage(bytes, message)) << "everything that can be written should be readable";
  return std::get<ToClient::PropertiesChanged>(message).change;
}

TEST(RoomCodec, PreservesValuesAndTheirTypes) {
  const RoomTable table{
      {"flag", true},
      {"byte", std::uint8_t{255}},
      {"short", std::int16_t{-2}},
      {"int", std::numeric_limits<std::int32_t>::min()},
      {"long", std::numeric_limits<std::int64_t>::max()},
      {"float", 0.1f},
      {"text", std::string(300, 'x')},
      {"texts", RoomTexts{"a", ""}},
      {"values", RoomValues{"writer", 17, std::uint8_t{3}, RoomValues{1.5f}}},
      {"table", RoomTable{{"in", RoomTable{{"deep", std::int16_t{1}}}}}},
      {"gone", RoomValue()},
  };
  EXPECT_EQ(WriteAndRead(table), table);
}

TEST(RoomCodec, RefusesToWriteInvalidValues) {
  RoomValue deep = 1;
  for (int i = 0; i < 8; ++i) deep = RoomValues{deep};
  const RoomTable cases[] = {
      {{"x", std::numeric_limits<float>::quiet_NaN()}},
      {{std::string(65, 'k'), 1}},
      {{"x", std::string(16'385, 'x')}},
      {{"x", RoomTexts(1'025)}},
      {{"x", RoomValues{RoomValue()}}},
      {{"x", deep}},
  };
  for (const RoomTable& table : cases) EXPECT_FALSE(WriteAndRead(table)) << table.entries[0].key;
}

TEST(RoomCodec, RefusesBrokenBytes) {
  const std::vector<Bytes> cases = {
      {},
      {99},                                              // unknown message type
      {3},                                               // Leave, the only complete message here
      {4, 0, 0, 0, 0, 0},                                // Write without its table
      {4, 0, 0, 0, 0, 2, 0},                             // a flag is 0 or 1
      {4, 0, 0, 0, 0, 0, 255, 255, 255, 127},            // more entries than bytes
      {4, 0, 0, 0, 0, 0, 128, 0},                        // a count of two bytes that would fit into one
      {4, 0, 0, 0, 0, 0, 1, 1, 'x', 11},                 // unknown value type
      {4, 0, 0, 0, 0, 0, 1, 1, 'x', 6, 0, 0, 192, 127},  // NaN as a float
      {4, 0, 0, 0, 0, 0, 0, 0},                          // one byte too many
      {5, 1, 3, 0},                                      // invalid value of Keeping
  };
  for (const Bytes& bytes : cases) {
    ToServer::Any ask;
    const bool isWhole = bytes == Bytes{3};
    EXPECT_EQ(ReadRoomMessage(bytes, ask), isWhole) << testing::PrintToString(bytes);
  }
}

}  // namespace
}  // namespace Viza
