#pragma once

namespace Viza {

class Database;
class ServedTitleData;

/// What an earlier start has handed out, and the operator has taken out of shop.json or of the weekly prizes
/// since, is handed out all the same: seasons and dungeons that have begun promise it, and so do the quests
/// and missions of players.
void KeepPromisedRewards(Database& database, ServedTitleData& titleData);

}  // namespace Viza
