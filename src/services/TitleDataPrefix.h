#pragma once

#include <string>

namespace mirrowen {

// The name of a family of keys, which come as "quickFix:…".
class TitleDataPrefix {
 public:
  explicit TitleDataPrefix(std::string value) : m_value(std::move(value)) {}
  const std::string& value() const { return m_value; }

 private:
  std::string m_value;
};

}  // namespace mirrowen
