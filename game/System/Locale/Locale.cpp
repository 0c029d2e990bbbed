#include "game/System/Locale/Locale.h"

#include <algorithm>
#include <cstring>
#include <memory>
#include <string>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Core/Debug.h"
#include "game/System/Locale/StringTable.h"
#include "game/misc/XmlParser.h"
#include "platform/console/sc.h"
#include "platform/host/host.h"

namespace Locale {

namespace {

constexpr const char* kSuffixes[eLocaleID_Max] = {"_English", "_French",   "_Italian", "_German",
                                                  "_Spanish", "_Japanese", "_Korean"};

struct State {
    eLocaleID locale = eLocaleID_English;
    bool dutch = false;
    eRegionID region = eRegionID_Unknown;
    std::unique_ptr<StringTable> tables[eLocaleID_Max];  // those that were used stay
    const StringTable* table = nullptr;
};
State s_state;

eRegionID RegionOf(const std::string& productId) {
    if (productId.ends_with('E')) return eRegionID_US;
    return productId.ends_with('P') ? eRegionID_EUR : eRegionID_Unknown;
}

}  // namespace

void SetLocale(eLocaleID locale) {
    RWS_ASSERT(locale < eLocaleID_Max, "No language has the number " << locale);
    if (locale < eLocaleID_Max) s_state.locale = locale;
}
eLocaleID GetLocale() { return s_state.locale; }
void SetDutch(bool dutch) { s_state.dutch = dutch; }
bool IsDutch() { return s_state.dutch; }

void UseConsoleLanguage() {
    const host::Language language = SCGetLanguage();
    SetDutch(language == host::Language::Dutch);
    switch (language) {
        case host::Language::German:
            return SetLocale(eLocaleID_German);
        case host::Language::French:
            return SetLocale(eLocaleID_French);
        case host::Language::Spanish:
            return SetLocale(eLocaleID_Spanish);
        case host::Language::Italian:
            return SetLocale(eLocaleID_Italian);
        default:
            return SetLocale(eLocaleID_English);
    }
}

eRegionID GetRegionID() { return s_state.region; }

void LoadConfig() {
    const std::unique_ptr<char[]> text(RWS::FileSystem::LoadFile("Config.xml", nullptr, 1));
    if (!text) return;
    XmlParser xml(text.get());
    char id[16];
    while (xml.ParseTag() == XmlParser::eTag) {
        if (xml.IsOpeningTag("product") && xml.GetAttributeString("id", id, sizeof id)) s_state.region = RegionOf(id);
    }
}

void LoadStringDB() {
    std::unique_ptr<StringTable>& table = s_state.tables[s_state.locale];
    if (!table) {
        const std::string name = std::string("Strings.") + (GetFileSuffix() + 1);
        uint32_t size = 0;
        const std::unique_ptr<char[]> file(RWS::FileSystem::LoadFile(name.c_str(), &size));
        if (file) table = StringTable::Read({reinterpret_cast<const uint8_t*>(file.get()), size});
        if (!table) RWS_WARNING("The texts \"" << name << "\" are " << (file ? "damaged" : "missing"));
    }
    if (table) s_state.table = table.get();
}

bool IsLoaded() { return s_state.table != nullptr; }
void Close() { s_state = {}; }

const char16_t* FindString(const char* key, bool) {
    if (!s_state.table) return u"No Strings Loaded";
    if (!key || !*key) return nullptr;
    if (const char16_t* text = s_state.table->Find(GenerateHash(key))) return text;
    RWS_WARNING("The text \"" << key << "\" is missing");
    return u"NO STRING";
}

const char16_t* FindString(uint32_t hash, bool, bool) {
    return s_state.table ? s_state.table->Find(hash) : u"No Strings Loaded";
}

size_t GetStringCount() { return s_state.table ? s_state.table->GetCount() : 0; }
const char16_t* GetString(size_t index) { return index < GetStringCount() ? s_state.table->Get(index) : nullptr; }

size_t StringLength(const char16_t* text) { return text ? std::char_traits<char16_t>::length(text) : 0; }

const char* GetFileSuffix() { return kSuffixes[s_state.locale]; }

bool GetLocalisedFilename(const char* path, char* out, const char* extension, size_t length) {
    std::string plain(path, std::strcspn(path, "."));
    std::ranges::replace(plain, '\\', '/');
    for (const char* suffix : {GetFileSuffix(), ""}) {
        const std::string name = plain + suffix + "." + extension;
        if (name.size() >= length || !RWS::FileSystem::Exists(name.c_str())) continue;
        std::memcpy(out, name.c_str(), name.size() + 1);
        return true;
    }
    return false;
}

}  // namespace Locale
