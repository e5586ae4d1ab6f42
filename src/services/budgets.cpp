#include "services/budgets.h"

namespace Viza {

static constexpr Budget::Limit kNotCounted{1, 0};

Budgets::Budgets()
    :  //                account     address: at once, and then one in so many seconds
      calls({600, 0.1}, {30'000, 0.001}),
      callsOfStrangers(kNotCounted, {20'000, 0.005}),  // a game's first start asks for a hundred files
      visitsToRooms({600, 0.2}, {20'000, 0.01}),
      visitsToChat({100, 1}, {5'000, 0.05}),
      newAccounts(kNotCounted, {100, 30}),
      wrongPasswords(kNotCounted, {30, 10}),
      reportedEvents({20, 5}, {500, 0.2}),
      friendsRooms({60, 5}, {1'000, 1}),
      wrongCodes({20, 5}, {20, 5}),  // more would find somebody's room by trying
      missedMatches({10, 30}, {100, 20}),
      botsAskedBack({5, 10}, {20, 5}),
      chatTexts({10, 1}, {120, 0.1}),  // KB
      pages(kNotCounted, {10, 2}),
      quickDuels({6, 600}, kNotCounted),
      //                address     all
      bytesInRooms(32 << 20, 768 << 20),
      bots(20, 200) {}

}  // namespace Viza
