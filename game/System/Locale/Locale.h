// The player's language, and the texts in it.
//
// A text is found by its key or by the key's hash (game/misc/StringHash.h). One key always yields the same pointer,
// also after the language was changed and changed back: texts may be kept and compared by address.
#pragma once

#include <cstddef>
#include <cstdint>

#include "game/misc/StringHash.h"

namespace Locale {

enum eLocaleID {
    eLocaleID_English,
    eLocaleID_French,
    eLocaleID_Italian,
    eLocaleID_German,
    eLocaleID_Spanish,
    eLocaleID_Japanese,
    eLocaleID_Korean,
    eLocaleID_Max,
    eLocaleID_Unknown,
};
enum eRegionID { eRegionID_US, eRegionID_EUR, eRegionID_Unknown };

void SetLocale(eLocaleID locale);
eLocaleID GetLocale();
void SetDutch(bool dutch);  // a Dutch console: the texts are English, some pictures are not
bool IsDutch();
void UseConsoleLanguage();

eRegionID GetRegionID();  // where this disc is sold
void LoadConfig();        // reads the region from "Config.xml"

// Takes the texts of the present language; when they are missing or damaged, the former ones stay.
void LoadStringDB();
bool IsLoaded();
void Close();  // no text is valid any more

// "NO STRING" for an unknown key, null for an empty one; without any table "No Strings Loaded".
const char16_t* FindString(const char* key, bool unused = false);
// Null for an unknown one.
const char16_t* FindString(uint32_t hash, bool unused = false, bool unused2 = false);
size_t GetStringCount();
const char16_t* GetString(size_t index);  // null beyond the count
size_t StringLength(const char16_t* text);

const char* GetFileSuffix();  // of the language's own files: "_English"
// Looks for a file of this path in the present language, then for the plain one; its ending is replaced by the
// extension. False when there is none.
bool GetLocalisedFilename(const char* path, char* out, const char* extension, size_t length);

}  // namespace Locale
