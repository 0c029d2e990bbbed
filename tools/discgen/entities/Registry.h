// The list of levels and zones that the game knows ("bootmenu.xml") must agree with the streams that there are.
#pragma once

#include <map>

#include "tools/discgen/source/Statement.h"

namespace discgen {

class Sources;

// `zones` are the streams with a zone, and where each begins.
void CheckRegistry(Sources& sources, const std::string& file, const std::map<std::string, Place>& zones);

}  // namespace discgen
