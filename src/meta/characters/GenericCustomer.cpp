#include "meta/characters/GenericCustomer.h"

#include "meta/characters/MapCharacterController.h"
#include "meta/characters/RecolorItem.h"

namespace mirrowen {

void GenericCustomer::OnCharacterControllerAvailable(MapCharacterController& body) {
  m_customiseObject = body.object().find<GenericCustomerReskin>();
  if (m_customiseObject) m_customiseObject->Initialise();
  const RecolorConfig* const colours = definition() ? definition()->m_recolorConfig.value() : nullptr;
  auto* const item = body.object().find<RecolorItem>();
  if (!item || !colours || colours->m_palettes.empty()) return;
  static Random chance = Random::unpredictable();
  const auto& palette = colours->m_palettes[size_t(chance.between(0, int32_t(colours->m_palettes.size())))];
  if (palette) item->GenerateColoursAndInitialise(*palette);
}

}  // namespace mirrowen
