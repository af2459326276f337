#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class RecolorConfig;

class ChacterBodyDefinition;
class CharacterPortraitDefinition;
class CharacterTempChatHead;

class CharacterDefinition : public VeskTableItem {
 public:
  Ref<ChacterBodyDefinition> m_body;
  Ref<CharacterPortraitDefinition> m_portrait;
  LocString m_displayName;
  Color m_color;  // DRAFT absent: 0, 0, 0, 0
  int32_t m_presenceCondition = 0;  // DRAFT CharacterPresenceCondition, signed 32-bit
  float m_bubbleOffset = 0;
  VeskItemReference<RecolorConfig> m_recolorConfig;
  MIRROWEN_RECORD(CharacterDefinition, VeskTableItem)
};

class ChacterBodyDefinition : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  std::vector<std::string> m_poseSearches;
  MIRROWEN_RECORD(ChacterBodyDefinition, VeskItem)
};

class CharacterPortraitDefinition : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  Ref<VeskAssetReferenceWrapper> m_tempChatHead;
  Color m_portraitBackgroundColor;  // DRAFT absent: 0, 0, 0, 0
  std::vector<Ref<CharacterTempChatHead>> m_tempChatHeadList;
  MIRROWEN_RECORD(CharacterPortraitDefinition, VeskItem)
};

class CharacterTempChatHead : public VeskItem {
 public:
  int32_t m_emotion = 0;  // DRAFT ChatEmotion, signed 32-bit
  Ref<VeskAssetReferenceWrapper> m_normal;
  Ref<VeskAssetReferenceWrapper> m_camera;
  MIRROWEN_RECORD(CharacterTempChatHead, VeskItem)
};

}  // namespace mirrowen
