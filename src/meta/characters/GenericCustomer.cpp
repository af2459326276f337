/*
 * Gives the body of a nameless town person random clothes and one random palette, once the base
 * class has made that body and before it is first shown.
 */
#include "meta/characters/GenericCustomer.h"

#include "meta/characters/MapCharacterController.h"
#include "meta/characters/RecolorItem.h"

namespace mirrowen {

void GenericCustomer::dress(SceneObject& body, const RecolorConfig* colours) {
  if (auto* clothes = body.find<GenericCustomerReskin>()) clothes->Initialise();
  auto* const item = body.find<RecolorItem>();
  // Without a palette to choose from, the body is dressed but not recoloured.
  if (!item || !colours || colours->m_palettes.empty()) return;
  Random chance = Random::unpredictable();
  const auto& palette = colours->m_palettes[size_t(chance.between(0, int32_t(colours->m_palettes.size())))];
  if (palette) item->GenerateColoursAndInitialise(*palette);
}

void GenericCustomer::OnCharacterControllerAvailable(MapCharacterController& body) {
  dress(body.object(), definition() ? definition()->m_recolorConfig.value() : nullptr);
  m_customiseObject = body.object().find<GenericCustomerReskin>();
}

}  // namespace mirrowen
