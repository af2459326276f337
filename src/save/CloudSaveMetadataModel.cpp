/*
 * Keeps the sync metadata of one model and converts it to and from its record. Setters and load
 * report through onMetadataChanged, which the model template turns into a registered change, while
 * clear stays silent.
 */
#include "save/CloudSaveMetadataModel.h"

#include "save/records/economy/CloudSaveRecords.h"

namespace mirrowen {

// Reports even an equal number, unlike the two setters below, which return early.
void CloudSaveMetadata::setCloudSaveSequenceNumber(int64_t number) {
  m_cloudSaveSequenceNumber = number;
  onMetadataChanged();
}

void CloudSaveMetadata::setLastSavedDeviceId(const std::string& id) {
  if (m_lastSavedDeviceId == id) return;
  m_lastSavedDeviceId = id;
  onMetadataChanged();
}

void CloudSaveMetadata::setForceRemoteLoad(bool force) {
  if (m_forceRemoteLoad == force) return;
  m_forceRemoteLoad = force;
  onMetadataChanged();
}

// Serves Reset, which therefore doesn't mark the model as changed.
void CloudSaveMetadata::clear() {
  m_cloudSaveSequenceNumber = 0;
  m_lastSavedDeviceId.clear();
  m_forceRemoteLoad = false;
  lastSavedDateTime = {};
}

// Without a record the present values stay and nothing is reported.
void CloudSaveMetadata::load(const Ref<CloudSaveMetadataDto>& dto) {
  if (!dto) return;
  m_cloudSaveSequenceNumber = dto->m_cloudSaveSequenceNumber;
  m_forceRemoteLoad = dto->m_forceRemoteLoad;
  lastSavedDateTime = dto->m_lastSavedDateTime;
  m_lastSavedDeviceId = dto->m_lastSavedDeviceId;
  // What was loaded counts as changed for the cloud.
  onMetadataChanged();
}

Ref<CloudSaveMetadataDto> CloudSaveMetadata::save() const {
  Ref<CloudSaveMetadataDto> dto = make<CloudSaveMetadataDto>();
  dto->m_cloudSaveSequenceNumber = m_cloudSaveSequenceNumber;
  dto->m_forceRemoteLoad = m_forceRemoteLoad;
  dto->m_lastSavedDateTime = lastSavedDateTime;
  dto->m_lastSavedDeviceId = m_lastSavedDeviceId;
  return dto;
}

}  // namespace mirrowen
