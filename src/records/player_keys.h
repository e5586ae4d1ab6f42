/*
 * Gives the texts that name saved records and currencies one shared definition, so that code which
 * reads and code which writes a record can't differ in spelling. The constants are views of string
 * literals, which live as long as the program, so they can be kept without copying. A key's text
 * identifies data that is already stored; changing it would make that data unreachable under the
 * new name.
 */
#pragma once
#include <string_view>

namespace Viza {

/// The keys of the player's saved data. Each value is a JSON text. `all` stands for all keys that
/// PlayerData::Save writes.
namespace PlayerDataKey {
// Stands for a group of keys, so no single record may use this text as its own key.
inline constexpr std::string_view all = "all";
inline constexpr std::string_view Register = "register";  // capitalised because `register` is a keyword
inline constexpr std::string_view dices = "dices";
inline constexpr std::string_view kingTowers = "kingTowers";
inline constexpr std::string_view ticket = "ticket";
// The text has an underscore where the constant has a capital letter. Other keys, such as
// "kingTowers", keep the capital, so use the constants instead of deriving the text from their
// names.
inline constexpr std::string_view ticketAds = "ticket_ads";
inline constexpr std::string_view premium = "premium";
inline constexpr std::string_view season = "season";
inline constexpr std::string_view player = "player";
inline constexpr std::string_view dailyDeal = "daily_deal";
inline constexpr std::string_view freeDiamondDeal = "free_diamond_deal";
inline constexpr std::string_view hotDeal = "hot_deal";
inline constexpr std::string_view earned = "earned";
inline constexpr std::string_view validation = "validation";
inline constexpr std::string_view decks = "decks";
inline constexpr std::string_view selectedDeck = "selected_deck";
inline constexpr std::string_view settings = "settings";
// Separate from `settings`, whose record PlayerData_Settings has no members for volume.
inline constexpr std::string_view volumeSettings = "volume_settings";
inline constexpr std::string_view inventory = "inventory";
inline constexpr std::string_view user = "user";
inline constexpr std::string_view history = "history";
inline constexpr std::string_view inbox = "inbox";
inline constexpr std::string_view overrides = "overrides";
inline constexpr std::string_view gameProgress = "gameProgress";
inline constexpr std::string_view questSaga = "questSaga";
inline constexpr std::string_view attendance = "attendance";
inline constexpr std::string_view guidance = "guidance";
inline constexpr std::string_view achievement = "achievement";
inline constexpr std::string_view leaderboard = "leaderboard";
// PlayerData_Notice::Save writes its whole record under this key.
inline constexpr std::string_view notice = "notice";
inline constexpr std::string_view tower_infos = "tower_infos";
inline constexpr std::string_view dungeon = "dungeon";
inline constexpr std::string_view battleArena = "battle_arena";
inline constexpr std::string_view purchase = "purchase";
inline constexpr std::string_view emoticonDeck = "emoticonDeck";
inline constexpr std::string_view emoticons = "emoticons";
inline constexpr std::string_view emoticon_deal = "emoticon_deal";
inline constexpr std::string_view legend_deal = "legend_deal";
inline constexpr std::string_view inAppAd = "inAppAd";
inline constexpr std::string_view gacha = "gacha";
}  // namespace PlayerDataKey

/// The currency codes of the account.
namespace VirtualCurrencyKey {
// These codes name currencies, not JSON records, so they aren't interchangeable with the keys
// above.
inline constexpr std::string_view coin = "CO";
inline constexpr std::string_view diamond = "DI";
inline constexpr std::string_view ruby = "RB";
}  // namespace VirtualCurrencyKey

}  // namespace Viza
