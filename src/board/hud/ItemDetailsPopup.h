#pragma once

#include <set>
#include <vector>

#include "board/hud/ItemDetailImage.h"
#include "engine/assets/Template.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

// Explains an item: the way that it goes, as far as the player has found it, and what it makes, or will make
// one level further.
class ItemDetailsPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<Label> m_itemName, m_itemLevel;
  // Where it comes from; of what can't be merged, what it is for, in place of the level.
  Weak<Label> m_itemDescription;
  Weak<RewardImageDisplay> m_currentItemImage;
  TemplateOf<ItemDetailImage> m_itemImageTemplate;
  // Where the cells stand; each wrapper comes and goes with its list.
  Weak<SceneObject> m_pathItemParent;
  Weak<SceneObject> m_generatorWrapper, m_generatorItemParent;
  Weak<SceneObject> m_generatorNextLevelWrapper, m_generatorNextLevelItemParent;

  // Over the shop, while that is open. Generators have a popup of their own; for who looks ahead, also what
  // merges into one.
  static void ShowPopup(const GameEntityDefinition& item, bool looksAhead = false);
  void Setup(const GameEntityDefinition& item);

 protected:
  void DoCompleteClose() override;

 private:
  using Items = std::set<const GameEntityDefinition*>;

  void clear();
  // Null for a popup without such cells.
  ItemDetailImage* addCell(const Weak<SceneObject>& parent);
  void showPath(const GameEntityDefinition& item);
  // Nothing, when all of it is among `known`. Gives back what the generator makes.
  Items showOutputs(const GameEntityDefinition* generator,
                    const Items& known,
                    const Weak<SceneObject>& wrapper,
                    const Weak<SceneObject>& parent);

  std::vector<SceneObject*> m_itemImages;
};

}  // namespace mirrowen
