#pragma once

#include "meta/MetaPriorityManager.h"

namespace mirrowen {

// Where nothing goes on, until a test says otherwise.
struct QuietTown : Object, IMetaUsageFlagsProvider {
  MetaIdleFlags GetMetaIdleFlags() const override { return flags; }
  MetaIdleFlags flags = MetaIdleFlags::Idle;
};

}  // namespace mirrowen
