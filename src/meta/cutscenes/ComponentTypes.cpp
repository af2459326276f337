/*
 * Lists the component types of cutscenes and chats in one table, which is handed out as a span of
 * pointers.
 */
#include "meta/cutscenes/ComponentTypes.h"

#include "meta/chat/ChatDisplay.h"
#include "meta/chat/ChatNodeInstances.h"
#include "meta/cutscenes/CutsceneObjects.h"
#include "meta/cutscenes/CutsceneScreens.h"
#include "meta/cutscenes/CutsceneVideo.h"

namespace mirrowen {

std::span<const ComponentType* const> cutsceneTypes() {
  // The array has to be static, because the span that is returned only points into it and owns
  // nothing. A new component of this kind needs its include above and an entry here to be part of
  // the span. The entries are addresses of the static Type members, so building the table copies
  // no type and needs no work at run time.
  static constexpr const ComponentType* types[] = {&ChatDisplay::Type,
                                                   &ChatNodeInputInstance::Type,
                                                   &ChatNodeTemplateInstance::Type,
                                                   &ChatNodeTextInstance::Type,
                                                   &CutsceneEndOfDayScreen::Type,
                                                   &CutsceneFade::Type,
                                                   &CutsceneObject::Type,
                                                   &CutsceneObjectCloseAfterAnimation::Type,
                                                   &CutsceneObjectCloseAfterCutsceneFinishes::Type,
                                                   &CutsceneObjectSelfClosing::Type,
                                                   &CutsceneObjectSkippableAnimation::Type,
                                                   &CutsceneOverlay::Type,
                                                   &CutsceneVideo::Type,
                                                   &IntroCutsceneObject::Type,
                                                   &OstrelVideoRunner::Type};
  return types;
}

}  // namespace mirrowen
