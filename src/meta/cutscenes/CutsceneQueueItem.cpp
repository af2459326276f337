/*
 * Runs a cutscene, or the return of the unlocked characters, as one step of an execution queue. A
 * cutscene's step lasts from Execute() until its runner raises onComplete.
 */
#include "meta/cutscenes/CutsceneQueueItem.h"

#include "board/BoardEvents.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/cutscenes/CutsceneRunner.h"
#include "meta/story/ProgressionTaskState.h"
#include "meta/story/StoryProgressionNodes.h"

namespace mirrowen {

CutsceneQueueItem::CutsceneQueueItem(CutsceneDefinition& definition,
                                     ProgressionTaskState* task,
                                     bool startsLevel)
    : m_definition(&definition), m_task(task), m_startsLevel(startsLevel) {}

CutsceneQueueItem::~CutsceneQueueItem() = default;

void CutsceneQueueItem::Execute() {
  m_runner = make<CutsceneRunner>(*m_definition, m_task.get());
  // Set before Activate(): a cutscene that is loaded but has no steps shuts down inside that call,
  // so the flag and the listener below must already be in place.
  m_runner->keepsFade = m_startsLevel;
  m_runner->SetupDefaultHides();
  m_runner->onComplete.add(*this, [this](CutsceneRunner&) {
    // The board is asked for before End() hands control back to the queue.
    if (m_startsLevel) tellMeta(GameEvents::RequestPlayCore(BoardId(BoardId::Default)));
    End();
  });
  m_runner->Activate();
}

void CutsceneQueueItem::OnCancel() {
  if (m_runner) m_runner->Shutdown();
}

void CharacterRefreshQueueItem::Execute() {
  Injection::Need<MapManager>().characterIndex().SetupUnlockedCharacters();
  tellMeta(CharactersRefreshedEvent());
  End();
}

}  // namespace mirrowen
