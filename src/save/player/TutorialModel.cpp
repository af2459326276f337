/*
 * Keeps the completed tutorials as a list without repeats and copies it to and from the save. Both
 * adding and loading test with IsTutorialCompleted before they append.
 */
#include "save/player/TutorialModel.h"

#include <algorithm>

#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/TutorialAndABTestRecords.h"

namespace mirrowen {

bool TutorialModel::IsTutorialCompleted(const CmsId& tutorial) const {
  return std::ranges::find(m_completedIdentifiedTutorials, tutorial) != m_completedIdentifiedTutorials.end();
}

void TutorialModel::SetTutorialCompleted(const CmsId& tutorial) {
  // A tutorial already in the list is not added again, but the change is reported either way.
  if (!IsTutorialCompleted(tutorial)) m_completedIdentifiedTutorials.push_back(tutorial);
  RegisterChange();
}

void TutorialModel::RemoveTutorialCompleted(const CmsId& tutorial) {
  std::erase(m_completedIdentifiedTutorials, tutorial);
  RegisterChange();
}

void TutorialModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_tutorial = make<TutorialModelDto>();
  dto.m_tutorial->m_seenTutorialIdentifiers = m_completedIdentifiedTutorials;
}

void TutorialModel::LoadFromDto(const PlayerModelDto& dto) {
  Reset();
  if (!dto.m_tutorial) return;
  for (const CmsId& tutorial : dto.m_tutorial->m_seenTutorialIdentifiers) {
    // Repeats in a save are dropped and the first place is kept: A, B, A loads as A, B.
    if (!IsTutorialCompleted(tutorial)) m_completedIdentifiedTutorials.push_back(tutorial);
  }
}

}  // namespace mirrowen
