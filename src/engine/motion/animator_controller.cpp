/*
 * Turns the XML of a controller into AnimatorData and caches the result by name, so that animators
 * with the same controller share it. References by name become indexes while reading, which
 * dictates the order: first all parameters, then for each layer the names of its states, then
 * their content, and last the transitions that belong to no state. Attribute handlers return false
 * for an unknown name and throw for a bad value, and ForEachAttribute() adds the place to the
 * message. The code after a call of Fail() relies on it not returning.
 */
#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/motion/animator.h"
#include "engine/motion/animator_data.h"
#include "engine/motion/track_reader.h"
#include "engine/template_file.h"
#include "engine/templates.h"
#include "engine/world.h"

namespace Engine {

// The transparent comparison lets FromText() search with a string_view, without building a string.
static PerWorld<std::map<std::string, AnimatorController, std::less<>>> s_controllers;

using Data = AnimatorData;

static std::string ControllerPath(std::string_view name) { return "animations/" + std::string(name); }

// Reads one controller. An instance is good for a single Read(), which moves the data out.
class ControllerReader {
 public:
  explicit ControllerReader(std::string_view name) : m_file(ControllerPath(name)) {}

  Data Read() {
    const pugi::xml_node root = m_file.Root();
    // Parameters come before the layers, wherever they are in the file, because conditions,
    // `speed-by` and curves look them up at once.
    for (const pugi::xml_node& node : root.children())
      if (const auto kind = KindOf(node.name())) ReadParameter(node, *kind);
    // States directly below the root form layer 0, even if a Layer element precedes them. Two
    // Layer elements then become layers 1 and 2. Without such states, the first Layer element is
    // layer 0.
    if (root.child("State")) ReadLayer(root);
    for (const pugi::xml_node& node : root.children()) {
      const std::string_view name = node.name();
      if (name == "Layer") {
        ReadLayer(node);
      } else if (name != "State" && name != "Go" && !KindOf(name)) {
        m_file.Fail(node, "unexpected element");
      }
    }
    if (m_data.layers.empty()) m_file.Fail(root, "it needs at least one State");
    return std::move(m_data);
  }

 private:
  /// Passes each attribute to `read`, which returns whether it knows the name.
  template <class F>
  void ForEachAttribute(const pugi::xml_node& node, F&& read) const {
    for (const pugi::xml_attribute& attribute : node.attributes()) {
      bool isKnown = false;
      try {
        isKnown = read(std::string_view(attribute.name()), std::string_view(attribute.value()));
      } catch (const std::exception& e) {
        // Errors from parsing a value don't tell where it is, so the element and the attribute are
        // added here.
        m_file.Fail(node, std::string(attribute.name()) + ": " + e.what());
      }
      // Stays outside of the try block, so that this error isn't caught and reported a second
      // time.
      if (!isKnown) m_file.Fail(node, std::string("unknown attribute ") + attribute.name());
    }
  }

  static std::optional<Data::ParameterKind> KindOf(std::string_view element) {
    if (element == "Trigger") return Data::ParameterKind::Trigger;
    if (element == "Bool") return Data::ParameterKind::Bool;
    if (element == "Float") return Data::ParameterKind::Float;
    return std::nullopt;
  }

  // Parameters of all kinds are stored as double, so true becomes 1 and false becomes 0.
  static double ValueOf(Data::ParameterKind kind, std::string_view text) {
    return kind == Data::ParameterKind::Bool ? FromText<bool>(text) : FromText<float>(text);
  }

