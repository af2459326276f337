#pragma once

#include "meta/rewards/MergerRewardUISequenceQueue.h"

namespace mirrowen {

class LiveOpEvent;

// Events that end together say goodbye on one screen. Each has its say when it comes to its end, and the
// screen comes as soon as all have.
class LiveOpFarewells {
 public:
  explicit LiveOpFarewells(const std::vector<Ref<LiveOpEvent>>& events) : m_events(events) {}

  // Others end with it. On a board each event ends by itself, for who asks for it; but what has begun in town
  // is finished there, since the counters wait for it.
  bool Include(const LiveOpEvent& event) const;
  // With all that it still brings, or null.
  void Say(const LiveOpEvent& event, const Ref<MergerRewardUISequenceQueue>& flight);
  bool HaveBegun() const { return !m_words.empty(); }
  void Show();

 private:
  const std::vector<Ref<LiveOpEvent>>& m_events;  // all that run
  std::string m_words;
  std::vector<Ref<MergerRewardUISequenceQueue>> m_flights;
};

}  // namespace mirrowen
