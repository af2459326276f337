/*
 * Binds the popup references and the manifest hash to field numbers, counted from 1 in the table
 * row and from 0 in the plain item.
 */
#include "content/data/settings/BootstrapAssetsDefinition.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(BootstrapAssetsDefinition,
                FIELD(1, m_forceUpdatePopup),
                FIELD(2, m_serverConnectionRequiredPopup),
                FIELD(3, m_contentDownloadPopup),
                FIELD(4, m_saveErrorPopup),
                FIELD(5, m_termsAndConditionsPopup))

MIRROWEN_FIELDS(AssetBundleSettings, FIELD(0, m_manifestHash))

}  // namespace mirrowen
