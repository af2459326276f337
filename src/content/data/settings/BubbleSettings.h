#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// A kind of bubble over the map, found by id: "progression" shows where the story goes on.
class BubbleDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_prefab;
  MIRROWEN_RECORD(BubbleDefinition, VeskTableItem)
};

extern const IVeskUnion BubbleDefinitionInheritance;

class BubbleSettings : public VeskItem {
 public:
  VeskItemReference<BubbleDefinition> m_defaultBubble;
  VeskItemReference<BubbleDefinition> m_storyBubble;
  VeskItemReference<BubbleDefinition> m_storyEpisodeBubble;
  VeskItemReference<BubbleDefinition> m_areaLockBubble;
  VeskItemReference<BubbleDefinition> m_pendingMetaItemBubble;
  // How a bubble bounces: strength, seconds, number of swings and elasticity.
  float m_bounceSize = 0;
  float m_bounceDuration = 0;
  float m_bounceVibratio = 0;
  float m_bounceElasticity = 0;
  MIRROWEN_RECORD(BubbleSettings, VeskItem)
};

}  // namespace mirrowen
