#include "services/accounts/password_judge.h"

#include <gtest/gtest.h>

namespace Viza {
namespace {

/// Somebody who asks for so many, and never takes an answer.
std::string AskFor(PasswordJudge& judge, int count) {
  std::string last;
  for (int i = 0; i < count; ++i) {
    try {
      judge.Hash(std::to_string(i));
    } catch (const PasswordJudge::Later&) {
      last = "later";
    } catch (const PasswordJudge::Busy&) {
      last = "busy";
    }
  }
  return last;
}

TEST(PasswordJudge, TakesOnlySoManyAtOnce) {
  PasswordJudge judge;
  judge.WorkAside();
  EXPECT_EQ(AskFor(judge, 10), "later");
  EXPECT_EQ(AskFor(judge, 100), "busy");
}

TEST(PasswordJudge, ForgetsWhatNobodyFetches) {
  PasswordJudge judge(std::chrono::milliseconds(0));
  judge.WorkAside();
  ASSERT_EQ(AskFor(judge, 100), "busy");
  while (!judge.HasNews()) std::this_thread::yield();
  EXPECT_THROW(judge.Hash("another"), PasswordJudge::Later) << "else nobody could sign in any more";
}

}  // namespace
}  // namespace Viza
