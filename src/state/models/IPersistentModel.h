#pragma once

#include <string>

#include "state/models/AbstractModel.h"

namespace mirrowen {

class CloudSaveMetadata;
class RecordType;
class VeskItem;
class VeskVersionWrapper;

enum class PersistenceType : int32_t {
  Json = 0,
  Binary = 1,
};

// A model that outlives the game: all of it goes into one save record and comes back from there. This is what
// those who store and load models see; models themselves derive from AbstractPersistentModel.
class IPersistentModel : public AbstractModel {
 public:
  virtual PersistenceType persistenceType() const = 0;
  // The size of the model's file is a multiple of this.
  virtual int64_t RequiredSaveByteSize() const { return 1024; }
  virtual bool UseBackupFiles() const { return false; }

  virtual const RecordType& GetDtoType() const = 0;
  virtual Ref<VeskItem> SaveToDto() = 0;
  virtual void LoadFromDto(const VeskVersionWrapper& wrapper) = 0;

  bool IsLoaded() const { return m_isLoaded; }
  void SetLoaded(bool isLoaded) { m_isLoaded = isLoaded; }
  // The version of the game that wrote what was loaded.
  const std::string& LoadedDataVersion() const { return m_loadedDataVersion; }
  // That record itself, for whoever moves progress from one model to another; null when all that is done.
  const Ref<VeskItem>& loadedRecord() const { return m_loadedRecord; }
  void ForgetLoadedRecord() { m_loadedRecord.reset(); }

 protected:
  std::string m_loadedDataVersion;
  Ref<VeskItem> m_loadedRecord;

 private:
  bool m_isLoaded = false;
};

// A model that is kept in the cloud too.
class ICloudPersistentModel {
 public:
  virtual CloudSaveMetadata& cloudMetadata() = 0;

 protected:
  ~ICloudPersistentModel() = default;
};

}  // namespace mirrowen
