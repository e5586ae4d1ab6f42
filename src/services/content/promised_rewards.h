#pragma once

namespace Viza {

class Database;
class ServedTitleData;

/// Adds back rewards that an operator has removed from shop.json, from the weekly prizes or from the garage's
/// chests. Seasons and dungeons that have begun still promise them, and so do players' quests, missions and
/// mail. Saves all rewards for the next start of the server.
void KeepPromisedRewards(Database& database, ServedTitleData& titleData);

}  // namespace Viza
