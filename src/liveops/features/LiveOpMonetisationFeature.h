#pragma once

#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/store/IStoreDurationContext.h"
#include "content/framework/SkinReferences.h"
#include "liveops/features/AbstractLiveOpFeature.h"

namespace mirrowen {

// What the store offers for the event: it comes when the event is first played, looks like the event, and
// goes with it.
class LiveOpMonetisationFeature final : public LiveOpFeature<LiveOpMonetisationFeatureDefinition>,
                                        public IStoreDurationContext,
                                        public ISkinContextProvider {
 public:
  using LiveOpFeature::LiveOpFeature;

  void Activate() override;
  void OnEventEnded() override;

  DateTime GetStartDate() const override;
  DateTime GetEndDate() const override;
  ISkinnedVeskObject* GetSkinContext() const override;

 private:
  bool m_hasReported = false;  // what the store doesn't have
};

}  // namespace mirrowen
