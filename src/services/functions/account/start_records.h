#pragma once
#include "rules/language.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// A language by its decimal number; nothing when there is none of it.
std::optional<VimoLanguage> ReadLanguage(std::string_view number);

/// Writes every record that a player begins with and does not have yet.
void AddStartRecords(FunctionCall& call, VimoLanguage language);

/// Makes the offers that are due as if the client had asked for them, so that it need not.
void MakeDeals(FunctionCall& call);

/// The first step into the game: records, offers and first coins.
void BeginAccount(FunctionCall& call, VimoLanguage language);

/// The version of the records that the content asks for.
int TargetVersion(const FunctionCall& call);

}  // namespace Viza
