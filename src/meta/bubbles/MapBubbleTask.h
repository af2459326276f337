#pragma once

#include "foundation/ModuleTask.h"
#include "meta/bubbles/BubbleController.h"

namespace mirrowen {

class IGoalChildNode;

// Keeps a bubble over whoever the current task of the story is about, or over the place, until the player
// begins the task. Other bubbles hang where the story says.
class MapBubbleTask final : public IModuleTask, public ISecondaryConstructTask {
 public:
  void SecondaryConstruct() override;

 private:
  void refresh();
  void showThoseOfStory();
  IBubbleOwner* findOwner() const;

  Weak<BubbleController> m_bubbleController;
  Weak<const IGoalChildNode> m_begunTask;
};

}  // namespace mirrowen
