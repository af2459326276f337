/*
 * Checks how text is broken into lines, scaled to fit a room, measured with its tags and searched
 * for links. A text goes into the shared block with setText and is laid out, and only then are its
 * size, line starts or links asked for; one test shapes glyphs with the font alone. The numbers
 * rest on real fonts at size 20, so the font files must be on the machine. A fallback font is put
 * on the font itself, so the tests that add one take it off again.
 */
#include <gtest/gtest.h>

#include "engine/draw/Picture.h"
#include "engine/draw/TextBlock.h"

namespace engine {
namespace {

class TextBlockTest : public testing::Test {
 protected:
  void SetUp() override {
    m_style.font = Font::load("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf");
    // A failed ASSERT in SetUp keeps the test body from running, so no test goes on with a null
    // font.
    ASSERT_TRUE(m_style.font);
    m_style.size = 20;
  }

  // The text of each line, told from where the cursor stands at its start.
  std::vector<std::string> lines(const std::string& text, float width, bool evenly = false) {
    m_block.setText(text, m_style, nullptr, false);
    evenly ? m_block.layOutEvenly(width) : m_block.layOut(width);
    std::vector<std::string> lines;
    size_t from = 0;
    for (size_t line = 1; line <= m_block.lineCount(); ++line) {
      const float middle = (float(line) + 0.5f) * m_block.size().y / float(m_block.lineCount());
      const size_t to = line < m_block.lineCount()
                            ? m_block.offsetAt({-1, middle}, width, TextBlock::Align::Left)
                            : text.size();
      lines.push_back(text.substr(from, to - from));
      from = to;
    }
    return lines;
  }

