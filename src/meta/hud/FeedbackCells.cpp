/*
 * Shows short notes of progress and decides when they come and go. Notify updates a known note or
 * adds one, which either begins at once or waits; begin instantiates or loads its cell, and show
 * puts it on the layer. The controller's update clears out notes that are gone or already said,
 * hides those in the way and lets one waiting note in. A note is either waiting, and then needs a
 * notifier, or there, with a load or a cell. A hidden cell destroys itself, which frees its place.
 */
#include "meta/hud/FeedbackCells.h"

#include <algorithm>

#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/ITutorialManager.h"
#include "meta/MetaUpdateExecutor.h"
#include "store/IBank.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractGameplayFeedbackCell, AnimatedLayerElement, (m_showTime))
COMPONENT_TYPE(AbstractFeedbackCellController,
               BaseLayerElement,
               (m_defaultCellTemplate, m_room, m_shortShowTime))

void AbstractGameplayFeedbackCell::Initialise(IFeedbackCellNotifier& owner) {
  m_owner = &owner;
  UpdateVisuals();
}

void AbstractGameplayFeedbackCell::Progress(bool stays) {
  // Time starts afresh only when the caller wants the note to stay; with others waiting it runs on
  // and the note still leaves.
  if (stays) m_timeShown = 0;
  flash();
  UpdateVisuals();
}

void AbstractGameplayFeedbackCell::flash() {
  if (auto* animator = object().find<Animator>()) animator->setTrigger("Update");
}

void AbstractGameplayFeedbackCell::update() {
  // Time counts only while the cell may leave, so the full show time follows whatever held it.
  if (!mayLeave()) {
    m_timeShown = 0;
    return;
  }
  m_timeShown += float(world().time.delta);
  if (m_timeShown >= m_showTime && isShown()) Hide();
}

// In a lesson, or where the way out is just there: in a scene, and in the shop.
static bool isNoTimeForNotes() {
  const auto* scenes = Injection::Get<MetaUpdateExecutor>();
  const auto* bank = Injection::Get<IBank>();
  return isLessonOn() || (scenes && scenes->hasExecutors()) || (bank && bank->IsBankOpen());
}

AbstractFeedbackCellController::Note* AbstractFeedbackCellController::find(
    const IFeedbackCellNotifier& notifier) {
  const auto note = std::ranges::find_if(m_notes, [&](const Note& n) { return n.notifier == &notifier; });
  // Points into m_notes, so it mustn't be kept across a change of that list.
  return note == m_notes.end() ? nullptr : &*note;
}

AbstractGameplayFeedbackCell* AbstractFeedbackCellController::CellOf(
    const IFeedbackCellNotifier& notifier) const {
  // The cast only lets both share one lookup; nothing is changed through it.
  const Note* note = const_cast<AbstractFeedbackCellController*>(this)->find(notifier);
  return note ? note->cell.get() : nullptr;
}

bool AbstractFeedbackCellController::mayCome(const IFeedbackCellNotifier& notifier) const {
  const void* picture = notifier.GetLook().picture;
  // A note without a picture can't wait: it comes even in a lesson or when there is no room left.
  if (!picture) return true;
  const auto isThere = [](const Note& note) { return !note.isWaiting; };
  const auto isTwin = [&](const Note& note) {
    return isThere(note) && note.notifier && note.notifier->GetLook().picture == picture;
  };
  // Loading notes take up room too. With m_room at 2 and two there, a third waits, and so does one
  // whose picture is already shown.
  return !isNoTimeForNotes() && std::ranges::count_if(m_notes, isThere) < m_room &&
         std::ranges::none_of(m_notes, isTwin);
}

void AbstractFeedbackCellController::Notify(IFeedbackCellNotifier& notifier) {
  // First, so that a note whose cell is gone isn't taken for a known one and its notifier can get
  // a new cell.
  forgetGone();
  if (const Note* known = find(notifier)) {
    // A note that waits or loads has no cell to update; its cell reads the state of things when it
    // is initialised.
    if (known->cell) known->cell->Progress(std::ranges::none_of(m_notes, &Note::isWaiting));
    return;
  }
  // Asked before the new note joins the list, so that the answer rests on the others alone.
  const bool comesAtOnce = mayCome(notifier);
  Note& note = m_notes.emplace_back();
  note.notifier = &notifier;
  if (comesAtOnce) begin(note);
}

