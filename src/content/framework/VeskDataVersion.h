#pragma once

#include <span>
#include <string>

#include "content/framework/VeskItem.h"

namespace mirrowen {

enum class DataProcessResult : int32_t {
  NotPerformed = 0,
  DataRejected = 1,
  DataInvalid = 2,
  DataCorrect = 3,
  DataUpdated = 4,
};

// Every save record is stored inside one of these, with the version of the application that wrote it. Use the
// data only when IsValid says so.
class VeskVersionWrapper : public VeskItem {
 public:
  std::string m_version;
  Ref<VeskItem> m_data;

  DataProcessResult processResult = DataProcessResult::NotPerformed;
  bool IsValid() const {
    return processResult == DataProcessResult::DataCorrect || processResult == DataProcessResult::DataUpdated;
  }
  MIRROWEN_RECORD(VeskVersionWrapper, VeskItem)
};

// Looks at stored data of one record class before the game does. One with a version concerns only data that
// an older version wrote; one without concerns all.
class DataWrapperProcessor : public Object {
 public:
  DataWrapperProcessor(const RecordType& dataType, std::string version)
      : dataType(dataType), version(std::move(version)) {}

  const RecordType& dataType;
  const std::string version;

  bool AppliesForData(const VeskVersionWrapper& wrapper) const;
};

class DataWrapperAcceptanceProcessor : public DataWrapperProcessor {
 public:
  using DataWrapperProcessor::DataWrapperProcessor;
  virtual bool AcceptWrappedData(VeskVersionWrapper& wrapper) = 0;
};

// Brings data up to its version. False says that the data can't be used.
class DataWrapperUpgradeProcessor : public DataWrapperProcessor {
 public:
  using DataWrapperProcessor::DataWrapperProcessor;
  virtual bool UpdateData(VeskVersionWrapper& wrapper) = 0;
};

// Of either kind.
using DataWrapperProcessors = std::vector<Ref<DataWrapperProcessor>>;

// Wraps save records, and brings stored ones up to date. Upgrades run from the oldest version to the newest,
// each on what the one before has made; those without a version run first. Who reads something can bring
// along processors for that one reading, which take their places among the registered ones.
class VeskDataVersion {
 public:
  // The game's own wrapper class, which may store more. Set before the first save is read.
  static void SetDefaultWrapperType(const RecordType& type);
  static void RegisterAcceptanceProcessor(Ref<DataWrapperAcceptanceProcessor> processor);
  static void RegisterUpgradeProcessor(Ref<DataWrapperUpgradeProcessor> processor);
  static void ClearProcessors();

  static Ref<VeskVersionWrapper> Wrap(Ref<VeskItem> data);
  // Throws ContentError when the bytes are damaged.
  static Ref<VeskVersionWrapper> Unwrap(std::span<const uint8_t> bytes,
                                        const RecordType& dataType,
                                        const DataWrapperProcessors& additional = {});

  // Also of a text from before there were wrappers, which then tells its version itself or has "0.0".
  static Ref<VeskVersionWrapper> UnwrapJson(std::string_view json,
                                            const RecordType& dataType,
                                            const DataWrapperProcessors& additional = {});

  static DataProcessResult Process(VeskVersionWrapper& wrapper, const DataWrapperProcessors& additional = {});
};

}  // namespace mirrowen