  TextStyle m_style;
  TextBlock m_block;
};

using Lines = std::vector<std::string>;

TEST_F(TextBlockTest, breaksLinesWhereAReaderExpectsIt) {
  const Ref<Font> japanese = Font::load("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc");
  ASSERT_TRUE(japanese);
  m_style.font->m_fallbacks = {japanese};
  // Spaces and newlines stay on the line they close, so the parts joined give the text again.
  // Width 0 sets no limit. Japanese letters are 20 wide here, so 81 holds four: 港町海へ would fit,
  // but へ moves down with its full stop.
  const struct {
    const char* text;
    float width;
    Lines lines;
  } cases[] = {
      {"one two three", 90, {"one two ", "three"}},
      {"one two three", 0, {"one two three"}},
      {"one\n\ntwo\n", 0, {"one\n", "\n", "two\n", ""}},
      {"incomprehensibilities", 100, {"incompre", "hensibiliti", "es"}},
      {"a well-known 5-1", 75, {"a well-", "known ", "5-1"}},
      // A full stop never begins a line, an opening bracket never ends one.
      {"港町海へ。花", 81, {"港町海", "へ。花"}},
      {"港町海「花」", 81, {"港町海", "「花」"}},
      // Between phrases rather than words, and between words rather than in them, unless that is far away.
      {"くっつくものが ありません", 201, {"くっつくものが ", "ありません"}},
      {"花がね、さきました", 121, {"花がね、", "さきました"}},
      {"海のめぐみ：25回あわせる", 201, {"海のめぐみ：", "25回あわせる"}},
      {"はじめそうな香りです", 161, {"はじめそうな", "香りです"}},
      {"はい ありがとうございます", 201, {"はい ありがとうござ", "います"}},
  };
  for (const auto& c : cases) EXPECT_EQ(lines(c.text, c.width), c.lines) << c.text;
  EXPECT_EQ(lines("お手伝いさんをさがしています", 261, true), (Lines{"お手伝いさんを", "さがしています"}));
  EXPECT_EQ(lines("グリートが、まっすぐぬえて、まじめな顔のできるお手伝いさんをさがしています。", 410, true),
            (Lines{"グリートが、まっすぐぬえて、", "まじめな顔のできるお手伝いさんを", "さがしています。"}));
  // No part of a sentence stands beside another sentence, unless that takes one more line.
  EXPECT_EQ(lines("舟を作った。名前は、もうあった。", 245, true),
            (Lines{"舟を作った。", "名前は、もうあった。"}));
  EXPECT_EQ(lines("舟はぜんぶ帰った。消灯だ。", 245, true), (Lines{"舟はぜんぶ帰った。", "消灯だ。"}));
  // The second sentence has 16 letters, 320 wide, and needs two lines by itself. Starting it on a
  // new line would make three, so its first part stays beside the other sentence, 11 letters in
  // 220.
  EXPECT_EQ(lines("アイスの色？それとも、あやまる直前の海の色？", 245, true),
            (Lines{"アイスの色？それとも、", "あやまる直前の海の色？"}));

  // Japanese letters are as wide as their size: the last one would stand alone.
  m_block.setText("ロブスターにぴったりでした。", m_style, nullptr, false);
  // The 14 letters need 280, so about 0.96 of their size is enough for 270.
  m_block.layOutToFit({270, 100}, true, 0.5f, 1);
  EXPECT_EQ(m_block.lineCount(), 1u) << "somewhat smaller letters keep a word whole";
  // One line would need 150 / 280, about 0.54, which the bound of 0.5 permits, and still two lines
  // are wanted.
  m_block.layOutToFit({150, 100}, true, 0.5f, 1);
  EXPECT_EQ(m_block.lineCount(), 2u) << "but they don't shrink for that until all is in one line";
  m_style.font->m_fallbacks.clear();
}

TEST_F(TextBlockTest, drawsAnEllipsisLikeTheLettersBeforeIt) {
  const Ref<Font> japanese = Font::load("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc");
  ASSERT_TRUE(japanese);
  m_style.font->m_fallbacks = {japanese};
  std::vector<Glyph> glyphs;
  m_style.font->shape("花……a…", glyphs);
  // Cleared before the checks, since a failing ASSERT_EQ leaves the test at once.
  m_style.font->m_fallbacks.clear();
  ASSERT_EQ(glyphs.size(), 5u);
  // Index 2 is the second ellipsis after 花 and index 4 the one after the Latin letter, so one
  // character comes from two fonts.
  EXPECT_EQ(glyphs[2].font, japanese.get());
  EXPECT_EQ(glyphs[4].font, m_style.font.get());
}

TEST_F(TextBlockTest, leavesNoShortWordAloneOnTheLastLine) {
  EXPECT_EQ(lines("the quay will wait for you", 240), (Lines{"the quay will wait for ", "you"}));
  EXPECT_EQ(lines("the quay will wait for you", 240, true), (Lines{"the quay will ", "wait for you"}));
  EXPECT_EQ(lines("incomprehensible as is", 200, true), (Lines{"incomprehensible ", "as is"}));
}

TEST_F(TextBlockTest, understandsItsTagsAndShowsAllOthers) {
  const auto width = [&](const char* text, bool rich) {
    m_block.setText(text, m_style, nullptr, rich);
    m_block.layOut(0);
    return m_block.size().x;
  };
  const float plain = width("ab", false);
  EXPECT_EQ(width("<color=#FF0000>a</color><b>b</b>", true), plain);
  // 200% of the style's 20 is 40, so both forms double the width, and a tag left open holds to the
  // end.
  EXPECT_FLOAT_EQ(width("<size=200%>ab</size>", true), 2 * plain);
  EXPECT_FLOAT_EQ(width("<size=40>ab", true), 2 * plain);
  for (const char* odd : {"a<b",
                          "<wrong>",
                          "</b>",
                          "<color=#12>",
                          "<size=big>",
                          "<size=nan>",
                          "<size=inf>",
                          "<picture=none>",
                          "<>"}) {
    // Equal widths with tags on and off mean that the text is shown as written, brackets and all.
    EXPECT_FLOAT_EQ(width(odd, true), width(odd, false)) << odd;
  }

  m_block.setText("see <link=\"terms\">this</link>", m_style, nullptr, true);
  m_block.layOut(0);
  const float end = m_block.size().x;
  EXPECT_EQ(m_block.linkAt({end - 2, 10}, end, TextBlock::Align::Left), "terms");
  EXPECT_EQ(m_block.linkAt({2, 10}, end, TextBlock::Align::Left), "");
  EXPECT_EQ(m_block.linkAt({end - 2, 90}, end, TextBlock::Align::Left), "");
}

TEST_F(TextBlockTest, findsTheLargestSizeThatFits) {
  m_block.setText("Merge two tulips to grow a bouquet", m_style, nullptr, false);
  m_block.layOutToFit({150, 60}, true, 0.2f, 3);
  const Vector2 size = m_block.size();
  EXPECT_LE(size.x, 151);
  EXPECT_LE(size.y, 61);
  EXPECT_GT(size.y, 35);
  m_block.layOutToFit({1000, 1000}, true, 0.2f, 1.5f);
  EXPECT_EQ(m_block.lineCount(), 1u);
  m_block.layOutToFit({10, 10}, true, 1, 1.5f);
  EXPECT_GT(m_block.size().y, 20) << "the smallest size is kept, however small the room";

  m_block.setText("five words of equal size", m_style, nullptr, false);
  m_block.layOut(0);
  const float all = m_block.size().x;
  // About 0.9 of the size would fit all in one line, but a break between words is preferred to
  // shrinking. Filling the first line would leave the last word alone; an even split stays under
  // 0.7 of the full width.
  m_block.layOutToFit({all * 0.9f, 1000}, true, 0.5f, 1);
  EXPECT_EQ(m_block.lineCount(), 2u);
  EXPECT_LT(m_block.size().x, all * 0.7f) << "no word stands alone";
}

}  // namespace
}  // namespace engine
