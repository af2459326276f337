#pragma once

#include "engine/assets/Template.h"
#include "meta/hud/FeedbackCells.h"

namespace mirrowen {

class CountedProgressBar;
class Quest;
class RewardImageDisplay;

// What a quest is about, as a picture. Some kinds of quests always have the same.
class BaseQuestTargetDisplay : public Component {
 public:
  static const ComponentType Type;
  virtual void CreateDisplay(const Quest&) {}
};

// The things that it wants.
class GameEntityQuestTargetDisplay final : public BaseQuestTargetDisplay {
 public:
  static const ComponentType Type;

  TemplateOf<RewardImageDisplay> m_itemTemplate;
  Weak<SceneObject> m_container;

  void CreateDisplay(const Quest& quest) override;
};

// What is to be earned or spent, and beside it a customer when he is the one who pays.
class CurrencyQuestTargetDisplay final : public BaseQuestTargetDisplay {
 public:
  static const ComponentType Type;

  TemplateOf<RewardImageDisplay> m_itemTemplate;
  Weak<SceneObject> m_container, m_customer;

  void CreateDisplay(const Quest& quest) override;
};

// From the first thing of a path to the last.
class MergePathQuestTargetDisplay final : public BaseQuestTargetDisplay {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_firstItem, m_lastItem;

  void CreateDisplay(const Quest& quest) override;
};

// The place for one of these, which the quest's content names.
class QuestTargetPlaceholder final : public Component {
 public:
  static const ComponentType Type;
  void Setup(const Quest& quest);
};

// Tells the player on the board how far a quest is.
class QuestFeedbackCell final : public AbstractGameplayFeedbackCell {
 public:
  static const ComponentType Type;

  Weak<QuestTargetPlaceholder> m_target;
  Weak<CountedProgressBar> m_progress;
  Weak<SceneObject> m_doneMark;

  void Initialise(IFeedbackCellNotifier& owner) override;

 protected:
  void UpdateVisuals() override;
};

}  // namespace mirrowen
