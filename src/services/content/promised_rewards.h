#pragma once

namespace Viza {

class Database;
class ServedTitleData;

/// Keeps rewards that an operator has removed from shop.json, from the weekly prizes or from the garage's
/// chests since an earlier start of the server. Seasons and dungeons that have begun still promise them, and
/// so do players' quests, missions and mail.
void KeepPromisedRewards(Database& database, ServedTitleData& titleData);

}  // namespace Viza
