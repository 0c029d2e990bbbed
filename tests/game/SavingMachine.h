// A machine on which the save manager runs as the main loop drives it.
#pragma once

#include <algorithm>
#include <iterator>

#include "game/Objects/Settings/CSettingsManager.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/ProgressTracking/ProgressTracking.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/UIScreenManager.h"
#include "tests/Machine.h"
#include "tests/game/SaveRequests.h"

class SavingMachine : public SaveRequests<Machine> {
protected:
    SavingMachine() {
        for (unsigned slot = 0; const std::u16string_view name : {u"Ann", u"Bob", u"Cleo"}) {
            *std::ranges::copy(name, UIScreenManager::GetProfileName(slot++)).out = 0;
        }
        for (const auto& [id, name] : kMsgs) RWS::CEventHandler::RegisterMsg(*id, name);
        Boot();
    }
    ~SavingMachine() override {
        Shutdown();
        for (const auto& [id, name] : kMsgs) RWS::CEventHandler::UnRegisterMsg(*id);
        RWS::DebugMenu::Close();
    }

    // A new run of the program over the same files.
    void Boot() {
        Shutdown();
        PersistantData::Init();
        ProgressTracking::Activate();
        m_settings = std::make_unique<Settings::CSettingsManager>();
        m_saves = std::make_unique<LoadSave::CLoadSaveManager>();
        m_saves->PostCreate(nullptr);
        Idle();
    }
    void Shutdown() {
        if (m_saves) Idle();
        m_saves.reset();
        m_settings.reset();
        ProgressTracking::Deactivate();
    }

    void Frame() override {
        RWS::MainLoop::sUpdateData data;
        data.FrameTick = 1 / 30.f;
        host::RunCallbacks();
        RWS::SendMsg(RWS::iMsgRunningTick, &data);
    }

    std::string FileOf(const std::string& name) const {
        std::ifstream file(nandPath(name), std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    void Overwrite(const std::string& name, const std::string& bytes) const {
        std::ofstream(nandPath(name), std::ios::binary) << bytes;
    }

    std::unique_ptr<Settings::CSettingsManager> m_settings;
    std::unique_ptr<LoadSave::CLoadSaveManager> m_saves;

private:
    static constexpr std::pair<RWS::CEventId*, const char*> kMsgs[] = {
        {&RWS::iMsgRunningTick, "iMsgRunningTick"},
        {&RWS::iMsgPausedTick, "iMsgPausedTick"},
        {&LoadSave::MsgSaveGameData, "MsgSaveGameData"},
        {&LoadSave::MsgLoadGameData, "MsgLoadGameData"},
    };
};
