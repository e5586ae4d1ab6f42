#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

/// Small values that are saved, such as settings, last choices and time stamps. Each world has its own.
///
/// If a key is missing or has another type, reading it returns `defaultValue`.
namespace Engine::Preferences {

std::int32_t GetInt(std::string_view key, std::int32_t defaultValue = 0);
float GetFloat(std::string_view key, float defaultValue = 0);
std::string GetText(std::string_view key, std::string_view defaultValue = {});

void SetInt(std::string_view key, std::int32_t value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string_view value);

void Delete(std::string_view key);

/// Saves all changes immediately. Otherwise they are saved a second later, or when the world ends.
void Save();

}  // namespace Engine::Preferences
