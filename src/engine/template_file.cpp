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

// Templates added by AddTemplate().
static PerWorld<std::map<std::string, std::string, std::less<>>> s_addedTemplates;

static std::filesystem::path TemplatePath(std::string_view name) {
  return GetAssetFolders().source / "templates" / (std::string(name) + ".xml");
}

static std::string ReadTemplateText(std::string_view name) {
  if (const auto given = s_addedTemplates->find(name); given != s_addedTemplates->end()) return given->second;
  auto text = ReadWholeFile(TemplatePath(name));
  if (!text) throw std::runtime_error("unknown template " + std::string(name));
  return std::move(*text);
}

void AddTemplate(std::string_view name, std::string xml) {
  s_addedTemplates->insert_or_assign(std::string(name), std::move(xml));
}

bool HasTemplate(std::string_view name) {
  return s_addedTemplates->contains(name) || std::filesystem::exists(TemplatePath(name));
}

TemplateName TemplateName::FromText(std::string_view text) {
  if (!HasTemplate(text)) throw std::runtime_error("unknown template " + std::string(text));
  return {std::string(text)};
}

TemplateFile::TemplateFile(std::string_view name) : m_name(name), m_text(ReadTemplateText(name)) {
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
