#include "fixtures/in_the_lobby.h"
#include "player/changes/player_counter.h"
#include "rules/rewards/reward_amounts.h"
#include "rules/rewards/reward_type.h"
#include "texts/reward_type_extensions.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {
namespace {

class CurrencyCompletenessTest : public InTheLobby {};

/// Shows what is missing for a new currency. To add one, begin with a value of RewardType and its row in
/// kRewardAmountFields, then run this test.
TEST_F(CurrencyCompletenessTest, EachCurrencyHasItsPictureNameAndCounter) {
  for (const auto& [type, counter, _] : kRewardAmountFields) {
    SCOPED_TRACE(NameOf(type));
    EXPECT_TRUE(Sprite::Exists(RewardDisplay::PictureName(type)))
        << "no picture in assets/pictures/, currency/";
    EXPECT_TRUE(!RewardTypeExtensions::OpenableTooltip(type) || !RewardDisplay::Name(type).empty())
        << "no name in src/texts/reward_type_extensions.cpp";
    const auto* const row = std::ranges::find(kPlayerCounters, counter, &PlayerCounter::type);
    ASSERT_NE(row, std::end(kPlayerCounters)) << "no counter in src/player/changes/player_counter.h";
    const int before = (player.*row->getAmount)();
    Grant(type, 2);
    EXPECT_EQ((player.*row->getAmount)(), before + 2)
        << "the server doesn't add it to the account: see GrantAll in "
           "src/services/functions/grants_currencies.cpp";
  }
}

}  // namespace
}  // namespace Viza
