#include "game/UI/UICore/MenuCommands.h"

#include <algorithm>
#include <iterator>

#include "game/misc/StringHash.h"

namespace UI {

static eUI_Command g_menuAccept = eCmd_OnCross, g_menuCancel = eCmd_OnCircle;

eUI_Command NavStringToEnum(const char* text) {
    const auto name =
        std::ranges::find_if(aNavXMLCommands, [=](const char* name) { return UTILS::StringsEqualCI(name, text); });
    return name == std::end(aNavXMLCommands) ? eCmd_None : static_cast<eUI_Command>(name - aNavXMLCommands);
}

void SetMenuAccept(eUI_Command command) { g_menuAccept = command; }
void SetMenuCancel(eUI_Command command) { g_menuCancel = command; }
eUI_Command GetMenuAccept() { return g_menuAccept; }
eUI_Command GetMenuCancel() { return g_menuCancel; }

}  // namespace UI
