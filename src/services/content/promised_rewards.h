#pragma once

namespace Viza {

class Database;
class ServedTitleData;

/// What an earlier start has handed out, and the operator has taken out of shop.json, of the weekly prizes or
/// of the garage's chests since, is handed out all the same: seasons and dungeons that have begun promise it,
/// and so do the quests, missions and letters of players.
void KeepPromisedRewards(Database& database, ServedTitleData& titleData);

}  // namespace Viza
