#pragma once

#include <optional>
#include <vector>

#include "analytics/IPlayerSegmentsManager.h"
#include "content/data/settings/PlayerSegmentDefinitions.h"
#include "foundation/IManager.h"

namespace mirrowen {

// Knows which groups of players this one belongs to. The backend says it, or conditions in content, which are
// looked at again with every change of the game.
class PlayerSegmentsManager final : public IManager, public IPlayerSegmentsManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  struct Segment {
    Weak<AbstractPlayerSegmentDefinition> definition;
    bool isIn = false;
    bool isForced = false;  // by a tester: conditions change nothing
  };
  const std::vector<Segment>& segments() const { return m_segments; }  // in the order of content

  void Initialize() override;
  void EvaluateConditions();
  std::optional<bool> IsInSegment(const AbstractPlayerSegmentDefinition& segment) const override;
  std::string AssignedSegmentIds() const override;

  // For testers: puts the player in or out, or leaves it to the conditions again. In test environments that
  // holds for the next starts, too.
  void Force(const std::string& id, std::optional<bool> isIn);

  // Counts the player's days and belongings anew, and tells the backend.
  static void UpdateSegmentation();

 private:
  void takeBackendSegments();
  void add(AbstractPlayerSegmentDefinition& row);
  void applyTestSetup();

  std::vector<Segment> m_segments;
};

}  // namespace mirrowen
