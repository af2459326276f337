#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class BubbleDefinition;

class BubbleDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_prefab;
  MIRROWEN_RECORD(BubbleDefinition, VeskTableItem)
};

class BubbleSettings : public VeskItem {
 public:
  VeskItemReference<BubbleDefinition> m_defaultBubble;
  VeskItemReference<BubbleDefinition> m_storyBubble;
  VeskItemReference<BubbleDefinition> m_areaLockBubble;
  VeskItemReference<BubbleDefinition> m_storyEpisodeBubble;
  float m_bounceSize = 0;
  float m_bounceDuration = 0;
  float m_bounceVibratio = 0;
  float m_bounceElasticity = 0;
  VeskItemReference<BubbleDefinition> m_pendingMetaItemBubble;
  MIRROWEN_RECORD(BubbleSettings, VeskItem)
};

extern const IVeskUnion BubbleDefinitionInheritance;

}  // namespace mirrowen
