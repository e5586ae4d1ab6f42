#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/in_game.h"

/// Small facts that outlive the program: settings, last choices, time stamps. Each world has its own.
///
/// A key that is missing, or holds another type, reads as the given value.
namespace Engine::Preferences {

std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetText(std::string_view key, std::string_view otherwise = {});

void SetInt(std::string_view key, std::int32_t value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string_view value);

void Delete(std::string_view key);

/// Writes them to disk now. Without it that happens within a second, and when the world ends.
void Save();

}  // namespace Engine::Preferences
