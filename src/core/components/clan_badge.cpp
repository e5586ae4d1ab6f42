#include "core/components/clan_badge.h"

namespace Viza {

REGISTER_COMPONENT(ClanBadge);

void ClanBadge::Bind(int emblemIndex, const std::string& emblemColor) {
  constexpr int kEmblems = 20;  // another player may tell any number
  back->sprite = "clan/panel";
  emblem->Object().SetActive(true);
  emblem->sprite =
      "clan/emblem_" + std::to_string(emblemIndex >= 0 && emblemIndex < kEmblems ? emblemIndex : 0);
  emblem->colour = Colour::FromHtml("#" + emblemColor).value_or(kWhite);
}

void ClanBadge::SetNoClan() {
  back->sprite = "clan/none";
  emblem->Object().SetActive(false);
}

}  // namespace Viza
