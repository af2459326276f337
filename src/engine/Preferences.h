#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <variant>

#include "engine/Object.h"

namespace engine {

// Small values that this device remembers for the player, such as the volume of the music. They are kept in
// one text file; a change is on the disk after save(), which the program also does when it is left.
class Preferences final : public Object {
 public:
  // A file that can't be read is reported and taken as empty. It may be there again the next time, so this
  // run leaves it alone.
  explicit Preferences(std::filesystem::path file);

  // The default when there is no value, or one of the other kind.
  int64_t getInt(const std::string& key, int64_t otherwise = 0) const;
  std::string getText(const std::string& key, const std::string& otherwise = "") const;
  void setInt(const std::string& key, int64_t value) { set(key, value); }
  void setText(const std::string& key, std::string value) { set(key, std::move(value)); }
  bool has(const std::string& key) const { return m_values.contains(key); }
  void remove(const std::string& key);

  // False, with a report, when the file can't be written.
  bool save();

 private:
  using Value = std::variant<int64_t, std::string>;
  void set(const std::string& key, Value value);

  std::filesystem::path m_file;
  std::map<std::string, Value> m_values;
  bool m_changed = false, m_isUnreadable = false;
};

}  // namespace engine
