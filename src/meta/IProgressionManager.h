#pragma once

#include <string>

#include "foundation/InjectionContext.h"

namespace mirrowen {

class ProgressionNode;

// Where the player stands in the story and among the levels. In the meta game's context.
class IProgressionManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // The nodes where the player stands; null before the progression is evaluated.
  virtual const ProgressionNode* currentPlayerLevel() const = 0;
  virtual const ProgressionNode* currentStoryNode() const = 0;
  // By an address in the story, such as "3.Intro" or "3.5"; null when it leads nowhere.
  virtual const ProgressionNode* GetStoryNodeFromAddress(const std::string& address) const = 0;

 protected:
  ~IProgressionManager() = default;
};

}  // namespace mirrowen
