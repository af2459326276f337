#pragma once

#include <vector>

#include "engine/Guid.h"
#include "engine/assets/Template.h"
#include "foundation/InjectionContext.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

// Whatever tells the player now and then how far it is: a quest, the tip jar, an event.
class IFeedbackCellNotifier {
 public:
  // The template of its note, where it has one of its own.
  virtual Guid GetCellTemplate() const { return {}; }

 protected:
  ~IFeedbackCellNotifier() = default;
};

// A small note that comes in for a moment. While there is something new to tell it stays.
class AbstractGameplayFeedbackCell : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  float m_showTime = 1.5f;

  // Null once that is gone.
  IFeedbackCellNotifier* owner() const { return m_owner.get(); }
  virtual void Initialise(IFeedbackCellNotifier& owner);
  void Progress();
  // Jumps for joy, where it has such a motion.
  void flash();
  // False keeps it there for now.
  virtual bool mayLeave() const { return true; }

 protected:
  virtual void UpdateVisuals() = 0;
  void update() override;

 private:
  Weak<IFeedbackCellNotifier> m_owner;
  float m_timeShown = 0;
};

// Holds the notes, one for each who has something to tell. The one that all can reach lies over everything:
// a popup that opens sends them away, and only what happens on it brings new ones.
class AbstractFeedbackCellController : public BaseLayerElement {
 public:
  static const ComponentType Type;
  static constexpr InjectionContext Context = InjectionContext::Meta;

  TemplateOf<AbstractGameplayFeedbackCell> m_defaultCellTemplate;

  // Shows the note, or has it tell what is new.
  void Notify(IFeedbackCellNotifier& notifier);
  // Null also while its template is being loaded.
  AbstractGameplayFeedbackCell* CellOf(const IFeedbackCellNotifier& notifier) const;

 protected:
  void update() override;

 private:
  struct Note {
    Weak<IFeedbackCellNotifier> notifier;
    Weak<AbstractGameplayFeedbackCell> cell;
    Ref<AssetLoad> load;
  };

  Note* find(const IFeedbackCellNotifier& notifier);
  void show(Note& note, AbstractGameplayFeedbackCell* cell);
  void showLoaded(AssetLoad& load);

  std::vector<Note> m_notes;
  size_t m_popups = 0;
};

}  // namespace mirrowen
