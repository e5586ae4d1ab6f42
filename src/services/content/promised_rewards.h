#pragma once

namespace Viza {

class Database;
class ServedTitleData;

/// Adds back entries that an operator has removed: rewards in shop.json, groups of weekly prizes in
/// leaderboard.json, and chests in garage.json. They may still be promised to players, for example by a
/// running season, a quest or a mail. Saves all entries for the next start of the server.
void RestorePromisedRewards(Database& database, ServedTitleData& titleData);

}  // namespace Viza
