#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractLiveOpExtraAssets;
class InjectedInterfaceDefinition;


enum class CurrencyResetBehaviour : int32_t {
  Zero = 0,
  Default = 1,
};

class AbstractLiveOpPhaseDefinition : public VeskItem {
 public:
  bool m_showPhasePopupOnStart = false;
  Ref<AbstractLiveOpExtraAssets> m_extraPhaseAssets;
  std::vector<Ref<InjectedInterfaceDefinition>> m_interfaceInjection;
  SkinAssetReference m_skinPhasePopup;
  MIRROWEN_RECORD(AbstractLiveOpPhaseDefinition, VeskItem)
};

class CurrencyResetSetting : public VeskItem {
 public:
  CurrencyId m_currency = {};
  CurrencyResetBehaviour m_behaviour = {};
  MIRROWEN_RECORD(CurrencyResetSetting, VeskItem)
};

class AbstractLiveOpTargetDefinition : public VeskItem {
 public:
  CurrencyId m_currencyId = {};
  MIRROWEN_RECORD(AbstractLiveOpTargetDefinition, VeskItem)
};

extern const IVeskUnion AbstractLiveOpPhaseDefinitionInheritance;

extern const IVeskUnion AbstractLiveOpTargetDefinitionInheritance;

}  // namespace mirrowen
