#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace mirrowen {

// The name of a family of keys, as in "quickFix:fix12". Case does not matter.
class TitleDataPrefix {
 public:
  explicit TitleDataPrefix(std::string value) : m_value(std::move(value)) {}
  const std::string& value() const { return m_value; }

  // What the text has behind the family's name; the name itself when it stands alone; none for another
  // family.
  std::optional<std::string_view> match(std::string_view text) const;

  friend bool operator==(const TitleDataPrefix&, const TitleDataPrefix&) = default;

 private:
  std::string m_value;
};

}  // namespace mirrowen
