#include "engine/draw/drawing.h"

#include <SDL.h>

#include "engine/component_type.h"
#include "engine/device/whole_file.h"
#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/clip_area.h"
#include "engine/draw/gpu_render_target.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/draw/snapshot.h"
#include "engine/draw/software_render_target.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/ui/slider.h"
#include "fixtures/one_world.h"

namespace Engine {
namespace {

constexpr Colour kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

/// A screen of 108 x 192 pixels. One pixel is ten canvas units.
class Drawing : public OneWorld {
 protected:
  Drawing() : canvas(NewObject("Canvas")) {
    SetScreenSize({108, 192});
    canvas.Add<Canvas>();
  }
  Image& AddImage(SceneObject& parent, Colour colour, Vec2 at = {}, Vec2 size = {200, 200}) {
    SceneObject& object = parent.AddChild("Image");
    object.SetSize(size);
    object.SetLocalPosition(at);
    Image& image = object.Add<Image>();
    image.colour = colour;
    return image;
  }
  /// Returns the colour at a position in canvas units from the middle, as #RRGGBB.
  static std::string ColourAtPosition(Vec2 position) {
    const Bitmap picture = DrawSnapshot();
    const int x = static_cast<int>(54 + position.x / 10), y = static_cast<int>(96 - position.y / 10);
    char text[8];
    std::snprintf(text, sizeof text, "#%06X",
                  picture.pixels[static_cast<std::size_t>(y * picture.width + x)] & 0xFFFFFF);
    return text;
  }
  SceneObject& canvas;
};

TEST_F(Drawing, ScalesTextWithItsObject) {
  SceneObject& object = canvas.AddChild("Label");
  object.SetSize({1'000, 600});
  Label& label = object.Add<Label>();
  label.fontSize = 400;
  label.text = "HH";
  const auto width = [] {
    const Bitmap picture = DrawSnapshot();
    int first = picture.width, last = 0;
    for (int i = 0; i < picture.width * picture.height; ++i) {
      if (picture.pixels[static_cast<std::size_t>(i)] == picture.pixels[0]) continue;
      first = std::min(first, i % picture.width);
      last = std::max(last, i % picture.width);
    }
    return last - first + 1;
  };
  const int unscaledWidth = width();
  ASSERT_GT(unscaledWidth, 40);
  object.scale = {0.25f, 1};
  EXPECT_NEAR(width(), unscaledWidth / 4, 2);
}

TEST_F(Drawing, SortsCanvasesAndSpritesByOrder) {
  AddImage(canvas, kRed);
  SceneObject& inner = canvas.AddChild("Inner");
  inner.GetOrAddRect();
  Canvas& own = inner.Add<Canvas>();
  AddImage(inner, kGreen);
  AddImage(canvas, kBlue);
  EXPECT_EQ(ColourAtPosition({}), "#0000FF")
      << "without an order of its own, the canvas should be drawn at its place in the tree";
  own.SetOrder(5);
  EXPECT_EQ(ColourAtPosition({}), "#00FF00");
  EXPECT_EQ(ColourAtPosition({150, 0}), "#170E3D") << "only the background should be visible here";

  SceneObject& flying = canvas.AddChild("Flying");
  auto& sprite = flying.Add<SpriteRenderer>();
  sprite.sprite = Sprite::FromPixels(100, 100, [](int, int) { return kRed; });
  sprite.layer = SortingLayer::UI;
  sprite.order = 6;
  EXPECT_EQ(ColourAtPosition({}), "#FF0000");
  sprite.order = 4;
  EXPECT_EQ(ColourAtPosition({}), "#00FF00");

  own.SetEnabled(false);
  EXPECT_EQ(ColourAtPosition({}), "#FF0000");
  canvas.Get<Canvas>()->SetEnabled(false);
  EXPECT_EQ(ColourAtPosition({}), "#170E3D");
}

TEST_F(Drawing, NearerSpritesCoverFartherOnes) {
  const Sprite dot = Sprite::FromPixels(1, 1, [](int, int) { return kWhite; });
  for (const auto& [depth, colour] : {std::pair{1.0f, kRed}, {3.0f, kBlue}, {2.0f, kGreen}}) {
    SceneObject& object = NewObject("Sprite");
    object.scale = {400, 400};
    object.depth = depth;
    auto& sprite = object.Add<SpriteRenderer>();
    sprite.sprite = dot;
    sprite.colour = colour;
  }
  EXPECT_EQ(ColourAtPosition({}), "#FF0000");
}

TEST_F(Drawing, GroupsFadeAsOnePicture) {
  SceneObject& group = canvas.AddChild("Group");
  group.GetOrAddRect();
  group.Add<CanvasGroup>().alpha = 0.5f;
  AddImage(group, kRed);
  AddImage(group, kBlue, {100, 0});
  AddImage(canvas, kBlack, {0, 0}, {1000, 1000}).Object().MakeFirstSibling();
  EXPECT_EQ(ColourAtPosition({50, 0}).substr(0, 3), "#00") << "the red below must not show through";
  EXPECT_NE(ColourAtPosition({50, 0}), "#0000FF");
  EXPECT_NE(ColourAtPosition({50, 0}), "#000000");
  group.Get<CanvasGroup>()->alpha = 0;
  EXPECT_EQ(ColourAtPosition({50, 0}), "#000000");
}

/// Groups must also fade on graphics cards that can't blend premultiplied colours. SDL's software renderer,
/// which this test uses, can't do that either.
TEST_F(Drawing, GroupsFadeWithoutPremultipliedBlending) {
  SceneObject& group = canvas.AddChild("Group");
  group.Add<CanvasGroup>().alpha = 0.5f;
  AddImage(group, kRed);
  AddImage(group, kWhite);
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 108, 192, 32, SDL_PIXELFORMAT_ARGB8888);
  SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
  {
    GpuRenderTarget target(renderer);
    Painter painter(target);
    painter.BeginFrame(kBlack);
    DrawWorld(painter);
    SDL_RenderFlush(renderer);
  }
  const std::uint32_t middle = static_cast<const std::uint32_t*>(surface->pixels)[96 * 108 + 54];
  EXPECT_NEAR(middle >> 16 & 255, 128, 2);
  EXPECT_NEAR(middle & 255, 128, 2) << "the image below must not shine through";
  SDL_DestroyRenderer(renderer);
  SDL_FreeSurface(surface);
}

TEST_F(Drawing, FillAmountsAndClipAreasCutImages) {
  SceneObject& area = canvas.AddChild("Area");
  area.SetSize({200, 200});
  area.Add<ClipArea>();
  Image& bar = AddImage(area, kRed, {}, {400, 100});
  EXPECT_EQ(ColourAtPosition({80, 0}), "#FF0000");
  EXPECT_EQ(ColourAtPosition({120, 0}), "#170E3D");
  bar.fillMethod = FillMethod::ToRight;
  bar.fillAmount = 0.5f;
  EXPECT_EQ(ColourAtPosition({-50, 0}), "#FF0000");
  EXPECT_EQ(ColourAtPosition({50, 0}), "#170E3D");
  EXPECT_EQ(ColourAtPosition({-150, 0}), "#170E3D");
}

/// At the maximum, the end of the track must not stick out beside the knob, whose picture has transparent
/// margins.
TEST_F(Drawing, SlidersAreFilledUpToTheirKnob) {
  SceneObject& object = canvas.AddChild("Slider");
  object.SetSize({800, 100});
  Slider& slider = object.Add<Slider>();
  slider.sprite = Sprite::FromPixels(100, 100, [](int, int) { return kRed; });
  slider.fillSprite = Sprite::FromPixels(100, 100, [](int, int) { return kGreen; });
  slider.knobSprite =
      Sprite::FromPixels(200, 200, [](int x, int) { return x < 30 || x >= 170 ? kTransparent : kBlue; });
  slider.SetValue(0.5f);
  EXPECT_EQ(ColourAtPosition({-200, 0}), "#00FF00");
  EXPECT_EQ(ColourAtPosition({0, 0}), "#0000FF");
  EXPECT_EQ(ColourAtPosition({200, 0}), "#FF0000");
  slider.SetValue(1);
  EXPECT_EQ(ColourAtPosition({200, 0}), "#00FF00");
  EXPECT_EQ(ColourAtPosition({300, 0}), "#0000FF");
  EXPECT_EQ(ColourAtPosition({385, 0}), "#170E3D");
}

TEST_F(Drawing, RotatedPanelsHaveNoSeams) {
  SetScreenSize({540, 960});  // one pixel is two canvas units
  Image& panel = AddImage(canvas, {1, 0, 0, 0.5f}, {}, {300, 300});
  panel.sprite = "panel/plate";
  panel.Object().rotation = 8;
  panel.Object().scale = {-1, 1};  // mirrored panels must not have seams, either
  const Bitmap picture = DrawSnapshot();
  const auto pixel = [&](int x, int y) {
    return picture.pixels[static_cast<std::size_t>((480 + y) * picture.width + 270 + x)];
  };
  int seamPixels = 0;
  for (int y = -70; y < 70; ++y)
    for (int x = -70; x < 70; ++x) seamPixels += x * x + y * y < 70 * 70 && pixel(x, y) != pixel(0, 0);
  EXPECT_EQ(seamPixels, 0) << "number of pixels with another colour";
}

TEST_F(Drawing, ImagesKeepTheirAspectRatio) {
  Image& image = AddImage(canvas, kRed, {}, {400, 200});
  image.sprite = Sprite::FromPixels(1, 1, [](int, int) { return kWhite; });
  image.keepsAspect = true;
  EXPECT_EQ(ColourAtPosition({150, 0}), "#170E3D");
  image.covers = true;
  EXPECT_EQ(ColourAtPosition({150, 150}), "#FF0000");
}

TEST_F(Drawing, CanvasesFollowTheWindowAndTheCamera) {
  struct Case {
    Vec2 window, canvas;
  };
  for (const auto& [window, size] :
       {Case{{1080, 1920}, {1080, 1920}}, {{1536, 2048}, {1440, 1920}}, {{1080, 2400}, {1080, 2400}}}) {
    SetScreenSize(window);
    RunFrames();
    EXPECT_EQ(canvas.Size(), size);
  }
  SetScreenSize({1080, 1920});
  RunFrames();
  const Vec2 corner = canvas.ToWorld() * Vec2{540, 960};
  EXPECT_NEAR(corner.x, 2.8125f, 1e-4f);
  EXPECT_NEAR(corner.y, 5, 1e-4f);

  SceneObject& popup = canvas.AddChild("Popup");
  popup.GetOrAddRect().anchorMin = {0, 0};
  popup.GetOrAddRect().anchorMax = {1, 1};
  popup.Add<Canvas>().SetOrder(1);
  canvas.Get<Canvas>()->SetEnabled(false);  // scenes do this behind a popup that covers them
  SetScreenSize({1920, 1920});
  RunFrames();
  EXPECT_EQ(popup.Size(), (Vec2{1920, 1920}));
  SetScreenSize({1080, 1920});

  Camera& camera = NewObject("Camera").Add<Camera>();
  camera.Object().SetWorldPosition({3, 0});
  EXPECT_EQ(camera.WorldToScreen({3, 5}), (Vec2{540, 1920}));
  EXPECT_EQ(camera.ScreenToWorld({540, 0}), (Vec2{3, -5}));
  RunFrames();
  EXPECT_NEAR(camera.ScreenToObject({1080, 960}, canvas).x, 540, 1e-2f);
}

TEST_F(Drawing, ReadsColours) {
  const std::pair<const char*, std::optional<Colour>> cases[] = {
      {"#F00", kRed},
      {"#0f08", Colour::FromBytes(0, 255, 0, 0x88)},
      {"#0000fF", kBlue},
      {"#01020304", Colour::FromBytes(1, 2, 3, 4)},
      {"red", std::nullopt},
      {"#12345", std::nullopt},
      {"#GG0000", std::nullopt},
      {"", std::nullopt}};
  for (const auto& [text, colour] : cases) EXPECT_EQ(Colour::FromHtml(text), colour) << text;
}

TEST_F(Drawing, ReportsMissingAndDamagedSprites) {
  EXPECT_EQ(Sprite("button/gold").Size(), (Vec2{120, 120}));
  EXPECT_TRUE(Sprite("no/such").IsMissing());
  EXPECT_EQ(Sprite("no/such"), Sprite("no/such"));
  const std::uint8_t invalidPng[] = {1, 2, 3};
  std::vector<std::string> log;
  SetLogSink([&](LogLevel, std::string_view line) { log.emplace_back(line); });
  EXPECT_FALSE(Sprite::FromPng(invalidPng, "http://content/a.png"));
  EXPECT_FALSE(Sprite::FromPng({}, "b.png"));
  ASSERT_EQ(log.size(), 2U);
  EXPECT_TRUE(log[0].starts_with("Damaged picture http://content/a.png: ")) << log[0];
}

TEST_F(Drawing, DecodesDownloadedPicturesOnlyIfComplete) {
  const std::string file = *ReadWholeFile(ASSETS_BUILT "/pictures/button/gold.png");
  const std::span bytes(reinterpret_cast<const std::uint8_t*>(file.data()), file.size());
  const Sprite own("button/gold"), downloaded = Sprite::FromPng(bytes, "gold");
  EXPECT_EQ(downloaded.Size(), own.Size());
  EXPECT_EQ(downloaded.GetPicture()->Load()->pixels, own.GetPicture()->Load()->pixels);
  SetLogSink([](LogLevel, std::string_view) {});
  EXPECT_FALSE(Sprite::FromPng(bytes.first(bytes.size() - 12), "half"));
}

/// Without a graphics card, only changes are painted. The result must be the same as when everything is
/// painted.
TEST_F(Drawing, PartialRepaintsMatchFullRepaints) {
  const Sprite chequers = Sprite::FromPixels(7, 9, [](int x, int y) { return (x + y) % 2 ? kRed : kBlue; });
  AddImage(canvas, kWhite, {}, {1080, 1920}).sprite = chequers;
  SceneObject& group = canvas.AddChild("Group");
  group.Add<CanvasGroup>().alpha = 0.5f;
  AddImage(group, kGreen, {200, 300}, {500, 700});
  AddImage(group, kWhite, {100, 200}, {333, 444}).sprite = chequers;
  Image& clock = AddImage(canvas, kGreen, {-300, -600});
  clock.fillMethod = FillMethod::Clockwise;
  SceneObject& movingObject = AddImage(canvas, kRed.WithAlpha(0.7f)).Object();

  SoftwareRenderTarget target({108, 192});
  Painter painter(target);
  const auto draw = [&] {
    painter.BeginFrame(kBackgroundColour);
    DrawWorld(painter);
    return target.GetBitmap().pixels;
  };
  for (int frame = 0; frame < 130; ++frame) draw();  // until the painter uses stretched copies
  std::vector<std::uint32_t> last;
  for (int frame = 0; frame < 200; ++frame) {
    movingObject.SetLocalPosition(
        {static_cast<float>(frame * 37 % 900 - 450), static_cast<float>(frame * 9 - 900)});
    movingObject.rotation = static_cast<float>(frame / 20 * 15);
    clock.fillAmount = static_cast<float>(frame / 10 % 10) / 10;
    const std::vector<std::uint32_t> seen = draw();
    ASSERT_NE(seen, last) << "frame " << frame;
    painter.ForgetLastFrame();
    ASSERT_EQ(seen, draw()) << "frame " << frame;
    last = seen;
  }
}

struct CountingRenderTarget : SoftwareRenderTarget {
  using SoftwareRenderTarget::SoftwareRenderTarget;
  std::unique_ptr<Texture> CreateStretched(const Texture& texture, const SlicedSize& from,
                                           const SlicedSize& to) override {
    ++copyCount;
    return SoftwareRenderTarget::CreateStretched(texture, from, to);
  }
  std::unique_ptr<Texture> CreateRotated(const Texture& texture, float degrees) override {
    ++copyCount;
    return SoftwareRenderTarget::CreateRotated(texture, degrees);
  }
  int copyCount = 0;
};

/// A large picture that turns and changes its size must not be cached. Its many copies would need too much
/// memory.
TEST_F(Drawing, CachesLargePicturesOnlyWhenTheyAreStill) {
  CountingRenderTarget target({540, 960});
  SetScreenSize({540, 960});
  Image& rays = AddImage(canvas, kWhite, {}, {700, 700});
  rays.sprite = Sprite::FromPixels(7, 9, [](int x, int y) { return (x + y) % 2 ? kRed : kBlue; });
  Painter painter(target);
  const auto draw = [&](int frames, float turn) {
    for (int frame = 0; frame < frames; ++frame) {
      rays.Object().rotation += turn;
      if (turn != 0) rays.Object().SetSize(Vec2{700, 700} + Vec2{10, 10} * static_cast<float>(frame % 20));
      painter.BeginFrame(kBackgroundColour);
      DrawWorld(painter);
    }
  };
  draw(200, 3);
  EXPECT_EQ(target.copyCount, 0);
  rays.Object().rotation = 0;
  draw(200, 0);
  EXPECT_EQ(target.copyCount, 1)
      << "a picture that doesn't move should be painted from a copy, which is faster";
}

/// Creating a copy of a panel takes time, so one copy must serve many angles and sizes.
TEST_F(Drawing, CreatesFewCopiesOfMovingPanels) {
  SetScreenSize({540, 960});
  Image& panel = AddImage(canvas, kWhite, {}, {700, 500});
  panel.sprite = "panel/plate";
  CountingRenderTarget target({540, 960});
  Painter painter(target);
  for (int frame = 1; frame <= 50; ++frame) {
    panel.Object().rotation = static_cast<float>(frame);
    panel.Object().scale = Vec2{1, 1} * (static_cast<float>(frame) / 50);
    painter.BeginFrame(kBackgroundColour);
    DrawWorld(painter);
  }
  EXPECT_LT(target.copyCount, 10);
}

}  // namespace
}  // namespace Engine
