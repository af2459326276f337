#pragma once

#include "meta/hud/LiveOpsEntryPoint.h"

namespace mirrowen {

// For those who have seen all of the story: the event that goes on meanwhile, or a word about when there will
// be one.
class EndOfContentEntryPoint final : public LiveOpsEntryPoint {
 public:
  static const ComponentType Type;

  // The player's rank and stars, seen while there is a ranking. They may be missing.
  Weak<SceneObject> m_ranking;
  Weak<Label> m_rankDisplay, m_starsDisplay;

  void Initialise() override;
  // Once an event is over, the button already has the place that it keeps for the next one.
  TimeSpan GetTimeLeft() const override;
  // The button.
  void ShowEvent();

 private:
  void followEvent();
  void showRanking() const;
};

}  // namespace mirrowen
