/*
 * Fills a map once, in the constructor, from a JSON object, and answers lookups from that map.
 * set() and remove() work in memory and raise m_changed when the map really differs; save() then
 * replaces the whole file. A file that could not be read raises m_isUnreadable, which blocks
 * writing for the rest of the run.
 */
#include "engine/Preferences.h"

#include <nlohmann/json.hpp>

#include "engine/Console.h"
#include "engine/Files.h"

namespace engine {

Preferences::Preferences(std::filesystem::path file) : m_file(std::move(file)) {
  std::optional<std::string> text;
  try {
    text = readFile(m_file);
  } catch (const std::exception& e) {
    m_isUnreadable = true;
    Console::error("The preferences can't be read, and stay as they are: " + std::string(e.what()));
  }
  if (!text) return;
  try {
    const nlohmann::json values = nlohmann::json::parse(*text);
    for (const auto& [key, value] : values.items()) {
      // Values of other kinds, such as fractions or booleans, are passed over, so the next save
      // that writes drops them from the file.
      if (value.is_number_integer()) m_values[key] = value.get<int64_t>();
      if (value.is_string()) m_values[key] = value.get<std::string>();
    }
  } catch (const std::exception& e) {
    // m_isUnreadable stays false here: text that doesn't parse is replaced by the next changed
    // save.
    Console::error("The preferences start anew: " + std::string(e.what()));
  }
}

int64_t Preferences::getInt(const std::string& key, int64_t otherwise) const {
  const auto found = m_values.find(key);
  const int64_t* value = found == m_values.end() ? nullptr : std::get_if<int64_t>(&found->second);
  return value ? *value : otherwise;
}

std::string Preferences::getText(const std::string& key, const std::string& otherwise) const {
  const auto found = m_values.find(key);
  const std::string* value = found == m_values.end() ? nullptr : std::get_if<std::string>(&found->second);
  return value ? *value : otherwise;
}

void Preferences::remove(const std::string& key) { m_changed |= m_values.erase(key) > 0; }

void Preferences::set(const std::string& key, Value value) {
  const auto [current, added] = m_values.try_emplace(key, value);
  if (!added && current->second == value) return;
  current->second = std::move(value);
  m_changed = true;
}

bool Preferences::save() {
  if (!m_changed) return true;
  if (m_isUnreadable) return false;
  nlohmann::json text = nlohmann::json::object();
  for (const auto& entry : m_values) {
    std::visit([&](const auto& value) { text[entry.first] = value; }, entry.second);
  }
  try {
    // dump() would throw on a string that isn't valid UTF-8; this handler writes replacement
    // characters instead.
    replaceFile(m_file, text.dump(2, ' ', false, nlohmann::json::error_handler_t::replace));
  } catch (const std::exception& e) {
    Console::error("The preferences are not saved: " + std::string(e.what()));
    return false;
  }
  // Cleared only after the write, so a failed save is tried again.
  m_changed = false;
  return true;
}

}  // namespace engine
