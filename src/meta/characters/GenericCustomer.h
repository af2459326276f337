#pragma once

#include "meta/characters/GenericCustomerReskin.h"
#include "meta/characters/MapCharacter.h"

namespace mirrowen {

class RecolorConfig;

// One of the people without a name who fill the town. Each body gets its own clothes and colours.
class GenericCustomer final : public MapCharacter {
 public:
  using MapCharacter::MapCharacter;

  // Gives a body clothes by chance, and colours that go together.
  static void dress(SceneObject& body, const RecolorConfig* colours);

  // Null until loaded.
  GenericCustomerReskin* reskinObject() const { return m_customiseObject.get(); }

 protected:
  void OnCharacterControllerAvailable(MapCharacterController& body) override;

 private:
  Weak<GenericCustomerReskin> m_customiseObject;
};

}  // namespace mirrowen
