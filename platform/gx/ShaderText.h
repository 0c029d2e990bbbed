// Shader keys as text, for lists of the shaders that will be needed: what differs from an empty key, as "PLACE:BYTES".
#pragma once

#include <string>
#include <string_view>

#include "platform/gx/ShaderKey.h"

namespace gx {

std::string toText(const ShaderKey& key);
ShaderKey toShaderKey(std::string_view text);  // that toText has written

}  // namespace gx
