#pragma once

#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class CutsceneDefinition;
class GameplayMergePathDefinition;
class SeasonPassGoalConfirmationPopupData;
class ShopItemDefinition;

// Stands for an item that differs from event to event. Rewards and cutscene sets name these ids, so that
// events can share them, and each event says with its LiveOpItemDefinitionsComponent what the ids mean in it.
class LiveOpItemId : public VeskTableItem {
  MIRROWEN_RECORD(LiveOpItemId, VeskTableItem)

 protected:
  LiveOpItemId() = default;
};

class LiveOpShopItemId : public LiveOpItemId {
  MIRROWEN_RECORD(LiveOpShopItemId, LiveOpItemId)
};

class LiveOpCutsceneId : public LiveOpItemId {
  MIRROWEN_RECORD(LiveOpCutsceneId, LiveOpItemId)
};

class GameplayMergePathId : public LiveOpItemId {
  MIRROWEN_RECORD(GameplayMergePathId, LiveOpItemId)
};

extern const IVeskUnion LiveOpItemIdInheritance;

// What one id means in an event.
class LiveOpItemDefinitionData : public VeskItem {
  MIRROWEN_RECORD(LiveOpItemDefinitionData, VeskItem)

 protected:
  LiveOpItemDefinitionData() = default;
};

class LiveOpShopItemDefinitionData : public LiveOpItemDefinitionData {
 public:
  VeskItemReference<LiveOpShopItemId> m_shopItemId;
  VeskItemReference<ShopItemDefinition> m_shopItem;
  bool m_hasNoShopItem = false;  // rewards that name the id are left out
  MIRROWEN_RECORD(LiveOpShopItemDefinitionData, LiveOpItemDefinitionData)
};

class LiveOpCutsceneDefinitionData : public LiveOpItemDefinitionData {
 public:
  VeskItemReference<LiveOpCutsceneId> m_cutsceneId;
  VeskItemReference<CutsceneDefinition> m_cutscene;
  Ref<VeskAssetReferenceWrapper> m_icon;
  Ref<SeasonPassGoalConfirmationPopupData> m_popupData;
  MIRROWEN_RECORD(LiveOpCutsceneDefinitionData, LiveOpItemDefinitionData)
};

class GameplayMergePathDefinitionData : public LiveOpItemDefinitionData {
 public:
  VeskItemReference<GameplayMergePathId> m_mergePathId;
  VeskItemReference<GameplayMergePathDefinition> m_mergePath;
  MIRROWEN_RECORD(GameplayMergePathDefinitionData, LiveOpItemDefinitionData)
};

extern const IVeskUnion LiveOpItemDefinitionDataInheritance;

class LiveOpItemDefinitionsComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  std::vector<Ref<LiveOpShopItemDefinitionData>> m_shopItemsData;
  std::vector<Ref<LiveOpCutsceneDefinitionData>> m_cutsceneItemsData;
  std::vector<Ref<GameplayMergePathDefinitionData>> m_gameplayMergePathItemsData;
  std::vector<Ref<LiveOpItemDefinitionData>> m_otherItemsData;  // read by nothing
  MIRROWEN_RECORD(LiveOpItemDefinitionsComponent, AbstractLiveOpDataComponentDefinition)
};

}  // namespace mirrowen
