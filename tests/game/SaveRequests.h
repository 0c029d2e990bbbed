// Requests to the save manager that wait for their result, whoever makes the frames meanwhile.
#pragma once

#include <optional>

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/PersistantData/SaveDataValue.h"

template <class Fixture>
class SaveRequests : public Fixture {
protected:
    virtual void Frame() = 0;

    static LoadSave::CLoadSaveManager& Saves() { return *LoadSave::CLoadSaveManager::GetInstance(); }

    // Until nothing is under way or asked for.
    void Idle() {
        for (int i = 0; i < 200 && (Saves().IsBusy() || Saves().PendingSaveRequest()); ++i) Frame();
        EXPECT_FALSE(Saves().IsBusy());
        Frame();
    }

    // Makes a request and waits for its result.
    template <class... Arguments, class... Given>
    LoadSave::Status Run(LoadSave::Status (LoadSave::CLoadSaveManager::*request)(Arguments...), Given... given) {
        std::optional<LoadSave::Status> result;
        const LoadSave::Status answer = (Saves().*request)(given..., [&](LoadSave::Status s) { result = s; });
        if (answer != LoadSave::sPending) return answer;
        for (int i = 0; i < 200 && !result; ++i) Frame();
        return result.value_or(LoadSave::sInvalid);
    }
    LoadSave::Status Create(unsigned slot) {
        Saves().SetSaveSlot(slot);
        return Run(&LoadSave::CLoadSaveManager::CreateGameAsync);
    }
    LoadSave::Status Load(unsigned slot) {
        Saves().SetSaveSlot(slot);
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
};
