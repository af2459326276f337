#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;

// Shows testers what the selected generator holds and how long it rests, and lets them change both; "say
// board generator" in a script of touches shows and hides it. Not in the game that players get.
class DebugGeneratorInfoPanel final : public Component {
 public:
  static const ComponentType Type;

  // Which generator it is, and what is told of it.
  Weak<Label> m_name;
  Weak<SceneObject> m_rows;
  // Of the charge, and of the buffer: the most that it holds and how long it takes, and how it is now.
  Weak<Label> m_inventoryMax, m_bufferMax, m_invCdnMax, m_bufCdnMax;
  Weak<InputField> m_invInputField, m_bufInputField, m_invCdnField, m_bufCdnField;

  // True when it is shown then.
  static bool Toggle();

  void Initialize(GameEntity& generator);
  void EmptyInv();
  void EmptyBuf();
  // It is ready at once.
  void ClearICdn();
  void ClearBCdn();

 protected:
  void onCreated() override;
  void update() override;

 private:
  using Edit = void (DebugGeneratorInfoPanel::*)(const std::string& text);

  void listen(const Weak<InputField>& field, Edit edit);
  void show(const Weak<InputField>& field, const std::string& text);
  void FinishEditInventory(const std::string& text);
  void FinishEditBufInv(const std::string& text);
  void FinishEditInvCdn(const std::string& text);
  void FinishEditBufCdn(const std::string& text);

  Weak<GameEntity> m_entity;
  Weak<InputField> m_edited;
};

}  // namespace mirrowen
