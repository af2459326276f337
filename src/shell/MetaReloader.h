/*
 * Starts the meta game over with a new first module, at once or, during a purchase or an ad, when
 * a promise comes due.
 */
#pragma once

#include "foundation/InjectionContext.h"
#include "meta/MetaPriorityManager.h"
#include "shell/IMetaReloader.h"

namespace mirrowen {

class MetaReloader final : public Object, public IMetaReloader {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  void TryReload() override;

 private:
  void reload();

  Ref<MetaPriorityManager::Promise> m_metaReloadPromise;
};

}  // namespace mirrowen
