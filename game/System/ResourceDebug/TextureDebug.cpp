// The list of textures, by the files that they came from: the chosen one fills the picture, and can blink in the scene.
#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <iterator>
#include <utility>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/ResourceLoader/SharedTextures.h"
#include "game/System/DebugMenu/CDebugMenuManager.h"
#include "game/System/Graphics/RenderState.h"
#include "game/System/ResourceDebug/RasterFormat.h"
#include "game/System/ResourceDebug/ResourceDebug.h"
#include "game/System/ResourceDebug/ResourceItem.h"
#include "game/System/Types/VideoMode.h"
#include "platform/gx/gx.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"

namespace ResourceDebug {

namespace {

namespace Menu = RWS::DebugMenu;

enum eModeSelect { ModeSelect_Scale, ModeSelect_Blend, ModeSelect_Filter, ModeSelect_Aniso };
enum eBlendMode { BlendMode_Blend, BlendMode_NoBlend, BlendMode_Add, BlendMode_Alpha, BlendMode_NormalMap };

constexpr sTransTable ModModeTable[] = {
    {"View Scale", 0}, {"View Blend", 1}, {"Texture Filter", 2}, {"Texture Aniso", 3}};
constexpr sTransTable BlendModeTable[] = {
    {"Alpha Blend", 0}, {"No Blend", 1}, {"Addative", 2}, {"Alpha", 3}, {"Normal Map", 4}};
constexpr sTransTable FilterTable[] = {{"NEAREST", 1},   {"LINEAR", 2},           {"MIPNEAREST", 3},
                                       {"MIPLINEAR", 4}, {"LINEARMIPNEAREST", 5}, {"LINEARMIPLINEAR", 6}};
constexpr sTransTable AddressingTable[] = {{"rwTEXTUREADDRESSWRAP", 1},
                                           {"rwTEXTUREADDRESSMIRROR", 2},
                                           {"rwTEXTUREADDRESSCLAMP", 3},
                                           {"rwTEXTUREADDRESSBORDER", 4}};
constexpr sTransTable GCNAnisoTable[] = {{"GX_ANISO_1", 0}, {"GX_ANISO_2", 1}, {"GX_ANISO_4", 2}};

constexpr int kOwnSize = 16;  // of the view scale, whose square counts

template <class Value>
void Step(Value& value, int by, int lowest, int highest) {
    value = static_cast<Value>(std::clamp(value + by, lowest, highest));
}

// Red and yellow squares.
RwRaster* CreateHighVisRaster() {
    constexpr int kSize = 8;
    RwRaster* raster = RwRasterCreate(kSize, kSize, 32, rwRASTERTYPETEXTURE);
    auto* pixels = reinterpret_cast<RwRGBA*>(RwRasterLock(raster, 0, rwRASTERLOCKWRITE));
    for (int i = 0; i < kSize * kSize; ++i) {
        const bool isYellow = (i / kSize / 2 + i % kSize / 2) % 2 == 0;
        pixels[i] = {255, static_cast<RwUInt8>(isYellow ? 255 : 0), 0, 255};
    }
    RwRasterUnlock(raster);
    return raster;
}

class CTextureDebug_DebugMenu_CustomItem : public Menu::CCustomItem {
public:
    explicit CTextureDebug_DebugMenu_CustomItem(RwTexture* texture);
    ~CTextureDebug_DebugMenu_CustomItem() override;

    void TextFunc(char* text, int size) override;
    void EditFunc(int step) override;
    void SelectedFunc() override;

    static inline bool s_EnableTextureDebuging = true;

private:
    struct ModeSelector : CCustomItem {
        void TextFunc(char* text, int size) override {
            std::snprintf(text, static_cast<size_t>(size), "%s", ID2String(ModModeTable, s_ChangeMode));
        }
        void EditFunc(int step) override { Step(s_ChangeMode, step, ModeSelect_Scale, ModeSelect_Aniso); }
    };

    static Menu::CEntry* AddTexturesFolder();
    static void ForgetView();
    void StopFlashing();
    void Preview() const;
    void Describe() const;

    static inline int s_ResourceCount = 0, s_FlashTimer = 0, s_ViewScale = kOwnSize;
    static inline CTextureDebug_DebugMenu_CustomItem* s_LastView = nullptr;
    static inline eModeSelect s_ChangeMode = ModeSelect_Scale;
    static inline eBlendMode s_BlendMode = BlendMode_Blend;
    static inline bool s_ShowRefCount = false, s_ShowSize = false, s_ShowMipCount = false, s_ShowFormat = false,
                       s_ShowMemory = false, s_ShowName = true, s_ShowInScene = false;

