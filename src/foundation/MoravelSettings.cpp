/*
 * Turns lines of text into a sorted map of keys and values, and reads the values as text,
 * switches, numbers or lists. The getters reach the map through find(), which notes in m_read that
 * a key was asked for. GetUnreadKeys() lists what lacks that note, and bad switches are reported
 * only while it is missing.
 */
#include "foundation/MoravelSettings.h"

#include <strings.h>

#include <charconv>

#include "foundation/Log.h"

namespace mirrowen {
namespace {

std::string_view trim(std::string_view text) {
  const size_t from = text.find_first_not_of(" \t\r");
  return from == text.npos ? "" : text.substr(from, text.find_last_not_of(" \t\r") + 1 - from);
}

// What stands before the next separator; `text` goes on behind it.
std::string_view takePart(std::string_view& text, char separator) {
  // Without a separator, find() gives npos and the part is the whole text. The min() below then
  // stops at the end: "b" has size 1, and 2 would be too many.
  const std::string_view part = text.substr(0, text.find(separator));
  text.remove_prefix(std::min(text.size(), part.size() + 1));
  return part;
}

template <class T>
T numberFrom(std::string_view text) {
  T value = 0;
  // Leaves `value` at 0 when no number stands at the start, or an integer is too large. It stops
  // at the first character that doesn't fit, so "12px" reads as 12.
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

bool boolFrom(const std::string& key, const std::string& value, bool reports) {
  const bool isTrue = strcasecmp(value.c_str(), "true") == 0;
  if (reports && !isTrue && strcasecmp(value.c_str(), "false") != 0)
    Log::Error("The setting " + key + " can be true or false, not \"" + value + "\", which counts as false");
  return isTrue;
}

}  // namespace

void MoravelSettings::Load(std::string_view text) {
  std::string lines(text);
  // Joined before the split into lines: "a = 1\" followed by "2" gives "a = 12".
  for (size_t at; (at = lines.find("\\\n")) != std::string::npos;) lines.erase(at, 2);
  for (std::string_view rest = lines; !rest.empty();) {
    std::string_view line = takePart(rest, '\n');
    if (line.find('=') == line.npos) continue;
    // Only the first equals sign divides, so "a=b=c" gives the key "a" and the value "b=c".
    const std::string key(trim(takePart(line, '=')));
    if (!m_properties.emplace(key, trim(line)).second) {
      Log::Error("Property " + key + " has been defined multiple times. Skipping");
    }
  }
}

std::string MoravelSettings::GetText(const std::string& key, const std::string& otherwise) const {
  const std::string* value = find(key);
  return value ? *value : otherwise;
}

bool MoravelSettings::GetBool(const std::string& key, bool otherwise) const {
  // Has to come before find(), which marks the key as read; otherwise a bad value would never be
  // reported.
  const bool isNew = !m_read.contains(key);
  const std::string* value = find(key);
  return value ? boolFrom(key, *value, isNew) : otherwise;
}

int32_t MoravelSettings::GetInt(const std::string& key, int32_t otherwise) const {
  const std::string* value = find(key);
  return value ? numberFrom<int32_t>(*value) : otherwise;
}

float MoravelSettings::GetFloat(const std::string& key, float otherwise) const {
  const std::string* value = find(key);
  return value ? numberFrom<float>(*value) : otherwise;
}

template <class T>
std::vector<T> MoravelSettings::GetList(const std::string& key) const {
  const bool isNew = !m_read.contains(key);
  const std::string value = GetText(key);
  std::vector<T> list;
  // "a,,b" gives three elements, the middle one empty, but "a," gives only one, as nothing is left
  // behind the comma.
  for (std::string_view rest = value; !rest.empty();) {
    const std::string element(trim(takePart(rest, ',')));
    if constexpr (std::is_same_v<T, std::string>) {
      list.push_back(element);
    } else if constexpr (std::is_same_v<T, bool>) {
      list.push_back(boolFrom(key, element, isNew));
    } else {
      list.push_back(numberFrom<T>(element));
    }
  }
  return list;
}

// The template's body stands in this file alone, so a further element type needs its line here to
// link.
template std::vector<std::string> MoravelSettings::GetList(const std::string&) const;
template std::vector<bool> MoravelSettings::GetList(const std::string&) const;
template std::vector<int32_t> MoravelSettings::GetList(const std::string&) const;
template std::vector<float> MoravelSettings::GetList(const std::string&) const;

std::vector<std::string> MoravelSettings::GetUnreadKeys() const {
  std::vector<std::string> keys;
  for (const auto& [key, value] : m_properties)
    if (!m_read.contains(key)) keys.push_back(key);
  return keys;
}

std::string MoravelSettings::ToText() const {
  std::string text;
  for (const auto& [key, value] : m_properties) {
    // A key left out here gives `otherwise` after reading back, no longer an empty text.
    if (value.empty()) continue;
    text += key + " = " + value;
    // A blank keeps the next line from continuing this one.
    text += value.back() == '\\' ? " \n" : "\n";
  }
  return text;
}

const std::string* MoravelSettings::find(const std::string& key) const {
  const auto found = m_properties.find(key);
  // Only keys that exist are noted, so one asked for before it was loaded still counts as unread.
  if (found != m_properties.end()) m_read.insert(key);
  return found == m_properties.end() ? nullptr : &found->second;
}

}  // namespace mirrowen
