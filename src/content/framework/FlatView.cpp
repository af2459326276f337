/*
 * Keeps the throw itself out of line, apart from FlatView's inline checks.
 */
#include "content/framework/FlatView.h"

#include "content/framework/ContentError.h"

namespace mirrowen {

void FlatView::fail(const char* what) { throw ContentError(what); }

}  // namespace mirrowen
