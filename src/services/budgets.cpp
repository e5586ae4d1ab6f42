#include "services/budgets.h"

namespace Viza {

static constexpr Budget::Limit kNotCounted{1, 0};

Budgets::Budgets()
    :  //                account     address: at once, and then one in so many seconds
      newAccounts(kNotCounted, {100, 30}),
      wrongPasswords(kNotCounted, {30, 10}),
      reportedEvents({20, 5}, {100, 1}),
      friendsRooms({10, 60}, {60, 30}),
      wrongCodes({20, 5}, {20, 5}),  // more would find somebody's room by trying
      missedMatches({10, 30}, {100, 20}),
      botsAskedBack({5, 10}, {20, 5}),
      chatTexts({10, 1}, {50, 1}),
      pages(kNotCounted, {10, 2}),
      //                address     all
      bytesInRooms(32 << 20, 768 << 20),
      bots(20, 200) {}

}  // namespace Viza
