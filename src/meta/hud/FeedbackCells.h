#pragma once

#include <vector>

#include "engine/Guid.h"
#include "engine/assets/Template.h"
#include "foundation/InjectionContext.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

// What a note shows, as far as it is to be told from others.
struct FeedbackLook {
  const void* picture = nullptr;
  int32_t progress = 0, target = 0;
  bool operator==(const FeedbackLook&) const = default;
};

// Whatever tells the player now and then how far it is: a quest, the tip jar, an event.
class IFeedbackCellNotifier {
 public:
  // The template of its note, where it has one of its own.
  virtual Guid GetCellTemplate() const { return {}; }
  // For a note that can wait: until no lesson or scene is on, the shop is closed, there is room, and no other
  // has its picture. It never says what another one says already. Without a picture it has to be there at
  // once.
  virtual FeedbackLook GetLook() const { return {}; }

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
  // Others may be waiting for its place: it doesn't stay any longer for them.
  void Progress(bool stays = true);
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
  // For so many notes side by side.
  int32_t m_room = 2;
  // Long enough to read, while others wait.
  float m_shortShowTime = 2;

  // Shows the note as soon as it may come, or has it tell what is new.
  void Notify(IFeedbackCellNotifier& notifier);
  // Null also while it waits, or its template is being loaded.
  AbstractGameplayFeedbackCell* CellOf(const IFeedbackCellNotifier& notifier) const;

 protected:
  void update() override;

 private:
  struct Note {
    Weak<IFeedbackCellNotifier> notifier;
    Weak<AbstractGameplayFeedbackCell> cell;
    Ref<AssetLoad> load;
    bool isWaiting = true;
  };

  Note* find(const IFeedbackCellNotifier& notifier);
  bool mayCome(const IFeedbackCellNotifier& notifier) const;
  void begin(Note& note);
  void forgetSaid();
  void forgetGone();
  void show(Note& note, AbstractGameplayFeedbackCell* cell);
  void showLoaded(AssetLoad& load);

  std::vector<Note> m_notes;
  size_t m_popups = 0;
};

}  // namespace mirrowen
