// The grass around the player, of up to four kinds: it grows where the zone's ground has one of the grass surfaces.
//
// A grid of half-metre cells follows him. Tufts are planted on its outer ring alone, too far away to be seen, and fade
// in as he comes nearer: so the place where he begins stays bare. There is one manager at a time. Main thread only.
#pragma once

#include <vector>

#include "game/Objects/Effects/Grass/GrassPatch.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Entities/CHearingEntity.h"
#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace RWS {
namespace MainLoop {
struct sUpdateData;
}
}  // namespace RWS

class CGrassClumpManager : public RWS::CSystemCommands, public RWS::Entity<CGrassClumpManager, RWS::CHearingEntity> {
public:
    static CGrassClumpManager* Instance() { return msp_instance; }

    CGrassClumpManager();
    ~CGrassClumpManager() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;

    void Update(const NVec3& player, float seconds);
    void Render();
    // In the cell under the point, if something can burn there. Nothing is planted near it any more.
    void StartFire(const NVec3& point);

    const GrassPatch& GetPatch() const { return m_patch; }

private:
    static constexpr int kGridSize = 36, kCentre = kGridSize / 2;
    static constexpr float kCellSize = 0.5f;
    // Of a cell: its tuft's kind + 1, or 0; that tuft is to catch fire; nothing grows here.
    static constexpr uint8_t kKindMask = 0x0F, kIgnite = 64, kBare = 128;

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CGrassClumpManager> kAttributes;
    void ReadKind(const RWS::CAttributeCommand& command);
    void Activate();
    void Deactivate() { mEnabled = false; }
    void Tick(const RWS::MainLoop::sUpdateData& frame);

    static bool IsInGrid(int64_t row, int64_t column);
    void MoveClumps(int columns, int rows);
    void Fade(const NVec3& player);
    void ScanGridForNewClumps();
    bool CreateClump(int row, int column);  // false when the cell has had its turn
    bool InBurntArea(const NVec3& point) const;

    bool Ignite(int row, int column);
    void IgniteAdjacentCells(int row, int column);
    void ProcessFire();
    void Burn(S_GrassClump& clump, GrassPatch::Vertices vertices, const S_Texture& look);

    static void S_GrassSwayThread(void* manager);
    void Sway(float seconds);

    static inline CGrassClumpManager* msp_instance = nullptr;

    S_Texture mTextures[GrassPatch::kKinds];
    GrassPatch m_patch;
    NVec3 mPlayerLocation;  // of the grid's centre
    uint8_t mGrid[kGridSize][kGridSize] = {};
    int m_scanPosition = 0;         // on the ring
    std::vector<NVec3> mBurntList;  // where fires were started
    float m_fireSteps = 0;          // that are due
    float m_swayDegrees = 0;
    bool m_wasDrawn = false;  // since it last swayed
    bool mEnabled = false, mStartFireAtPlayer = false;
};
