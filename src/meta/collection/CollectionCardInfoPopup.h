#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class CardDefinition;
class CollectionCardUIElement;
class CollectionCurrencyDisplay;

// A card from near, and what it takes to turn it gold: more of the same, or points.
class CollectionCardInfoPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<CollectionCardUIElement> m_card;
  Weak<CollectionCurrencyDisplay> m_points;
  Weak<SceneObject> m_message;
  Weak<Label> m_messageText, m_cost;
  Weak<Button> m_buy;
  Weak<PlayableDirector> m_gild;

  static void ShowPopup(const CardDefinition& card);
  void Setup(const CardDefinition& card);
  // With points, for a card that isn't gold.
  bool CanPay() const;
  // The button.
  void OnPrestigeButton();

 protected:
  void DoShow() override;

 private:
  void RefreshUI();
};

}  // namespace mirrowen
