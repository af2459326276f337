/*
 * Holds the active restrictions and melts their answers into one yes or no per question. Each
 * query hands a small function to combine, which asks every restriction in the list and picks the
 * strongest answer. Questions about the player's input go through isInputRestricted, which also
 * refuses when nobody has an opinion but someone confines input; hints, charge timers and
 * generators use the combined answer directly.
 */
#include "board/grid/BoardRestrictions.h"

#include <algorithm>

#include "foundation/CollectionUtil.h"

namespace mirrowen {

using Restriction = AbstractBoardRestriction;
using Result = RestrictionResult;

void BoardRestrictions::AddBoardRestriction(Ref<AbstractBoardRestriction> restriction) {
  // Added twice, a restriction is still held once, so a single removal is enough to lift it.
  if (!contains(m_restrictions, restriction)) {
    m_restrictions.push_back(std::move(restriction));
  }
}

void BoardRestrictions::RemoveBoardRestriction(AbstractBoardRestriction& restriction) {
  std::erase(m_restrictions, &restriction);
}

template <class Ask>
Result BoardRestrictions::combine(Ask ask) const {
  // The answers are separate bits, so they can be gathered with "or" and tested from strong to
  // weak. Allow with Disallow gives 1 | 4 = 5, which holds the Allow bit and allows; Optional with
  // Disallow gives 6 and disallows.
  int32_t all = 0;
  for (const Ref<Restriction>& restriction : m_restrictions) all |= int32_t(ask(*restriction));
  for (const Result strongest : {Result::Allow, Result::Disallow}) {
    if (all & int32_t(strongest)) return strongest;
  }
  // Only None (0) or Optional (2) can be left here.
  return Result(all);
}

template <class Ask>
bool BoardRestrictions::isInputRestricted(Ask ask) const {
  const Result result = combine(ask);
  // Optional lets the input through even while the player is confined; None does not.
  return result == Result::Disallow || (result == Result::None && HasInputRestrictions());
}

bool BoardRestrictions::HasInputRestrictions() const {
  return std::ranges::any_of(m_restrictions, [](const auto& r) { return r->confinesInput(); });
}

bool BoardRestrictions::IsSelectionRestricted(GameEntity& item) const {
  return isInputRestricted([&](const Restriction& r) { return r.CanBeSelected(item); });
}

bool BoardRestrictions::IsDragStartRestricted(GameEntity& item) const {
  return isInputRestricted([&](const Restriction& r) { return r.CanStartDrag(item); });
}

bool BoardRestrictions::IsDragEndRestricted(GameEntity& start, GameEntity& target) const {
  return isInputRestricted([&](const Restriction& r) { return r.CanEndDrag(start, target); });
}

bool BoardRestrictions::IsDragEndRestricted(GameEntity& start, GameGridNode& node) const {
  return isInputRestricted([&](const Restriction& r) { return r.CanEndDrag(start, node); });
}

bool BoardRestrictions::IsMergeEndRestricted(GameEntity& start, GameEntity& target) const {
  return isInputRestricted([&](const Restriction& r) { return r.CanMerge(start, target); });
}

bool BoardRestrictions::IsActivationRestricted(GameEntity& item) const {
  return isInputRestricted([&](const Restriction& r) { return r.CanActivate(item); });
}

bool BoardRestrictions::IsStoragePutRestricted(GameEntity& item) const {
  return isInputRestricted([&](const Restriction& r) { return r.CanStoragePut(item); });
}

bool BoardRestrictions::IsHintRestricted() const {
  // Silence is no refusal here, even when input is confined.
  return combine([](const Restriction& r) { return r.CanHint(); }) == Result::Disallow;
}

bool BoardRestrictions::IsChargeTimerRestricted() const {
  return combine([](const Restriction& r) { return r.CanChargeTimerFinish(); }) == Result::Disallow;
}

bool BoardRestrictions::IsGeneratorRestricted(GameEntity& generator) const {
  // Allow has another sense for generators: the restriction claims this one and may dictate what
  // it makes.
  return combine([&](const Restriction& r) { return r.IsGeneratorRestricted(generator); }) == Result::Allow;
}

template <class Take>
GameEntityDefinition* BoardRestrictions::nextGeneration(GameEntity& generator, Take take) const {
  for (const Ref<Restriction>& restriction : m_restrictions) {
    // Each restriction is asked for itself, since the combined answer would not tell which one
    // claims the generator. One that claims it but has nothing to give is passed over for the
    // next.
    if (restriction->IsGeneratorRestricted(generator) != Result::Allow) continue;
    if (GameEntityDefinition* next = take(*restriction)) return next;
  }
  return nullptr;
}

GameEntityDefinition* BoardRestrictions::PeekGeneratorRestriction(GameEntity& generator) const {
  return nextGeneration(generator,
                        [&](Restriction& r) { return r.PeekNextGenerationRestriction(generator); });
}

GameEntityDefinition* BoardRestrictions::PopGeneratorRestriction(GameEntity& generator) {
  // Stops at the first restriction that yields something, so those added later keep what they
  // have.
  return nextGeneration(generator, [&](Restriction& r) { return r.PopNextGenerationRestriction(generator); });
}

}  // namespace mirrowen
