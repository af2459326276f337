#include "engine/Async.h"

#include "engine/Console.h"

namespace engine {

void Routine::resume() {
  if (m_owner && m_owner->destroyed()) {
    end();
  } else {
    m_handle.resume();
  }
}

void Routine::end() {
  // The routine lives in the frame that is freed here.
  const Ref<AsyncState> result = m_result;
  m_handle.destroy();
  result->finish();
}

void Routine::drop() {
  const Ref<AsyncState> result = m_result;
  m_handle.destroy();
  result->drop();
}

AsyncState::~AsyncState() {
  if (m_error && !m_errorKnown) Console::error(m_error);
}

void AsyncState::finish() {
  m_done = true;
  for (Routine* routine : std::exchange(m_waiting, {})) routine->resume();
}

void AsyncState::drop() {
  for (Routine* routine : std::exchange(m_waiting, {})) routine->drop();
}

void AsyncState::throwError() {
  if (!m_error) return;
  m_errorKnown = true;
  std::rethrow_exception(m_error);
}

void WaitingRoutines::resumeAll() {
  for (Routine* routine : std::exchange(m_routines, {})) routine->resume();
}

void WaitingRoutines::dropAll() {
  // What a routine frees may let others run and wait again.
  while (!m_routines.empty()) {
    Routine* routine = m_routines.back();
    m_routines.pop_back();
    routine->drop();
  }
}

}  // namespace engine
