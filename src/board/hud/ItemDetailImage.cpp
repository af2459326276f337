#include "board/hud/ItemDetailImage.h"

#include "board/items/RecipeModel.h"
#include "content/data/gameplay/Recipes.h"
#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/canvas/Image.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardImageDisplay.h"

namespace mirrowen {

COMPONENT_TYPE(ItemDetailImage,
               Component,
               (m_rewardImageDisplay, m_lockedMark, m_currentMark, m_arrow, m_recipeIcon))

void ItemDetailImage::Initialize(const GameEntityDefinition& item,
                                 GameplayItemUIState state,
                                 bool showArrow) {
  const bool isLocked = state == GameplayItemUIState::Locked;
  const RecipeModel& recipes = Injection::Need<RecipeModel>();
  if (m_rewardImageDisplay) {
    m_rewardImageDisplay->Clear();
    if (!isLocked) m_rewardImageDisplay->SetGameEntity(item);
  }
  setActive(m_lockedMark, isLocked);
  setActive(m_currentMark, state == GameplayItemUIState::Current);
  setActive(m_arrow, showArrow);
  if (!m_recipeIcon) return;
  const auto known = recipes.GetRecipesForEntity(item);
  m_recipeIcon->object().setActive(!known.empty());
  if (!known.empty()) m_recipeIcon->m_color = known.front()->m_highlightColor;
}

}  // namespace mirrowen
