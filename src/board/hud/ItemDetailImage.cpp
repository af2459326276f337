/*
 * Fills one cell that pictures an item or a group of items. Both Initialize overloads turn their
 * input into a list and pass it to show(), which sets picture, marks, arrow and recipe icon from
 * scratch, so a cell can be filled again.
 */
#include "board/hud/ItemDetailImage.h"

#include "board/items/RecipeModel.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/Recipes.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/canvas/Image.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/hud/RewardImageDisplay.h"

namespace mirrowen {

COMPONENT_TYPE(ItemDetailImage,
               Component,
               (m_rewardImageDisplay, m_lockedMark, m_currentMark, m_arrow, m_recipeIcon))

std::vector<const GameEntityDefinition*> ItemsOf(const SpawnDefinitionItem& group) {
  std::vector<const GameEntityDefinition*> items;
  for (const Ref<LevelLayoutItem>& place : group.m_items) {
    // Empty places, and places without an item, are skipped, so the list can be shorter than the
    // group or even empty.
    if (const GameEntityDefinition* item = place ? place->GetGameEntityDefinition() : nullptr)
      items.push_back(item);
  }
  return items;
}

void ItemDetailImage::Initialize(const GameEntityDefinition& item,
                                 GameplayItemUIState state,
                                 bool showArrow) {
  show({&item}, state, showArrow);
}

void ItemDetailImage::Initialize(const SpawnDefinitionItem& group,
                                 GameplayItemUIState state,
                                 bool showArrow) {
  show(ItemsOf(group), state, showArrow);
}

void ItemDetailImage::show(const std::vector<const GameEntityDefinition*>& items,
                           GameplayItemUIState state,
                           bool showArrow) {
  const bool isLocked = state == GameplayItemUIState::Locked;
  const RecipeModel& recipes = Injection::Need<RecipeModel>();
  if (m_rewardImageDisplay) {
    m_rewardImageDisplay->Clear();
    // A locked cell stays without a picture and shows only the mark, which keeps the item unknown
    // to the player.
    if (!isLocked) m_rewardImageDisplay->SetGameEntity(items);
  }
  setActive(m_lockedMark, isLocked);
  setActive(m_currentMark, state == GameplayItemUIState::Current);
  setActive(m_arrow, showArrow);
  // Picture, marks and arrow are already set by now, so a cell without the icon is still usable.
  if (!m_recipeIcon) return Log::Error("This guy has no recipe icon: " + object().name);
  m_recipeIcon->object().setActive(false);
  // The first item that has a recipe decides: the icon takes the colour of its first recipe, and
  // later items are not looked at.
  for (const GameEntityDefinition* item : items) {
    const auto known = recipes.GetRecipesForEntity(*item);
    if (known.empty()) continue;
    m_recipeIcon->object().setActive(true);
    m_recipeIcon->m_color = known.front()->m_highlightColor;
    break;
  }
}

}  // namespace mirrowen
