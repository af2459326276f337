/*
 * Puts save records into versioned wrappers and checks and upgrades them when they are read back.
 * Unwrap and UnwrapJson create a wrapper with a fresh record of the expected class, fill it, and
 * keep the outcome of Process in processResult. Process asks the acceptance processors first and
 * runs the upgrades after that. The registered processors and the wrapper class are state shared
 * by all calls, so they must be set up before the first reading.
 */
#include "content/framework/VeskDataVersion.h"

#include <algorithm>

#include "content/framework/ContentError.h"
#include "content/framework/Fields.h"
#include "content/framework/IWrapperVersionResolver.h"
#include "content/framework/RecordReader.h"
#include "content/framework/VersionCompareUtil.h"
#include "content/framework/VeskJson.h"
#include "foundation/Log.h"

namespace mirrowen {

MIRROWEN_FIELDS(VeskVersionWrapper, FIELD(0, m_version), FIELD(1, m_data))

namespace {

struct Processors {
  std::vector<Ref<DataWrapperAcceptanceProcessor>> acceptance;
  std::vector<Ref<DataWrapperUpgradeProcessor>> upgrade;
  const RecordType* wrapperType = &VeskVersionWrapper::Record;
};

// Created on first use, so registering doesn't depend on the order in which static objects are
// initialized.
Processors& processors() {
  static Processors shared;
  return shared;
}

// Keeps the list sorted from oldest to newest, with processors without a version in front.
// upper_bound places a new one behind those of equal version, so these run in the order they were
// added: a second 1.2 goes between 1.2 and 1.10.
template <class T>
void insert(std::vector<Ref<T>>& list, Ref<T> processor) {
  const auto isOlder = [](const Ref<T>& a, const Ref<T>& b) {
    if (a->version.empty() || b->version.empty()) return a->version.empty() && !b->version.empty();
    return VersionCompareUtil::GameVersion(a->version, b->version) == VersionComparisonResult::Higher;
  };
  list.insert(std::ranges::upper_bound(list, processor, isOlder), processor);
}

// The cast is unchecked, so the type given to SetDefaultWrapperType must be VeskVersionWrapper or
// derive from it.
Ref<VeskVersionWrapper> makeWrapper() {
  const Ref<VeskItem> wrapper = processors().wrapperType->create();
  return Ref<VeskVersionWrapper>(static_cast<VeskVersionWrapper*>(wrapper.get()));
}

}  // namespace

// Record types are compared by address, so data of a derived class doesn't match. A processor of
// version 1.5 applies to data from 1.4.9 but not to data from 1.5 or 1.6; data with an empty
// version counts as older.
bool DataWrapperProcessor::AppliesForData(const VeskVersionWrapper& wrapper) const {
  if (!wrapper.m_data || &wrapper.m_data->recordType() != &dataType) return false;
  return version.empty() ||
         VersionCompareUtil::GameVersion(version, wrapper.m_version) == VersionComparisonResult::Lower;
}

void VeskDataVersion::SetDefaultWrapperType(const RecordType& type) { processors().wrapperType = &type; }

void VeskDataVersion::RegisterAcceptanceProcessor(Ref<DataWrapperAcceptanceProcessor> processor) {
  insert(processors().acceptance, std::move(processor));
}

void VeskDataVersion::RegisterUpgradeProcessor(Ref<DataWrapperUpgradeProcessor> processor) {
  insert(processors().upgrade, std::move(processor));
}

void VeskDataVersion::ClearProcessors() { processors() = Processors(); }

// The result stays NotPerformed, so IsValid is false for a wrapper that was just made for writing.
Ref<VeskVersionWrapper> VeskDataVersion::Wrap(Ref<VeskItem> data) {
  Ref<VeskVersionWrapper> wrapper = makeWrapper();
  wrapper->m_version = MIRROWEN_VERSION;
  wrapper->m_data = std::move(data);
  return wrapper;
}

Ref<VeskVersionWrapper> VeskDataVersion::Unwrap(std::span<const uint8_t> bytes,
                                                const RecordType& dataType,
                                                const DataWrapperProcessors& additional) {
  Ref<VeskVersionWrapper> wrapper = makeWrapper();
  // The data is read into the record that is already there: the file doesn't say its class.
  wrapper->m_data = dataType.create();
  // A file without the table that holds the data isn't an empty save.
  if (!RecordReader(bytes).readRoot(*wrapper)) wrapper->m_data.reset();
  wrapper->processResult = Process(*wrapper, additional);
  return wrapper;
}

Ref<VeskVersionWrapper> VeskDataVersion::UnwrapJson(std::string_view json,
                                                    const RecordType& dataType,
                                                    const DataWrapperProcessors& additional) {
  Ref<VeskVersionWrapper> wrapper = makeWrapper();
  wrapper->m_data = dataType.create();
  const std::string name = VeskJson::ClassOf(json);
  // A text that names the wrapper class fills version and data together. One that names the data
  // class, or no class, is read as the bare data.
  if (name == wrapper->recordType().name) {
    VeskJson::Read(*wrapper, json);
  } else {
    // Read as the data, another class would pass for an empty save.
    if (!name.empty() && name != dataType.name) {
      throw ContentError("expected a " + std::string(dataType.name) + ", found a " + name);
    }
    VeskJson::Read(*wrapper->m_data, json);
    // Only data classes that implement the resolver can tell their version; for others it is still
    // blank here unless the wrapper class sets one, and a blank version becomes "0.0". Every
    // processor with a version above that, such as 0.1, then applies.
    const auto* resolver = dynamic_cast<const IWrapperVersionResolver*>(wrapper->m_data.get());
    if (resolver) wrapper->m_version = resolver->ResolveVersionFromData();
    if (wrapper->m_version.find_first_not_of(" \t\r\n") == std::string::npos) wrapper->m_version = "0.0";
  }
  wrapper->processResult = Process(*wrapper, additional);
  return wrapper;
}

DataProcessResult VeskDataVersion::Process(VeskVersionWrapper& wrapper,
                                           const DataWrapperProcessors& additional) {
  // Works on a copy, so processors brought along for this reading don't stay registered.
  Processors all = processors();
  for (const auto& processor : additional) {
    // The two casts are independent: a processor that is of both kinds lands in both lists.
    if (auto* acceptance = dynamic_cast<DataWrapperAcceptanceProcessor*>(processor.get()))
      insert(all.acceptance, Ref(acceptance));
    if (auto* upgrade = dynamic_cast<DataWrapperUpgradeProcessor*>(processor.get()))
      insert(all.upgrade, Ref(upgrade));
  }
  // All acceptance processors are asked before any upgrade, so they judge the data before upgrades
  // change it. The first refusal ends the processing.
  for (const auto& processor : all.acceptance) {
    if (processor->AppliesForData(wrapper) && !processor->AcceptWrappedData(wrapper)) {
      return DataProcessResult::DataRejected;
    }
  }
  DataProcessResult result = DataProcessResult::DataCorrect;
  for (const auto& processor : all.upgrade) {
    // Asked again before each upgrade, because the one before may have changed the data or the
    // version in the wrapper. This loop doesn't raise m_version itself: data from 1.0 passes
    // through the upgrades for 1.1 and 1.2, in that order.
    if (!processor->AppliesForData(wrapper)) continue;
    if (!processor->UpdateData(wrapper)) {
      Log::Error("Processor " + std::string(processor->dataType.name) + " " + processor->version +
                 " has encountered an error and resolved that the data is invalid in wrapper " +
                 std::string(wrapper.recordType().name));
      // What earlier upgrades changed stays in the wrapper, so callers must go by the result and
      // not by the data being there.
      return DataProcessResult::DataInvalid;
    }
    result = DataProcessResult::DataUpdated;
  }
  return result;
}

}  // namespace mirrowen
