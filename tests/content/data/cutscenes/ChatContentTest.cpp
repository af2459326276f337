/*
 * Checks how blocks of chat script become nodes and which assets a chat needs. PopulateFromRawText
 * reads a block's header into the node's fields and returns the text that is left. The last test
 * builds a chat from a character, her side and several lines, and compares the asset list, order
 * included.
 */
#include <gtest/gtest.h>

#include "content/data/cutscenes/ChatContent.h"
#include "content/data/map/CharacterDefinitions.h"

namespace mirrowen {

TEST(ChatText, ReadsTheBlockOfALine) {
  // The first line is dropped, then an emotion in parentheses and a style in angle brackets are
  // taken from the front. The rest is trimmed but keeps its inner line breaks, and the later (now)
  // stays text. An unknown style such as shout is removed and leaves Default.
  const struct {
    const char* block;
    const char* emotion;
    ChatBubbleStyle style;
    const char* text;
  } cases[] = {
      {"MIRA\n(happy static) <thought>Hello", "Happy_Static", ChatBubbleStyle::Thought, "Hello"},
      {"MIRA\n(pissed_off)\n\n Go \naway (now)", "Pissed_Off", ChatBubbleStyle::Default, "Go\naway (now)"},
      {"MIRA\n(pissed off) No!", "Pissed off", ChatBubbleStyle::Default, "No!"},
      {"MIRA\n<shout> Hey", "", ChatBubbleStyle::Default, "Hey"},
      {"MIRA", "", ChatBubbleStyle::Default, ""},
      {"", "", ChatBubbleStyle::Default, ""},
  };
  for (const auto& c : cases) {
    // A fresh node for each case, so that no emotion or style carries over from the one before.
    ChatNodeText node;
    EXPECT_EQ(node.PopulateFromRawText(c.block), c.text) << c.block;
    EXPECT_EQ(node.m_emotionString, c.emotion) << c.block;
    EXPECT_EQ(node.m_bubbleStyle, c.style) << c.block;
  }
}

TEST(ChatText, ReadsTheBlocksOfPicturesAndQuestions) {
  ChatNodeTemplate picture;
  picture.m_text = "harbour map";
  // The node reads the block it wrote itself, so writer and reader have to agree on the format.
  EXPECT_EQ(picture.PopulateFromRawText(picture.GenerateRawText()), "harbour map");
  ChatNodeInput question;
  EXPECT_EQ(question.PopulateFromRawText("Input - boatname\nWhat is\nshe called?"), "What is\nshe called?");
  EXPECT_EQ(question.m_key, "boatname");
  // The same node reads again: an empty block must clear the key, not leave boatname behind.
  EXPECT_EQ(question.PopulateFromRawText(""), "");
  EXPECT_EQ(question.m_key, "");
}

TEST(ChatDefinition, LoadsTheViewsAndHeadsOfItsLines) {
  const auto asset = [] { return make<VeskAssetReferenceWrapper>(); };
  const auto mira = make<CharacterDefinition>();
  mira->m_portrait = make<CharacterPortraitDefinition>();
  mira->m_portrait->m_tempChatHead = asset();
  const auto sad = make<CharacterTempChatHead>();
  sad->m_emotion = ChatEmotion::Sad;
  sad->m_normal = asset();
  // The null entry must be skipped. Sad has a head of its own, while a line without an emotion
  // falls back to m_tempChatHead.
  mira->m_portrait->m_tempChatHeadList = {nullptr, sad};

  ChatConfig config;
  const auto bubble = make<ChatBubbleConfig>();
  bubble->m_leftTemplate = asset();
  bubble->m_rightTemplate = asset();
  config.m_bubbleConfigs = {bubble};
  config.m_nodeContainer = asset();

  ChatDefinition chat;
  const auto side = make<ChatCharacterConfiguration>();
  side->m_character.setValue(mira.get());
  side->m_side = ChatSide::Right;
  chat.m_characterConfigurations = {side};
  const auto line = make<ChatNodeText>(), thought = make<ChatNodeText>(), nobody = make<ChatNodeText>();
  line->m_character.setValue(mira.get());
  line->m_emotionString = "Sad";
  thought->m_character.setValue(mira.get());
  thought->m_bubbleStyle = ChatBubbleStyle::Thought;
  chat.m_nodes = {line, nullptr, thought, make<ChatNodeIgnore>(), nobody};

  // Each text line gives its bubble template and then its head, repeats included. Mira stands on
  // the right; the line without a character takes the left template and has no head. Null and
  // ignored nodes add nothing, and the container comes once, at the end.
  const std::vector<VeskAssetReferenceWrapper*> expected = {bubble->m_rightTemplate.get(),
                                                            sad->m_normal.get(),
                                                            bubble->m_rightTemplate.get(),
                                                            mira->m_portrait->m_tempChatHead.get(),
                                                            bubble->m_leftTemplate.get(),
                                                            config.m_nodeContainer.get()};
  EXPECT_EQ(chat.assets(config), expected);
}

}  // namespace mirrowen
