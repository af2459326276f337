/*
 * Runs a timeline as one step of a queue: it listens for the stop before it plays, ends when the
 * director has finished, and on completion removes its listener before stopping the director.
 */
#include "foundation/TimelineQueueItem.h"

#include "engine/timeline/PlayableDirector.h"

namespace mirrowen {

TimelineQueueItem::TimelineQueueItem(PlayableDirector* director) : playableDirector(director) {}

void TimelineQueueItem::Execute() {
  if (!playableDirector || !playableDirector->running()) return End();
  playableDirector->stopped.add(*this, [this](PlayableDirector& director) {
    if (director.finished()) End();
  });
  playableDirector->play();
}

void TimelineQueueItem::OnComplete() {
  if (!playableDirector) return;
  playableDirector->stopped.remove(*this);
  playableDirector->stop();
}

bool TimelineQueueItem::Skip() {
  if (playableDirector) playableDirector->skipToEnd();
  return true;
}

}  // namespace mirrowen
