#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class SceneObjectInstancePlaceholder;
class PopupInstance;
class RewardsPanel;
class StoryCustomerOrderDefinition;

// Somebody from the story stands at the stall. The player bids them welcome, and from then on their order
// waits at the board.
class StoryCustomerIntroPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // Null without a screen.
  static Ref<PopupInstance> ShowPopup(const StoryCustomerOrderDefinition& order);

  void OnGoButton();

  Weak<SceneObjectInstancePlaceholder> m_customer;

 private:
  Ref<const StoryCustomerOrderDefinition> m_definition;
};

// What that customer would like to have.
class StoryCustomerReceivedPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  static Ref<PopupInstance> ShowPopup(const StoryCustomerOrderDefinition& order);

  Weak<SceneObjectInstancePlaceholder> m_customer;
  Weak<RewardsPanel> m_items;
};

// There is nothing left to do in the story for now.
class StoryEndOfContentPopup final : public PopupBase {
 public:
  static const ComponentType Type;

  void OnPlayNowPressed() { Close(); }
};

}  // namespace mirrowen
