#pragma once

// It has moved; here only until nobody looks for it any more.
#include "engine/EnumNames.h"
