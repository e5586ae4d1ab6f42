// Draws a template or a scene into a PNG file, without a display.
#include <CLI/CLI.hpp>
#include <cstdio>
#include <exception>
#include <string>

#include "core/app_service.h"
#include "core/components/previews.h"
#include "engine/device/assets.h"
#include "engine/device/web.h"
#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/snapshot.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "player/player_data.h"
#include "rules/global_common.h"
#include "texts/label_texts.h"

using namespace Engine;

/// Returns the size of an upright phone screen with this ratio, such as "16:9". The screen is 1080 pixels
/// wide.
static Vec2 GetScreenSize(const std::string& ratio) {
  float longSide = 0, shortSide = 0;
  if (std::sscanf(ratio.c_str(), "%f:%f", &longSide, &shortSide) != 2 || longSide < shortSide ||
      shortSide <= 0 || longSide > 10 * shortSide)
    throw std::runtime_error("--ratio: " + ratio + " is invalid. Write it like 4:3, 16:9 or 20:9");
  return {1080, std::round(1080 * longSide / shortSide)};
}

static void ApplyPreviewState(const SceneObject& shown, const std::string& state) {
  if (Viza::ShowPreview(shown, state)) return;
  std::string known;
  for (const std::string& other : Viza::PreviewStatesOf(shown))
    if (!other.empty()) known += " " + other;
  throw std::runtime_error("--state: there is no " + state + (known.empty() ? "" : ", only" + known));
}

/// Replaces the server, which isn't running. Only sends pictures, such as the season's banner. Never replies
/// to other requests, because screens would report an error.
static void SimulateServer() {
  const std::string& content = *Viza::GlobalCommon::s3Endpoint;
  AddWebHandler(content + "/images", [](const WebRequest& request, const WebReplyCallback& reply) {
    const std::string name = request.address.substr(request.address.rfind('/') + 1);
    const auto picture = ReadAsset("pictures/remote/" + name);
    reply(picture ? 200 : 404, picture.value_or(""));
  });
  AddWebHandler(content, [](const WebRequest&, const WebReplyCallback&) {});
  Viza::AccountClient::Instance().SetTransport([](const Viza::ServiceRequest&, const auto&) {});
}

static void ShowTemplate(const std::string& name, const std::string& state) {
  Instantiate("loader");  // sounds, loading screens and other objects that all scenes share
  GetTemplate(name);      // throws if the template has an error
  if (name.starts_with("scenes/")) {
    World::Current().GetStage().LoadScene(name.substr(7));
    // Runs until the scene has loaded and started
    for (int frame = 0; frame < 2; ++frame) World::Current().RunFrame(0.02f);
    return ApplyPreviewState(World::Current().GetStage().ActiveScene(), state);
  }
  SceneObject& canvas = World::Current().GetStage().ActiveScene().AddChild("Canvas");
  canvas.Add<Canvas>();
  const bool fillsWindow = GetTemplate(name).Get<Canvas>() != nullptr;
  SceneObject& shown = Instantiate(name, fillsWindow ? nullptr : &canvas);
  shown.SetActive(true);
  ApplyPreviewState(shown, state);
}

struct Options {
  std::string templateName, previewState, language = "en", ratio = "16:9", out = "picture.png";
  float delaySeconds = 2;
};

static void DrawToFile(const Options& options) {
  World world({.dataFolder = {}, .virtualUtc = 1'700'000'000});
  const World::Scope scope(world);
  SetLogSink([](LogLevel level, std::string_view line) {
    if (level != LogLevel::Info) std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
  });
  SetScreenSize(GetScreenSize(options.ratio));
  const auto language = Viza::LanguageOfCode(options.language);
  if (!language)
    throw std::runtime_error("--language: " + options.language + " is unknown. Examples: en, de, ja, zh-cn");
  Viza::AppService::instance();  // created first, because it sets the start language
  Viza::PlayerData::instance().SetLanguage(*language);
  SimulateServer();
  ShowTemplate(options.templateName, options.previewState);
  for (int frame = 0; frame < 50 * options.delaySeconds; ++frame) world.RunFrame(0.02f);
  WritePng(options.out, DrawSnapshot());
  std::printf("Wrote %s\n", options.out.c_str());
}

int main(int count, char** arguments) {
  CLI::App program("Draws a template or a scene into a PNG file. Needs no display.", "picture");
  program.get_formatter()->column_width(22);
  Options options;
  program
      .add_option("OF", options.templateName,
                  "Template in assets/templates/, such as popups/AlertPopup or scenes/MainScene")
      ->option_text(" ")
      ->required();
  program
      .add_option("--state", options.previewState,
                  "Example data to show, such as Empty or Locked. A wrong name lists all")
      ->option_text("NAME");
  program.add_option("--language", options.language, "de, ja, zh-cn … (default: en)")->option_text("CODE");
  program
      .add_option("--ratio", options.ratio, "Ratio of the screen, held upright: 4:3, 20:9 … (default: 16:9)")
      ->option_text("W:H");
  program.add_option("--after", options.delaySeconds, "Time before the picture is taken (default: 2)")
      ->option_text("SECONDS")
      ->check(CLI::Range(0.0, 600.0));
  program.add_option("--out", options.out, "PNG file to write (default: picture.png)")->option_text("FILE");
  CLI11_PARSE(program, count, arguments);
  try {
    DrawToFile(options);
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
  }
}
