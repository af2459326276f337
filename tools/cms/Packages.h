#pragma once

#include <filesystem>

#include "ContentCompiler.h"
#include "delivery/AssetBundleContentDeliveryService.h"

namespace mirrowen {

// Which assets don't come with the game but in the packages that the content calls remote: those that a
// package's rows name, with all that these name in turn, unless anything else in the game names them too.
// The content can't be used any more afterwards.
Ref<OstrelAssetBundleManifest> makePackages(const CompiledContent& content,
                                            const std::filesystem::path& assetFolder,
                                            const std::string& version);

}  // namespace mirrowen
