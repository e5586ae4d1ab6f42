#include "services/message_queue.h"

#include <gtest/gtest.h>

#include <string>

namespace Viza {
namespace {

using namespace std::chrono_literals;

/// Each message consists of one letter. A capital letter takes the server long.
class MessageQueueTest : public testing::Test {
 protected:
  void Add(NetworkId network, int connection, const std::string& letters) {
    for (const char letter : letters) queue.Add({network, connection, {static_cast<std::uint8_t>(letter)}});
  }
  std::string Handle(int count) {
    std::string letters;
    for (; count > 0 && !queue.IsEmpty(); --count) {
      letters += static_cast<char>(queue.GetNext().content.front());
      queue.RemoveNext(letters.back() < 'a' ? 50ms : 10us);
    }
    return letters;
  }
  MessageQueue queue;
};

TEST_F(MessageQueueTest, SlowMessagesOnlyDelayOthersOnce) {
  for (const int client : {1, 2, 3}) Add(1, client, "XY");
  Add(1, 4, "abc");  // has the same address
  EXPECT_EQ(Handle(1), "X");
  Add(2, 5, "klm");
  EXPECT_EQ(Handle(4), "klmX");
  Add(2, 5, "nop");
  EXPECT_EQ(Handle(5), "nopXa");
  EXPECT_EQ(Handle(100), "bcYYY");
}

TEST_F(MessageQueueTest, KnowsSlowNetworksAlsoAfterItWasEmpty) {
  Add(1, 1, "X");
  EXPECT_FALSE(queue.IsNextSlow());
  Handle(1);
  Add(1, 1, "Y");
  Add(2, 2, "ab");
  EXPECT_EQ(Handle(1), "a");
  EXPECT_FALSE(queue.IsNextSlow());
  EXPECT_EQ(Handle(1), "b");
  EXPECT_TRUE(queue.IsNextSlow());
}

TEST_F(MessageQueueTest, NetworksCannotSaveUpTime) {
  Add(2, 2, "a");
  Add(1, 1, "XXXXXXXXXX");
  Handle(6);
  Add(2, 2, "YYYY");
  EXPECT_EQ(Handle(100), "YXYXYXYXX");
}

TEST_F(MessageQueueTest, DropsTheMessagesOfALostClient) {
  Add(1, 1, "ab");
  Add(1, 2, "cd");
  Add(2, 3, "ef");
  queue.RemoveAll(1, 2);
  queue.RemoveAll(2, 3);
  queue.RemoveAll(3, 4);
  EXPECT_EQ(Handle(100), "ab");
}

}  // namespace
}  // namespace Viza
