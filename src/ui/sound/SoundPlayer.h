#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

// Plays the game's sounds by name.
class SoundPlayer : public Object {
 public:
  // The pitch rises with the level of what comes out.
  virtual void PlayMergeSound(float pitch) = 0;
  virtual void PlayRecipeSound() = 0;
  virtual void PlayGenerateSound() = 0;
  virtual void PlayWindowOpen() {}
  virtual void PlayWindowClosed() {}
  virtual void PlayButtonClick() {}
};

}  // namespace mirrowen
