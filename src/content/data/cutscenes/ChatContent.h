#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CharacterDefinition;

class ChatBubbleConfig;
class ChatCharacterConfiguration;

// DRAFT
class ChatNode : public VeskItem {
  MIRROWEN_RECORD(ChatNode, VeskItem)
};

class ChatConfig : public VeskItem {
 public:
  std::vector<Ref<ChatBubbleConfig>> m_bubbleConfigs;
  Ref<VeskAssetReferenceWrapper> m_nodeContainer;
  MIRROWEN_RECORD(ChatConfig, VeskItem)
};

class ChatBubbleConfig : public VeskItem {
 public:
  int32_t m_bubbleStyle = 0;
  Ref<VeskAssetReferenceWrapper> m_leftTemplate;
  Ref<VeskAssetReferenceWrapper> m_rightTemplate;
  MIRROWEN_RECORD(ChatBubbleConfig, VeskItem)
};

class ChatDefinition : public VeskTableItem {
 public:
  int32_t m_nodes = 0;  // DRAFT vector of node tables
  int32_t m_orphanNodes = 0;  // DRAFT vector of node tables
  std::vector<Ref<ChatCharacterConfiguration>> m_characterConfigurations;
  MIRROWEN_RECORD(ChatDefinition, VeskTableItem)
};

class ChatCharacterConfiguration : public VeskItem {
 public:
  VeskItemReference<CharacterDefinition> m_character;
  int32_t m_side = 0;
  MIRROWEN_RECORD(ChatCharacterConfiguration, VeskItem)
};

class ChatNodeText : public ChatNode {
 public:
  VeskItemReference<CharacterDefinition> m_character;
  int32_t m_bubbleStyle = 0;
  std::string m_emotionString;
  LocString m_text;
  MIRROWEN_RECORD(ChatNodeText, ChatNode)
};

class ChatNodeTemplate : public ChatNode {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  std::string m_text;
  bool m_acknowledgeAsOptional = false;
  MIRROWEN_RECORD(ChatNodeTemplate, ChatNode)
};

class ChatNodeInput : public ChatNode {
 public:
  std::string m_key;
  Ref<VeskAssetReferenceWrapper> m_template;
  std::string m_prompt;
  int32_t m_characterSet = 0;
  int32_t m_minCharacters = 0;
  int32_t m_maxCharacters = 0;
  LocString m_text;
  MIRROWEN_RECORD(ChatNodeInput, ChatNode)
};

extern const IVeskUnion ChatNodeInheritance;

}  // namespace mirrowen
