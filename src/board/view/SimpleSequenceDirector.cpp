/*
 * Plays the timeline of one sequence for a move, and knows whether it or a sequence nested in it
 * is still running. Initialize picks the timeline, readies the selectors below the object and
 * collects the items to hide. Play hides them and starts the timeline; lateUpdate counts the time
 * and ends it all through complete, as Stop does. Between Play and complete m_isActive is true,
 * and outside that span isPlaying is false.
 */
#include "board/view/SimpleSequenceDirector.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/IGridHandler.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "engine/World.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

COMPONENT_TYPE(SimpleSequenceDirector,
               Component,
               (m_playableSequence, m_sequenceShort, m_sequenceSwap, m_ignoreGameSpeed, m_autoHideSelectors))

PlayerMoveEntity* SimpleSequenceDirector::ownerEntity() const {
  return static_cast<PlayerMoveEntity*>(m_ownerEntity.get());
}

void SimpleSequenceDirector::Initialize(PlayerMoveEntity& move, const SequenceGroupData* filter) {
  m_ownerEntity = &move;
  m_timeline = timelineFor(move);
  m_isFiltered = filter != nullptr;
  // Without a filter the old content stays in m_filter, but accepts looks at m_isFiltered first.
  if (filter) m_filter = *filter;
  m_selectors.clear();
  // The move is set by now, and every selector is readied before the loop further down asks some
  // of them for their data.
  for (auto* selector : object().findAllBelow<AbstractSequenceSelector>(Inactive::Include)) {
    selector->Initialize(*this);
    m_selectors.push_back(selector);
  }
  m_hiddenEntities.clear();
  for (const Weak<AbstractSequenceSelector>& selector : m_autoHideSelectors) {
    if (!selector) continue;
    for (const SequenceGroupData& group : selector->GetData()) {
      for (const EntityItemData& item : group.items) m_hiddenEntities.push_back(item.entity);
    }
  }
}

PlayableDirector* SimpleSequenceDirector::timelineFor(const PlayerMoveEntity& move) const {
  const auto* trigger = move.find<TriggerComponent>();
  // The short timeline goes before the swap, even for a fall with a target. A variant that isn't
  // set is passed over, down to m_playableSequence.
  if (m_sequenceShort && trigger && has(trigger->flag, TriggerFlags::Hit)) return m_sequenceShort.get();
  const auto* fall = move.find<DropdownItemAction>();
  return m_sequenceSwap && fall && fall->target ? m_sequenceSwap.get() : m_playableSequence.get();
}

bool SimpleSequenceDirector::accepts(const EntityItemData& item) const {
  const GameGridNode* node = item.entity ? NodeOf(*item.entity) : nullptr;
  return !m_isFiltered || contains(m_filter.nodes, node) ||
         std::ranges::any_of(m_filter.items, [&](const auto& accepted) {
           return accepted.entity == item.entity || accepted.target == item.entity;
         });
}

bool SimpleSequenceDirector::accepts(const GameGridNode& node) const {
  return !m_isFiltered || contains(m_filter.nodes, &node);
}

void SimpleSequenceDirector::SetDelay(float seconds) { m_delay = std::max(seconds, 0.f); }
void SimpleSequenceDirector::SetSpeed(float speed) {
  // A speed of 0.2 becomes 0.5, so the division in isPlayingSelf can't meet a zero from here. The
  // timeline itself gets the speed in Play.
  m_speed = m_ignoreGameSpeed ? 1 : std::max(speed, 0.5f);
}

void SimpleSequenceDirector::Play() {
  m_isActive = true;
  m_playedFor = 0;
  setHidden(true);
  if (!m_timeline) return;
  m_timeline->m_speed = m_speed;
  m_timeline->stop();
  // The delay is in real seconds, but the timeline runs at m_speed: 0.5 seconds at speed 2 start
  // it at -1, and it reaches 0 after half a second.
  m_timeline->setTime(-m_delay * m_speed);
  m_timeline->play();
}

void SimpleSequenceDirector::Stop() {
  if (m_timeline) m_timeline->stop();
  complete();
}

// A timeline that waits or repeats itself must not hold the board for ever.
bool SimpleSequenceDirector::isPlayingSelf() const {
  if (!m_timeline || !m_timeline->playing()) return false;
  // A timeline of 2 seconds at speed 0.5 with a delay of 0.5 may take 4 + 0.5 + 0.3 = 4.8 seconds.
  // A speed above 1 doesn't shorten the limit.
  const double longest = m_timeline->duration() / std::min(m_speed, 1.f) + m_delay + 0.3;
  return m_playedFor <= longest;
}

bool SimpleSequenceDirector::isPlayingNested() const {
  return std::ranges::any_of(m_nested, [](const auto& nested) { return nested && nested->isPlaying(); });
}

bool SimpleSequenceDirector::isPlaying() const {
  return m_isActive && object().activeInHierarchy() && (isPlayingSelf() || isPlayingNested());
}

std::string SimpleSequenceDirector::FindWhatIsPlaying() const {
  const auto answer = [](bool is) { return std::string(is ? "True" : "False"); };
  std::string text = "Self " + answer(isPlayingSelf()) + "\nNested: " + answer(isPlayingNested());
  if (!isPlayingNested()) return text;
  for (const Weak<SimpleSequenceDirector>& nested : m_nested) {
    if (!nested) continue;
    text += "\nn: " + nested->object().name + " = " + answer(nested->isPlaying()) +
            " (active: " + answer(nested->object().activeInHierarchy()) + ")";
    if (nested->isPlaying()) text += "\n" + nested->FindWhatIsPlaying();
  }
  return text;
}

void SimpleSequenceDirector::lateUpdate() {
  if (!m_isActive) return;
  // After a slow frame it isn't late: it only has yet to show what came in that time.
  m_playedFor += std::min(world().time.delta, 0.1);
  // Only a timeline past its limit is stopped here. Nested sequences may go on, and complete waits
  // for them.
  if (m_timeline && m_timeline->playing() && !isPlayingSelf()) m_timeline->stop();
  if (!isPlaying()) complete();
}

void SimpleSequenceDirector::complete() {
  // A second call does nothing, such as the Stop on the way back to the pool after a normal end.
  if (!std::exchange(m_isActive, false)) return;
  setHidden(false);
  for (const Weak<SimpleSequenceDirector>& nested : std::exchange(m_nested, {})) {
    if (!nested) continue;
    // Stopped before it is destroyed, so that a nested sequence shows its own hidden items again.
    nested->Stop();
    nested->object().destroy();
  }
}

void SimpleSequenceDirector::setHidden(bool hidden) const {
  for (const Weak<GameEntity>& item : m_hiddenEntities) {
    // An item that died in the meantime stays hidden at the end.
    if (!item || (!hidden && item->has<DeadComponent>())) continue;
    if (auto* shown = EntityViewUtility::GetSceneObject(*item)) shown->object().setActive(!hidden);
  }
}

}  // namespace mirrowen
