/*
 * Holds the two commands that accept and cancel in menus, and lets the disc's configuration
 * replace them. LoadMenuButtons walks the file's tags and passes each name through NavStringToEnum
 * to the setters. Without the file, cross accepts and circle cancels.
 */
#include "game/UI/UICore/MenuCommands.h"

#include <algorithm>
#include <iterator>
#include <memory>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/misc/StringHash.h"
#include "game/misc/XmlParser.h"

namespace UI {

static eUI_Command g_menuAccept = eCmd_OnCross, g_menuCancel = eCmd_OnCircle;

eUI_Command NavStringToEnum(const char* text) {
    // The position in the table is the command's value, so table and enum must keep the same
    // order: "onsquare" is at 2, as is eCmd_OnSquare.
    const auto name =
        std::ranges::find_if(aNavXMLCommands, [=](const char* name) { return UTILS::StringsEqualCI(name, text); });
    return name == std::end(aNavXMLCommands) ? eCmd_None : static_cast<eUI_Command>(name - aNavXMLCommands);
}

void SetMenuAccept(eUI_Command command) { g_menuAccept = command; }
void SetMenuCancel(eUI_Command command) { g_menuCancel = command; }
eUI_Command GetMenuAccept() { return g_menuAccept; }
eUI_Command GetMenuCancel() { return g_menuCancel; }

// An unknown command leaves the button as it is.
static void SetButton(const XmlParser& xml, const char* attribute, void (*set)(eUI_Command)) {
    char name[32];
    xml.GetAttributeString(attribute, name, sizeof name);
    const eUI_Command command = NavStringToEnum(name);
    if (command != eCmd_None) set(command);
}

void LoadMenuButtons() {
    const std::unique_ptr<char[]> text(RWS::FileSystem::LoadFile("Config.xml", nullptr, 1));
    if (!text) return;
    XmlParser xml(text.get());
    while (xml.ParseTag() == XmlParser::eTag) {
        // The search goes on after a match, so with several such tags the last valid names win.
        if (!xml.IsOpeningTag("buttons")) continue;
        SetButton(xml, "accept", SetMenuAccept);
        SetButton(xml, "cancel", SetMenuCancel);
    }
}

}  // namespace UI
