#pragma once

#include "board/hud/AbstractCoreDeeplinkItem.h"
#include "ui/effects/FlyTargets.h"

namespace mirrowen {

class ItemQueueManager;
class RewardImageDisplay;

// What the player got and the board had no room for: the next item, and how many there are. A tap puts it
// onto a free cell. New ones fly here.
class CoreDeeplinkRewardQueueItem final : public AbstractCoreDeeplinkItem,
                                          public IFlyTarget,
                                          public IGameplayScreenDeeplink {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_rewardImageDisplay;
  Weak<Label> m_itemCounter;
  // Its trigger "NewItem" tells that one was taken.
  Weak<Animator> m_animator;

  // That of the open board, or null.
  static CoreDeeplinkRewardQueueItem* OfOpenBoard();

  void SetGameplayScreenController(GameplayScreenController& screen) override;
  GameplayScreenController* GetGameplayScreenController() const override;

  void ActivateListeners() override;
  bool ShouldBeShown() const override;
  void OnDeeplinkButtonClicked() override;

  SceneObject& GetTarget() override { return object(); }

 protected:
  void DoShow() override;

 private:
  const ItemQueueManager* queue() const;
  void catchUp();
  void showNextItem();

  Weak<GameplayScreenController> m_controller;
  bool m_hasNews = false;
  size_t m_shownCount = 0;
};

}  // namespace mirrowen
