#pragma once
#include <string>
#include <string_view>

#include "engine/log.h"

/// Writes log lines with a prefix for their subject, such as "[battle]".
namespace Viza::DebugExtension {

inline void LogTo(std::string_view channel, std::string_view message) {
  Log("[" + std::string(channel) + "] " + std::string(message));
}
inline void LogSeason(std::string_view message) { LogTo("season", message); }
inline void LogSubjob(std::string_view message) { LogTo("subjob", message); }
inline void LogBattle(std::string_view message) { LogTo("battle", message); }
inline void LogTrackEvent(std::string_view message) { LogTo("trackEvent", message); }
inline void LogClan(std::string_view message) { LogTo("clan", message); }
inline void LogChat(std::string_view message) { LogTo("chat", message); }
inline void LogDungeon(std::string_view message) { LogTo("dungeon", message); }
inline void LogTitleData(std::string_view message) { LogTo("titleData", message); }

}  // namespace Viza::DebugExtension
