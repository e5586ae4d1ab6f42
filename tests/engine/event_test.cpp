/*
 * Checks which listeners a raised event calls while the set of listeners changes. Listeners belong
 * to components, so destroying the object ends a subscription. Raise must cope with callbacks that
 * throw, add listeners, raise again or destroy the event itself.
 */
#include "engine/event.h"

#include "fixtures/one_world.h"

namespace Engine {
namespace {

struct Listener : Component {
  void Receive(int n) { received += std::to_string(n); }
  void Throw(int) { throw std::runtime_error("test exception: the other listeners should still be called"); }
  std::string received;
};

class Events : public OneWorld {
 protected:
  Listener &one = NewObject("1").Add<Listener>(), &two = NewObject("2").Add<Listener>();
  Event<int> event;
};

TEST_F(Events, CallAListenerOncePerSubscription) {
  event.Add(&one, &Listener::Receive);
  event.Add(&one, &Listener::Receive);
  event.Add(&two, &Listener::Throw);
  event.Add(&two, &Listener::Receive);
  event.Raise(1);
  // Removes just one of the two equal subscriptions, so the second raise adds a single 2 to "11".
  event.Remove(&one, &Listener::Receive);
  event.Raise(2);
  EXPECT_EQ(one.received, "112");
  EXPECT_EQ(two.received, "12");
  EXPECT_EQ(std::exchange(errors, {}).size(), 2u);
}

TEST_F(Events, SkipListenersAddedDuringTheSameRaise) {
  event.Add(&two, [&](int n) {
    two.received += std::to_string(n);
    if (n != 1) return;
    event.Add(&one, &Listener::Receive);
    // This inner raise already reaches `one`, but the outer one, which began earlier, skips it.
    // Otherwise `one` would end with "21".
    event.Raise(2);
  });
  event.Raise(1);
  EXPECT_EQ(two.received, "12");
  EXPECT_EQ(one.received, "2");
  Destroy(&one.Object());
  RunFrames();
  event.Raise(3);  // `one` isn't called, because its object is destroyed
  EXPECT_EQ(two.received, "123");
}

TEST_F(Events, ReleaseListenersOfDestroyedObjects) {
  const auto kept = std::make_shared<int>();
  event.Add(&one, [kept](int) {});
  event.Add(&two, [kept](int) {});
  Destroy(&one.Object());
  RunFrames();
  // With both listeners there were three references. By the end of this call the entry of the
  // destroyed object must be gone.
  event.Add(&two, &Listener::Receive);
  EXPECT_EQ(kept.use_count(), 2) << "only the test and the remaining listener should hold a reference";
}

TEST_F(Events, CanBeDestroyedWhileRaising) {
  auto shortLived = std::make_unique<Event<>>();
  // This destroys the event in the middle of Raise, which must keep the remaining functions alive
  // until it has called them.
  shortLived->Add(&one, [&] { shortLived.reset(); });
  shortLived->Add(&one, [&] { one.received = "last"; });
  shortLived->Raise();
  EXPECT_EQ(one.received, "last");
}

TEST_F(Events, CallbackCallsAllItsFunctions) {
  Callback<int> callback;
  callback(0);  // does nothing while the callback is empty
  callback.Set(&one, [&](int n) { one.Receive(n); });
  callback.Add(&two, [&](int n) { two.Receive(n); });
  callback(1);
  // Take empties the callback and hands over its functions, so 2 still arrives and 3 doesn't.
  callback.Take()(2);
  callback(3);
  EXPECT_EQ(one.received + two.received, "1212");

  callback.Set(&one, [&](int n) { one.Receive(n); });
  callback.Add(&two, [&](int n) { two.Receive(n); });
  Destroy(&two.Object());
  RunFrames();
  callback(4);
  EXPECT_EQ(one.received, "124")
      << "destroying the object that extended the callback must not remove the rest";
}

}  // namespace
}  // namespace Engine
