#pragma once

#include "save/KeptSubModel.h"
#include "save/records/player/MonetisationModelDto.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

// The state of the store's offers and shelves, as the StoreManager writes it down.
class MonetisationModel final : public KeptSubModel<&PlayerModelDto::m_monetisation> {
 public:
  using PresentationRuleStates = std::vector<Ref<StorePresentationRuleStateDTO>>;
  using PlacementStates = std::vector<Ref<StorePlacementStateDTO>>;

  const PresentationRuleStates& GetPresentationRuleStates() const { return saved().m_presentationRuleStates; }
  void SetPresentationRuleStates(PresentationRuleStates states) {
    edit().m_presentationRuleStates = std::move(states);
  }
  const PlacementStates& GetPlacementStates() const { return saved().m_placementStates; }
  void SetPlacementStates(PlacementStates states) { edit().m_placementStates = std::move(states); }

  // The latest purchases for real money, letters and gifts of customer support whose goods the player has.
  // They are saved with the goods, so nothing is lost or given twice, however often others tell of it.
  bool IsTransactionGranted(const std::string& id) const;
  void AddGrantedTransaction(const std::string& id);
  // For testers.
  void ForgetGrantedTransaction(const std::string& id);
};

}  // namespace mirrowen
