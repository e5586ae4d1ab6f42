// Renders SVG files to PNG files and lists them:
//
//     render-pictures OUTPUT SOURCE...
//
// Each SOURCE/a/b.svg becomes OUTPUT/a/b.png, with one pixel per SVG unit. Pictures that are up to date
// aren't rendered again. OUTPUT.txt contains a line for each picture: "a/b width height", and the four
// nine-slice margins if the SVG's root has data-slice="left top right bottom".
#include <librsvg/rsvg.h>
#include <png.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <memory>
#include <regex>
#include <span>
#include <sstream>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

namespace fs = std::filesystem;

namespace {

struct Picture {
  std::string name;
  fs::path source;
  /// The size and margins that OUTPUT.txt lists after the picture's name. Empty if the picture couldn't be
  /// drawn.
  std::string size;
};

struct Release {
  void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
  void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
  void operator()(cairo_t* cairo) const { cairo_destroy(cairo); }
};

struct Pixel {
  uint8_t blue, green, red, alpha;
};

struct Image {
  int width, height;
  std::vector<Pixel> pixels;
};

[[noreturn]] void ThrowError(GError* error) {
  std::string message = error ? error->message : "can't be rendered";
  g_clear_error(&error);
  throw std::runtime_error(message);
}

std::string ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("can't be read");
  return {std::istreambuf_iterator<char>(file), {}};
}

Image Draw(const std::string& svg) {
  GError* error = nullptr;
  std::unique_ptr<RsvgHandle, Release> handle(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
  if (!handle) ThrowError(error);
  double width = 0, height = 0;
  if (!rsvg_handle_get_intrinsic_size_in_pixels(handle.get(), &width, &height) || width < 1 || height < 1)
    throw std::runtime_error("has no width and height in pixels");

  Image image{int(std::ceil(width)), int(std::ceil(height)), {}};
  std::unique_ptr<cairo_surface_t, Release> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, image.width, image.height));
  std::unique_ptr<cairo_t, Release> cairo(cairo_create(surface.get()));
  const RsvgRectangle viewport{0, 0, width, height};
  if (!rsvg_handle_render_document(handle.get(), cairo.get(), &viewport, &error)) ThrowError(error);
  cairo_surface_flush(surface.get());

  image.pixels.resize(size_t(image.width) * image.height);
  const int stride = cairo_image_surface_get_stride(surface.get());
  for (int y = 0; y < image.height; ++y) {
    auto row =
        reinterpret_cast<const Pixel*>(cairo_image_surface_get_data(surface.get()) + size_t(y) * stride);
    for (int x = 0; x < image.width; ++x) {
      Pixel pixel = row[x];
      auto plain = [a = pixel.alpha](uint8_t c) { return uint8_t(std::min(255, (c * 255 + a / 2) / a)); };
      if (pixel.alpha > 0) pixel = {plain(pixel.blue), plain(pixel.green), plain(pixel.red), pixel.alpha};
      image.pixels[size_t(y) * image.width + x] = pixel;
    }
  }
  return image;
}

/// Spreads the colours of visible pixels to the transparent pixels around them. Otherwise, scaled pictures
/// would get a dark rim.
void BleedColours(Image& image) {
  std::vector<bool> coloured(image.pixels.size());
  for (size_t i = 0; i < coloured.size(); ++i) coloured[i] = image.pixels[i].alpha > 0;
  for (int round = 0; round < 2; ++round) {
    const std::vector<bool> before = coloured;
    for (int y = 0; y < image.height; ++y) {
      for (int x = 0; x < image.width; ++x) {
        const size_t here = size_t(y) * image.width + x;
        if (before[here]) continue;
        int count = 0, blue = 0, green = 0, red = 0;
        for (int v = std::max(0, y - 1); v <= std::min(image.height - 1, y + 1); ++v) {
          for (int u = std::max(0, x - 1); u <= std::min(image.width - 1, x + 1); ++u) {
            const size_t there = size_t(v) * image.width + u;
            if (!before[there]) continue;
            ++count;
            blue += image.pixels[there].blue;
            green += image.pixels[there].green;
            red += image.pixels[there].red;
          }
        }
        if (count == 0) continue;
        image.pixels[here] = {uint8_t(blue / count), uint8_t(green / count), uint8_t(red / count), 0};
        coloured[here] = true;
      }
    }
  }
}

void Write(const Image& image, const fs::path& path) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = image.width;
  png.height = image.height;
  png.format = PNG_FORMAT_BGRA;
  png.flags = PNG_IMAGE_FLAG_FAST;
  // Writes to another name first, so that an interrupted build doesn't leave half a picture.
  const fs::path part = path.string() + ".part";
  if (!png_image_write_to_file(&png, part.c_str(), 0, image.pixels.data(), 0, nullptr))
    throw std::runtime_error(png.message);
  fs::rename(part, path);
}

