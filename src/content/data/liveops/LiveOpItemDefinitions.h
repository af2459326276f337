#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CutsceneDefinition;
class GameplayMergePathDefinition;
class SeasonPassGoalConfirmationPopupData;
class ShopItemDefinition;

class GameplayMergePathDefinitionData;
class GameplayMergePathId;
class LiveOpCutsceneDefinitionData;
class LiveOpCutsceneId;
class LiveOpShopItemDefinitionData;
class LiveOpShopItemId;

// DRAFT
class LiveOpCutsceneId : public VeskTableItem {
  MIRROWEN_RECORD(LiveOpCutsceneId, VeskTableItem)
};

// DRAFT
class LiveOpShopItemId : public VeskTableItem {
  MIRROWEN_RECORD(LiveOpShopItemId, VeskTableItem)
};

// DRAFT
class GameplayMergePathId : public VeskTableItem {
  MIRROWEN_RECORD(GameplayMergePathId, VeskTableItem)
};

class LiveOpItemDefinitionsComponent : public VeskTableItem {
 public:
  std::vector<Ref<LiveOpShopItemDefinitionData>> m_shopItemsData;
  std::vector<Ref<LiveOpCutsceneDefinitionData>> m_cutsceneItemsData;
  int32_t m_otherItemsData = 0;  // DRAFT list of union (values in 4, type ids in 5; union table LiveOpItemDefinitionDataInheritance) whose elements are any LiveOpItemDefinitionData
  std::vector<Ref<GameplayMergePathDefinitionData>> m_gameplayMergePathItemsData;
  MIRROWEN_RECORD(LiveOpItemDefinitionsComponent, VeskTableItem)
};

class LiveOpShopItemDefinitionData : public VeskTableItem {
 public:
  VeskItemReference<LiveOpShopItemId> m_shopItemId;
  VeskItemReference<ShopItemDefinition> m_shopItem;
  bool m_hasNoShopItem = false;
  MIRROWEN_RECORD(LiveOpShopItemDefinitionData, VeskTableItem)
};

class LiveOpCutsceneDefinitionData : public VeskTableItem {
 public:
  VeskItemReference<LiveOpCutsceneId> m_cutsceneId;
  VeskItemReference<CutsceneDefinition> m_cutscene;
  Ref<VeskAssetReferenceWrapper> m_icon;
  Ref<SeasonPassGoalConfirmationPopupData> m_popupData;
  MIRROWEN_RECORD(LiveOpCutsceneDefinitionData, VeskTableItem)
};

class GameplayMergePathDefinitionData : public VeskTableItem {
 public:
  VeskItemReference<GameplayMergePathId> m_mergePathId;
  VeskItemReference<GameplayMergePathDefinition> m_mergePath;
  MIRROWEN_RECORD(GameplayMergePathDefinitionData, VeskTableItem)
};

}  // namespace mirrowen
