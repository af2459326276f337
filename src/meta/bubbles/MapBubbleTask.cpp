/*
 * Keeps at most one progression bubble, over the character or object of the current story node. An
 * executed story step, a loaded map scene, refreshed characters, a started cutscene and a
 * completed tutorial all lead to refresh(), which asks findOwner() anew and then closes or adds
 * the bubble to match. Apart from that, the active bubble responders of the player level and of
 * the story path are started on construction and again after each scene load.
 */
#include "meta/bubbles/MapBubbleTask.h"

#include "content/CMSService.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/characters/CharacterResponderProcessors.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/cutscenes/CutsceneRunner.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/MapManager.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/ProgressionTaskState.h"
#include "meta/tutorials/TutorialManager.h"

namespace mirrowen {

void MapBubbleTask::SecondaryConstruct() {
  auto& progression = Injection::Need<ProgressionManager>();
  progression.storyProgressionPath()->onStepExecuted.add(
      *this, [this](ProgressionTimeline&, ProgressionNode&, ProgressionStep) { refresh(); });
  // An object is another one each time that its scene is loaded.
  Injection::Need<MapManager>().sceneIndex().onMapSceneLoaded.add(*this, [this](MapScene&) {
    refresh();
    showThoseOfStory();
  });
  hearMeta<CharactersRefreshedEvent>(*this, [this](const auto&) { refresh(); });
  hearMeta<CutsceneStartedEvent>(*this, [this](const CutsceneStartedEvent& event) {
    // Stored before refresh(), so that findOwner() already passes over this node, even if its
    // Started step isn't completed yet. A cutscene without a task leaves the earlier value alone.
    if (event.runner->task()) m_begunTask = &event.runner->task()->storyNode();
    refresh();
  });
  Injection::Need<TutorialManager>().onActiveTutorialCompleted.add(*this, [this] { refresh(); });
  refresh();
  showThoseOfStory();
}

// What the story puts over places, as soon as those are there.
void MapBubbleTask::showThoseOfStory() {
  const auto& progression = Injection::Need<ProgressionManager>();
  const ProgressionTimeline* const timelines[] = {progression.playerLevel(),
                                                  progression.storyProgressionPath()};
  for (const ProgressionTimeline* timeline : timelines) {
    for (const auto& responder : timeline->responders.GetActiveResponders<BubbleResponder>()) {
      const auto processor = make<BubbleResponderProcessor>();
      processor->SetResponder(*responder, ResponderProcessorAction::Activate);
      processor->Start();
    }
  }
}

IBubbleOwner* MapBubbleTask::findOwner() const {
  if (Injection::Need<TutorialManager>().isTeaching()) return nullptr;
  const auto* const node = dynamic_cast<const IGoalChildNode*>(
      Injection::Need<ProgressionManager>().storyProgressionPath()->path().currentNode());
  if (!node || node == m_begunTask.get() || node->HasCompletedStep(ProgressionStep::Started)) return nullptr;
  if (const CharacterDefinition* who = node->referenceCharacter()) {
    // A character who isn't in the index, or isn't placed, doesn't end the search: the node's
    // reference object is tried next.
    MapCharacter* const character = Injection::Need<MapManager>().characterIndex().GetObject(*who);
    if (character && character->isPlaced()) return character;
  }
  const auto* const object = dynamic_cast<const MapSceneObjectDefinition*>(node->referenceObject());
  return object ? CMSObjectMapper::GetIDForCMSItem(*object) : nullptr;
}

void MapBubbleTask::refresh() {
  IBubbleOwner* const owner = findOwner();
  // An unchanged owner keeps its bubble, so frequent refreshes don't make it appear again. For
  // another owner, or none, the old bubble is closed and the pointer cleared, without which the
  // check below would stop the new one from being made.
  if (m_bubbleController && m_bubbleController->owner() != owner) {
    m_bubbleController->Close();
    m_bubbleController = nullptr;
  }
  auto& bubbles = Injection::Need<WorldBubblesController>();
  if (!owner || m_bubbleController) return;
  const BubbleDefinition* const kind = CMS::settings()->m_bubbleDefinitions->GetById("progression");
  if (!kind) return Log::Error("There is no bubble \"progression\"");
  m_bubbleController = bubbles.AddBubble(*owner, *kind);
  if (m_bubbleController) m_bubbleController->Show();
}

}  // namespace mirrowen
