/*
 * Carries out what story responders ask for on the map: a person comes or goes, customers are
 * changed, a bubble is shown or closed. addMapProcessors ties each kind of responder to its
 * processor. Whatever they find, the processors here call End() before they return, also when a
 * responder has no content or names nobody. Who holds a person is kept in
 * MapCharacter::activeResponder, which CharacterHandlingTask also fills at the start.
 */
#include "meta/characters/CharacterResponderProcessors.h"

#include "content/data/settings/BubbleSettings.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/characters/MapCustomerManager.h"
#include "meta/cutscenes/CutsceneEvents.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/MapManager.h"

namespace mirrowen {

void CharacterResponderProcessor::Activate() {
  auto& map = Injection::Need<MapManager>();
  CharacterDefinition* const who =
      responder().content() ? responder().content()->m_character.value() : nullptr;
  if (who) {
    // The entry is made here if the person has none yet. It gets its responder before it is
    // activated and loaded, and the event goes out last, so listeners find the person already set
    // up.
    MapCharacter& character = map.characterIndex().GetOrCreate(*who).first;
    character.activeResponder = &responder();
    map.characterIndex().ActivateCharacter(character);
    character.Load();
    tellMeta(CharactersRefreshedEvent());
  }
  End();
}

void CharacterResponderProcessor::Deactivate() {
  auto& map = Injection::Need<MapManager>();
  const CharacterDefinition* const who =
      responder().content() ? responder().content()->m_character.value() : nullptr;
  // Looks the person up without creating an entry: whoever has none has nothing to leave.
  MapCharacter* const character = who ? map.characterIndex().GetObject(*who) : nullptr;
  // Unloaded with the next frame, unless another responder lets the same person stay.
  if (character && character->activeResponder.get() == &responder())
    map.characterIndex().DeactivateCharacter(*character);
  End();
}

void CustomerConfigResponderProcessor::Activate() {
  Injection::Need<MapCustomerManager>().ChangeCustomersNow();
  End();
}

// Null without content, without an owner, or when the owner is no scene object of the map. Callers
// check for null before they use it.
static CMSMapObjectID* ownerOf(const BubbleResponder& responder) {
  const auto* const content = responder.content();
  const auto* const owner =
      content ? dynamic_cast<const MapSceneObjectDefinition*>(content->m_owner.value()) : nullptr;
  return owner ? CMSObjectMapper::GetIDForCMSItem(*owner) : nullptr;
}

static const BubbleDefinition* kindOf(const BubbleResponder& responder) {
  return responder.content() ? responder.content()->m_bubble.value() : nullptr;
}

void BubbleResponderProcessor::Activate() {
  auto& bubbles = Injection::Need<WorldBubblesController>();
  CMSMapObjectID* const owner = ownerOf(responder());
  const BubbleDefinition* const kind = kindOf(responder());
  // A bubble of the same kind that already hangs there is left alone, so activating twice does not
  // add a second. AddBubble may give null, and then nothing is shown.
  if (owner && kind && !bubbles.GetBubble(*owner, *kind)) {
    if (BubbleController* bubble = bubbles.AddBubble(*owner, *kind)) bubble->Show();
  }
  End();
}

void BubbleResponderProcessor::Deactivate() {
  const CMSMapObjectID* const owner = ownerOf(responder());
  const BubbleDefinition* const kind = kindOf(responder());
  // The next task may have one there, too.
  BubbleController* const bubble =
      owner && kind ? Injection::Need<WorldBubblesController>().GetBubble(*owner, *kind) : nullptr;
  if (bubble) bubble->Close();
  End();
}

void addMapProcessors(ResponderProcessorIndex& processors) {
  processors.Add<CharacterPoseResponder, CharacterResponderProcessor>();
  processors.Add<CustomerConfigResponder, CustomerConfigResponderProcessor>();
  processors.Add<BubbleResponder, BubbleResponderProcessor>();
}

}  // namespace mirrowen