    RwTexture* m_Texture;
    std::string m_file;
    RwRaster* m_RasterHolder = nullptr;  // the texture's own, while it shows the pattern
};

using TextureItem = CTextureDebug_DebugMenu_CustomItem;

Menu::CEntry* TextureItem::AddTexturesFolder() {
    static auto& s_ModeSelect = *new ModeSelector;  // outlives the menu
    Menu::CEntry* textures = AddFolder("Textures");
    if (textures->Find("Configure")) return textures;
    Menu::CEntry* configure = Menu::Add("Configure", textures);
    Menu::Add("Modify Mode", &s_ModeSelect, configure);
    Menu::Add("Show RefCount", s_ShowRefCount, configure);
    Menu::Add("Show Size", s_ShowSize, configure);
    Menu::Add("Show Mip Count", s_ShowMipCount, configure);
    Menu::Add("Show Format", s_ShowFormat, configure);
    Menu::Add("Show Memory", s_ShowMemory, configure);
    Menu::Add("Show Name", s_ShowName, configure);
    Menu::Add("Show In Scene", s_ShowInScene, configure);
    Menu::Add("Enable Texture Debuging", s_EnableTextureDebuging, configure);
    return textures;
}

TextureItem::CTextureDebug_DebugMenu_CustomItem(RwTexture* texture) : m_Texture(texture) {
    ForgetView();
    const char* file = RWS::FileSystem::GetCurrentFilename();
    m_file = file ? file : "Other";
    Menu::Add(GetLabel(s_ResourceCount++).c_str(), this, Menu::Add(m_file.c_str(), AddTexturesFolder()));
}

TextureItem::~CTextureDebug_DebugMenu_CustomItem() {
    if (s_LastView == this) ForgetView();
    Menu::RemoveBoundTo(this, sizeof *this);
    Menu::CEntry* folder = &Menu::CDebugMenuManager::GetInst().GetRoot();  // which may have been emptied
    for (const char* name : {"Debug", "Textures", m_file.c_str()}) folder = folder ? folder->Find(name) : nullptr;
    if (!Menu::HasChildren(folder)) Menu::Remove(folder);
}

void TextureItem::ForgetView() {
    if (s_LastView) std::exchange(s_LastView, nullptr)->StopFlashing();
    s_ViewScale = kOwnSize;
}

void TextureItem::StopFlashing() {
    if (m_RasterHolder) RwRasterDestroy(std::exchange(m_Texture->raster, std::exchange(m_RasterHolder, nullptr)));
}

void TextureItem::TextFunc(char* text, int size) {
    const RwRaster* raster = m_RasterHolder ? m_RasterHolder : m_Texture->raster;
    int length = 0;
    text[0] = '\0';
    const auto add = [&](bool wanted, const char* format, auto... values) {
        if (wanted && length < size) length += std::snprintf(text + length, size_t(size - length), format, values...);
    };
    add(s_ShowRefCount, "(%d) ", m_Texture->refCount);
    add(s_ShowSize && !raster, "%s ", "NoRaster");
    if (raster) {
        const RasterFormat format(*raster);
        add(s_ShowSize, "%dx%d ", raster->width, raster->height);
        add(s_ShowMipCount, "(%d) ", RwRasterGetNumLevels(raster));
        add(s_ShowFormat && format.shortName, "%s ", format.shortName);
        add(s_ShowMemory, "%3dk ", ToKilobytes(format.bytes));
    }
    add(s_ShowName, "%s", m_Texture->name[0] ? m_Texture->name : "UnNamed ");
}

void TextureItem::EditFunc(int step) {
    constexpr int kLargestView = 64;
    switch (s_ChangeMode) {
        case ModeSelect_Scale:
            return Step(s_ViewScale, -step, 1, kLargestView);
        case ModeSelect_Blend:
            return Step(s_BlendMode, step, BlendMode_Blend, BlendMode_NormalMap);
        case ModeSelect_Filter:
            return Step(m_Texture->filter, step, rwFILTERNEAREST, rwFILTERLINEARMIPLINEAR);
        case ModeSelect_Aniso:
            if (m_Texture->filter != rwFILTERLINEARMIPLINEAR) return;
            return Step(m_Texture->maxAnisotropy, std::clamp(step, -1, 1), GX_ANISO_1, GX_ANISO_4);
    }
}

void TextureItem::SelectedFunc() {
    constexpr int kFlashBit = 8;
    if (s_LastView != this) {
        ForgetView();
        s_LastView = this;
        s_BlendMode = BlendMode_Blend;
    }
    StopFlashing();
    if (!m_Texture->raster) return Caption().Add("This texture has no Raster");
    Preview();
    Describe();
    if (s_ShowInScene && ++s_FlashTimer & kFlashBit) {
        m_RasterHolder = std::exchange(m_Texture->raster, CreateHighVisRaster());
    }
}

void TextureItem::Preview() const {
    using namespace RenderState;
    constexpr int kPreviewSwap = 3;
    RwRaster* raster = m_Texture->raster;
    const auto half = [](int size) { return static_cast<float>(size * s_ViewScale * s_ViewScale / 512); };
    const float x = static_cast<float>(gREVCurrentEFBWidth) / 2, y = static_cast<float>(gREVCurrentEFBHeight) / 2;
    const float left = x - half(raster->width), right = x + half(raster->width);
    const float top = y - half(raster->height), bottom = y + half(raster->height);
    const RwIm2DVertex corners[] = {{.x = left, .y = top},
                                    {.x = right, .y = top, .u = 1},
                                    {.x = right, .y = bottom, .u = 1, .v = 1},
                                    {.x = left, .y = bottom, .v = 1},
                                    {.x = left, .y = top}};
    SetZMode(NoZBuffer);
    SetCullMode(CullNone);
    SetBlend(s_BlendMode == BlendMode_Blend ? Blend : s_BlendMode == BlendMode_Add ? Add : NoBlend);
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR);
    RwRenderStateSet(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSCLAMP);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, raster);
    if (s_BlendMode == BlendMode_Alpha) {
        GXSetTevSwapModeTable(kPreviewSwap, GX_CH_ALPHA, GX_CH_ALPHA, GX_CH_ALPHA, GX_CH_GREEN);
    } else if (s_BlendMode == BlendMode_NormalMap) {
        GXSetTevSwapModeTable(kPreviewSwap, GX_CH_ALPHA, GX_CH_GREEN, GX_CH_BLUE, GX_CH_RED);
    }
    GXSetTevSwapMode(0, 0, s_BlendMode >= BlendMode_Alpha ? kPreviewSwap : 0);
    RwIm2DRenderPrimitive(rwPRIMTYPETRIFAN, corners, 4);
    GXSetTevSwapMode(0, 0, 0);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    SetBlend(NoBlend);
    RwIm2DRenderPrimitive(rwPRIMTYPEPOLYLINE, corners, std::size(corners));
}

