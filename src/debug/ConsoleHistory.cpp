/*
 * Listens to the console from construction on and keeps numbered copies of its entries, thinning
 * out plain ones first.
 */
#include "debug/ConsoleHistory.h"

#include <algorithm>

namespace mirrowen {

ConsoleHistory::ConsoleHistory() {
  constexpr int64_t lastEntries = 500;
  constexpr size_t mostEntries = 3000;
  Console::written().add(*this, [this](const ConsoleEntry& entry) {
    m_entries[m_count++] = {entry.level, std::string(entry.text), std::string(entry.stackTrace)};
    // With 501 entries written this looks up number 0, the one just outside the last 500. Warnings
    // and errors stay until the total passes 3000, when the lowest number goes.
    const auto old = m_entries.find(m_count - lastEntries - 1);
    if (old != m_entries.end() && old->second.level == ConsoleLevel::Log) m_entries.erase(old);
    if (m_entries.size() > mostEntries) m_entries.erase(m_entries.begin());
  });
}

std::string ConsoleHistory::Entry::ToString() const {
  if (level == ConsoleLevel::Log) return ":: " + text + "\n";
  if (level == ConsoleLevel::Warning) return "::[WARN] " + text + "\n";
  return "::[ERROR] " + text + "\n" + stackTrace + "\n";
}

std::string ConsoleHistory::GetFirstError() const {
  const auto first = std::ranges::find_if(
      m_entries, [](const auto& entry) { return entry.second.level == ConsoleLevel::Error; });
  return first == m_entries.end() ? "" : first->second.ToString();
}

}  // namespace mirrowen
