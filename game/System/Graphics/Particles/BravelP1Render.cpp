/*
 * Turns the particles of an item into quads in one shared vertex array and draws them with a
 * single call. For a tree, each item goes through BravelP1ChainItemImediateRender, which needs a
 * current camera with a frame and takes the quads' directions from its matrix. QuadMaker works out
 * corners, colour and picture for one particle; DrawQuads then sets the render states, draws, and
 * puts back what the subtracting mode changed on the chip.
 */
#include "game/System/Graphics/Particles/BravelP1Render.h"

#include <array>

#include "game/System/Graphics/Particles/Definitions/ParticleXObject.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1Emission.h"
#include "game/System/toolkits/math/FastMath.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "libs/Quorve/Graphics/Particles/BravelP1Atomic.h"
#include "platform/gx/gx.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwIm3D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/math/RwV3d.h"

namespace {

constexpr int kMostQuads = ParticleX_ParticleSet::kMostParticles;
constexpr RwUInt8 kFaintestAlpha = 8;
constexpr RwReal kDepthBias = 0.01f;

constexpr auto kQuadIndices = [] {
    constexpr int kCorners[] = {0, 1, 2, 2, 3, 0};
    std::array<RwImVertexIndex, kMostQuads * 6> indices{};
    // The second quad gets 4, 5, 6, 6, 7, 4: two triangles that share the diagonal from corner 0
    // to corner 2.
    for (size_t i = 0; i < indices.size(); ++i) indices[i] = static_cast<RwImVertexIndex>(i / 6 * 4 + kCorners[i % 6]);
    return indices;
}();

// True: the chip's equation must be put back afterwards.
bool BravelP1AtomicSetAlphaOpSTD() {
    RwRenderStateSet(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, rwBLENDINVSRCALPHA);
    return false;
}

bool BravelP1AtomicSetAlphaOpADD() {
    RwRenderStateSet(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, rwBLENDONE);
    return false;
}

bool BravelP1AtomicSetAlphaOpSUB() {
    // The render states are left at adding, since the chip is switched behind their back;
    // DrawQuads puts the chip back to that same equation.
    BravelP1AtomicSetAlphaOpADD();
    GXSetBlendMode(GX_BM_SUBTRACT, GX_BL_ONE, GX_BL_ONE);
    return true;
}

// Indexed by BravelP1BlendMode, so the order must match it.
constexpr bool (*alphaOpFN[])() = {BravelP1AtomicSetAlphaOpSTD, BravelP1AtomicSetAlphaOpADD,
                                   BravelP1AtomicSetAlphaOpSUB};

BravelP1BlendMode BlendModeOf(const RpMaterial* material) {
    const RwUInt32 mode = material ? BravelT1MaterialGetFrameBlendMode(material) : 0;
    // Keeps unknown values from running past the end of alphaOpFN.
    return mode <= BravelP1Subtracts ? static_cast<BravelP1BlendMode>(mode) : BravelP1Covers;
}

// Subtracting knows no alpha, so the colour takes it.
RwRGBA WeighByAlpha(RwRGBA colour) {
    // At an alpha of 128 a part of 200 becomes 100; at 255 a part of 255 becomes 254.
    const auto weigh = [&](RwUInt8 part) { return static_cast<RwUInt8>(part * colour.alpha / 256); };
    return {weigh(colour.red), weigh(colour.green), weigh(colour.blue), colour.alpha};
}

struct QuadMaker {
    const ParticleX_Container& container;
    RwV3d right, up;  // of the camera, in the particles' space
    bool subtracts;

