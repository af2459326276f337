#include "state/progression/ContentResponders.h"

#include "state/progression/ProgressionFrameworkItemIndex.h"

namespace mirrowen {

void addContentResponders(ProgressionFrameworkItemIndex& types) {
  types.Add<AreaUnlockResponderDefinition, AreaUnlockResponder>();
  types.Add<BoosterUnlockResponderDefinition, BoosterUnlockResponder>();
  types.Add<BubbleResponderDefinition, BubbleResponder>();
  types.Add<CameraPositionResponderDefinition, CameraPositionResponder>();
  types.Add<CharacterPoseResponderDefinition, CharacterPoseResponder>();
  types.Add<CustomerConfigResponderDefinition, CustomerConfigResponder>();
  types.Add<CutsceneResponderDefinition, CutsceneResponder>();
  types.Add<LiveOpEventResponderDefinition, LiveOpEventResponder>();
  types.Add<PopUpResponderDefinition, PopUpResponder>();
}

}  // namespace mirrowen