void AbstractFeedbackCellController::begin(Note& note) {
  // Set before loading, so the note holds its place while its cell is on the way.
  note.isWaiting = false;
  const Guid own = note.notifier->GetCellTemplate();
  if (own.empty()) return show(note, m_defaultCellTemplate.instantiate(object()));
  note.load = Injection::Need<Assets>().load(own);
  if (note.load->done()) return showLoaded(*note.load);
  note.load->completed.add(*this, [this](AssetLoad& load) { showLoaded(load); });
}

void AbstractFeedbackCellController::update() {
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  const size_t open = popups ? popups->GetActivePopups().size() : 0;
  // True only in the update in which the number of popups grows: from 1 to 2 it is, at 2 again or
  // back at 1 it isn't.
  const bool isCovered = std::exchange(m_popups, open) < open;
  if (isCovered) std::erase_if(m_notes, &Note::isWaiting);
  // forgetSaid only takes the notifier away, and forgetGone then removes the note. Both must run
  // before the search below, which dereferences the notifier of each waiting note.
  forgetSaid();
  forgetGone();
  // The oldest that can wait makes room for one that can't.
  auto tooMany = std::ranges::count(m_notes, false, &Note::isWaiting) - m_room;
  // Notes stand in order of arrival, so the count is used up on the oldest with a picture. With
  // four there and room for three, one is too many and the first such note is told to hide, if it
  // may leave.
  for (const Note& note : m_notes) {
    if (!note.cell) continue;
    const bool canWait = note.notifier && note.notifier->GetLook().picture;
    const bool isInTheWay = isCovered || (canWait && (isNoTimeForNotes() || tooMany-- > 0));
    if (isInTheWay && note.cell->mayLeave()) note.cell->Hide();
  }
  const auto next = std::ranges::find_if(
      m_notes, [this](const Note& note) { return note.isWaiting && mayCome(*note.notifier); });
  // One at most in an update; the next one is then judged with this one counted.
  if (next != m_notes.end()) begin(*next);
  if (std::ranges::none_of(m_notes, &Note::isWaiting)) return;
  for (const Note& note : m_notes) {
    // While someone waits, those shown get the short time. The minimum never lengthens a time that
    // is shorter already.
    if (note.cell) note.cell->m_showTime = std::min(note.cell->m_showTime, m_shortShowTime);
  }
}

void AbstractFeedbackCellController::forgetSaid() {
  for (Note& waiting : m_notes) {
    const bool isSaid =
        waiting.isWaiting && waiting.notifier && std::ranges::any_of(m_notes, [&](const Note& note) {
          return !note.isWaiting && note.notifier && note.notifier->GetLook() == waiting.notifier->GetLook();
        });
    // Not erased here, because both loops still run over the same list.
    if (isSaid) waiting.notifier.reset();
  }
}

void AbstractFeedbackCellController::forgetGone() {
  // A waiting note lives as long as its notifier, one that is there as long as its load or cell.
  // It may outlive its notifier while its cell is still seen.
  std::erase_if(m_notes,
                [](const Note& note) { return note.isWaiting ? !note.notifier : !note.cell && !note.load; });
}

void AbstractFeedbackCellController::showLoaded(AssetLoad& load) {
  for (Note& note : m_notes) {
    if (note.load != &load) continue;
    auto* source = dynamic_cast<const Template*>(load.asset());
    // With the load let go and no cell made, the next forgetGone drops the note. That covers a
    // notifier that is gone as well as an asset that is no template.
    note.load.reset();
    if (!note.notifier) return;  // a quest that was paid for meanwhile
    SceneObject* made = source ? &source->instantiate(object()) : nullptr;
    return show(note, made ? made->find<AbstractGameplayFeedbackCell>() : nullptr);
  }
}

void AbstractFeedbackCellController::show(Note& note, AbstractGameplayFeedbackCell* cell) {
  if (!cell) return Log::Error("There is no note to show how far something is.");
  note.cell = cell;
  // The cell needs its owner and content before it is placed and shown.
  cell->Initialise(*note.notifier);
  cell->Place(this);
  cell->Show();
  // Destroying the object empties the note's weak cell, by which forgetGone knows that the place
  // is free.
  cell->onHidden.add(
      *this, [](IUiShowHide& gone) { static_cast<AbstractGameplayFeedbackCell&>(gone).object().destroy(); });
}

}  // namespace mirrowen
