#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

// What the game is told from outside when it starts: addresses, keys and switches that don't belong in its
// source. They come from texts of lines like
//
//   # a line without an equals sign is a remark
//   web.address = https://mirrowen.example
//   terms.required = false
//
// A backslash at the end of a line continues its value on the next.
class MoravelSettings : public Object {
 public:
  // A key that is already there keeps its value, which is reported.
  void Load(std::string_view text);

  // Each gives `otherwise` for a key that is not there. What is no number reads as 0, what is not "true" as
  // false, which is reported for what isn't "false" either.
  std::string GetText(const std::string& key, const std::string& otherwise = "") const;
  bool GetBool(const std::string& key, bool otherwise = false) const;
  int32_t GetInt(const std::string& key, int32_t otherwise = 0) const;
  float GetFloat(const std::string& key, float otherwise = 0) const;
  // Each element reads like a single value of its kind: std::string, bool, int32_t or float.
  template <class T = std::string>
  std::vector<T> GetList(const std::string& key) const;
  // What nobody has asked for yet. At the end of a run it was misspelt, or meant for another build.
  std::vector<std::string> GetUnreadKeys() const;
  // What Load reads back, without empty values. It holds the keys of services: for no log and no report.
  std::string ToText() const;

 private:
  const std::string* find(const std::string& key) const;

  std::map<std::string, std::string> m_properties;
  mutable std::set<std::string> m_read;
};

}  // namespace mirrowen
