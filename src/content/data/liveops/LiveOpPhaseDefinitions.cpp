#include "content/data/liveops/LiveOpPhaseDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/settings/UIContainersAndInjectedInterfaces.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLiveOpPhaseDefinition,
                FIELD(1, m_showPhasePopupOnStart),
                FIELD(2, m_extraPhaseAssets).of(AbstractLiveOpExtraAssetsInheritance),
                FIELD(4, m_interfaceInjection),
                FIELD(5, m_skinPhasePopup))

MIRROWEN_FIELDS(CurrencyResetSetting,
                FIELD(0, m_currency),
                FIELD(1, m_behaviour))

MIRROWEN_FIELDS(AbstractLiveOpTargetDefinition,
                FIELD(1, m_currencyId))

MIRROWEN_UNION(AbstractLiveOpPhaseDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(AbstractLiveOpTargetDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
