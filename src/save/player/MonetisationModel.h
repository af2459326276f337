#pragma once

#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class PlayerModelDto;
class StorePlacementStateDTO;
class StorePresentationRuleStateDTO;

// The state of the store's offers and shelves, as the StoreManager writes it down.
class MonetisationModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  using PresentationRuleStates = std::vector<Ref<StorePresentationRuleStateDTO>>;
  using PlacementStates = std::vector<Ref<StorePlacementStateDTO>>;

  const PresentationRuleStates& GetPresentationRuleStates() const { return m_presentationRuleStates; }
  void SetPresentationRuleStates(PresentationRuleStates states);
  const PlacementStates& GetPlacementStates() const { return m_placementStates; }
  void SetPlacementStates(PlacementStates states);

  // The latest purchases for real money, letters and gifts of customer support whose goods the player has.
  // They are saved with the goods, so nothing is lost or given twice, however often others tell of it.
  bool IsTransactionGranted(const std::string& id) const;
  void AddGrantedTransaction(const std::string& id);
  // For testers.
  void ForgetGrantedTransaction(const std::string& id);

  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  PresentationRuleStates m_presentationRuleStates;
  PlacementStates m_placementStates;
  std::vector<std::string> m_grantedTransactions;
};

}  // namespace mirrowen
