#pragma once

#include <map>
#include <string>

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class CharacterDefinition;
class ChatConfig;
class ChatDefinition;
class IVeskUnion;

// A part of a chat, in the order in which players see them.
//
// For writers, a chat is also a plain text with one block for each node. A new version of that text is
// matched with the nodes that are there, so that they keep what the text does not hold. The game itself uses
// none of that.
class ChatNode : public VeskItem {
 public:
  // The view that shows the node, or null.
  virtual VeskAssetReferenceWrapper* GetTemplateReference(const ChatConfig&, const ChatDefinition&) const {
    return nullptr;
  }
  // What else the node shows, or null.
  virtual VeskAssetReferenceWrapper* picture() const { return nullptr; }

  virtual std::string GenerateRawText() const { return {}; }
  // Reads the fields that the block holds; gives the text that the caller is to store and refer to.
  virtual std::string PopulateFromRawText(const std::string& rawText) { return rawText; }
  bool IsCompatible(const ChatNode& other) const { return &recordType() == &other.recordType(); }
  // Takes from a compatible node what the block does not hold.
  virtual void MapFromNode(const ChatNode&) {}
  virtual std::string GetMappingKey() const { return {}; }
  // How often each character stands in the text.
  static std::map<std::string, int> GetTextMap(const std::string& text);
  // How many characters two texts share, as a part of `target`.
  static float CalculateTextSimilarity(const std::map<std::string, int>& a,
                                       const std::map<std::string, int>& b,
                                       int target);
  MIRROWEN_RECORD(ChatNode, VeskItem)
};

enum class ChatBubbleStyle : int32_t {
  Default = 0,
  Thought = 1,
};

// A line that a character says.
class ChatNodeText : public ChatNode {
 public:
  VeskItemReference<CharacterDefinition> m_character;
  ChatBubbleStyle m_bubbleStyle = ChatBubbleStyle::Default;
  std::string m_emotionString;  // names the chat head, or the animation of an animated one
  LocString m_text;

  VeskAssetReferenceWrapper* GetTemplateReference(const ChatConfig&, const ChatDefinition&) const override;
  VeskAssetReferenceWrapper* picture() const override;
  // The still picture for the emotion; with `allowFallback` the speaker's general one where there is none.
  VeskAssetReferenceWrapper* GetChatHeadForNode(bool allowFallback) const;

  std::string GenerateRawText() const override;
  std::string PopulateFromRawText(const std::string& rawText) override;
  void MapFromNode(const ChatNode& other) override;
  std::string GetMappingKey() const override { return m_text.GetKeyText(); }
  MIRROWEN_RECORD(ChatNodeText, ChatNode)
};

// A picture or a card between the lines.
class ChatNodeTemplate : public ChatNode {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  std::string m_text;                    // the same in every language
  bool m_acknowledgeAsOptional = false;  // nothing reads it

  VeskAssetReferenceWrapper* GetTemplateReference(const ChatConfig&, const ChatDefinition&) const override {
    return m_template.get();
  }

  std::string GenerateRawText() const override { return "Image - " + m_text; }
  std::string PopulateFromRawText(const std::string& rawText) override;
  void MapFromNode(const ChatNode& other) override;
  std::string GetMappingKey() const override { return m_text; }
  MIRROWEN_RECORD(ChatNodeTemplate, ChatNode)
};

enum class ChatInputCharacterSet : int32_t {
  Letters = 0,
  LettersAndSpaces = 1,
  LettersNumbersAndSpaces = 2,
};

// Asks the player for a word, which later texts show in place of "[key]".
class ChatNodeInput : public ChatNode {
 public:
  std::string m_key;
  Ref<VeskAssetReferenceWrapper> m_template;
  std::string m_prompt;                                                   // nothing reads it
  ChatInputCharacterSet m_characterSet = ChatInputCharacterSet::Letters;  // nothing reads it
  int32_t m_minCharacters = 0;
  int32_t m_maxCharacters = 0;
  LocString m_text;

  VeskAssetReferenceWrapper* GetTemplateReference(const ChatConfig&, const ChatDefinition&) const override {
    return m_template.get();
  }

  std::string GenerateRawText() const override { return "Input - " + m_key + "\n" + m_text.GetKeyText(); }
  std::string PopulateFromRawText(const std::string& rawText) override;
  void MapFromNode(const ChatNode& other) override;
  std::string GetMappingKey() const override { return m_text.GetKeyText(); }
  MIRROWEN_RECORD(ChatNodeInput, ChatNode)
};

// Never shown.
class ChatNodeIgnore : public ChatNode {
  MIRROWEN_RECORD(ChatNodeIgnore, ChatNode)
};

extern const IVeskUnion ChatNodeInheritance;

enum class ChatSide : int32_t {
  Left = 0,
  Right = 1,
};

// The side on which a character talks.
class ChatCharacterConfiguration : public VeskItem {
 public:
  VeskItemReference<CharacterDefinition> m_character;
  ChatSide m_side = ChatSide::Left;
  MIRROWEN_RECORD(ChatCharacterConfiguration, VeskItem)
};

class ChatDefinition : public VeskTableItem {
 public:
  std::vector<Ref<ChatNode>> m_nodes;
  std::vector<Ref<ChatNode>> m_orphanNodes;  // kept for writers, never shown
  std::vector<Ref<ChatCharacterConfiguration>> m_characterConfigurations;

  // Characters without a side of their own talk on the left.
  ChatSide GetSideForCharacter(const CharacterDefinition* character) const;
  // All that must be loaded before the chat starts.
  std::vector<VeskAssetReferenceWrapper*> assets(const ChatConfig& config) const;
  MIRROWEN_RECORD(ChatDefinition, VeskTableItem)
};

// The views of lines in one style, for each side.
class ChatBubbleConfig : public VeskItem {
 public:
  ChatBubbleStyle m_bubbleStyle = ChatBubbleStyle::Default;
  Ref<VeskAssetReferenceWrapper> m_leftTemplate;
  Ref<VeskAssetReferenceWrapper> m_rightTemplate;
  MIRROWEN_RECORD(ChatBubbleConfig, VeskItem)
};

// What all chats share.
class ChatConfig : public VeskItem {
 public:
  std::vector<Ref<ChatBubbleConfig>> m_bubbleConfigs;
  Ref<VeskAssetReferenceWrapper> m_nodeContainer;  // around every node's view, gives it its size

  // Null for a style that has none.
  ChatBubbleConfig* GetBubbleConfig(ChatBubbleStyle style) const;
  MIRROWEN_RECORD(ChatConfig, VeskItem)
};

}  // namespace mirrowen
