// The base of everything that is placed in the world: configured by a packet, hearing messages, standing on a frame.
//
// Every behaviour has a frame of its own until it gets another. A clump's frame belongs to the clump: release it before
// the clump dies.
#pragma once

#include "game/QuorveFrameWork/Entities/CHearingEntity.h"
#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/System/toolkits/math/NVec3.h"

struct RwFrame;
struct RwMatrixTag;

// What an object is; reference data is kept by these kinds. Streams hold the numbers.
enum eObjType : uint32_t {
    eObjType_Unspecified,
    eObjType_MinionSpawner,
    eObjType_Capstan,
    eObjType_Hive,
    eObjType_GuardPost,
    eObjType_Spoke,
    eObjType_Powerup,
    eObjType_WarMachineBoss,
    eObjType_VinesRock,
    eObjType_VinesStandAlone,
    eObjType_WolfDen,
    eObjType_PushRock,
    eObjType_Velkor,
    eObjType_Haystack,
    eObjType_DwarfDoor,
    eObjType_MinionRelic,
    eObjType_ElfSpawner,
    eObjType_Generator,
    eObjType_LotusFlower,
    eObjType_DwarfStatue,
    eObjType_GuardianTreeTorch,
    eObjType_GasPod,
    eObjType_ForgeDoor,
    eObjType_NumTypes,
    eObjType_None,  // no kind at all
};

class CBaseBehaviour : public RWS::CSystemCommands, public RWS::CHearingEntity {
public:
    CBaseBehaviour();
    ~CBaseBehaviour() override;

    void HandleAttributes(const RWS::CAttributePacket& packet) override;

    virtual void SetPosition(const RwV3d* position);
    virtual void SetPosition(float x, float y, float z);
    virtual void SetPosition(const NVec3& position);
    virtual void SetMatrix(const RwMatrixTag* matrix);
    virtual void Respot(const RwMatrixTag* matrix);

    const RwV3d* GetPosition() const;  // null without a frame
    void GetPosition(float* x, float* y, float* z) const;
    NVec3 GetNVecPos() const;
    RwMatrixTag* GetMatrix() const;  // writable in place; then FrameSyncObjects
    void GetMatrix(RwMatrixTag* out) const;
    NVec3 GetRight() const;
    NVec3 GetUp() const;
    NVec3 GetAt() const;
    void FrameSyncObjects();

    RwFrame* GetFrame() const { return mpFrame; }
    void SetFrame(RwFrame* frame);      // destroys the old one
    void ReplaceFrame(RwFrame* frame);  // leaves the old one alone
    void ReleaseFrame();                // forgets it

    const char* GetDebugName() const { return m_debugName; }
    eObjType GetObjType() const { return m_objType; }

protected:
    RwFrame* mpFrame = nullptr;

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CBaseBehaviour> kAttributes;
    void ReadObjType(const RWS::CAttributeCommand& command);

    const char* m_debugName = "";
    eObjType m_objType = eObjType_Unspecified;
};
