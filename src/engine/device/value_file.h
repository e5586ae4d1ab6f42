#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "engine/json_value.h"
#include "engine/ref.h"

namespace Engine {

/// Named values, saved in one file of the world's data folder. Without a folder they are only kept in memory.
///
/// A damaged file is renamed, so that its content isn't lost. If that fails, nothing is saved.
class ValueFile : public Referable {
 public:
  explicit ValueFile(std::string_view name);
  ~ValueFile() override { Save(); }

  const JsonValue* Find(std::string_view key) const;
  void Set(std::string_view key, JsonValue value);
  void Remove(std::string_view key);
  /// Writes all changes to the file. Also happens one second after a change, and in the destructor. Tries
  /// again after a minute if it fails.
  void Save();

 private:
  void Load();
  void RenameDamaged(const std::string& problem);
  void ScheduleSave();

  std::filesystem::path m_path;
  std::map<std::string, JsonValue, std::less<>> m_values;
  bool m_hasUnsavedChanges = false;
};

}  // namespace Engine
