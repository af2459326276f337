#pragma once

#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace engine {
class SceneObject;
}

namespace mirrowen {

class GameEntityDefinition;

// Short texts that rise from something on the screen and say why it can't be done.
class ScreenBannerController : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual void ShowBoardFull(SceneObject& target) = 0;
  virtual void ShowRecharging(SceneObject& target) = 0;
  virtual void ShowChestAlreadyOpening(SceneObject& target) = 0;
  virtual void ShowStorageFull(SceneObject& target) = 0;
  virtual void ShowCantStoreItem(SceneObject& target) = 0;
  virtual void ShowNoItemsToClone(SceneObject& target) = 0;
  virtual void ShowNoItemsToSplit(SceneObject& target) = 0;
  virtual void ShowNoActiveGeneratorTimers(SceneObject& target) = 0;
  virtual void ShowBoardStuck(SceneObject& target) = 0;
  virtual void ShowItemRequiredBanner(SceneObject& target, const GameEntityDefinition& item) = 0;
};

}  // namespace mirrowen
