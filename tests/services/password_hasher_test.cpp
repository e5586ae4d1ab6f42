#include "services/accounts/password_hasher.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

/// Requests `count` hashes for the client at `address`. If `address` is empty, each request is for a
/// different client. Returns "busy" as soon as the hasher rejects a request. Otherwise returns "later" if any
/// result wasn't known yet.
std::string HashPasswords(PasswordHasher& judge, int count, const std::string& address = "") {
  std::string last;
  for (int i = 0; i < count; ++i) {
    try {
      judge.Hash(std::to_string(i), address.empty() ? std::to_string(i) : address);
    } catch (const PasswordHasher::ResultPending&) {
      last = "later";
    } catch (const PasswordHasher::Busy&) {
      return "busy";
    }
  }
  return last;
}

TEST(PasswordHasher, OneAddressDoesNotBlockOthers) {
  PasswordHasher judge;
  judge.StartThread();
  EXPECT_EQ(HashPasswords(judge, 5, "10.0.0.1"), "later");
  EXPECT_EQ(HashPasswords(judge, 100, "10.0.0.1"), "busy");
  judge.ConsumeNewResultsFlag();  // earlier results don't count
  EXPECT_THROW(judge.Hash("his own", "10.0.0.2"), PasswordHasher::ResultPending);
  for (int judged = 0;;) {
    judged += judge.ConsumeNewResultsFlag();
    try {
      judge.Hash("his own", "10.0.0.2");
      EXPECT_LE(judged, 3) << "the player should only wait for one or two others";
      return;
    } catch (const PasswordHasher::ResultPending&) {
    }
  }
}

TEST(PasswordHasher, AcceptsNoPasswordWithoutAStoredHash) {
  PasswordHasher judge;
  const std::string stored = judge.Hash("secret");
  EXPECT_TRUE(judge.Check("secret", stored));
  EXPECT_FALSE(judge.Check("guess", stored));
  EXPECT_FALSE(judge.Check("guess", ""));
}

TEST(PasswordHasher, ReportsBusyIfThereIsTooLittleMemory) {
  PasswordHasher judge;
  EXPECT_THROW(judge.Check("secret", "scrypt$40$c2FsdA==$aGFzaA=="), PasswordHasher::Busy);
}

TEST(PasswordHasher, DiscardsUnfetchedResults) {
  PasswordHasher judge(std::chrono::milliseconds(0));
  judge.StartThread();
  ASSERT_EQ(HashPasswords(judge, 1'100), "busy");
  judge.ConsumeNewResultsFlag();  // so that the loop waits for a new result
  while (!judge.ConsumeNewResultsFlag()) std::this_thread::yield();
  EXPECT_THROW(judge.Hash("another"), PasswordHasher::ResultPending)
      << "results that aren't fetched must not block all later logins";
}

}  // namespace
}  // namespace Viza
