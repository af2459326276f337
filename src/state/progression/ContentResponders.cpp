/*
 * Names responders after the content they play and registers which responder class goes with which
 * definition class.
 */
#include "state/progression/ContentResponders.h"

#include "state/progression/ProgressionFrameworkItemIndex.h"

namespace mirrowen {

// Without content the name is empty; otherwise it is the row id held by the reference.
std::string AreaUnlockResponder::displayName() const { return content() ? content()->m_area.rowId() : ""; }

std::string BubbleResponder::displayName() const { return content() ? content()->m_bubble.rowId() : ""; }

std::string CharacterPoseResponder::displayName() const {
  // Either the content or the character it refers to can be missing, and both end in an empty
  // name.
  const CharacterDefinition* character = content() ? content()->m_character.value() : nullptr;
  if (!character) return {};
  const std::string name = character->m_displayName.GetKeyText();
  // A character whose display name has no key goes by its id.
  return name.empty() ? character->id() : name;
}

std::string CutsceneResponder::displayName() const { return content() ? content()->m_cutscene.rowId() : ""; }

// The definition comes first in each pair. It must be the one the responder's content() casts to,
// since an unrelated class would make that null.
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
