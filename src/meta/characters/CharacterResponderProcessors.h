#pragma once

#include "meta/story/ResponderProcessorIndex.h"
#include "state/progression/ContentResponders.h"

namespace mirrowen {

// Somebody comes to the town, or leaves it.
class CharacterResponderProcessor final : public AbstractResponderProcessor<CharacterPoseResponder> {
  void Activate() override;
  void Deactivate() override;
};

// Other customers come from now on.
class CustomerConfigResponderProcessor final : public AbstractResponderProcessor<CustomerConfigResponder> {
  void Activate() override;
  void Deactivate() override { Activate(); }
};

// A bubble hangs over something in town.
class BubbleResponderProcessor final : public AbstractResponderProcessor<BubbleResponder> {
  void Activate() override;
  void Deactivate() override;
};

void addMapProcessors(ResponderProcessorIndex& processors);

}  // namespace mirrowen
