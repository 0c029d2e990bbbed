// A control of the older menus: a rectangle read from a tag, which hands the focus on to others by their names.
//
// A screen is a control without a parent, and its children have none of their own. Nobody here owns another: whoever
// made the controls deletes them, before their manager.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/UI/UICore/MenuCommands.h"
#include "platform/rw/draw/RwIm2D.h"

class XmlParser;
struct RwCamera;
struct RwRaster;
namespace RWS::MainLoop {
struct sUpdateData;
}

namespace UI {

class UIManager;

class UIControl {
public:
    using Callback = bool (*)(eUI_Command command, UIControl* control);  // false: the command goes no further

    UIControl(const XmlParser* xml, UIManager* manager, UIControl* parent);
    virtual ~UIControl();
    UIControl(const UIControl&) = delete;
    UIControl& operator=(const UIControl&) = delete;

    virtual void Render(RwCamera* camera);
    virtual void RenderScene(RwCamera* camera);
    virtual void Update(const RWS::MainLoop::sUpdateData& frame);
    virtual void OnActivate(UIControl* previous);
    virtual void OnDeactivate();
    virtual void AllocateMem();
    virtual void DeallocateMem() { m_bVisible = false; }
    virtual void ProcessCommand(const sCommandPacket* packet);
    virtual void ProcessPadInput(eUI_Command command, float value);
    virtual void RecieveInput(eUI_Command command, UIControl* from);
    virtual bool PlaySound(eUI_Command command, bool success);  // whether one is wanted
    virtual void AdjustTextureRefCount(bool up);
    virtual UIControl* GetControl() { return this; }
    virtual void ResetChildrenOnNotifyQuit();
    virtual void OnLeftAnalogueX(float) {}
    virtual void OnLeftAnalogueY(float) {}
    virtual void SetIsActive(bool active) { m_bHasFocus = active; }
    virtual void PassActivationData(void*) {}
    virtual void SetVisible(bool visible) { m_bVisible = visible; }

    void AddCtrlToParent(UIControl* child);
    void RemoveCtrlFromParent(UIControl* child);
    bool ProcessCallback(eUI_Command command);
    UIControl* GetChildWithFocus() const;  // else the parent's
    bool HasFocus() const { return m_bVisible && m_bHasFocus; }
    const char* GetNavControlName(eUI_Command command) const;  // null without a link

    uint32_t GetControlID() const { return m_uiControlIDHash; }
    const char* GetControlIDName() const { return m_pcControlID.c_str(); }
    float GetWidth() const { return m_rW; }
    float GetHeight() const { return m_rH; }
    bool IsVisible() const { return m_bVisible; }

    // The game itself doesn't use these.
    virtual void ResetChildrenData() {}
    virtual bool OkToHandleMenuSelect() { return true; }
    virtual void SetTextSize(float) {}
    virtual float GetTextSize() { return 0; }
    virtual void ChangeControlText(const char*) {}
    virtual void ChangeControlText(const char16_t*) {}
    virtual void ChangeControlColour(const RwRGBA* colour);
    virtual void ChangeControlRaster(RwRaster*) {}
    virtual void ChangeControlRaster(const char* /*texture*/) {}
    virtual void SetTextureU(float) {}
    virtual void SetTextureV(float) {}
    virtual void SetRenderSceneMsg(bool render) { m_bRenderSceneMsg = render; }
    void AddCallback(eUI_Command command, Callback callback);
    void ResetChildrenToDefaultFocusOnActivate();
    UIControl* GetCtrlParent() const { return m_pParent; }
    float GetX() const { return m_rX; }
    float GetY() const { return m_rY; }
    bool GetGrey() const { return m_bIsGrey; }  // the focus passes it by
    bool IsDefaultActiveControl() const { return m_bIsDefaultActiveControl; }
    bool IsRenderSceneMsg() const { return m_bRenderSceneMsg; }

protected:
    float m_rX = 0, m_rY = 0, m_rW = 0, m_rH = 0;
    bool m_bHasFocus = false, m_bIsGrey = false, m_bIsDefaultActiveControl = false, m_bPrevFrameActive = false;
    bool m_bVisible = true, m_bRenderSceneMsg = false, m_bAdditiveRender = false, m_bNoScale = false;
    std::vector<UIControl*> m_Children;
    UIControl* m_pParent = nullptr;
    UIManager* m_pUIManager;
    RwIm2DVertex m_aVertices[4] = {};
    RwRGBA m_Colour{255, 255, 255, 255};
    bool m_bUnlockOnGameCompletion = false;

private:
    void ReadAttributes(const XmlParser& xml);
    UIControl* FindNeighbour(eUI_Command command) const;

    std::string m_pcControlID;
    uint32_t m_uiControlIDHash = 0;
    std::string m_ControlNavPtr[eNum_NavCommands];  // names
    Callback m_ControlCallback[eNum_NavCommands] = {};
};

}  // namespace UI
