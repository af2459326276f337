#pragma once

#include "board/hud/AbstractMergerUIGoalsItem.h"

namespace mirrowen {

class GameplayScreenController;

// A card beside the customers that leads somewhere: to what waits for a free cell, to the next task, to an
// event. It is there only while it has something to offer.
class AbstractCoreDeeplinkItem : public AbstractMergerUIGoalsItem, public IUiShowHideInterceptor {
 public:
  static const ComponentType Type;

  // To whatever decides whether it is there, in the name of m_changes.
  virtual void ActivateListeners() = 0;
  virtual void DeactivateListeners() { m_changes.stopListening(); }
  virtual bool ShouldBeShown() const = 0;
  // It holds something out that can be taken now.
  virtual bool hasReward() const { return false; }
  // A tap on the button of its template.
  virtual void OnDeeplinkButtonClicked() = 0;

  // Lets it come or go as it should.
  void CheckVisibility();

  bool CanShow(IUiShowHide&) override { return ShouldBeShown(); }

 protected:
  void DoPlace() override;
  void onDestroyed() override;

  Object m_changes;
};

// For shortcuts that act on the screen they stand in.
class IGameplayScreenDeeplink {
 public:
  virtual void SetGameplayScreenController(GameplayScreenController& screen) = 0;
  virtual GameplayScreenController* GetGameplayScreenController() const = 0;

 protected:
  ~IGameplayScreenDeeplink() = default;
};

}  // namespace mirrowen
