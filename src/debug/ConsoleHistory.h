#pragma once

#include <map>
#include <string>

#include "engine/Console.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// What the console has told since the start, for reports: the last 500 entries, and of errors and warnings
// some thousand.
class ConsoleHistory final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  struct Entry {
    engine::ConsoleLevel level;
    std::string text, stackTrace;

    std::string ToString() const;
  };
  ConsoleHistory();

  // By their numbers, counted from the start.
  const std::map<int64_t, Entry>& entries() const { return m_entries; }
  // Empty when nothing went wrong.
  std::string GetFirstError() const;

 private:
  std::map<int64_t, Entry> m_entries;
  int64_t m_count = 0;
};

}  // namespace mirrowen
