#pragma once
#include "rules/language.h"
#include "services/functions/server_functions.h"

namespace Viza {

/// Returns the language whose number this text contains; empty if there is none.
std::optional<VimoLanguage> ParseLanguage(std::string_view number);

/// Adds the records that a player starts with, if they are missing. Also saves that the account's records
/// have the version `GetRequiredRecordVersion`.
void AddMissingRecords(FunctionCall& call, VimoLanguage language);

/// Creates the offers that are due, so that the client doesn't have to request them.
void CreateDueDeals(FunctionCall& call);

/// Sets up a new or reset account: records, offers, and the first coins and diamonds.
void InitializeAccount(FunctionCall& call, VimoLanguage language);

/// The version of the records that the content requires; 0 if it requires none.
int GetRequiredRecordVersion(const FunctionCall& call);

}  // namespace Viza
