#pragma once

#include "content/framework/CmsId.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class PlayerModelDto;

// The tutorials that the player has been through.
class TutorialModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  bool IsTutorialCompleted(const CmsId& tutorial) const;
  void SetTutorialCompleted(const CmsId& tutorial);
  void RemoveTutorialCompleted(const CmsId& tutorial);

  void Reset() override { m_completedIdentifiedTutorials.clear(); }
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  std::vector<CmsId> m_completedIdentifiedTutorials;
};

}  // namespace mirrowen
