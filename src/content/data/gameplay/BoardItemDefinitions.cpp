/*
 * Gives the fields of item kinds and merge paths their numbers and answers questions about them:
 * which layer an item is drawn in, what shows it, and how levels and items map onto each other.
 * Nothing is cached here; an answer is read from the components or the list at the time of the
 * call. A missing piece gives null, 0 or -1 and no error.
 */
#include "content/data/gameplay/BoardItemDefinitions.h"

#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/ComponentDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(GameEntityDefinition,
                FIELD(5, m_name),
                FIELD(7, m_namePlural),
                FIELD(6, m_description),
                FIELD(1, m_baseDefinition),
                FIELD(4, m_isAbstract),
                FIELD(2, m_components).of(EcsComponentDefinitionInheritance))

MIRROWEN_FIELDS(GameplayMergePathDefinition,
                FIELD(1, m_items),
                FIELD(3, m_extraCoinSpawnLevel),
                FIELD(4, m_name))

EntityLayer* GameEntityDefinition::GetDepthLayer() const {
  // Null in two cases: the item has no depth component, or the component's reference gives no
  // layer.
  const auto* depth = GetComponentDefinition<DepthComponent::Definition>();
  return depth ? depth->m_layer.value() : nullptr;
}

int32_t GameEntityDefinition::GetDepth() const {
  const EntityLayer* layer = GetDepthLayer();
  // So 0 can mean a layer of order 0 or no layer at all; GetDepthLayer tells the two apart.
  return layer ? layer->m_order : 0;
}

ViewTemplateComponent::Definition* GameEntityDefinition::GetViewTemplateDefinition() const {
  return GetComponentDefinition<ViewTemplateComponent::Definition>();
}

GameEntityDefinition* GameplayMergePathDefinition::GetDefinitionForLevel(int32_t level) const {
  // With three items, levels 0 to 2 are looked up, while -1 and 3 give null. The sign is tested
  // before the cast, which would turn -1 into a huge number.
  return level >= 0 && size_t(level) < m_items.size() ? m_items[size_t(level)].value() : nullptr;
}

int32_t GameplayMergePathDefinition::GetLevelForDefinition(const GameEntityDefinition* definition) const {
  // A null definition never enters the loop; otherwise it would match the first entry whose item
  // is missing.
  for (size_t level = 0; definition && level < m_items.size(); ++level) {
    // Compares addresses, and the lowest level wins if an item stands on the path twice.
    if (m_items[level].value() == definition) return int32_t(level);
  }
  return -1;
}

}  // namespace mirrowen
