#include <map>
#include <memory>
#include <optional>

#include "engine/component_type.h"
#include "engine/template_file.h"
#include "engine/world.h"

namespace Engine {

static PerWorld<std::map<std::string, std::unique_ptr<SceneObject>, std::less<>>> s_templates;

/// "on-click" becomes "onClick".
static std::string ToCamelCase(std::string_view text) {
  std::string result;
  for (std::size_t i = 0; i < text.size(); ++i)
    result += text[i] == '-' && i + 1 < text.size() ? static_cast<char>(std::toupper(text[++i])) : text[i];
  return result;
}

/// Converts "top", "bottom-left", "centre" and so on to a position in a rectangle. The position is a fraction
/// of the rectangle's size, from the lower left.
static Vec2 ReadPoint(std::string_view words) {
  const auto [x, y] = Alignment::FromText(words);
  return {x, y};
}

/// Creates the objects of one template file, and reports mistakes in it.
class TemplateLoader {
 public:
  explicit TemplateLoader(std::string_view name) : m_file(name) {}

  std::unique_ptr<SceneObject> Load() {
    std::unique_ptr<SceneObject> root;
    LoadElement(m_file.Root(), nullptr, {}, root);
    return root;
  }

 private:
  /// A component and its type. An element's owner is the component that its `component` attribute names.
  /// `Add` elements, and elements without this attribute, have the same owner as their parent element. `on-…`
  /// calls the owner's operations. `ref` sets a field of the parent element's owner.
  struct TypedComponent {
    Component* component = nullptr;
    const ComponentType* type = nullptr;
  };

  TypedComponent AddComponent(const pugi::xml_node& node, SceneObject& object, std::string_view name) const {
    const ComponentType* type = ComponentType::Find(name);
    if (!type) m_file.Fail(node, "unknown component " + std::string(name));
    return {&object.Add(*type), type};
  }

  SceneObject& CopyUsedTemplate(const pugi::xml_node& node) const {
    try {
      return CopyTemplate(node.attribute("template").value());
    } catch (const std::exception& e) {
      m_file.Fail(node, e.what());
    }
  }

  void LoadElement(const pugi::xml_node& node, SceneObject* parent, TypedComponent owner,
                   std::unique_ptr<SceneObject>& root) {
    const std::string_view kind = node.name();
    SceneObject* object;
    if (kind == "Use") {
      object = &CopyUsedTemplate(node);
    } else {
      object = new SceneObject(kind);
    }
    if (parent) {
      if (parent->HasRect()) object->GetOrAddRect();
      object->SetParent(parent);
    } else {
      root.reset(object);  // owned immediately, because the code below can throw
    }

    TypedComponent tagComponent, parentOwner = owner;
    if (kind != "Use" && kind != "Object") tagComponent = AddComponent(node, *object, kind);
    if (const auto behaviour = node.attribute("component"))
      owner = AddComponent(node, *object, behaviour.value());

    if (const auto style = node.attribute("style"))
      ReadAttributes(node, FindStyle(node, style.value()), *object, tagComponent, owner, parentOwner);
    ReadAttributes(node, node, *object, tagComponent, owner, parentOwner);

    for (const pugi::xml_node& child : node.children()) {
      if (child.type() != pugi::node_element) continue;
      if (std::string_view(child.name()) == "Add") {  // another component of this object
        const TypedComponent added = AddComponent(child, *object, child.attribute("component").value());
        ReadAttributes(child, child, *object, added, owner, owner);
      } else {
        LoadElement(child, object, owner, root);
      }
    }
  }

  /// Returns a style, which is a named set of attributes. An element's own attributes are applied after it.
  pugi::xml_node FindStyle(const pugi::xml_node& node, const char* name) {
    if (!m_styles) m_styles.emplace("styles");
    const auto style = m_styles->Root().find_child_by_attribute("name", name);
    if (!style) m_file.Fail(node, std::string("unknown style ") + name);
    return style;
  }

  void ReadAttributes(const pugi::xml_node& node, const pugi::xml_node& source, SceneObject& object,
                      TypedComponent tagComponent, TypedComponent owner, TypedComponent parentOwner) const {
    for (const pugi::xml_attribute& attribute : source.attributes()) {
      const std::string_view key = attribute.name(), value = attribute.value();
      try {
        if (key == "component" || key == "template" || key == "style") continue;
        if (key == "name") {
          if (source == node) object.name = value;
        } else if (key == "ref") {
          BindReference(value, object, tagComponent, parentOwner);
        } else if (!TryReadObjectAttribute(object, key, value)) {
          ReadField(ToCamelCase(key), value, tagComponent, owner);
        }
      } catch (const std::exception& e) {
        m_file.Fail(node, std::string(key) + ": " + e.what());
      }
    }
  }

