/*
 * Joins the three parts of the registry save by registering them as sub models, and answers
 * queries about event results by passing them to liveOps.
 */
#include "save/registry/RegistryModel.h"

#include "content/data/liveops/LiveOpIdentifiers.h"
#include "save/records/economy/LiveOpResultRecords.h"

namespace mirrowen {

RegistryModel::RegistryModel() {
  AddSubModel(cloudSaveMetadata);
  AddSubModel(liveOps);
  AddSubModel(monetisation);
}

std::vector<Ref<AbstractLiveOpResultDto>> RegistryModel::GetLiveOpEventResults(
    const LiveOpEventId& eventId) const {
  return liveOps.GetLiveOpEventResults(CmsId(eventId));
}

}  // namespace mirrowen
