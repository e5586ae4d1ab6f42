#include <gtest/gtest.h>
#include <png.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace fs = std::filesystem;

namespace {

class RenderPictures : public testing::Test {
 protected:
  void SetUp() override { fs::create_directories(m_folder / "source/icon"); }
  void TearDown() override { fs::remove_all(m_folder); }

  void Save(const std::string& name, const std::string& svg) {
    std::ofstream(m_folder / "source" / name) << svg;
  }

  std::string Read(const std::string& name) {
    std::ifstream file(m_folder / name);
    return {std::istreambuf_iterator<char>(file), {}};
  }

  bool Run() {
    // As variables, because the shell would interpret some characters of the paths
    setenv("PROGRAM", ASSETS_BUILT "/../render-pictures", true);
    setenv("FOLDER", m_folder.c_str(), true);
    return std::system(R"("$PROGRAM" "$FOLDER/out" "$FOLDER/source" 2> "$FOLDER/errors")") == 0;
  }

  fs::path m_folder = fs::path(testing::TempDir()) / ("pictures-" + std::to_string(getpid()));
};

TEST_F(RenderPictures, ListsSizesAndRemovesDeletedPictures) {
  Save("icon/a.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="12" height="9"/>)");
  Save("b.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10" data-slice="4 3 4 5"/>)");
  ASSERT_TRUE(Run()) << Read("errors");
  EXPECT_EQ(Read("out.txt"), "b 10 10 4 3 4 5\nicon/a 12 9\n");

  fs::remove(m_folder / "source/b.svg");
  ASSERT_TRUE(Run());
  EXPECT_EQ(Read("out.txt"), "icon/a 12 9\n");
  EXPECT_FALSE(fs::exists(m_folder / "out/b.png"));
}

TEST_F(RenderPictures, ClearPixelsTakeTheColourBesideThem) {
  Save("dot.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="1">)"
                  R"(<rect width="2" height="1" fill="#ff8000"/></svg>)");
  ASSERT_TRUE(Run()) << Read("errors");

  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  ASSERT_TRUE(png_image_begin_read_from_file(&image, (m_folder / "out/dot.png").c_str()));
  image.format = PNG_FORMAT_RGBA;
  uint8_t pixels[8][4];
  ASSERT_TRUE(png_image_finish_read(&image, nullptr, pixels, 0, nullptr));
  const auto colour = [&](int x) { return std::vector<int>(pixels[x], pixels[x] + 4); };
  EXPECT_EQ(colour(1), (std::vector<int>{255, 128, 0, 255}));
  EXPECT_EQ(colour(3), (std::vector<int>{255, 128, 0, 0}));
  EXPECT_EQ(colour(5), (std::vector<int>{0, 0, 0, 0}));
}

TEST_F(RenderPictures, BrokenPictureFailsTheBuildByName) {
  Save("icon/broken.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"><g></svg>)");
  Save("good.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>)");
  EXPECT_FALSE(Run());
  EXPECT_NE(Read("errors").find("icon/broken.svg: error: XML"), std::string::npos) << Read("errors");
  EXPECT_FALSE(Run()) << "a second build must not forget the error";
}

}  // namespace
