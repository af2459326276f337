#pragma once

#include "meta/story/ResponderProcessorIndex.h"
#include "state/progression/ContentResponders.h"

namespace mirrowen {

// Opens a popup that the story names. The story may wait until it is gone; else it waits until all is quiet.
class PopUpResponderProcessor final : public AbstractResponderProcessor<PopUpResponder> {
 protected:
  void Activate() override;
  void Deactivate() override { End(); }
};

}  // namespace mirrowen
