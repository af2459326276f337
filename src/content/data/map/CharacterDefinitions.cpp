/*
 * Numbers the fields of the character records and finds the chat picture for an emotion. The
 * emotion comes as a name, so the search turns the enum value of each entry into its name and
 * compares the two. Callers must be ready for null, which they get when no entry matches.
 */
#include "content/data/map/CharacterDefinitions.h"

#include "content/data/shared/RecolorConfig.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CharacterTempChatHead, FIELD(0, m_emotion), FIELD(1, m_normal), FIELD(2, m_camera))

MIRROWEN_FIELDS(CharacterPortraitDefinition,
                FIELD(0, m_template),
                FIELD(1, m_tempChatHead),
                FIELD(2, m_portraitBackgroundColor),
                FIELD(3, m_tempChatHeadList))

MIRROWEN_FIELDS(ChacterBodyDefinition, FIELD(0, m_template), FIELD(1, m_poseSearches))

MIRROWEN_FIELDS(CharacterDefinition,
                FIELD(1, m_body),
                FIELD(2, m_portrait),
                FIELD(3, m_displayName),
                FIELD(4, m_color),
                FIELD(5, m_presenceCondition),
                FIELD(6, m_bubbleOffset),
                FIELD(7, m_recolorConfig))

MIRROWEN_FIELDS(CharacterIdlePose, FIELD(0, m_pose))

CharacterTempChatHead* CharacterPortraitDefinition::GetTempChatHead(std::string_view emotion) const {
  CharacterTempChatHead* found = nullptr;
  for (const Ref<CharacterTempChatHead>& head : m_tempChatHeadList) {
    // An empty emotion skips every entry, so the result is then null.
    if (!head || emotion.empty()) continue;
    // The search goes on after a match: with entries for Sad, Happy and Happy, "Happy" gives the
    // third.
    if (enumName<ChatEmotion>(int32_t(head->m_emotion)) == emotion)
      found = head.get();  // the last one counts
  }
  return found;
}

}  // namespace mirrowen
