/*
 * Declares the rules a tutorial step can lay on the board. TutorialBoardRestriction supplies the
 * comparison with a target, and the rules built on it override just the questions they care about,
 * leaving the others to AbstractBoardRestriction. Targets are fixed at construction; only the
 * generator rule changes afterwards, as its items are used up. RestrictBoard keeps a rule whose
 * confinesInput is false even after the tutorial has let go.
 */
#pragma once

#include <deque>

#include "board/grid/BoardRestrictions.h"
#include "meta/tutorials/TutorialObjectHandler.h"

namespace mirrowen {

// What a step of a tutorial lets the player do on the board. Where it names no object, any will do.

class TutorialBoardRestriction : public AbstractBoardRestriction {
 protected:
  using Target = Ref<ITutorialObjectHandler>;
  static RestrictionResult check(const GameEntity& item, const Target& target);
  static RestrictionResult check(const GameGridNode& node, const Target& target);
  // Refused when either side is.
  static RestrictionResult both(RestrictionResult start, RestrictionResult end) {
    // Allow with Optional gives Optional, Optional with Allow gives Allow, and Allow with Disallow
    // gives Disallow: unless the start is refused, the end decides.
    return start == RestrictionResult::Disallow ? start : end;
  }
};

class BoardSelectionRestriction final : public TutorialBoardRestriction {
 public:
  explicit BoardSelectionRestriction(Target target) : m_target(std::move(target)) {}
  RestrictionResult CanBeSelected(GameEntity& item) const override;

 private:
  const Target m_target;
};

class BoardDragRestriction : public TutorialBoardRestriction {
 public:
  BoardDragRestriction(Target start, Target end) : m_start(std::move(start)), m_end(std::move(end)) {}
  // Goes by the start alone, so with a named start the end item can't be selected.
  RestrictionResult CanBeSelected(GameEntity& item) const override { return check(item, m_start); }
  RestrictionResult CanStartDrag(GameEntity& item) const override;
  RestrictionResult CanEndDrag(GameEntity& start, GameEntity& target) const override {
    return both(check(start, m_start), check(target, m_end));
  }
  // For the node only the target's tiles count, so a drag can end where no item lies.
  RestrictionResult CanEndDrag(GameEntity& start, GameGridNode& node) const override {
    return both(check(start, m_start), check(node, m_end));
  }

 private:
  const Target m_start, m_end;
};

// One item is dragged onto the other, not the other way round.
class BoardMergeRestriction final : public BoardDragRestriction {
 public:
  using BoardDragRestriction::BoardDragRestriction;
  // Stricter than the base: the end item is refused even when no start is named, where the base
  // would answer Optional.
  RestrictionResult CanBeSelected(GameEntity& item) const override { return CanStartDrag(item); }
  RestrictionResult CanMerge(GameEntity& start, GameEntity& target) const override;
  using BoardDragRestriction::CanEndDrag;
  // Declaring this overload hides the base's node version, so the using line above is needed to
  // keep both callable.
  RestrictionResult CanEndDrag(GameEntity& start, GameEntity& target) const override;
};

class BoardObjectActivationRestriction final : public TutorialBoardRestriction {
 public:
  explicit BoardObjectActivationRestriction(Target target) : m_target(std::move(target)) {}
  RestrictionResult CanBeSelected(GameEntity& item) const override { return check(item, m_target); }
  RestrictionResult CanActivate(GameEntity& item) const override { return check(item, m_target); }

 private:
  const Target m_target;
};

// Selecting, starting the drag and putting into storage all go by the target; where a drag ends is
// not ruled here.
class BoardObjectStoragePutRestriction final : public TutorialBoardRestriction {
 public:
  explicit BoardObjectStoragePutRestriction(Target target) : m_target(std::move(target)) {}
  RestrictionResult CanBeSelected(GameEntity& item) const override { return check(item, m_target); }
  RestrictionResult CanStartDrag(GameEntity& item) const override { return check(item, m_target); }
  RestrictionResult CanStoragePut(GameEntity& item) const override { return check(item, m_target); }

 private:
  const Target m_target;
};

// The generator gives these items, one after the other.
class GeneratorObjectRestriction final : public TutorialBoardRestriction {
 public:
  GeneratorObjectRestriction(Target target, std::deque<GameEntityDefinition*> items)
      : m_target(std::move(target)), m_restrictionQueue(std::move(items)) {}
  bool confinesInput() const override { return false; }
  // Once the queue is empty the rule answers None and has no more say, though it may still be
  // registered.
  RestrictionResult IsGeneratorRestricted(GameEntity& generator) const override {
    return m_restrictionQueue.empty() ? RestrictionResult::None : check(generator, m_target);
  }
  GameEntityDefinition* PeekNextGenerationRestriction(GameEntity& generator) const override;
  GameEntityDefinition* PopNextGenerationRestriction(GameEntity& generator) override;

 private:
  const Target m_target;
  std::deque<GameEntityDefinition*> m_restrictionQueue;
};

class DefaultHintObjectRestriction final : public AbstractBoardRestriction {
 public:
  bool confinesInput() const override { return false; }
  RestrictionResult CanHint() const override { return RestrictionResult::Disallow; }
};

// Has no target, so the refusal holds for all charge timers alike.
class DefaultChargeTimerRestriction final : public AbstractBoardRestriction {
 public:
  bool confinesInput() const override { return false; }
  RestrictionResult CanChargeTimerFinish() const override { return RestrictionResult::Disallow; }
};

}  // namespace mirrowen
