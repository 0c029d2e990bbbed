// CAnimBehaviour: the places on it that others follow.
#include "game/Objects/Animation/CAnimBehaviour.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"

namespace Animation {

// From command 1 on, each mount has its name and then its bone.
void CAnimBehaviour::ReadMount(const RWS::CAttributeCommand& command) {
    const uint32_t mount = (command.GetCommandId() - 1) / 2;
    if (command.GetCommandId() % 2 == 0) {
        if (!mMounts.empty()) mMounts[mount].BoneTag = command.GetAs_int();
    } else if (const char* name = command.GetAs_String()) {
        mMounts.resize(kNumMounts);
        ReplaceRegisteredMsg(mMounts[mount].Message, name, "s_Mount*");
    }
}

void CAnimBehaviour::InitMounts() {
    for (s_MountRef& mount : mMounts) {
        const int bone = mount.BoneTag < 0 ? -1 : GetBoneReference(mount.BoneTag);
        mount.SrcMatrix = GetBoneMatrix(bone);
        mount.Enable = mount.BoneTag < 0 || mount.SrcMatrix;
        mount.MountData = {};
        mount.MountData.BoneIndex = bone;
        if (mount.Enable) mount.MountData.Source = this;
    }
}

void CAnimBehaviour::UpdateMountsUsingFrameMatrix(const RwMatrix* matrix) {
    for (s_MountRef& mount : mMounts) {
        if (!mount.Message || !mount.Enable) continue;
        s_Mount& data = mount.MountData;
        if (mount.SrcMatrix) data.LocalMatrix = *mount.SrcMatrix;
        RwMatrixMultiply(&data.Matrix, &data.LocalMatrix, matrix);
        data.Visible = GetIsVisible();
        data.Alpha = GetMountAlpha(0);
    }
}

void CAnimBehaviour::SendMounts() {
    for (s_MountRef& mount : mMounts) {
        if (mount.Message && mount.Enable) RWS::SendMsg(mount.Message, &mount.MountData);
    }
}

int CAnimBehaviour::GetMountAlpha(int) const { return BravelT1ClumpGetAlpha(GetClump()); }

}  // namespace Animation
