#include "meta/cutscenes/ComponentTypes.h"

#include "meta/chat/ChatDisplay.h"
#include "meta/chat/ChatNodeInstances.h"
#include "meta/cutscenes/CutsceneScreens.h"

namespace mirrowen {

std::span<const ComponentType* const> cutsceneTypes() {
  static constexpr const ComponentType* types[] = {&ChatDisplay::Type,
                                                   &ChatNodeInputInstance::Type,
                                                   &ChatNodeTemplateInstance::Type,
                                                   &ChatNodeTextInstance::Type,
                                                   &CutsceneEndOfDayScreen::Type,
                                                   &CutsceneFade::Type,
                                                   &CutsceneOverlay::Type};
  return types;
}

}  // namespace mirrowen
