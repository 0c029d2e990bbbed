/*
 * Gives a behaviour its place in the world through one frame and reads its settings from the
 * packet. The constructor makes the frame, then HandleAttributes first places it by the system
 * commands and afterwards reads the class's own section through the table. Setters write into the
 * frame's matrix and then have the frame updated, getters read the same matrix. Once the frame is
 * released, setters do nothing and getters give null or default values.
 */
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

#include "platform/rw/core/RwFrame.h"

const RWS::ClassId CBaseBehaviour::kClassId = RegisterClassName("CBaseBehaviour");

const RWS::AttributeTable<CBaseBehaviour> CBaseBehaviour::kAttributes = {
    {0, &CBaseBehaviour::m_filter},
    {1, &CBaseBehaviour::m_debugName},
    {2, &CBaseBehaviour::ReadObjType},
};

CBaseBehaviour::CBaseBehaviour() : mpFrame(RwFrameCreate()) {}

CBaseBehaviour::~CBaseBehaviour() { RwFrameDestroy(mpFrame); }

void CBaseBehaviour::HandleAttributes(const RWS::CAttributePacket& packet) {
    // A packet can hold several LoadMatrix commands. They are applied in packet order, so the
    // matrix of a section appended later replaces the earlier one.
    for (RWS::CAttributeCommandIterator command(packet, CSystemCommands::GetClassId()); !command.IsFinished();
         ++command) {
        if (mpFrame && command->GetCommandId() == LoadMatrix) UpdateFrame(mpFrame, *command);
    }
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CBaseBehaviour::ReadObjType(const RWS::CAttributeCommand& command) {
    const RwUInt32 type = command.GetAs_RwUInt32();
    // The number comes from a stream, so it is checked before the cast: 22 stays
    // eObjType_ForgeDoor, while 23 and above, eObjType_None included, become eObjType_Unspecified.
    m_objType = type < eObjType_NumTypes ? static_cast<eObjType>(type) : eObjType_Unspecified;
}

void CBaseBehaviour::SetPosition(const RwV3d* position) {
    if (!mpFrame) return;
    RwMatrix* matrix = RwFrameGetMatrix(mpFrame);
    matrix->pos = *position;
    // The position was written by hand. Without this call RenderWare could still take the matrix
    // for an identity and ignore the new position.
    RwMatrixUpdate(matrix);
    FrameSyncObjects();
}

void CBaseBehaviour::SetPosition(float x, float y, float z) {
    const RwV3d position{x, y, z};
    SetPosition(&position);
}

void CBaseBehaviour::SetPosition(const NVec3& position) { SetPosition(position.x, position.y, position.z); }

void CBaseBehaviour::SetMatrix(const RwMatrix* matrix) {
    // Needs no FrameSyncObjects: RwFrameTransform marks the frame as changed by itself.
    if (mpFrame) RwFrameTransform(mpFrame, matrix, rwCOMBINEREPLACE);
}

void CBaseBehaviour::Respot(const RwMatrix* matrix) { SetMatrix(matrix); }

const RwV3d* CBaseBehaviour::GetPosition() const { return mpFrame ? &GetMatrix()->pos : nullptr; }

void CBaseBehaviour::GetPosition(float* x, float* y, float* z) const {
    const NVec3 position = GetNVecPos();
    *x = position.x;
    *y = position.y;
    *z = position.z;
}

NVec3 CBaseBehaviour::GetNVecPos() const { return mpFrame ? NVec3(GetMatrix()->pos) : NVec3(); }

RwMatrix* CBaseBehaviour::GetMatrix() const { return mpFrame ? RwFrameGetMatrix(mpFrame) : nullptr; }
void CBaseBehaviour::GetMatrix(RwMatrix* out) const { *out = mpFrame ? *GetMatrix() : RwMatrix(); }
NVec3 CBaseBehaviour::GetRight() const { return mpFrame ? GetMatrix()->right : RwMatrix().right; }
NVec3 CBaseBehaviour::GetUp() const { return mpFrame ? GetMatrix()->up : RwMatrix().up; }
NVec3 CBaseBehaviour::GetAt() const { return mpFrame ? GetMatrix()->at : RwMatrix().at; }

void CBaseBehaviour::FrameSyncObjects() {
    if (mpFrame) RwFrameUpdateObjects(mpFrame);
}

void CBaseBehaviour::SetFrame(RwFrame* frame) {
    // Setting the same frame again would otherwise destroy it and keep a pointer to freed memory.
    if (frame == mpFrame) return;
    RwFrameDestroy(mpFrame);
    mpFrame = frame;
}

void CBaseBehaviour::ReplaceFrame(RwFrame* frame) { mpFrame = frame; }
void CBaseBehaviour::ReleaseFrame() { mpFrame = nullptr; }