  static void BindReference(std::string_view name, SceneObject& object, TypedComponent tagComponent,
                            TypedComponent parentOwner) {
    const Field* field = parentOwner.type ? parentOwner.type->FindField(name) : nullptr;
    if (!field)
      throw std::runtime_error("unknown field " + std::string(name) + ". Is it listed in COMPONENT?");
    void* at = field->addressIn(*parentOwner.component);
    if (tagComponent.component && field->functions->bind(at, *tagComponent.component)) return;
    if (!field->functions->bind(at, object))
      throw std::runtime_error("wrong type for field " + std::string(name));
  }

  static void ReadField(const std::string& name, std::string_view value, TypedComponent elementComponent,
                        TypedComponent owner) {
    const Field* field = elementComponent.type ? elementComponent.type->FindField(name) : nullptr;
    Component* target = elementComponent.component;
    if (!field && owner.type) {
      field = owner.type->FindField(name);
      target = owner.component;
    }
    if (!field) throw std::runtime_error("unknown field");
    std::vector<TemplateHandler>* handlers = field->functions->getTemplateHandlers(field->addressIn(*target));
    if (!handlers) return field->functions->read(field->addressIn(*target), value);

    std::string_view argument;  // such as the 3 in OnTab(3)
    if (const auto open = value.find('('); open != value.npos && value.ends_with(')')) {
      argument = value.substr(open + 1, value.size() - open - 2);
      value = value.substr(0, open);
    }
    const Operation* operation = owner.type ? owner.type->FindOperation(value) : nullptr;
    if (!operation)
      throw std::runtime_error("unknown operation " + std::string(value) + ". Is it listed in COMPONENT?");
    handlers->push_back({owner.component, operation, std::string(argument)});
  }

  /// Reads an attribute that every object can have, such as the position. Returns false for other attributes.
  static bool TryReadObjectAttribute(SceneObject& object, std::string_view key, std::string_view value) {
    const auto number = [&] { return FromText<float>(value); };
    const auto pair = [&] { return FromText<Vec2>(value); };
    if (key == "tag") {
      object.tag = value;
    } else if (key == "active") {
      object.SetActive(FromText<bool>(value));
    } else if (key == "at") {
      if (object.HasRect()) {
        object.GetOrAddRect().position = pair();
      } else {
        object.SetLocalPosition(pair());
      }
    } else if (key == "depth") {
      object.depth = number();
    } else if (key == "rotation") {
      object.rotation = number();
    } else if (key == "scale") {
      object.scale = value.find(' ') == value.npos ? Vec2{number(), number()} : pair();
    } else if (key == "size") {
      object.GetOrAddRect().sizeDelta = pair();
    } else if (key == "pivot") {
      object.GetOrAddRect().pivot = value.find(' ') == value.npos ? ReadPoint(value) : pair();
    } else if (key == "anchor") {
      ReadAnchor(object.GetOrAddRect(), value);
    } else if (key == "margins") {
      const auto [left, bottom, right, top] = Margins::FromText(value);
      object.GetOrAddRect().SetMargins(left, bottom, right, top);
    } else {
      return false;
    }
    return true;
  }

  /// Sets the anchors to a point ("top-left"), the whole parent ("fill") or one of its edges ("fill-top"). In
  /// each filled direction, discards the previous width or height. Attributes that follow can set it again.
  static void ReadAnchor(Rect& rect, std::string_view value) {
    const bool fills = value.starts_with("fill");
    const std::string_view edge = fills && value.size() > 5 ? value.substr(5) : "";
    const Vec2 point = ReadPoint(!fills ? value : edge.empty() ? "centre" : edge);
    rect.anchorMin = rect.anchorMax = point;
    if (fills && edge != "left" && edge != "right")
      rect.anchorMin.x = 0, rect.anchorMax.x = 1, rect.sizeDelta.x = 0;
    if (fills && edge != "top" && edge != "bottom")
      rect.anchorMin.y = 0, rect.anchorMax.y = 1, rect.sizeDelta.y = 0;
  }

  TemplateFile m_file;
  std::optional<TemplateFile> m_styles;
};

/// Loads a template. Its entry is null meanwhile, so that GetTemplate() detects a template that contains
/// itself.
static SceneObject& LoadTemplate(const std::string& name) {
  TemplateLoader loader(name);
  const auto place = s_templates->emplace(name, nullptr).first;
  try {
    place->second = loader.Load();
    return *place->second;
  } catch (...) {
    s_templates->erase(place);
    throw;
  }
}

SceneObject& GetTemplate(std::string_view name) {
  const auto found = s_templates->find(name);
  if (found == s_templates->end()) return LoadTemplate(std::string(name));
  if (!found->second) throw std::runtime_error(std::string(name) + " contains itself");
  return *found->second;
}

}  // namespace Engine
