#include "engine/draw/label.h"

#include "engine/draw/rich_text.h"
#include "engine/draw/text_layout.h"
#include "fixtures/one_world.h"

namespace Engine {
namespace {

class Labels : public OneWorld {
 protected:
  Label& label = NewObject("Label").Add<Label>();

  static std::vector<std::string> BreakIntoLines(std::string_view text, float width) {
    const TextLayout layout = LayOutText({.text = std::string(text), .fontSize = 40, .width = width});
    std::vector<std::string> lines;
    for (const auto& line : layout.lines) {
      std::string& shown = lines.emplace_back();
      for (std::size_t i = line.first; i < line.end; ++i) {
        const char32_t c = layout.glyphs[i].character;
        shown += c < 128 ? static_cast<char>(c) : '#';
      }
    }
    return lines;
  }
  static float WidthOf(std::string_view text) {
    return LayOutText({.text = std::string(text), .fontSize = 40}).size.x;
  }
};

TEST_F(Labels, BreakLinesBetweenWords) {
  using L = std::vector<std::string>;
  EXPECT_EQ(BreakIntoLines("one two three", WidthOf("one two")), (L{"one two ", "three"}));
  EXPECT_EQ(BreakIntoLines("one\u00A0two three", WidthOf("one two")), (L{"one#two ", "three"}))
      << "a line should not break at a non-breaking space";
  EXPECT_EQ(BreakIntoLines("one\u00A0two three", WidthOf("one tw")), (L{"one#", "two ", "three"}))
      << "a line should only break at a non-breaking space if the words don't fit otherwise";
  EXPECT_EQ(BreakIntoLines("攻撃力増加", WidthOf("攻撃力")), (L{"###", "##"}));
  EXPECT_EQ(BreakIntoLines("力、マーケット", WidthOf("力、マ")), (L{"##", "##", "###"}))
      << "a line must not begin with ー";
  EXPECT_EQ(BreakIntoLines("今日は新しい商品", WidthOf("今日は新し")), (L{"###", "#####"}))
      << "the line should break between phrases";
  EXPECT_EQ(BreakIntoLines("ダンジョン入場チケット", WidthOf("ダンジョン入場チ")), (L{"#######", "####"}))
      << "the line should break between words";
  EXPECT_EQ(BreakIntoLines("Quorinチケット", WidthOf("Quorinチケ")), (L{"Quorin", "####"}))
      << "the line should break after the Latin word";
  EXPECT_EQ(BreakIntoLines("短く、2次は", WidthOf("短く、2")), (L{"###", "2##"}))
      << "the line should break before the number";
  EXPECT_EQ(BreakIntoLines("공격력 증가", WidthOf("공격력")), (L{"### ", "##"}));
  EXPECT_EQ(BreakIntoLines("a\n\nb", 0), (L{"a", "", "b"}));
  EXPECT_GT(WidthOf(" a  "), WidthOf("a") + 20) << "spaces at the ends should count";
}

TEST_F(Labels, SplitWordsThatAreLongerThanALine) {
  label.alignment.x = 0;
  label.text = "Hi nooooooooooooooooooooooooooooo, you";
  const float width = WidthOf("noooooooo") + 1;
  const Vec2 size = label.PreferredSize(width);
  EXPECT_LE(size.x, width);
  EXPECT_GT(size.y, 3.5f * label.PreferredSize().y) << "the word should be split into several lines";
  label.minFontSize = label.fontSize / 2;
  EXPECT_LE(label.PreferredSize(width).x, width);
  label.minFontSize = label.fontSize / 10;
  EXPECT_GT(label.PreferredSize(width).x, width)
      << "the label should use smaller letters instead of splitting the word";
}

TEST_F(Labels, FitIntoTheirPreferredSize) {
  label.text = "A box that was measured for its text must hold it in as many lines";
  const Vec2 narrow = label.PreferredSize(300), free = label.PreferredSize();
  EXPECT_GT(narrow.y, 2 * free.y);
  EXPECT_EQ(label.PreferredSize(narrow.x).y, narrow.y);
  EXPECT_EQ(label.PreferredSize(free.x).y, free.y);
  label.textMargins = {.left = 10, .bottom = 5, .right = 10, .top = 5};
  EXPECT_EQ(label.PreferredSize(), (free + Vec2{20, 10}));
  label.characterSpacing = 13;
  EXPECT_GT(label.PreferredSize().x, free.x + 200);
}

TEST_F(Labels, ShrinkToFitTheirBox) {
  label.text = "Much longer than its label is wide";
  label.Object().SetSize({300, 60});
  EXPECT_TRUE(label.Overflows());
  label.minFontSize = 10;
  EXPECT_FALSE(label.Overflows());
  label.minFontSize = 35;
  EXPECT_TRUE(label.Overflows()) << "the text must not become smaller than its minimum size";
}

TEST_F(Labels, BalanceTheLengthOfTheirLines) {
  const TextLayout layout = LayOutText({.text = "aaa aaa aaa aaa aaa aaa",
                                        .fontSize = 40,
                                        .width = WidthOf("aaa aaa aaa aaa aaa"),
                                        .balanced = true});
  ASSERT_EQ(layout.lines.size(), 2u);
  EXPECT_EQ(layout.lines[0].width, layout.lines[1].width);

  const TextLayout words = LayOutText(
      {.text = "広告マーケット", .fontSize = 40, .width = WidthOf("広告マーケッ"), .balanced = true});
  ASSERT_EQ(words.lines.size(), 2u);
  EXPECT_EQ(words.lines[1].first, 2u) << "a word must not be broken to balance the lines";
}

TEST_F(Labels, TranslateKeysButNotPlayersText) {
  label.text = LabelText::FromText("@yes");
  SetTextSource({.findText = [](std::string_view) { return "Yes"; }, .language = "en"});
  const float english = label.PreferredSize().x;
  SetTextSource({.findText = [](std::string_view) { return "はい、そうです"; }, .language = "ja"});
  EXPECT_GT(label.PreferredSize().x, 2 * english);
  label.text = "@yes";
  EXPECT_EQ(label.text.GetDisplayedText(), "@yes");
}

TEST_F(Labels, ApplyValidTagsAndShowInvalidOnes) {
  const auto read = [](std::string_view text) {
    std::string result;
    for (const TextRun& run : ReadRichText(text, 40)) {
      result += "[";
      if (run.colour) result += run.colour->b > 0.5f ? "blue " : "red ";
      if (run.size != 40) result += std::to_string(static_cast<int>(run.size)) + " ";
      for (const char32_t c : run.text) result += static_cast<char>(c);
      result += "]";
    }
    return result;
  };
  const std::pair<std::string, const char*> cases[] = {
      {"a<color=red>b<color=#0000ff>c</color>d</color>e", "[a][red b][blue c][red d][e]"},
      {"<size=75%>a<size=75%>b</size><size=60>c<size=45%>d", "[30 a][30 b][60 c][24 d]"},
      {"<color=#0000FF80>open", "[blue open]"},
      {"<b>1 < 2</b> <color=pink>x <size=>", "[<b>1 < 2</b> <color=pink>x <size=>]"},
      {"<size=nan>a<color=red", "[<size=nan>a<color=red]"}};
  for (const auto& [text, runs] : cases) EXPECT_EQ(read(text), runs);
}

}  // namespace
}  // namespace Engine
