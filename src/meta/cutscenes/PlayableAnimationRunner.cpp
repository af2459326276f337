/*
 * Lets a queue play an animation without knowing its kind. PlayableAnimationRunner wraps the queue
 * item that fits the definition, passes Start and Cancel on to it, and ends when it completes.
 * TimelineAnimator does the work for timelines, through the director of an object on the map.
 */
#include "meta/cutscenes/PlayableAnimationRunner.h"

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "engine/SceneObject.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Log.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/map/CMSObjectMapper.h"

namespace mirrowen {

TimelineAnimator::TimelineAnimator(const TimelineAnimationDefinition& definition)
    : m_definition(&definition) {}

TimelineAnimator::~TimelineAnimator() = default;

void TimelineAnimator::Execute() {
  const MapSceneObjectDefinition* const row = m_definition->m_timelineObject.value();
  const SceneObject* const shown = row ? CMSObjectMapper::GetObjectForCMSItem(*row) : nullptr;
  m_playableDirector = shown ? shown->find<PlayableDirector>() : nullptr;
  if (!m_playableDirector) return End();
  m_playableDirector->stopped.add(*this, [this](PlayableDirector&) {
    // The director belongs to the map object and may be played again, so the listener goes before
    // End() and can't end this item twice.
    m_playableDirector->stopped.remove(*this);
    End();
  });
  m_playableDirector->play();
}

void TimelineAnimator::OnCancel() {
  if (m_playableDirector) m_playableDirector->stop();
}

static Ref<AbstractQueueItem> makeAnimation(PlayableAnimationDefinition& definition) {
  if (auto* scene = dynamic_cast<CutsceneDefinition*>(&definition)) return make<CutsceneQueueItem>(*scene);
  if (const auto* timeline = dynamic_cast<const TimelineAnimationDefinition*>(&definition))
    return make<TimelineAnimator>(*timeline);
  // Any other kind gives null, and Execute() then ends at once so that the queue isn't held up.
  return nullptr;
}

PlayableAnimationRunner::PlayableAnimationRunner(PlayableAnimationDefinition& definition)
    : m_animation(makeAnimation(definition)) {}

PlayableAnimationRunner::~PlayableAnimationRunner() = default;

void PlayableAnimationRunner::Execute() {
  if (!m_animation) return End();
  // Added before Start(), because a timeline without a director may end right inside it.
  m_animation->onComplete.add(*this, [this](AbstractQueueItem&) { End(); });
  m_animation->Start();
}

void PlayableAnimationRunner::OnCancel() {
  if (m_animation) m_animation->Cancel();
}

}  // namespace mirrowen
