#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// Popups about updates, connection, downloads and saves, for the time after content is loaded. Before that
// the shell has its own.
class BootstrapAssetsDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_forceUpdatePopup;
  Ref<VeskAssetReferenceWrapper> m_serverConnectionRequiredPopup;
  Ref<VeskAssetReferenceWrapper> m_contentDownloadPopup;
  Ref<VeskAssetReferenceWrapper> m_saveErrorPopup;
  Ref<VeskAssetReferenceWrapper> m_termsAndConditionsPopup;
  MIRROWEN_RECORD(BootstrapAssetsDefinition, VeskTableItem)
};

class AssetBundleSettings : public VeskItem {
 public:
  std::string m_manifestHash;
  MIRROWEN_RECORD(AssetBundleSettings, VeskItem)
};

}  // namespace mirrowen
