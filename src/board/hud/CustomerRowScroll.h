#pragma once

#include <utility>
#include <vector>

#include "board/hud/AbstractCoreDeeplinkItem.h"

namespace mirrowen {

class CustomerRowLayout;

// How far the row of customers is scrolled, beside the ScrollView that shows it. It begins with whole cards:
// of the shortcuts before the customers, only so many as leave most of it to these. There it stays, whoever
// comes and goes, until the player or somebody else moves it.
class CustomerRowScroll final : public Component {
 public:
  static const ComponentType Type;

  Weak<CustomerRowLayout> m_customers;

  bool isAtStart() const { return m_isAtStart; }
  bool isMoving() const;
  // All of it, where the row stands now.
  bool Sees(const AbstractMergerUIGoalsItem& card) const;

  // At once, to the very first card.
  void Reset();
  // Null for the start. Whoever is in sight already stays where they are.
  void ScrollTo(const AbstractMergerUIGoalsItem* card, float delay, float duration);
  // From 0, the very first card, to 1.
  void ScrollToValue(float value, float delay, float duration);

 protected:
  void onCreated() override;
  void update() override;

 private:
  ScrollView& view() const;
  // Of the row.
  float hiddenWidth() const;
  float offset() const;
  float findStart() const;
  std::vector<AbstractCoreDeeplinkItem*> shortcuts() const;
  // In the row, counted from its first card.
  std::pair<float, float> edgesOf(const AbstractMergerUIGoalsItem& card) const;
  bool isSeenFrom(float offset, const AbstractMergerUIGoalsItem& card) const;
  // The offset nearest to the wanted one, from one to another, at which a whole card comes first.
  float wholeCardNear(float wanted, float from, float to) const;

  float m_start = 0;
  bool m_isAtStart = true;
  Ref<Tween> m_tween;
};

}  // namespace mirrowen
