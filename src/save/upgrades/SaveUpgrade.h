#pragma once

#include "content/framework/VeskDataVersion.h"

namespace mirrowen {

// Brings what an older version of the game saved up to the records of today. One upgrade is a function that
// changes the save in place; it runs on saves that are older than its version, and never makes one unusable.
template <class TModelDto>
struct SaveUpgrade {
  const char* version;
  void (*upgrade)(TModelDto& save);
};

template <class TModelDto>
class SaveUpgradeProcessor final : public DataWrapperUpgradeProcessor {
 public:
  explicit SaveUpgradeProcessor(const SaveUpgrade<TModelDto>& upgrade)
      : DataWrapperUpgradeProcessor(TModelDto::Record, upgrade.version), m_upgrade(upgrade.upgrade) {}

  bool UpdateData(VeskVersionWrapper& wrapper) override {
    m_upgrade(static_cast<TModelDto&>(*wrapper.m_data));
    return true;
  }

 private:
  void (*const m_upgrade)(TModelDto& save);
};

// All upgrades of all saves, and no others. Before the first save is read.
void RegisterSaveUpgrades();
void registerPlayerUpgrades();
void registerGameplayUpgrades();
void registerRegistryUpgrades();

template <class TModelDto, size_t count>
void registerUpgrades(const SaveUpgrade<TModelDto> (&upgrades)[count]) {
  for (const auto& upgrade : upgrades) {
    VeskDataVersion::RegisterUpgradeProcessor(make<SaveUpgradeProcessor<TModelDto>>(upgrade));
  }
}

}  // namespace mirrowen
