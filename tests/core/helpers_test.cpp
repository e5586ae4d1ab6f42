/*
 * Tests several independent helpers: adding a property to a record, formatting prices, opening web
 * pages and reading the build info. Functions of the tests take the place of the browser and the
 * store, so addresses and prices can be checked without either.
 */
#include "core/device/build_helper.h"
#include "core/object_extension.h"
#include "core/platform/web_view_helper.h"
#include "core/prices/currency_code_mapper.h"
#include "engine/device/screen.h"
#include "fixtures/one_world.h"
#include "online/platform/store_prices.h"
#include "rules/battles/battle_types.h"
#include "rules/global_common.h"
#include "texts/localization_manager.h"

namespace Viza {

struct MatchParameters {
  GameMode mode = GameMode::Coop;
  std::optional<std::string> deck;
};
// Lists the members by name, which lets `AddProperty` turn the record into JSON.
BOOST_DESCRIBE_STRUCT(MatchParameters, (), (mode, deck))

namespace {

class Helpers : public OneWorld {};

TEST_F(Helpers, AddAPropertyToARecord) {
  // The members keep their order and the new one goes last. An enum is written as its name, an
  // empty optional as null.
  const JsonObject map = ObjectExtension::AddProperty(MatchParameters(), "actionId", std::int64_t{5});
  EXPECT_EQ(WriteJsonText(map), R"({"mode":"Coop","deck":null,"actionId":5})");
  EXPECT_THROW(ObjectExtension::AddProperty(MatchParameters(), "mode", 1.0), std::invalid_argument);
}

TEST_F(Helpers, PricesFollowTheirCurrency) {
  // The last argument multiplies the price: 5900 * 6 = 35,400 and 4.99 * 6 = 29.94. The currency
  // decides about symbol, separators and decimals.
  EXPECT_EQ(CurrencyCodeMapper::GetLocalizedPrice("KRW", 5900, 6), "₩35,400");
  EXPECT_EQ(CurrencyCodeMapper::GetLocalizedPrice("USD", 4.99, 6), "$29.94");
  EXPECT_EQ(CurrencyCodeMapper::GetLocalizedPrice("EUR", 1234.5), "1.234,50\u00A0€");
  EXPECT_THROW(CurrencyCodeMapper::GetLocalizedPrice("???", 1), std::out_of_range);
  EXPECT_EQ(CurrencyCodeMapper::GetStorePrice("pass"), "") << "the store isn't known yet";
  StorePrices::SetPriceLookup([](std::string_view id) {
    return id == "pass" ? std::optional(StorePrice{5900, "KRW"}) : std::nullopt;
  });
  EXPECT_EQ(CurrencyCodeMapper::GetStorePrice("pass"), "₩5,900");
  EXPECT_EQ(CurrencyCodeMapper::GetStorePrice("other"), "");
}

TEST_F(Helpers, DoNotOpenTwoWebPagesAtOnce) {
  GlobalCommon::webEndpoint = "http://pages.example";
  std::string opened;
  SetDesktop({.openAddress = [&](const std::string& address) {
    opened += address.substr(address.find('/', 8)) + " ";
    return true;
  }});
  WebViewHelper::OpenMostPopularDecks(18);
  WebViewHelper::OpenMostPopularDecks(3);
  EXPECT_EQ(opened, "/popular-decks?no-header&tier=18&language=English ");
  opened.clear();
  *LocalizationManager::playerLanguage = VimoLanguage::Korean;
  std::string expected;
  // A missing tier, 19 and -1 are replaced by 6, while 18 above is kept. The frames before each
  // call let the pause after the previous page end.
  for (const std::optional<int> unknown : {std::optional<int>(), std::optional(19), std::optional(-1)}) {
    RunFrames(101);
    WebViewHelper::OpenMostPopularDecks(unknown);
    expected += "/popular-decks?no-header&tier=6&language=Korean ";
  }
  EXPECT_EQ(opened, expected);
}

TEST_F(Helpers, BuildInfoContainsTheDate) { EXPECT_EQ(BuildHelper::GetBuildInfo().buildDate.size(), 10u); }

}  // namespace
}  // namespace Viza
