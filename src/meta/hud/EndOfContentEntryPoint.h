#pragma once

#include "meta/hud/LiveOpsEntryPoint.h"

namespace mirrowen {

// For those who have seen all of the story: the event that goes on meanwhile, or a word about when there will
// be one.
class EndOfContentEntryPoint final : public LiveOpsEntryPoint {
 public:
  static const ComponentType Type;

  void Initialise() override;
  // The button.
  void ShowEvent();

 protected:
  void OnReturnToPool() override;

 private:
  void followEvent();
};

}  // namespace mirrowen
