/*
 * Moves a director's time forward and tells the clips below its object what that means for them.
 * play() gathers the clips and registers advance() with the world; from there step() cuts the way
 * into pieces, and show() starts, updates and ends clips. Their callbacks may stop, replay or move
 * the director in the middle of this, which is why m_playing and m_hasJumped are checked again and
 * again. A clip's m_clipRuns remembers a start that still awaits its end.
 */
#include "engine/timeline/PlayableDirector.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/animation/Animator.h"

namespace engine {

COMPONENT_TYPE(TimelineClip, Component, (m_from, m_to, m_target))
COMPONENT_TYPE(PlayableDirector,
               Component,
               (m_duration, m_playOnAwake, m_loop, m_unscaled, m_speed, m_clearUsedAnimators))

SceneObject* TimelineClip::target() const {
  SceneObject* const part = m_target.wasSet() ? m_target.get() : &m_director->object();
  return m_director->bound(part);
}

float TimelineClip::progress() const {
  // An empty or reversed span has no length to divide by, so it counts as 0 before m_from and as 1
  // from there on.
  if (m_to <= m_from) return m_director->time() < m_from ? 0 : 1;
  return std::clamp(float(m_director->time() - m_from) / (m_to - m_from), 0.f, 1.f);
}

void PlayableDirector::onEnabled() {
  if (m_playOnAwake) play();
}

static void collectClips(const SceneObject& object, std::vector<Weak<TimelineClip>>& clips) {
  for (const Ref<Component>& component : object.components()) {
    if (auto* clip = dynamic_cast<TimelineClip*>(component.get())) clips.push_back(clip);
  }
  for (const Ref<SceneObject>& child : object.children()) {
    // A child with a director of its own is left out with all below it, so its clips stay with
    // that director.
    if (!child->find<PlayableDirector>()) collectClips(*child, clips);
  }
}

void PlayableDirector::takeClips() {
  m_clips.clear();
  collectClips(object(), m_clips);
  for (const Weak<TimelineClip>& clip : m_clips) clip->m_director = this;
}

double PlayableDirector::duration() const {
  if (m_duration > 0) return m_duration;
  std::vector<Weak<TimelineClip>> below;
  if (m_clips.empty()) collectClips(object(), below);  // it has not played yet
  double duration = 0;
  for (const Weak<TimelineClip>& clip : m_clips.empty() ? below : m_clips) {
    if (clip) duration = std::max(duration, double(clip->m_to));
  }
  return duration;
}

void PlayableDirector::play() {
  if (m_playing) return;
  takeClips();
  if (atEnd()) m_time = 0;
  m_playing = true;
  m_hasJumped = true;
  setAnimatorsRest(true);
  world().animate.add(*this, [this] { advance(); });
  played.raise(*this);
}

void PlayableDirector::stop() {
  if (!m_playing) return;
  m_playing = false;
  world().animate.remove(*this);
  setAnimatorsRest(false);
  // Walks a copy, since clipEnded() may play the director again and refill m_clips. The flag is
  // cleared first, so a nested call can't end a clip twice.
  for (const Weak<TimelineClip>& clip : std::vector(m_clips)) {
    if (clip && std::exchange(clip->m_clipRuns, false)) clip->clipEnded();
  }
  // Ends with this call. Who plays the director again from a listener, and waits, waits for the next end.
  const AsyncSource<> end = finished() ? std::exchange(m_end, {}) : AsyncSource<>();
  stopped.raise(*this);
}

void PlayableDirector::setAnimatorsRest(bool rest) const {
  if (!m_clearUsedAnimators) return;
  for (const auto& [part, actual] : m_bindings) {
    if (!actual) continue;
    for (Animator* animator : actual->findAllBelow<Animator>(Inactive::Include)) animator->setResting(rest);
  }
}

// Going from 1 to 10, a running clip from 0 to 3 ends and one from 2 to 4 is passed; an idle one
// from 0 to 3 gets no call, as it began before the jump. Running clips that end after the new time
// are left to show().
void PlayableDirector::setTime(double time) {
  const double from = std::exchange(m_time, time);
  m_hasJumped = true;
  // What is over later has the last word.
  std::vector<Weak<TimelineClip>> clips = m_clips;
  std::ranges::stable_sort(clips, {}, [](const auto& clip) { return clip ? clip->m_to : 0; });
  for (const Weak<TimelineClip>& clip : clips) {
    if (!clip || clip->m_to > time) continue;
    if (std::exchange(clip->m_clipRuns, false)) {
      clip->clipEnded();
    } else if (clip->m_from >= from) {
      clip->clipPassed();
    }
  }
}

void PlayableDirector::skipToEnd() {
  if (!m_playing) takeClips();
  // Whoever leads back to an earlier time while it plays has no say any more.
  const bool wasPlaying = std::exchange(m_playing, false);
  setTime(duration());
  if (!wasPlaying) return;
  // stop() returns at once unless the director counts as playing.
  m_playing = true;
  stop();
}

void PlayableDirector::bind(SceneObject& part, SceneObject* actual) {
  // Wakes the animators under the old bindings before these change; those under the new ones are
  // laid to rest afterwards.
  if (m_playing) setAnimatorsRest(false);
  std::erase_if(m_bindings, [&](const auto& binding) { return !binding.first || binding.first == &part; });
  if (actual) m_bindings.emplace_back(&part, actual);
  if (m_playing) setAnimatorsRest(true);
}

SceneObject* PlayableDirector::bound(SceneObject* part) const {
  for (const auto& [known, actual] : m_bindings) {
    if (known == part) return actual.get();
  }
  const SceneObject* parent = object().parent();
  const auto* above = parent ? parent->findAbove<PlayableDirector>() : nullptr;
  return above ? above->bound(part) : part;
}

void PlayableDirector::advance() {
  if (!m_playing) return;
  const Ref<PlayableDirector> self(this);
  if (std::exchange(m_hasJumped, false)) {
    show();
  } else {
    m_passed += m_unscaled ? world().time.unscaledDelta : world().time.delta;
    // A loop waits here with m_passed kept, so the time gathered is spent in one go later.
    if (m_loop && world().time.isCalm()) return;
    const double to = std::min(m_time + std::exchange(m_passed, 0) * m_speed, duration());
    if (m_time >= to) show();  // a clip may wait for something while the time stands still
    while (m_playing && !m_hasJumped && m_time < to) step(to);
  }
  if (!m_playing || m_hasJumped || !atEnd()) return;
  m_loop ? setTime(0) : stop();
}

// On the way from 1 to 2, a clip from 1.2 to 1.7 makes three steps, to 1.2, 1.7 and 2, so even a
// long frame shows it.
void PlayableDirector::step(double to) {
  for (const Weak<TimelineClip>& clip : m_clips) {
    if (!clip) continue;
    for (const double moment : {clip->m_from, clip->m_to}) {
      if (moment > m_time && moment < to) to = moment;
    }
  }
  m_time = to;
  show();
}

void PlayableDirector::show() {
  // A clip may take the director elsewhere, or change what it plays.
  for (size_t i = 0; i < m_clips.size() && m_playing && !m_hasJumped; ++i) {
    const Ref<TimelineClip> clip = m_clips[i].lock();
    if (!clip) continue;
    // The end is exclusive, but a clip from 2 to 2 counts as inside at exactly 2; otherwise it
    // would never start.
    const bool isInside = clip->m_from <= m_time && (m_time < clip->m_to || m_time == clip->m_from);
    const bool wasInside = std::exchange(clip->m_clipRuns, isInside);
    if (isInside && !wasInside) clip->clipStarted();
    // clipStarted() may have stopped the director, which has then ended this clip and cleared the
    // flag.
    if (isInside && clip->m_clipRuns) clip->clipUpdated();
    if (!isInside && wasInside) clip->clipEnded();
  }
}

}  // namespace engine
