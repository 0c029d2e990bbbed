// A machine on which the save manager runs as the main loop drives it.
#pragma once

#include <iterator>
#include <optional>

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/LoadSave/Neighbours.h"
#include "game/Objects/Settings/CSettingsManager.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/ProgressTracking/ProgressTracking.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "tests/Machine.h"

class SavingMachine : public Machine {
protected:
    SavingMachine() {
        gNeighbours.GetProfileName = [](unsigned slot) { return slot == 0 ? u"Ann" : slot == 1 ? u"Bob" : u"Cleo"; };
        for (const auto& [id, name] : kMsgs) RWS::CEventHandler::RegisterMsg(*id, name);
        Boot();
    }
    ~SavingMachine() override {
        Shutdown();
        for (const auto& [id, name] : kMsgs) RWS::CEventHandler::UnRegisterMsg(*id);
        gNeighbours = {};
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

    void Frame() {
        RWS::MainLoop::sUpdateData data;
        data.FrameTick = 1 / 30.f;
        host::RunCallbacks();
        RWS::SendMsg(RWS::iMsgRunningTick, &data);
    }
    void Idle() {
        for (int i = 0; i < 200 && (m_saves->IsBusy() || m_saves->PendingSaveRequest()); ++i) Frame();
        ASSERT_FALSE(m_saves->IsBusy());
        Frame();
    }

    // Makes a request and waits for its result.
    template <class... Arguments, class... Given>
    LoadSave::Status Run(LoadSave::Status (LoadSave::CLoadSaveManager::*request)(Arguments...), Given... given) {
        std::optional<LoadSave::Status> result;
        const LoadSave::Status answer = (m_saves.get()->*request)(given..., [&](LoadSave::Status s) { result = s; });
        if (answer != LoadSave::sPending) return answer;
        for (int i = 0; i < 200 && !result; ++i) Frame();
        return result.value_or(LoadSave::sInvalid);
    }
    LoadSave::Status Create(unsigned slot) {
        m_saves->SetSaveSlot(slot);
        return Run(&LoadSave::CLoadSaveManager::CreateGameAsync);
    }
    LoadSave::Status Load(unsigned slot) {
        m_saves->SetSaveSlot(slot);
        return Run<LoadSave::CLoadSaveManager::Callback>(&LoadSave::CLoadSaveManager::LoadGameAsync);
    }
    LoadSave::Status Save(bool autoOnly = false) {
        return Run<bool, LoadSave::CLoadSaveManager::Callback>(&LoadSave::CLoadSaveManager::SaveGameAsync, autoOnly);
    }
    LoadSave::Status Delete(unsigned slot) { return Run(&LoadSave::CLoadSaveManager::DeleteGameAsync, slot); }

    static void Set(int value, PersistantData::eSaveDataGroup group = PersistantData::ESDG_Full) {
        Settings::SetSaveDataValue("DataTriggers", "Door", value, group);
    }
    static int Get(PersistantData::eSaveDataGroup group = PersistantData::ESDG_Full) {
        int value = -1;
        Settings::GetSaveDataValue("DataTriggers", "Door", value, group);
        return value;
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