  void ReadParameter(const pugi::xml_node& node, Data::ParameterKind kind) {
    Data::Parameter parameter{{}, kind, 0};
    ForEachAttribute(node, [&](std::string_view key, std::string_view value) {
      if (key == "name") {
        parameter.name = value;
      } else if (key == "value" && kind != Data::ParameterKind::Trigger) {
        // A trigger can't have an initial value, so `value` counts as an unknown attribute there.
        // It starts at 0, which means not set.
        parameter.value = ValueOf(kind, value);
      } else {
        return false;
      }
      return true;
    });
    if (parameter.name.empty()) m_file.Fail(node, "it needs a name");
    // FindParameter() returns the first match, so a second parameter of the same name and kind
    // could never be reached.
    if (m_data.FindParameter(parameter.name, kind) != Data::kNone)
      m_file.Fail(node, "duplicate parameter " + parameter.name);
    m_data.parameters.push_back(std::move(parameter));
  }

  // Tries the kinds in the given order. If a Bool and a Float share a name, a curve that allows
  // both gets the Bool. Callers are attribute handlers, so the exception is reported with its
  // element.
  std::size_t ParameterIndex(std::string_view name, std::initializer_list<Data::ParameterKind> kinds) const {
    for (const Data::ParameterKind kind : kinds)
      if (const auto found = m_data.FindParameter(name, kind); found != Data::kNone) return found;
    throw std::runtime_error("unknown parameter " + std::string(name));
  }

  void ReadLayer(const pugi::xml_node& node) {
    m_data.layers.emplace_back();
    auto& states = m_data.layers.back().states;
    // Adds all states with only their names first, so that a transition can lead to a state that
    // comes later in the file.
    for (const pugi::xml_node& child : node.children("State")) {
      const std::string_view name = child.attribute("name").value();
      if (name.empty()) m_file.Fail(child, "it needs a name");
      if (m_data.FindState(m_data.layers.size() - 1, name) != Data::kNone)
        m_file.Fail(child, "duplicate state " + std::string(name));
      states.push_back({.name = std::string(name)});
    }
    if (states.empty()) m_file.Fail(node, "it needs at least one State");

    // The loop above added one state for each State element in the same order, so counting along
    // finds the right one. No state is added from here on, which keeps the references into
    // `states` valid.
    std::size_t i = 0;
    for (const pugi::xml_node& child : node.children("State")) ReadState(child, states[i++]);
    for (const pugi::xml_node& child : node.children("Go")) {
      m_data.layers.back().anyStateTransitions.push_back(ReadTransition(child));
      // Such a transition belongs to no clip whose end it could wait for. One with only a `to`
      // attribute is rejected too, because ReadTransition() makes it wait.
      if (m_data.layers.back().anyStateTransitions.back().waitsForClipEnd)
        m_file.Fail(child, "outside of a state it needs an \"on\" or \"if\" attribute");
    }
  }

  void ReadState(const pugi::xml_node& node, Data::State& state) {
    ForEachAttribute(node, [&](std::string_view key, std::string_view value) {
      if (key == "length") {
        state.length = FromText<float>(value);
      } else if (key == "speed") {
        state.speed = FromText<float>(value);
      } else if (key == "speed-by") {
        state.speedParameter = ParameterIndex(value, {Data::ParameterKind::Float});
      } else if (key == "repeats") {
        state.repeats = FromText<bool>(value);
      } else {
        // ReadLayer() has read the name already, so it is accepted here without being used.
        return key == "name";
      }
      return true;
    });

    float lastEventAt = 0;
    for (const pugi::xml_node& child : node.children()) {
      const std::string_view name = child.name();
      if (name == "Curve") {
        lastEventAt = std::max(lastEventAt, ReadTrackAndGetEnd(child, state));
      } else if (name == "Go") {
        state.transitions.push_back(ReadTransition(child));
      } else if (name == "Call" || name == "Deactivate" || name == "Destroy") {
        ReadAction(child, state);
      } else if (child.type() == pugi::node_element) {
        m_file.Fail(child, "unexpected element");
      }
    }
    // Actions at the clip's end don't count, because their placeholder time would stretch the clip
    // to 1e9 seconds.
    for (const Data::Action& action : state.actions)
      if (action.at != kAtClipEnd) lastEventAt = std::max(lastEventAt, action.at);
    // Without the attribute, the clip ends with its last key or action. Keys up to 0.5 and a Call
    // at 0.8 give a length of 0.8.
    if (!node.attribute("length")) state.length = lastEventAt;
    if (lastEventAt > state.length) m_file.Fail(node, "its length ends before its last key or action");
    // With a length of 0, AnimatorPlayer::Advance() would start the clip again and again without
    // end. The minimum is also above the time tolerance used there.
    if (state.repeats && state.length < 0.001f) m_file.Fail(node, "a repeated state needs a length");
    // Replaces the placeholder of actions at the clip's end with the real time.
    for (Data::Action& action : state.actions) action.at = std::min(action.at, state.length);
    // The player walks through the actions with a single index, so they must be in order of time.
    // Those at the same time keep their order in the file.
    std::ranges::stable_sort(state.actions, {}, &Data::Action::at);
  }

