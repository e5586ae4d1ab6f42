#include "services/accounts/password_hasher.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

/// Requests `count` hashes for the client at `address`. If `address` is empty, each request is for a
/// different client. Returns "busy" as soon as the hasher rejects a request. Otherwise returns "later" if any
/// result wasn't known yet.
std::string HashPasswords(PasswordHasher& hasher, int count, const std::string& address = "") {
  std::string last;
  for (int i = 0; i < count; ++i) {
    try {
      hasher.Hash(std::to_string(i), address.empty() ? std::to_string(i) : address);
    } catch (const PasswordHasher::ResultPending&) {
      last = "later";
    } catch (const PasswordHasher::Busy&) {
      return "busy";
    }
  }
  return last;
}

TEST(PasswordHasher, OneAddressDoesNotBlockOthers) {
  PasswordHasher hasher;
  hasher.StartThread();
  EXPECT_EQ(HashPasswords(hasher, 5, "10.0.0.1"), "later");
  EXPECT_EQ(HashPasswords(hasher, 100, "10.0.0.1"), "busy");
  hasher.ConsumeNewResultsFlag();  // earlier results don't count
  EXPECT_THROW(hasher.Hash("his own", "10.0.0.2"), PasswordHasher::ResultPending);
  for (int judged = 0;;) {
    judged += hasher.ConsumeNewResultsFlag();
    try {
      hasher.Hash("his own", "10.0.0.2");
      EXPECT_LE(judged, 3) << "the player should only wait for one or two others";
      return;
    } catch (const PasswordHasher::ResultPending&) {
    }
  }
}

TEST(PasswordHasher, AcceptsNoPasswordWithoutAStoredHash) {
  PasswordHasher hasher;
  const std::string stored = hasher.Hash("secret");
  EXPECT_TRUE(hasher.Check("secret", stored));
  EXPECT_FALSE(hasher.Check("guess", stored));
  EXPECT_FALSE(hasher.Check("guess", ""));
}

TEST(PasswordHasher, ReportsBusyIfThereIsTooLittleMemory) {
  PasswordHasher hasher;
  EXPECT_THROW(hasher.Check("secret", "scrypt$40$c2FsdA==$aGFzaA=="), PasswordHasher::Busy);
}

TEST(PasswordHasher, DiscardsUnfetchedResults) {
  PasswordHasher hasher(std::chrono::milliseconds(0));
  hasher.StartThread();
  ASSERT_EQ(HashPasswords(hasher, 1'100), "busy");
  hasher.ConsumeNewResultsFlag();  // so that the loop waits for a new result
  while (!hasher.ConsumeNewResultsFlag()) std::this_thread::yield();
  EXPECT_THROW(hasher.Hash("another"), PasswordHasher::ResultPending)
      << "results that aren't fetched must not block all later logins";
}

}  // namespace
}  // namespace Viza
