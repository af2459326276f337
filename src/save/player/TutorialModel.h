/*
 * Answers and changes which tutorials are completed by working directly on the kept save record,
 * with no list of its own beside it. Order in the list has no meaning for the answers.
 */
#pragma once

#include <algorithm>

#include "save/KeptSubModel.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/TutorialAndABTestRecords.h"

namespace mirrowen {

// The tutorials that the player has been through.
class TutorialModel final : public KeptSubModel<&PlayerModelDto::m_tutorial> {
 public:
  bool IsTutorialCompleted(const CmsId& tutorial) const {
    return std::ranges::count(saved().m_seenTutorialIdentifiers, tutorial) > 0;
  }
  void SetTutorialCompleted(const CmsId& tutorial) {
    std::vector<CmsId>& seen = edit().m_seenTutorialIdentifiers;
    if (!IsTutorialCompleted(tutorial)) seen.push_back(tutorial);
  }
  void RemoveTutorialCompleted(const CmsId& tutorial) {
    // Removes each equal entry, so a list with repeats also counts as not completed afterwards. An
    // unknown id removes nothing.
    std::erase(edit().m_seenTutorialIdentifiers, tutorial);
  }
};

}  // namespace mirrowen