  void ReadAction(const pugi::xml_node& node, Data::State& state) const {
    using ActionKind = Data::Action::Kind;
    const std::string_view name = node.name();
    // ReadState() passes only these three elements, so the last case must be Destroy. Without an
    // `at` attribute, the action is due at time 0.
    Data::Action action{name == "Call"         ? ActionKind::Call
                        : name == "Deactivate" ? ActionKind::Deactivate
                                               : ActionKind::Destroy,
                        0,
                        {},
                        {}};
    bool isLeaveAction = false;
    ForEachAttribute(node, [&](std::string_view key, std::string_view value) {
      if (key == "at" && value == "leave") {
        // Leave actions have no time. They go to a list of their own, which isn't sorted and
        // doesn't affect the length.
        isLeaveAction = true;
      } else if (key == "at") {
        action.at = value == "end" ? kAtClipEnd : FromText<float>(value);
      } else if (key == "operation" && action.kind == ActionKind::Call) {
        action.operation = value;
      } else if (key == "argument" && action.kind == ActionKind::Call) {
        action.argument = value;
      } else {
        return false;
      }
      return true;
    });
    if (action.kind == ActionKind::Call && action.operation.empty())
      m_file.Fail(node, "it needs an operation");
    (isLeaveAction ? state.leaveActions : state.actions).push_back(std::move(action));
  }

  Data::Transition ReadTransition(const pugi::xml_node& node) const {
    Data::Transition transition{Data::kNone, {}, false};
    ForEachAttribute(node, [&](std::string_view key, std::string_view value) {
      if (key == "to") {
        // The layer that is being read is always the last one, and the names of all its states are
        // known by now.
        transition.targetState = m_data.FindState(m_data.layers.size() - 1, value);
        if (transition.targetState == Data::kNone)
          throw std::runtime_error("unknown state " + std::string(value));
      } else if (key == "on") {
        // Conditions from `on` and `if` go into the same list, and all of them must be met.
        transition.conditions.push_back({ParameterIndex(value, {Data::ParameterKind::Trigger}), '=', 1});
      } else if (key == "if") {
        ReadConditions(value, transition.conditions);
      } else if (key == "at-end") {
        transition.waitsForClipEnd = FromText<bool>(value);
      } else {
        return false;
      }
      return true;
    });
    if (transition.targetState == Data::kNone) m_file.Fail(node, "it needs a \"to\" attribute");
    // Without conditions, the transition would be ready at once and cut off its state. So it waits
    // for the clip's end, even if `at-end` is false.
    if (transition.conditions.empty()) transition.waitsForClipEnd = true;
    return transition;
  }