void TextureItem::Describe() const {
    const RwTexture& texture = *m_Texture;
    const RasterFormat format(*texture.raster);
    Caption caption;
    caption.Add("%dx%d  (%d mips)", texture.raster->width, texture.raster->height,
                RwRasterGetNumLevels(texture.raster));
    caption.AddQuoted("Image Format", format.image);
    caption.AddQuoted("Pallete Format", format.palette);
    caption.AddQuoted("Platform Format", format.platform);
    caption.Add("Raw Size %dk", ToKilobytes(format.bytes + format.paletteBytes));
    if (s_ChangeMode == ModeSelect_Scale) {
        caption.Add("Display Scale %0.1f%%", 100.0 * s_ViewScale * s_ViewScale / (kOwnSize * kOwnSize));
    }
    if (s_ChangeMode == ModeSelect_Blend) caption.AddQuoted("Blend Mode", ID2String(BlendModeTable, s_BlendMode));
    caption.AddQuoted("Filter Mode ", ID2String(FilterTable, texture.filter));
    const bool isAlike = texture.addressU == texture.addressV;
    caption.AddQuoted(isAlike ? "Addressing" : "Addressing U", ID2String(AddressingTable, texture.addressU));
    if (!isAlike) caption.AddQuoted("Addressing V", ID2String(AddressingTable, texture.addressV));
    if (texture.lodBias != 0) caption.Add("LodBias = %0.1f", texture.lodBias);
    if (texture.biasClamp) caption.Add("biasClamp");
    if (texture.edgeLod) caption.Add("edgeLod");
    const char* anisotropy = ID2String(GCNAnisoTable, texture.maxAnisotropy);
    if (anisotropy && texture.filter == rwFILTERLINEARMIPLINEAR) caption.Add("Max Anisotropy %s", anisotropy);
    if (!texture.dictionary) return caption.Add("Is not in a Texture Dictionary");
    if (texture.dictionary == ResourceLoader::GetSharedTexDictionary()) {
        return caption.Add("In the Global Texture Dictionary");
    }
    caption.Add("In Texture Dictionary 0x%08X", static_cast<unsigned>(reinterpret_cast<uintptr_t>(texture.dictionary)));
}

}  // namespace

bool TextureDebugAttach() {
    if (RwTextureGetPluginOffset(kPluginId) >= 0) return true;
    const auto construct = [](RwTexture* texture, RwInt32 offset, RwInt32) {
        const bool isListed = TextureItem::s_EnableTextureDebuging && texture->raster;
        *RwPluginRecord<TextureItem*>(texture, offset) = isListed ? new TextureItem(texture) : nullptr;
        return true;
    };
    const auto destroy = [](RwTexture* texture, RwInt32 offset, RwInt32) {
        delete *RwPluginRecord<TextureItem*>(texture, offset);
    };
    return RwTextureRegisterPlugin(sizeof(TextureItem*), kPluginId, construct, destroy, nullptr) >= 0;
}

}  // namespace ResourceDebug
