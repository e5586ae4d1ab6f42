#pragma once
#include <string>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

/// Decodes UTF-8. Invalid bytes become replacement characters.
std::u32string DecodeUtf8(std::string_view utf8);

/// Whether the first letter belongs to a script that is written from right to left, such as Hebrew or Arabic.
bool BeginsRightToLeft(std::string_view utf8);

/// Whether the character is invisible, changes the direction of the text, or isn't meant for texts at all.
bool IsInvisible(char32_t character);

/// Returns a text of one line that contains only visible characters and spaces. Invalid bytes become
/// replacement characters, and everything invisible becomes a space, including line breaks.
std::string ToVisibleLine(std::string_view utf8);

}  // namespace Engine
