#include "core/components/clan_badge.h"

#include "records/clans/clan_records.h"

namespace Viza {

REGISTER_COMPONENT(ClanBadge);

void ClanBadge::Bind(int emblemIndex, const std::string& emblemColor) {
  back->sprite = "clan/panel";
  emblem->Object().SetActive(true);
  emblem->sprite =
      "clan/emblem_" + std::to_string(emblemIndex >= 0 && emblemIndex < kClanEmblems ? emblemIndex : 0);
  emblem->colour = Colour::FromHtml("#" + emblemColor).value_or(kWhite);
}

void ClanBadge::SetNoClan() {
  back->sprite = "clan/none";
  emblem->Object().SetActive(false);
}

}  // namespace Viza
