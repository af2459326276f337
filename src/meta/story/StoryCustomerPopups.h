#pragma once

#include "engine/assets/Template.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class SceneObjectInstancePlaceholder;
class PopupInstance;
class LiveOpsTimer;
class MergerUIGoalsCustomerItem;
class StoryCustomerOrderDefinition;

// Somebody from the story stands at the stall. The player bids them welcome, and from then on their order
// waits at the board. There is one place for them: whoever comes while it is taken waits, and says so.
class StoryCustomerIntroPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // Null without a screen.
  static Ref<PopupInstance> ShowPopup(const StoryCustomerOrderDefinition& order);

  void OnGoButton();
  void OnMarketButton();

  Weak<SceneObjectInstancePlaceholder> m_customer;
  // What is shown while their place is free, and while it is taken.
  std::vector<Weak<SceneObject>> m_welcome, m_waits;

 private:
  Ref<const StoryCustomerOrderDefinition> m_definition;
};

// The card on which that customer will wait at the board.
class StoryCustomerReceivedPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  static Ref<PopupInstance> ShowPopup(const StoryCustomerOrderDefinition& order);

  TemplateOf<MergerUIGoalsCustomerItem> m_customerGoalTemplate;
  Weak<SceneObject> m_customerContainer;

 protected:
  void DoShow() override;
  void DoCompleteHide() override;

 private:
  Ref<const StoryCustomerOrderDefinition> m_definition;
  Weak<MergerUIGoalsCustomerItem> m_card;
};

// There is nothing left to do in the story for now.
class StoryEndOfContentPopup final : public PopupBase {
 public:
  static const ComponentType Type;

  // Until there is an event for those who are so far.
  Weak<SceneObject> m_timerWrapper;
  Weak<LiveOpsTimer> m_nextEndOfContentEventStartTimer;
  // While there is something to buy for the town, and once it has all of it.
  std::vector<Weak<SceneObject>> m_forSale, m_soldOut;

  void OnPlayNowPressed() { Close(); }
  void OnShopPressed();

 protected:
  void DoShow() override;
};

}  // namespace mirrowen
