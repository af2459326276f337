#pragma once

namespace mirrowen {

// What can hold back the story: the game day at which it stops for now.
class IContentGateProvider {
 public:
  virtual bool HasStoryContentGateDefined() const = 0;
  virtual int StoryContentGate() const = 0;  // -1 when none is defined

 protected:
  ~IContentGateProvider() = default;
};

}  // namespace mirrowen
