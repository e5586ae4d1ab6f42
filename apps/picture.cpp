// Draws a template or a scene into a PNG file, without a display:
//
//     picture OF=popups/AlertPopup LANGUAGE=de RATIO=16:9 OUT=x.png
#include <cstdio>
#include <exception>
#include <map>
#include <string>

#include "core/app_service.h"
#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/snapshot.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "engine/world.h"
#include "texts/label_texts.h"

using namespace Engine;

/// "16:9" is a phone held upright, 1080 pixels wide and as high as that asks for.
static Vec2 SizeOf(const std::string& ratio) {
  float longSide = 0, shortSide = 0;
  if (std::sscanf(ratio.c_str(), "%f:%f", &longSide, &shortSide) != 2 || longSide < shortSide ||
      shortSide <= 0 || longSide > 10 * shortSide)
    throw std::runtime_error("RATIO is no ratio like 4:3, 16:9 or 20:9: " + ratio);
  return {1080, std::round(1080 * longSide / shortSide)};
}

/// What has example data shows them.
static void Preview(const SceneObject& shown) {
  for (Component* component : std::vector(shown.Components())) CallOperation(*component, "Preview");
}

static void Show(const std::string& name) {
  Instantiate("loader");  // popups, sounds and the other objects that every scene relies on
  Template(name);         // whatever is wrong in it ends the program here
  if (name.starts_with("scenes/")) {
    World::Current().GetStage().LoadScene(name.substr(7));
    for (int frame = 0; frame < 2; ++frame) World::Current().RunFrame(0.02f);  // it comes, and starts
    return Preview(World::Current().GetStage().ActiveScene());
  }
  SceneObject& canvas = World::Current().GetStage().ActiveScene().AddChild("Canvas");
  canvas.Add<Canvas>();
  const bool fillsWindow = Template(name).Get<Canvas>() != nullptr;
  SceneObject& shown = Instantiate(name, fillsWindow ? nullptr : &canvas);
  shown.SetActive(true);
  Preview(shown);
}

static void Draw(std::map<std::string, std::string> options) {
  World world({.dataFolder = {}, .virtualUtc = 1'700'000'000});
  const World::Scope scope(world);
  SetScreenSize(SizeOf(options["RATIO"]));
  const auto language = Viza::LanguageOfCode(options["LANGUAGE"]);
  if (!language) throw std::runtime_error("LANGUAGE is none of en, de, ja, zh-cn …: " + options["LANGUAGE"]);
  Viza::AppService::instance();  // it begins with the language of the machine
  Viza::ShowLanguage(*language);
  Show(options["OF"]);
  for (int frame = 0; frame < 100; ++frame) world.RunFrame(0.02f);  // two seconds: openings have ended
  WritePng(options["OUT"], TakeSnapshot());
}

int main(int count, char** arguments) {
  std::map<std::string, std::string> options{{"RATIO", "16:9"}, {"LANGUAGE", "en"}, {"OUT", "picture.png"}};
  for (int i = 1; i < count; ++i) {
    const std::string argument = arguments[i];
    const std::size_t equals = argument.find('=');
    if (equals != argument.npos && equals + 1 < argument.size())
      options[argument.substr(0, equals)] = argument.substr(equals + 1);
  }
  try {
    if (!options.contains("OF")) throw std::runtime_error("OF= names no template");
    Draw(options);
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
  }
}
