#pragma once

#include "save/records/economy/CloudSaveRecords.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

// How far the player's account is linked to an outside sign-in, in the save file "IdentityLink": on this
// device only, never in the cloud. Whoever sets a field calls RegisterChange() and ModelChanged().
class IdentityLinkageModel final : public AbstractPersistentModel<IdentityLinkageDto> {
 public:
  std::string_view name() const override { return "IdentityLink"; }
  PersistenceType persistenceType() const override { return PersistenceType::Binary; }

  IdentityLinkageState state = IdentityLinkageState::None;
  IdentityLinkProviderType providerType = IdentityLinkProviderType::None;

 protected:
  void SaveSelf(IdentityLinkageDto& dto) override;
  void LoadSelf(const IdentityLinkageDto& dto) override;
};

}  // namespace mirrowen
