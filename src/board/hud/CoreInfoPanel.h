#pragma once

#include <vector>

#include "board/hud/ItemActions.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

class MergerUIBuybackPanel;

// Tells about the selected item: what it is, what becomes of it, and what can be done with it now at which
// price. It follows the item while that lives. After a sale it offers the item back. Else it is empty, and
// pale.
class CoreInfoPanel final : public BaseLayerElement {
 public:
  static const ComponentType Type;

  Weak<CanvasGroup> m_group;
  Weak<SceneObject> m_item;  // all that is about the selected item
  Weak<SceneObject> m_hint;  // while nothing is, and no lesson wants anything else
  Weak<MergerUIBuybackPanel> m_buyback;
  Weak<Label> m_name, m_description, m_openingTime, m_timeLeft;
  // In the order of ItemAction. What costs or brings something has a CurrencyButtonContent.
  std::vector<Weak<Button>> m_actions;
  // Plays when the same item is selected again.
  Weak<PlayableDirector> m_highlight;

  // Null when none is selected, or when it is gone.
  GameEntity* target() const;
  // The screen calls it by itself for what the player selects.
  void SetItem(GameEntity& item);
  void PingRepeatedSelection();

  // A tap on the panel.
  void OnInfoButton();

 protected:
  void onCreated() override;
  void update() override;

 private:
  void press(ItemAction action);
  void showItem(GameEntity& item);
  void showOffers();

  Weak<GameEntity> m_previewedEntity;
  std::vector<ItemOffer> m_offers;
  bool m_isOutdated = false;
  // Since the item was selected.
  bool m_hasAdFailed = false;
};

}  // namespace mirrowen
