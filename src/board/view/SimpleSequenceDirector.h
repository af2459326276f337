#pragma once

#include <string>
#include <vector>

#include "board/view/SequenceSelectors.h"

namespace mirrowen {

// Plays the timeline that shows a move, and hides the items that are to appear in its course until it is
// over. Its clips may play further sequences; it is only over when these are. Directors stand on pooled
// objects and play move after move.
class SimpleSequenceDirector final : public Component {
 public:
  static const ComponentType Type;

  Weak<PlayableDirector> m_playableSequence;
  // Where there is one: what plays instead for a powerup that another has hit, and for one that falls and
  // changes places with what it lands on.
  Weak<PlayableDirector> m_sequenceShort, m_sequenceSwap;
  // Its own pace, whoever plays it.
  bool m_ignoreGameSpeed = false;
  std::vector<Weak<AbstractSequenceSelector>> m_autoHideSelectors;

  PlayerMoveEntity* ownerEntity() const;
  float speed() const { return m_speed; }

  // `filter` narrows all selectors down to the items and cells of one group.
  void Initialize(PlayerMoveEntity& move, const SequenceGroupData* filter = nullptr);
  bool isFiltered() const { return m_isFiltered; }
  bool accepts(const EntityItemData& item) const;
  bool accepts(const GameGridNode& node) const;

  void SetDelay(float seconds);
  void SetSpeed(float speed);
  void Play();
  void Stop();
  bool isPlaying() const;
  // For testers: why it isn't over.
  std::string FindWhatIsPlaying() const;

  // Counts as a part of this sequence from now on, and ends with it.
  void RegisterNestedInstance(SimpleSequenceDirector& nested) { m_nested.push_back(&nested); }

 protected:
  void lateUpdate() override;

 private:
  PlayableDirector* timelineFor(const PlayerMoveEntity& move) const;
  bool isPlayingSelf() const;
  bool isPlayingNested() const;
  void setHidden(bool hidden) const;
  void complete();

  Weak<Object> m_ownerEntity;
  Weak<PlayableDirector> m_timeline;
  bool m_isFiltered = false;
  SequenceGroupData m_filter;
  std::vector<Weak<AbstractSequenceSelector>> m_selectors;
  std::vector<Weak<GameEntity>> m_hiddenEntities;
  std::vector<Weak<SimpleSequenceDirector>> m_nested;
  float m_delay = 0, m_speed = 1;
  double m_playedFor = 0;
  bool m_isActive = false;
};

}  // namespace mirrowen
