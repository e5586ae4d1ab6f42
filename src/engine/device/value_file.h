#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "engine/json_value.h"
#include "engine/ref.h"

namespace Engine {

/// Single values under names, kept in one file of the world's data folder; without a folder only in memory.
///
/// A file that cannot be read is set aside, so that nothing in it is lost for good.
class ValueFile : public Referable {
 public:
  explicit ValueFile(std::string_view name);
  ~ValueFile() override { Save(); }

  const JsonValue* Find(std::string_view key) const;
  void Set(std::string_view key, JsonValue value);
  void Remove(std::string_view key);
  /// Writes what has changed. It also happens by itself a second after a change, and at the end. What fails
  /// is tried again.
  void Save();

 private:
  void Load();
  void SetAside(const std::string& problem);
  void Changed();

  std::filesystem::path m_path;
  std::map<std::string, JsonValue, std::less<>> m_values;
  bool m_isChanged = false;
};

}  // namespace Engine
