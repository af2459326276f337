#pragma once

#include <string>

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// A page with music of its own, such as a season's. It stays while other popups lie on the page. What was
// heard before goes on when it closes.
class MusicOfPage final : public Component {
 public:
  static const ComponentType Type;

  std::string m_music;  // its file in assets/music/

 protected:
  void onDisabled() override;

 private:
  void update() override;
  void end();

  Ref<MusicFile> m_own, m_before;
};

}  // namespace mirrowen
