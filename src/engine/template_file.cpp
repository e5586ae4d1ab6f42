#include "engine/template_file.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <stdexcept>

#include "engine/device/assets.h"
#include "engine/device/whole_file.h"
#include "engine/templates.h"
#include "engine/world.h"

namespace Engine {

using Texts = std::map<std::string, std::string, std::less<>>;

// Templates added by AddTemplate().
static PerWorld<Texts> s_addedTemplates;

/// The texts of all template files, by name. They are all read at first use: if an update replaces the files
/// while the program is running, the new ones may need components that it doesn't have.
static const Texts& TemplateTexts() {
  static const Texts texts = [] {
    Texts all;
    const std::filesystem::path folder = GetAssetFolders().source / "templates";
    std::error_code missing;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, missing))
      if (entry.path().extension() == ".xml")
        if (auto text = ReadWholeFile(entry.path()))
          all.emplace(entry.path().lexically_relative(folder).replace_extension(), std::move(*text));
    return all;
  }();
  return texts;
}

static std::string FindTemplateText(std::string_view name) {
  if (const auto added = s_addedTemplates->find(name); added != s_addedTemplates->end()) return added->second;
  const auto found = TemplateTexts().find(name);
  if (found == TemplateTexts().end()) throw std::runtime_error("unknown template " + std::string(name));
  return found->second;
}

void AddTemplate(std::string_view name, std::string xml) {
  s_addedTemplates->insert_or_assign(std::string(name), std::move(xml));
}

bool HasTemplate(std::string_view name) {
  return s_addedTemplates->contains(name) || TemplateTexts().contains(name);
}

TemplateName TemplateName::FromText(std::string_view text) {
  if (!HasTemplate(text)) throw std::runtime_error("unknown template " + std::string(text));
  return {std::string(text)};
}

TemplateFile::TemplateFile(std::string_view name) : m_name(name), m_text(FindTemplateText(name)) {
  if (const auto result = m_document.load_buffer(m_text.data(), m_text.size()); !result)
    Fail(result.offset, result.description());
}

void TemplateFile::Fail(std::ptrdiff_t offset, const std::string& cause) const {
  const auto end = m_text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ssize(m_text));
  const auto line = 1 + std::count(m_text.begin(), end, '\n');
  throw std::runtime_error("assets/templates/" + m_name + ".xml, line " + std::to_string(line) + ": " +
                           cause);
}

void TemplateFile::Fail(const pugi::xml_node& node, const std::string& cause) const {
  Fail(node.offset_debug(), std::string("<") + node.name() + ">: " + cause);
}

}  // namespace Engine
