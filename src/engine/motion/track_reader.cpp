/*
 * Parses one animated track in two steps. ReadProperty turns a name into a target and, where
 * needed, a field and a count of numbers. ReadKeys then uses this property to decide how the
 * values are read: flags and texts become steps, and numbers are spread over one curve for each
 * component.
 */
#include "engine/motion/track_reader.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "engine/draw/colour.h"

namespace Engine {

using Property = AnimatorData::Property;
using Target = Property::Target;

static Property ReadObjectProperty(std::string_view text) {
  if (text == "move") return {.target = Target::Move, .numberCount = 2};
  if (text == "scale") return {.target = Target::Scale, .numberCount = 2};
  if (text == "turn") return {.target = Target::Turn};
  if (text == "active") return {.target = Target::Active};
  throw std::runtime_error("expected move, scale, turn, active or a component's field, not " +
                           std::string(text));
}

// Splits the name at its first two dots: "Image.colour.a" gives the type "Image", the field
// "colour" and the part "a". A name without a dot means the object itself.
Property ReadProperty(std::string_view text) {
  const std::size_t dot = text.find('.');
  if (dot == text.npos) return ReadObjectProperty(text);
  std::string_view name = text.substr(dot + 1), part;
  if (const std::size_t second = name.find('.'); second != name.npos) {
    part = name.substr(second + 1);
    name = name.substr(0, second);
  }
  Property property{.type = ComponentType::Find(text.substr(0, dot))};
  // An unknown component type leaves the field null, so it ends in the same error as an unknown
  // field.
  property.field = property.type ? property.type->FindField(name) : nullptr;
  if (!property.field) throw std::runtime_error("unknown field " + std::string(text));

  const FieldFunctions* type = property.field->functions;
  // The type of a field is recognised by the address of its function table.
  if (type == &kFieldFunctions<Colour>) {
    property.target = Target::Numbers;
    property.numberCount = 4;
    if (part.empty()) return property;
    property.firstNumberIndex = std::string_view("rgba").find(part);
    property.numberCount = 1;
    // The length is checked as well, because "gb" would be found at index 1.
    if (part.size() != 1 || property.firstNumberIndex > 3)
      throw std::runtime_error("expected r, g, b or a, not " + std::string(part));
    return property;
  }
  if (!part.empty()) throw std::runtime_error("only colours have parts");
  if (type == &kFieldFunctions<float> || type == &kFieldFunctions<Vec2>) {
    property.target = Target::Numbers;
    property.numberCount = type == &kFieldFunctions<Vec2> ? 2 : 1;
  } else {
    // Fields of all remaining types are animated as text.
    property.target = type == &kFieldFunctions<bool> ? Target::Flag : Target::Text;
  }
  return property;
}

static std::array<float, 4> ReadNumbers(const std::string& text, const Property& property) {
  if (property.numberCount == 4) {
    const Colour colour = Colour::FromText(text);
    return {colour.r, colour.g, colour.b, colour.a};
  }
  // A scale may be a single number for both directions: "2" gives {2, 2}, while "2 1" is read as a
  // Vec2.
  if (property.numberCount == 2 && (property.target != Target::Scale || text.find(' ') != text.npos)) {
    const auto [x, y] = FromText<Vec2>(text);
    return {x, y};
  }
  const auto number = FromText<float>(text);
  return {number, number};
}

AnimatorData::Track ReadKeys(std::string_view text, const Property& property, bool isFlag) {
  // The caller can ask for flags, but these two targets take only flags in any case.
  isFlag = isFlag || property.target == Target::Active || property.target == Target::Flag;
  AnimatorData::Track track;
  std::array<std::vector<Curve::Key>, 4> keys;
  std::istringstream stream{std::string(text)};
  // Lies below every valid time, so that a first key at 0 is accepted. If it is still negative
  // after the loop, there was no key.
  float previousTime = -1;
  for (std::string one; std::getline(stream, one, ',');) {
    std::istringstream parts(one);
    std::string value;
    // The time goes straight into `track.end`, which therefore holds the time of the last key
    // after the loop. The value is the rest of the part and may contain spaces, as in "0.2 1 1".
    if (!(parts >> track.end) || !std::getline(parts >> std::ws, value))
      throw std::runtime_error("expected a time and a value, not " + one);
    // The first test is needed for the first key: -0.5 would pass the comparison with -1.
    if (track.end < 0 || track.end <= previousTime) throw std::runtime_error("not in order of time: " + one);
    previousTime = track.end;
    if (isFlag && value != "true" && value != "false")
      throw std::runtime_error("expected true or false, not " + value);
    if (isFlag || property.target == Target::Text) {
      track.steps.push_back({track.end, value});
    } else {
      const auto numbers = ReadNumbers(value, property);
      // Curves count from the first animated number. A single channel such as "a" therefore goes
      // to curve 0, not to curve 3.
      for (std::size_t i = 0; i < property.numberCount; ++i) keys[i].push_back({track.end, numbers[i]});
    }
  }
  if (previousTime < 0) throw std::runtime_error("expected at least one");
  // Steps leave `keys` empty, so a curve made for them is 0 everywhere.
  for (std::size_t i = 0; i < property.numberCount; ++i) track.curves[i] = Curve(std::move(keys[i]));
  return track;
}

}  // namespace Engine
