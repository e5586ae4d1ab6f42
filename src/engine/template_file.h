#pragma once
#include <pugixml.hpp>
#include <string>
#include <string_view>

#include "engine/using_engine.h"

namespace Engine {

/// The XML of a template: a file from assets/templates, or the text that AddTemplate() has set in this world.
class TemplateFile {
 public:
  /// Throws if it is missing or isn't valid XML.
  explicit TemplateFile(std::string_view name);

  pugi::xml_node Root() const { return m_document.first_child(); }
  /// Throws an error with the file's name and the line of the node.
  [[noreturn]] void Fail(const pugi::xml_node& node, const std::string& cause) const;

 private:
  [[noreturn]] void Fail(std::ptrdiff_t offset, const std::string& cause) const;

  std::string m_name, m_text;
  pugi::xml_document m_document;
};

}  // namespace Engine
