#include "core/components/clan_badge.h"

#include <algorithm>
#include <cmath>

#include "records/clans/clan_records.h"

namespace Viza {

REGISTER_COMPONENT(ClanBadge);

Sprite ClanBadge::GetEmblemSprite(int index) {
  return "clan/emblem_" + std::to_string(index >= 0 && index < kClanEmblemCount ? index : 0);
}

void ClanBadge::Bind(int emblemIndex, const std::string& emblemColor) {
  Bind(emblemIndex, Colour::FromHtml("#" + emblemColor).value_or(kWhite));
}

void ClanBadge::Bind(int emblemIndex, Colour colour) {
  m_emblemIndex = emblemIndex;
  back->sprite = "clan/panel";
  emblem->Object().SetActive(true);
  emblem->sprite = GetEmblemSprite(emblemIndex);
  emblem->colour = colour;
}

void ClanBadge::SetNoClan() {
  back->sprite = "clan/none";
  emblem->Object().SetActive(false);
}

std::string ClanBadge::EmblemColor() const {
  constexpr std::string_view kDigits = "0123456789ABCDEF";
  const Colour colour = Color();
  std::string text;
  for (const float part : {colour.r, colour.g, colour.b}) {
    const auto byte = static_cast<std::size_t>(std::lrint(std::clamp(part, 0.0f, 1.0f) * 255));
    text += {kDigits[byte / 16], kDigits[byte % 16]};
  }
  return text;
}

}  // namespace Viza
