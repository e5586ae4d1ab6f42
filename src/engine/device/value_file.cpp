/*
 * Keeps named JSON values in memory and mirrors them to one file. The constructor loads the file,
 * changes schedule a delayed save, and the destructor writes what is still unsaved. An empty
 * m_path means that nothing is written, while the values still work in memory.
 */
#include "engine/device/value_file.h"

#include "engine/component.h"
#include "engine/device/whole_file.h"
#include "engine/world.h"

namespace Engine {

ValueFile::ValueFile(std::string_view name) {
  const std::filesystem::path& folder = World::Current().Settings().dataFolder;
  if (folder.empty()) return;
  m_path = folder / name;
  Load();
}

void ValueFile::Load() {
  const auto content = ReadWholeFile(m_path);
  if (!content) return RenameDamaged("it can't be read");  // does nothing if there is no file
  ParsedJson parsed = ParseJson(*content);
  auto* object = std::get_if<JsonObject>(&parsed.value);
  if (!parsed.problem.empty() || !object)
    return RenameDamaged(parsed.problem.empty() ? "not a JSON object" : parsed.problem);
  // If a name occurs twice in the file, its last value wins.
  for (JsonMember& member : object->members)
    m_values.insert_or_assign(std::move(member.name), std::move(member.value));
}

void ValueFile::RenameDamaged(const std::string& problem) {
  // Clearing the path keeps a later Save() from overwriting the file that couldn't be moved aside.
  if (!RenameDamagedFile(m_path, problem)) m_path.clear();
}

const JsonValue* ValueFile::Find(std::string_view key) const {
  const auto found = m_values.find(key);
  return found == m_values.end() ? nullptr : &found->second;
}

void ValueFile::Set(std::string_view key, JsonValue value) {
  JsonValue& storedValue = m_values.try_emplace(std::string(key)).first->second;
  if (storedValue == value) return;
  storedValue = std::move(value);
  ScheduleSave();
}

void ValueFile::Remove(std::string_view key) {
  const auto found = m_values.find(key);
  if (found == m_values.end()) return;
  m_values.erase(found);
  ScheduleSave();
}

void ValueFile::ScheduleSave() {
  // The pending save writes the whole map, so it includes this change too: ten changes within a
  // second cause one write.
  if (m_hasUnsavedChanges) return;
  m_hasUnsavedChanges = true;
  CallAfter(this, 1, [this] { Save(); });  // soon, so that little is lost if the program is killed
}

void ValueFile::Save() {
  if (!m_hasUnsavedChanges || m_path.empty()) return;
  JsonObject object;
  for (const auto& [name, value] : m_values) object.members.push_back({name, value});
  // After a failure the flag stays set, so the destructor tries once more.
  m_hasUnsavedChanges = !WriteWholeFile(m_path, WriteJsonText(object));
  // Retries after a minute, because the disk may only be full for a while.
  if (m_hasUnsavedChanges) CallAfter(this, 60, [this] { Save(); });
}

}  // namespace Engine
