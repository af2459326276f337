#pragma once

#include <compare>
#include <string>
#include <vector>

namespace mirrowen {

// A place in the story, as saves, content and people name it: "3" is the third day, "3.Intro" how it begins,
// "3.2" its second task, "3.Outro" how it ends.
class StoryProgressionNodeAddress {
 public:
  // Nowhere, which comes after every place.
  StoryProgressionNodeAddress() = default;
  explicit StoryProgressionNodeAddress(const std::string& text);

  bool hasAddress() const { return !m_parts.empty(); }
  // The day, and what of it; empty where there is none.
  std::string goal() const { return hasAddress() ? m_parts[0] : std::string(); }
  std::string task() const { return m_parts.size() > 1 ? m_parts[1] : std::string(); }
  std::string ToString() const;

  friend bool operator==(const StoryProgressionNodeAddress&, const StoryProgressionNodeAddress&) = default;
  // In the order of play. A day and its intro are different, but neither comes first.
  friend std::partial_ordering operator<=>(const StoryProgressionNodeAddress& a,
                                           const StoryProgressionNodeAddress& b);

 private:
  std::vector<std::string> m_parts;
};

}  // namespace mirrowen
