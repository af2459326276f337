#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace mirrowen {

// The version of a set of assets: "1.2.3.4-beta". The label doesn't count when two are compared.
class AssetContentVersion {
 public:
  AssetContentVersion() = default;
  // What is missing is 0. Of the separators any character is one.
  explicit AssetContentVersion(std::string_view text);

  std::string ToString() const;
  friend std::strong_ordering operator<=>(const AssetContentVersion& a, const AssetContentVersion& b) {
    return a.m_numbers <=> b.m_numbers;
  }
  friend bool operator==(const AssetContentVersion& a, const AssetContentVersion& b) {
    return a.m_numbers == b.m_numbers;
  }

 private:
  std::array<int32_t, 4> m_numbers{};  // major, minor, revision, build
  std::string m_label;
};

}  // namespace mirrowen
