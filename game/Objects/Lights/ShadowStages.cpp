/*
 * Hooks callbacks into the set-up of materials: one loads texture matrices, one runs before and
 * one after the material's own combiner stages. The Begin functions store the bases and choose the
 * callbacks, and End takes them out again. For receivers the first hook reserves stages ahead of
 * the material's and points its light at register 2. The last hook fills those stages in, found
 * through s_FirstTevID, so that register 2 holds the shadowed light by the time the material's
 * stages read it.
 */
#include "game/Objects/Lights/ShadowStages.h"

#include "game/Objects/Lights/CDirectionalLight.h"
#include "game/System/Graphics/cTevCBHandle.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/gx/gx.h"
#include "platform/rw/materials/RpMultiTexture.h"
#include "platform/rw/world/RpGeometry.h"

namespace ShadowStages {

namespace {

constexpr GXTexMtx kRampMatrix = GX_TEXMTX9, kNearMatrix = GX_TEXMTX8, kFarMatrix = GX_TEXMTX7;
constexpr int kNoStages = 0xFFFF;

RenderState::cTevCBHandle s_TevCallBackHandle(1);
RwMatrix s_CurrentBasis_Ramp, s_CurrentBasis_Proj1, s_CurrentBasis_Proj2;
int s_FirstTevID = kNoStages;  // of those reserved for the material that is being set up

// The basis is a copy, so joining the object's matrix to it leaves the stored one fit for the next
// object. Without an object matrix the positions count as world positions already.
void LoadBasis(const RwMatrix* object, RwMatrix basis, GXTexMtx id) {
    if (object) RwMatrixMultiply(&basis, object, &basis);
    Mtx matrix;
    RwBravelRVLConvertMatrix(&basis, &matrix);
    GXLoadTexMtxImm(matrix, id);
}

RwUInt32 SetTransform_Ramp_CB(const RwMatrix* object, bool, Mtx*) {
    LoadBasis(object, s_CurrentBasis_Ramp, kRampMatrix);
    return 0;
}

RwUInt32 SetTransform_Proj_CB(const RwMatrix* object, bool, Mtx*) {
    LoadBasis(object, s_CurrentBasis_Ramp, kRampMatrix);
    LoadBasis(object, s_CurrentBasis_Proj1, kNearMatrix);
    LoadBasis(object, s_CurrentBasis_Proj2, kFarMatrix);
    return 0;
}

uint8_t AddCoord(StTevSetupData& data, GXTexMtx matrix) {
    const auto coord = static_cast<uint8_t>(data.Count_TexGens++);
    // Made from the vertex position, so the mesh needs no texture coordinates for this. The 3x4
    // matrix yields a third component, by which the other two are divided.
    GXSetTexCoordGen(coord, GX_TG_MTX3x4, GX_TG_POS, matrix);
    GXSetTexCoordScaleManually(coord, false);
    return coord;
}

// A stage that passes the alpha on, and whose colour goes into the register.
void SetStage(int stage, uint8_t coord, uint8_t map, GXChannelID channel, GXTevOp op = GX_TEV_ADD,
              GXTevRegID out = GX_TEVREG2) {
    // This sets inputs and operations for both colour and alpha, so it must come before the calls
    // that replace some of them. The alpha operation stays as set here.
    GXSetTevOp(stage, GX_PASSCLR);
    GXSetTevOrder(stage, coord, map, channel);
    GXSetTevSwapMode(stage, 0, 0);
    GXSetTevKColorSel(stage, GX_TEV_K_1);
    GXSetTevKAlphaSel(stage, GX_TEV_K_1);
    GXSetTevColorOp(stage, op, GX_TB_ZERO, GX_CS_SCALE_1, true, out);
    GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_APREV);
}

RwUInt32 SetPostTEV_Ramp_CB(StTevSetupData* data) {
    // The next free stage. Its colour inputs ignore what earlier stages made, so the ramp's texel
    // replaces the material's colour.
    const int stage = static_cast<int>(data->Count_Tevs++);
    SetStage(stage, AddCoord(*data, kRampMatrix), kRampMap, GX_COLOR_NULL, GX_TEV_ADD, GX_TEVPREV);
    GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_ZERO, GX_CC_ZERO, GX_CC_TEXC);
    return 0;
}

bool ReceivesShadows(const StTevSetupData& data) {
    if (data.Source == rwTEVSETUPDEFAULT) return data.SourceParm & (rpGEOMETRYLIGHT | rpGEOMETRYMODULATEMATERIALCOLOR);
    // The material's own flag counts only while the configuration lets materials opt out.
    return !(data.SourceParm & rpMTEFFECTNOSHADOWS && CDirectionalLight::s_Config_EnableMatDisable);
}

RwUInt32 ReserveStages(StTevSetupData& data, RwUInt32 count) {
    // Cleared first: an index left from the previous material would make the post callback write
    // stages that this one didn't reserve.
    s_FirstTevID = kNoStages;
    if (!ReceivesShadows(data)) return 1;
    s_FirstTevID = static_cast<int>(data.Count_Tevs);
    data.Count_Tevs += count;
    data.LightingSrc = GX_CC_C2;
    return 0;
}

