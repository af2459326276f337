/*
 * Answers the state questions shared by elements and layers and lets callers await the end of a
 * motion. Each of the two waits has at most one source, made by the first who waits, shared by
 * later ones and finished by raiseShown, raiseHidden or endWaits. A state already reached gives a
 * wait that is over.
 */
#include "ui/framework/IUiShowHide.h"

namespace mirrowen {

using State = UiShowHideState;

bool IUiShowHide::isShown() const { return state() == State::Showing || state() == State::Shown; }

bool IUiShowHide::isVisible() const {
  return isShown() || state() == State::Hiding || state() == State::Closing;
}

static Async<> wait(std::optional<AsyncSource<>>& source) {
  if (!source) source.emplace();
  return source->async();
}

static Async<> noWait() {
  AsyncSource<> source;
  source.finish();
  return source.async();
}

static void finish(std::optional<AsyncSource<>>& source) {
  // Emptied before it finishes, so that whoever wakes up and waits again gets a new source.
  if (auto finished = std::exchange(source, std::nullopt)) finished->finish();
}

Async<> IUiShowHide::ShowAsync() {
  Show();
  return state() == State::Shown ? noWait() : wait(m_shown);
}

Async<> IUiShowHide::HideAsync() {
  Hide();
  return untilHidden();
}

Async<> IUiShowHide::untilHidden() {
  return state() == State::Hidden || state() == State::Closed ? noWait() : wait(m_hidden);
}

void IUiShowHide::raiseShown() {
  onShown.raise(*this);
  finish(m_shown);
}

void IUiShowHide::raiseHidden() {
  onHidden.raise(*this);
  finish(m_hidden);
}

void IUiShowHide::endWaits() {
  finish(m_shown);
  finish(m_hidden);
}

}  // namespace mirrowen
