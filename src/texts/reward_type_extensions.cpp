/*
 * Maps reward types to the titles and texts of their tooltips, and tells which types can open one.
 * ToName and ToDesc cover the same types and return an empty view for others, so a new currency
 * needs a case in both.
 */
#include "texts/reward_type_extensions.h"

#include "rules/rewards/reward_type.h"
#include "texts/shop.h"

namespace Viza {

std::string_view RewardTypeExtensions::ToName(RewardType type) {
  switch (type) {
    case RewardType::Coin:
      return Texts::tooltip_coin_name();
    case RewardType::Diamond:
      return Texts::tooltip_diamond_name();
    // The names of types and texts cross here: CoopTicket uses the quorinTicket texts, and
    // CoopAdmission uses the coopTicket texts. ToDesc pairs them the same way.
    case RewardType::CoopTicket:
      return Texts::tooltip_quorinTicket_name();
    case RewardType::MirrorTicket:
      return Texts::tooltip_mirrorTicket_name();
    case RewardType::CoopAdmission:
      return Texts::tooltip_coopTicket_name();
    case RewardType::DungeonHeart:
      return Texts::tooltip_dungeonHeart_name();
    case RewardType::PlatinumTicket:
      return Texts::tooltip_platinumTicket_name();
    default:
      return {};
  }
}

std::string_view RewardTypeExtensions::ToDesc(RewardType type) {
  switch (type) {
    case RewardType::Coin:
      return Texts::tooltip_coin_desc();
    case RewardType::Diamond:
      return Texts::tooltip_diamond_desc();
    case RewardType::CoopTicket:
      return Texts::tooltip_quorinTicket_desc();
    case RewardType::MirrorTicket:
      return Texts::tooltip_mirrorTicket_desc();
    case RewardType::CoopAdmission:
      return Texts::tooltip_coopTicket_desc();
    case RewardType::DungeonHeart:
      return Texts::tooltip_dungeonHeart_desc();
    case RewardType::PlatinumTicket:
      return Texts::tooltip_platinumTicket_desc();
    default:
      return {};
  }
}

bool RewardTypeExtensions::OpenableTooltip(RewardType type) {
  // Ruby is a special case because ToName and ToDesc have no text for it, so its tooltip would be
  // empty.
  return RewardTypeHelper::IsCurrencyType(type) && type != RewardType::Ruby;
}

}  // namespace Viza
