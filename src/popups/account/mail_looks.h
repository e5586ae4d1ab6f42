#pragma once
#include <string>
#include <string_view>

#include "engine/draw/sprite.h"
#include "records/inbox.h"
#include "rules/language.h"

/// How letters are shown.
namespace Viza::MailLooks {

/// In this language; otherwise the first text there is.
std::string InLanguage(const OrderedMap<std::string, std::string>& texts, VimoLanguage language);

/// The place that a letter such as "… Rank 3" tells of; 0 when it tells none.
int ExtractRankFromMessage(std::string_view message);

/// The chest of the rank that this reward is for; otherwise the reward's own picture.
Sprite Picture(const Mail& mail, const MailReward& reward);
/// The letter's own sign: its most precious gift, or its sender.
Sprite Icon(const Mail& mail);

}  // namespace Viza::MailLooks