    // False when it is too faint to be drawn.
    bool Make(const ParticleX_Particle& particle, RwIm3DVertex* corners) const {
        const ParticleX_Container_Frame& frame = container.GetFrame(TruncToInt(particle.FrameS));
        // The corners stay unwritten, and the caller uses their place for the next particle.
        if (frame.Color.alpha < kFaintestAlpha) return false;
        const RwRGBA colour = subtracts ? WeighByAlpha(frame.Color) : frame.Color;
        const auto corner = [&](const RwV3d& at, RwReal u, RwReal v) {
            return RwIm3DVertex{at.x, at.y, at.z, 0, 0, 0, colour.red, colour.green, colour.blue, colour.alpha, u, v};
        };

        RwReal sine, cosine;
        FastMath::TableSinCos(particle.FrameR + kParticleRadiansPerDegree * frame.Angle, &sine, &cosine);
        // Half the width, since the corners lie on both sides of the position: a size of 2 at 1.5
        // reaches 3 to the left and 3 to the right. A quarter turn makes `across` point along
        // `up`.
        const RwV3d across = (right * cosine + up * sine) * (particle.Size * frame.PercentSizeX);
        const RwV3d upward = (up * cosine - right * sine) * (particle.Size * frame.PercentSizeY);

        RwInt32 picture = TruncToInt(frame.TexFrame + particle.FrameT) % container.span;
        // The remainder of a negative number is negative in C++: with a span of 8, -1 becomes 7.
        if (picture < 0) picture += container.span;
        // Pictures run along the rows: with 4 columns, picture 6 is in column 2 of row 1, counted
        // from 0.
        const RwReal left = container.delta_column * static_cast<RwReal>(picture % container.columns);
        const RwReal top = container.delta_row * static_cast<RwReal>(picture / container.columns);

        corners[0] = corner(particle.Position - across + upward, left, top);
        corners[1] = corner(particle.Position + across + upward, left + container.delta_column, top);
        corners[2] =
            corner(particle.Position + across - upward, left + container.delta_column, top + container.delta_row);
        corners[3] = corner(particle.Position - across - upward, left, top + container.delta_row);
        return true;
    }
};

void DrawQuads(const RwIm3DVertex* vertices, int quads, const RpMaterial* material, const RwMatrix* space) {
    const RwTexture* texture = material ? material->texture : nullptr;
    RwRenderStateSet(rwRENDERSTATEVERTEXALPHAENABLE, true);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, texture ? RwTextureGetRaster(texture) : nullptr);
    RwRenderStateSet(rwRENDERSTATECULLMODE, rwCULLMODECULLNONE);
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR);
    const bool changedEquation = alphaOpFN[material ? BlendModeOf(material) : BravelP1Adds]();
    if (RwIm3DTransform(vertices, quads * 4, space, rwIM3D_VERTEXXYZ | rwIM3D_VERTEXRGBA | rwIM3D_VERTEXUV)) {
        RwIm3DRenderIndexedPrimitive(rwPRIMTYPETRILIST, kQuadIndices.data(), quads * 6);
        RwIm3DEnd();
    }
    if (changedEquation) GXSetBlendMode(GX_BM_BLEND, GX_BL_SRCALPHA, GX_BL_ONE);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);  // it may go with the item before anybody sets another
}

void BravelP1ItemImediateRender(const BravelP1ChainItem& item, const RwMatrix& view) {
    const RpMaterial* material = item.GetContainerMaterial();
    QuadMaker maker{*item.GetPxContainer(), view.right, view.up, BlendModeOf(material) == BravelP1Subtracts};
    const RwMatrix* space = nullptr;
    // Such particles are kept in the container's space, and its matrix is applied at drawing. The
    // camera's axes go through the inverse first; without that the container's turning would tilt
    // the quads away from the camera.
    if (maker.container.EmitterInheritContainerTransform) {
        const BravelP1FieldCache& cache = item.FieldCacheGet();
        space = item.GetPxContainerMatrix();
        if (!space || !cache.ImatrixUpdate) return;
        RwV3dTransformVector(&maker.right, &view.right, &cache.ContainerIMatrix);
        RwV3dTransformVector(&maker.up, &view.up, &cache.ContainerIMatrix);
    }
    // Shared by all calls and big enough for a full set; its contents matter only until DrawQuads
    // returns.
    static RwIm3DVertex vertices[kMostQuads * 4];
    int quads = 0;
    const ParticleX_Particle* particle = item.PxSet->ParticlePointerGet();
    // The count ends the walk, not a null link.
    for (int left = item.GetParticleCount(); left > 0; --left, particle = particle->Next) {
        if (maker.Make(*particle, &vertices[quads * 4])) ++quads;
    }
    if (quads > 0) DrawQuads(vertices, quads, material, space);
}

}  // namespace

void BravelP1AtomicRender(RpAtomic* atomic) {
    if (BravelP1ChainItem* tree = BravelP1AtomicGetRecord(atomic).item) BravelP1AtomicWorldRenderItem(tree);
}

void BravelP1AtomicWorldRenderItem(BravelP1ChainItem* tree) {
    tree->ForTree([](const BravelP1ChainItem& item) { BravelP1ChainItemImediateRender(&item); });
}

// An item that has lost its entry or its container has no particles.
void BravelP1ChainItemImediateRender(const BravelP1ChainItem* item) {
    const RwCamera* camera = RwCameraGetCurrentCamera();
    // The check of the count also keeps items without a container from being dereferenced below.
    if (item->GetParticleCount() == 0 || !camera || !RwCameraGetFrame(camera)) return;
    BravelP1ItemImediateRender(*item, *RwFrameGetLTM(RwCameraGetFrame(camera)));
}

float BravelP1AtomicGetDepthBias(const RpAtomic* atomic) {
    // The root item speaks for the whole tree; the materials of its children have no say.
    const BravelP1ChainItem* item = BravelP1AtomicGetRecord(atomic).item;
    const RpMaterial* material = item ? item->GetContainerMaterial() : nullptr;
    if (!material) return 0;
    const RwUInt32 mode = BravelT1MaterialGetFrameBlendMode(material);
    return mode == BravelP1Covers ? kDepthBias : mode == BravelP1Adds ? -kDepthBias : 0;
}
