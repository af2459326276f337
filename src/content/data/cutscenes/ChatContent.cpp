/*
 * Finds the views and pictures that a chat needs and gives the chat records their field numbers.
 * ChatDefinition::assets walks the nodes and asks each for its view and its picture. A spoken line
 * picks its view from the ChatConfig by bubble style and from the ChatDefinition by the speaker's
 * side, and its picture from the speaker's portrait. The lookups give null where the content has
 * no entry, and assets leaves these nulls out.
 */
#include "content/data/cutscenes/ChatContent.h"

#include "content/data/map/CharacterDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ChatNode)

MIRROWEN_FIELDS(
    ChatNodeText, FIELD(1, m_character), FIELD(3, m_bubbleStyle), FIELD(5, m_emotionString), FIELD(6, m_text))

MIRROWEN_FIELDS(ChatNodeTemplate, FIELD(1, m_template), FIELD(2, m_text), FIELD(3, m_acknowledgeAsOptional))

MIRROWEN_FIELDS(ChatNodeInput,
                FIELD(1, m_key),
                FIELD(2, m_template),
                FIELD(3, m_prompt),
                FIELD(4, m_characterSet),
                FIELD(5, m_minCharacters),
                FIELD(6, m_maxCharacters),
                FIELD(7, m_text))

MIRROWEN_FIELDS(ChatNodeIgnore)

MIRROWEN_UNION(ChatNodeInheritance,
               {&ChatNode::Record, 0},
               {&ChatNodeText::Record, 1},
               {&ChatNodeTemplate::Record, 2},
               {&ChatNodeInput::Record, 3},
               {&ChatNodeIgnore::Record, 4})

MIRROWEN_FIELDS(ChatCharacterConfiguration, FIELD(0, m_character), FIELD(1, m_side))

MIRROWEN_FIELDS(ChatDefinition,
                FIELD(1, m_nodes).of(ChatNodeInheritance),
                FIELD(3, m_orphanNodes).of(ChatNodeInheritance),
                FIELD(5, m_characterConfigurations))

MIRROWEN_FIELDS(ChatBubbleConfig,
                FIELD(0, m_bubbleStyle),
                FIELD(1, m_leftTemplate),
                FIELD(2, m_rightTemplate))

MIRROWEN_FIELDS(ChatConfig, FIELD(0, m_bubbleConfigs), FIELD(1, m_nodeContainer))

VeskAssetReferenceWrapper* ChatNodeText::GetTemplateReference(const ChatConfig& config,
                                                              const ChatDefinition& chat) const {
  // A style without a config of its own, say Thought, takes the Default one; with neither there is
  // no view to give.
  const ChatBubbleConfig* bubble = config.GetBubbleConfig(m_bubbleStyle);
  if (!bubble) bubble = config.GetBubbleConfig(ChatBubbleStyle::Default);
  if (!bubble) return nullptr;
  // A speaker that does not resolve goes on as null, which GetSideForCharacter answers with Left.
  const bool isRight = chat.GetSideForCharacter(m_character.value()) == ChatSide::Right;
  return isRight ? bubble->m_rightTemplate.get() : bubble->m_leftTemplate.get();
}

VeskAssetReferenceWrapper* ChatNodeText::picture() const {
  const CharacterDefinition* speaker = m_character.value();
  if (!speaker || !speaker->m_portrait) return nullptr;
  // The portrait's m_template goes before the still heads, so the emotion plays no part in this
  // choice.
  if (speaker->m_portrait->m_template) return speaker->m_portrait->m_template.get();
  return GetChatHeadForNode(true);
}

VeskAssetReferenceWrapper* ChatNodeText::GetChatHeadForNode(bool allowFallback) const {
  const CharacterDefinition* speaker = m_character.value();
  if (!speaker || !speaker->m_portrait) return nullptr;
  const CharacterTempChatHead* head = speaker->m_portrait->GetTempChatHead(m_emotionString);
  // An entry for the emotion that has no m_normal picture counts as no entry.
  if (head && head->m_normal) return head->m_normal.get();
  return allowFallback ? speaker->m_portrait->m_tempChatHead.get() : nullptr;
}

ChatSide ChatDefinition::GetSideForCharacter(const CharacterDefinition* character) const {
  ChatSide side = ChatSide::Left;
  for (const Ref<ChatCharacterConfiguration>& entry : m_characterConfigurations) {
    if (entry && character && entry->m_character.value() == character)
      side = entry->m_side;  // the last one counts
  }
  return side;
}

// The pointers come out of Refs that the nodes, portraits and config hold, so they must not
// outlive those. One asset can stand here several times: two left-side lines in Default style add
// the same bubble view twice. m_orphanNodes is not walked.
std::vector<VeskAssetReferenceWrapper*> ChatDefinition::assets(const ChatConfig& config) const {
  std::vector<VeskAssetReferenceWrapper*> assets;
  const auto add = [&](VeskAssetReferenceWrapper* asset) {
    if (asset) assets.push_back(asset);
  };
  for (const Ref<ChatNode>& node : m_nodes) {
    if (!node) continue;
    add(node->GetTemplateReference(config, *this));
    add(node->picture());
  }
  add(config.m_nodeContainer.get());
  return assets;
}

ChatBubbleConfig* ChatConfig::GetBubbleConfig(ChatBubbleStyle style) const {
  ChatBubbleConfig* found = nullptr;
  for (const Ref<ChatBubbleConfig>& bubble : m_bubbleConfigs) {
    if (bubble && bubble->m_bubbleStyle == style) found = bubble.get();  // the last one counts
  }
  return found;
}

}  // namespace mirrowen
