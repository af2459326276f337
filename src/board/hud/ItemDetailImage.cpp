#include "board/hud/ItemDetailImage.h"

#include "board/items/RecipeModel.h"
#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardImageDisplay.h"

namespace mirrowen {

COMPONENT_TYPE(ItemDetailImage,
               Component,
               (m_rewardImageDisplay, m_lockedMark, m_currentMark, m_arrow, m_recipeIcon))

static void setActive(const Weak<SceneObject>& part, bool active) {
  if (part) part->setActive(active);
}

void ItemDetailImage::Initialize(const GameEntityDefinition& item,
                                 GameplayItemUIState state,
                                 bool showArrow) {
  const bool isLocked = state == GameplayItemUIState::Locked;
  const RecipeModel* recipes = Injection::Get<RecipeModel>();
  if (m_rewardImageDisplay) {
    m_rewardImageDisplay->Clear();
    if (!isLocked) m_rewardImageDisplay->SetGameEntity(item);
  }
  setActive(m_lockedMark, isLocked);
  setActive(m_currentMark, state == GameplayItemUIState::Current);
  setActive(m_arrow, showArrow);
  setActive(m_recipeIcon, !isLocked && recipes && !recipes->GetRecipesForEntity(item).empty());
}

}  // namespace mirrowen