std::string SliceMargins(const std::string& svg, const Image& image) {
  static const std::regex kSlice(R"re(<svg[^>]*\sdata-slice="([^"]*)")re");
  std::smatch match;
  if (!std::regex_search(svg, match, kSlice)) return "";
  int left, top, right, bottom;
  std::istringstream margins(match[1]);
  if (!(margins >> left >> top >> right >> bottom) || left + right >= image.width ||
      top + bottom >= image.height)
    throw std::runtime_error(
        "data-slice must be \"left top right bottom\", with a middle part between the margins");
  return " " + match[1].str();
}

void Render(Picture& picture, const fs::path& target) {
  const std::string svg = ReadFile(picture.source);
  Image image = Draw(svg);
  BleedColours(image);
  picture.size = std::to_string(image.width) + " " + std::to_string(image.height) + SliceMargins(svg, image);
  fs::create_directories(target.parent_path());
  Write(image, target);
}

/// The list from the last run. PNG files that are newer than the list are rendered again.
struct PictureList {
  std::map<std::string, std::string> sizes;  ///< `Picture::size` of each picture, by its name
  fs::file_time_type writtenAt;
};

PictureList ReadList(const fs::path& path) {
  std::error_code missing;
  PictureList known{{}, fs::last_write_time(path, missing)};
  std::ifstream file(path);
  for (std::string name, size; file >> name && std::getline(file >> std::ws, size);) known.sizes[name] = size;
  return known;
}

/// Returns all SVG files below the folders, sorted by name. Throws if two of them have the same name.
std::vector<Picture> FindPictures(std::span<char* const> folders) {
  std::vector<Picture> pictures;
  for (const fs::path folder : folders) {
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
      if (entry.path().extension() != ".svg") continue;
      const std::string name = entry.path().lexically_relative(folder).replace_extension().generic_string();
      pictures.push_back({name, entry.path(), ""});
    }
  }
  std::ranges::sort(pictures, {}, &Picture::name);
  const auto twin = std::ranges::adjacent_find(pictures, {}, &Picture::name);
  if (twin != pictures.end())
    throw std::runtime_error(twin->source.string() + ": error: " + (twin + 1)->source.string() +
                             " has the same name");
  return pictures;
}

struct Outcome {
  std::atomic<bool> changed = false, failed = false;
};

/// Renders a picture, unless the PNG of an earlier run is up to date.
void Update(Picture& picture, const PictureList& known, const fs::path& output, Outcome& outcome) {
  const fs::path target = output / (picture.name + ".png");
  try {
    std::error_code missing;
    const auto drawn = fs::last_write_time(target, missing);
    const auto size = known.sizes.find(picture.name);
    if (!missing && size != known.sizes.end() && drawn <= known.writtenAt &&
        drawn > fs::last_write_time(picture.source)) {
      picture.size = size->second;
      return;
    }
    outcome.changed = true;
    Render(picture, target);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s: error: %s\n", picture.source.c_str(), error.what());
    outcome.failed = true;
  }
}

void UpdateAll(std::vector<Picture>& pictures, const PictureList& known, const fs::path& output,
               Outcome& outcome) {
  setenv("RAYON_NUM_THREADS", "1", 1);  // otherwise the library would use several threads for each picture
  std::atomic<size_t> next = 0;
  const auto work = [&] {
    for (size_t i; (i = next++) < pictures.size();) Update(pictures[i], known, output, outcome);
  };
  std::vector<std::jthread> threads;
  const unsigned jobs = std::clamp(std::thread::hardware_concurrency(), 1u, 4u);
  for (unsigned i = 0; i < jobs; ++i) threads.emplace_back(work);
}

bool Run(const fs::path& output, std::span<char* const> folders) {
  const fs::path list = output.string() + ".txt";
  PictureList known = ReadList(list);
  std::vector<Picture> pictures = FindPictures(folders);
  Outcome outcome;
  UpdateAll(pictures, known, output, outcome);
  if (!outcome.changed && known.sizes.size() == pictures.size()) return !outcome.failed;

  const fs::path part = list.string() + ".part";
  std::ofstream lines(part);
  for (const Picture& picture : pictures) {
    if (!picture.size.empty()) lines << picture.name << ' ' << picture.size << '\n';
    known.sizes.erase(picture.name);
  }
  for (const auto& [name, size] : known.sizes)
    fs::remove(output / (name + ".png"));  // their sources are gone
  if (!lines.flush()) throw std::runtime_error(list.string() + ": error: can't be written");
  fs::rename(part, list);  // the list is complete now
  return !outcome.failed;
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::fprintf(stderr, "usage: render-pictures OUTPUT SOURCE...\n");
    return 2;
  }
  try {
    return Run(arguments[1], {arguments + 2, arguments + count}) ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
