#pragma once

#include "engine/Time.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class CloudSaveMetadataDto;

// What tells the copies of a model on several devices and in the cloud apart. Every upload counts the
// sequence number up and notes the device. Whatever changes here makes the model be saved, but for the date.
class CloudSaveMetadata {
 public:
  int64_t cloudSaveSequenceNumber() const { return m_cloudSaveSequenceNumber; }
  void setCloudSaveSequenceNumber(int64_t number);
  const std::string& lastSavedDeviceId() const { return m_lastSavedDeviceId; }
  void setLastSavedDeviceId(const std::string& id);
  // Set in a cloud copy that every device has to take, whatever it has itself.
  bool forceRemoteLoad() const { return m_forceRemoteLoad; }
  void setForceRemoteLoad(bool force);
  DateTime lastSavedDateTime;

 protected:
  ~CloudSaveMetadata() = default;
  virtual void onMetadataChanged() = 0;
  void clear();
  void load(const Ref<CloudSaveMetadataDto>& dto);
  Ref<CloudSaveMetadataDto> save() const;

 private:
  int64_t m_cloudSaveSequenceNumber = 0;
  std::string m_lastSavedDeviceId;
  bool m_forceRemoteLoad = false;
};

template <class TModelDto>
class CloudSaveMetadataModel final : public AbstractPersistentSubModel<TModelDto>, public CloudSaveMetadata {
 public:
  void Reset() override { clear(); }
  void SaveToDto(TModelDto& dto) override { dto.m_cloudSaveMetadataDto = save(); }
  void LoadFromDto(const TModelDto& dto) override { load(dto.m_cloudSaveMetadataDto); }

 protected:
  void onMetadataChanged() override { this->RegisterChange(); }
};

}  // namespace mirrowen