// Three stages look up, one masks the second colour and one sums. The negative look saves a stage,
// since its compare stage puts the second colour into register 2 directly.
RwUInt32 SetPreTEV_Proj_CB(StTevSetupData* data) { return ReserveStages(*data, 5); }
RwUInt32 SetPreTEV_NegProj_CB(StTevSetupData* data) { return ReserveStages(*data, 4); }

// The first three stages: register 2 becomes `inShadow` where a caster lies before the point, else black.
void SetLookUpStages(StTevSetupData& data, GXChannelID channel, GXTevColorArg inShadow) {
    const uint8_t ramp = AddCoord(data, kRampMatrix), near = AddCoord(data, kNearMatrix);
    const uint8_t far = AddCoord(data, kFarMatrix);
    int stage = s_FirstTevID;

    // Only the near map's border is 0, and so is all that lies outside it: there the far map counts.
    SetStage(stage, near, kNearMap, GX_COLOR_NULL);
    GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_ZERO, GX_CC_ZERO, GX_CC_TEXC);
    // A comparison with zero: A2 becomes 1 where the near texel's alpha is 0, else 0. The next
    // stage uses it as a blend weight.
    GXSetTevAlphaIn(stage, GX_CA_TEXA, GX_CA_ZERO, GX_CA_KONST, GX_CA_ZERO);
    GXSetTevAlphaOp(stage, GX_TEV_COMP_A8_EQ, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVREG2);

    SetStage(++stage, far, kFarMap, GX_COLOR_NULL);
    // Gives C2 * (1 - A2) + texel * A2, so a weight of 0 keeps the near value and 1 takes the far
    // one.
    GXSetTevColorIn(stage, GX_CC_C2, GX_CC_TEXC, GX_CC_A2, GX_CC_ZERO);
    GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO);

    SetStage(++stage, ramp, kRampMap, channel, GX_TEV_COMP_R8_GT);
    // Compares red values: 200 in the map against 150 on the ramp gives inShadow, while 150
    // against 150 gives black, as equals don't pass.
    GXSetTevColorIn(stage, GX_CC_C2, GX_CC_TEXC, inShadow, GX_CC_ZERO);
    // The constant is 1, so alpha is opaque from here, and the later stages hand it on.
    GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_KONST);
}

// The last one: all other light, and register 2 added to it or taken from it.
void SetSumStage(int stage, GXTevOp op) {
    SetStage(stage, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_COLOR0A0, op);
    // Register 2 enters as the first input and the lit colour as the last, so the operation makes
    // lit + register or lit - register, clamped.
    GXSetTevColorIn(stage, GX_CC_C2, GX_CC_ZERO, GX_CC_ZERO, GX_CC_RASC);
}

RwUInt32 SetPostTEV_Proj_CB(StTevSetupData* data) {
    if (s_FirstTevID == kNoStages) return 0;
    SetLookUpStages(*data, GX_COLOR_NULL, GX_CC_KONST);
    SetStage(s_FirstTevID + 3, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_COLOR1A1);
    // Gives the second colour times (1 - C2): nothing where the look-up left 1, the whole colour
    // where it left black.
    GXSetTevColorIn(s_FirstTevID + 3, GX_CC_RASC, GX_CC_ZERO, GX_CC_C2, GX_CC_ZERO);
    SetSumStage(s_FirstTevID + 4, GX_TEV_ADD);
    return 0;
}

RwUInt32 SetPostTEV_NegProj_CB(StTevSetupData* data) {
    if (s_FirstTevID == kNoStages) return 0;
    SetLookUpStages(*data, GX_COLOR1A1, GX_CC_RASC);
    SetSumStage(s_FirstTevID + 3, GX_TEV_SUB);
    return 0;
}

}  // namespace

void BeginCasters(const RwMatrix& ramp) {
    s_CurrentBasis_Ramp = ramp;
    s_TevCallBackHandle.SetCallBacks(SetTransform_Ramp_CB, nullptr, SetPostTEV_Ramp_CB);
}

void BeginReceivers(Look look, const RwMatrix& ramp, const RwMatrix& nearMap, const RwMatrix& farMap) {
    s_CurrentBasis_Proj1 = nearMap;
    s_CurrentBasis_Proj2 = farMap;
    BeginCasters(ramp);  // which show the ramp
    // kShowRamp matches neither test and so keeps the callbacks that BeginCasters has just set.
    if (look == kMasked) s_TevCallBackHandle.SetCallBacks(SetTransform_Proj_CB, SetPreTEV_Proj_CB, SetPostTEV_Proj_CB);
    if (look == kNegative) {
        s_TevCallBackHandle.SetCallBacks(SetTransform_Proj_CB, SetPreTEV_NegProj_CB, SetPostTEV_NegProj_CB);
    }
}

void End() { s_TevCallBackHandle.SetCallBacks(nullptr, nullptr, nullptr); }

}  // namespace ShadowStages
