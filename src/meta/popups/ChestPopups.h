#pragma once

#include "engine/assets/Template.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class GameEntityDefinition;
class RewardImageDisplay;

// Something that a chest may hold, and how likely it is, or how many of it there are.
class ItemDropRatePopupItem final : public Component {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_item;
  Weak<Label> m_dropRateLabel;

  void SetSpawnNumber(int64_t number);
  void SetDropRateLabel(double rate);
};

// What may come out of a chest.
class ItemDropRatePopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_itemName, m_itemLevel, m_numberOfItemsDroppedLabel;
  Weak<RewardImageDisplay> m_currentItemImage;
  // Seen where chance decides.
  Weak<SceneObject> m_chanceToProduceText;
  Weak<SceneObject> m_generatorItemParent;
  TemplateOf<ItemDropRatePopupItem> m_itemImageTemplate;

  // A chest is something that makes other things until it is used up. One that the shop sells by itself is
  // shown like any item.
  static bool IsChest(const GameEntityDefinition& item);
  static void ShowPopup(const GameEntityDefinition& chest);
  void Setup(const GameEntityDefinition& chest);

 private:
  void SetupGeneratorInfo(const GameEntityDefinition& chest, int32_t limit);
};

// What there is to choose from in a chest that lets the player choose.
class ChoiceChestDetailsPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_itemName;
  Weak<RewardImageDisplay> m_currentItemImage;
  Weak<SceneObject> m_container;
  TemplateOf<RewardImageDisplay> m_itemImageTemplate;

  static bool IsChoiceChest(const GameEntityDefinition& item);
  static void ShowPopup(const GameEntityDefinition& chest);
  void Setup(const GameEntityDefinition& chest);
};

}  // namespace mirrowen
