// An entity that writes down what happens to it, and helpers to make some.
#pragma once

#include <string>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "tools/assets/StreamWriter.h"

class CTestEntity : public CBaseBehaviour {
public:
    static inline std::string log;  // "+door" created, "!door" all created, "-door" destroyed
    static inline int alive = 0;

    CTestEntity() { ++alive; }
    ~CTestEntity() override {
        log += std::string(" -") + GetDebugName();
        --alive;
    }
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void PostCreate(const RWS::CAttributePacket* packet) override;

    int m_number = 0;
    bool m_flag = false;
    const char* m_text = "";
    RwV3d m_placeAtPostCreate;

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CTestEntity> kAttributes;
};

inline assets::PacketWriter TestEntity(const char* name, const char* className = "CTestEntity") {
    assets::PacketWriter writer(className, assets::NameGUID(name));
    writer.Section("CBaseBehaviour").Text(1, name).Section("CTestEntity");
    return writer;
}

inline RWS::AssetTracker::CAssetList* LoadStream(const char* name, const std::vector<uint8_t>& bytes,
                                                 bool justCache = false) {
    return RWS::AssetTracker::LoadStream(name, RWS::OpenBytes(bytes).get(), justCache);
}