  /// Reads conditions such as "Active and !Short and State = 2".
  void ReadConditions(std::string_view text, std::vector<Data::Condition>& conditions) const {
    constexpr std::string_view kAnd = " and ";
    // The last part has no separator, so `end` becomes npos and the loop ends after it. The sum in
    // the step then wraps around to a small number, and min() keeps it within the text.
    for (std::size_t end = 0; end != text.npos;
         text.remove_prefix(std::min(text.size(), end + kAnd.size()))) {
      end = text.find(kAnd);
      std::istringstream words{std::string(text.substr(0, end))};
      std::string name, comparison, value, rest;
      words >> name >> comparison >> value >> rest;
      // A single word is a Bool: "Active" must be 1 and "!Short" must be 0. Using `isNegated` as
      // the start index skips the exclamation mark.
      if (comparison.empty()) {
        const bool isNegated = name.starts_with('!');
        conditions.push_back({ParameterIndex(name.substr(isNegated), {Data::ParameterKind::Bool}), '=',
                              isNegated ? 0.0 : 1.0});
        continue;
      }
      if ((comparison != "=" && comparison != "!=" && comparison != "<" && comparison != ">") ||
          !rest.empty())
        throw std::runtime_error("invalid condition: " + words.str());
      // The first character is enough to tell the comparisons apart, so "!=" is stored as '!'.
      conditions.push_back(
          {ParameterIndex(name, {Data::ParameterKind::Float}), comparison[0], FromText<float>(value)});
    }
  }

  /// Reads a curve, and returns the time of its last key.
  float ReadTrackAndGetEnd(const pugi::xml_node& node, Data::State& state) {
    Data::Property property;
    // The path is kept apart until all attributes are read, because `field` replaces the whole
    // property and may come after `of`.
    std::string_view path, keys;
    bool hasTarget = false, isFlag = false;
    ForEachAttribute(node, [&](std::string_view key, std::string_view value) {
      if (key == "of") {
        path = value;
      } else if (key == "field") {
        property = ReadProperty(value);
        hasTarget = true;
      } else if (key == "parameter") {
        property.target = Data::Property::Target::Parameter;
        property.parameter = ParameterIndex(value, {Data::ParameterKind::Bool, Data::ParameterKind::Float});
        // Bools change in steps, Floats follow a curve. ReadKeys() needs to know which one it is.
        isFlag = m_data.parameters[property.parameter].kind == Data::ParameterKind::Bool;
        hasTarget = true;
      } else {
        keys = value;
        return key == "keys";
      }
      return true;
    });
    if (!hasTarget) m_file.Fail(node, "it needs a field or a parameter");
    property.path = path;

    try {
      Data::Track track = ReadKeys(keys, property, isFlag);
      // Clips that change the same property share one entry. At playback they then also share one
      // AnimatedProperty, and with it one original value.
      const auto known = std::ranges::find(m_data.properties, property);
      // If nothing was found, this is the size of the list, which is the index that push_back()
      // gives the new entry.
      track.property = static_cast<std::size_t>(known - m_data.properties.begin());
      if (known == m_data.properties.end()) m_data.properties.push_back(property);
      state.tracks.push_back(std::move(track));
    } catch (const std::exception& e) {
      m_file.Fail(node, std::string("keys: ") + e.what());
    }
    return state.tracks.back().end;
  }

  // Placeholder for actions with at="end", whose time is unknown until ReadState() has determined
  // the length.
  static constexpr float kAtClipEnd = 1e9f;
  TemplateFile m_file;
  Data m_data;
};

void AddController(std::string_view name, std::string xml) {
  // Makes the next FromText() read the new content. Animators that use the old data keep it
  // through their shared_ptr.
  s_controllers->erase(std::string(name));
  AddTemplate(ControllerPath(name), std::move(xml));
}

AnimatorController AnimatorController::FromText(std::string_view name) {
  if (const auto found = s_controllers->find(name); found != s_controllers->end()) return found->second;
  // If reading throws, nothing is cached, and the next call tries again.
  AnimatorController controller{std::make_shared<const AnimatorData>(ControllerReader(name).Read())};
  return s_controllers->emplace(std::string(name), std::move(controller)).first->second;
}

}  // namespace Engine
