// All the tufts that stand at a time, packed into batches that are drawn as they are.
//
// A tuft is two crossed triangles that stand on their tips below the ground. Of each kind's batches only the newest has
// room, so a tuft's place changes when another one goes. Nothing is allocated.
#pragma once

#include <span>

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/draw/RwIm3D.h"

struct RwTexture;

// A kind of grass.
struct S_Texture {
    RwTexture* texture = nullptr;
    int x_frames = 1;                         // side by side: from healthy to burnt
    float grass_width = 0, grass_height = 0;  // of the upper edge: half its length, and how far above the ground
    float grass_sway = 0;
    char name[32] = "";
    bool flammable = false;
};

struct S_GrassClump {
    NVec3 pos;
    int grid_x = 0, grid_y = 0;  // column and row
    int texture_frame = 0;
    int anim_timer = 0;  // steps of the fire until the next frame
    bool on_fire = false, ignited_others = false;
};

class GrassPatch {
public:
    static constexpr int kKinds = 4, kBatches = 21, kBatchSize = 64, kVertices = 6;
    using Vertices = std::span<RwIm3DVertex, kVertices>;  // their normals hold where they are at rest

    struct S_VertexBatch {
        Vertices VerticesOf(int clump) { return Vertices(vertices + kVertices * clump, kVertices); }

        RwIm3DVertex vertices[kBatchSize * kVertices];
        S_GrassClump clumps[kBatchSize];
        int number_clumps = 0;
        S_VertexBatch* next = nullptr;
    };

    GrassPatch();
    GrassPatch(const GrassPatch&) = delete;
    GrassPatch& operator=(const GrassPatch&) = delete;

    // It is invisible at first. False when there is no room.
    bool AddClump(const NVec3& ground, int row, int column, int kind, const S_Texture& look);
    void FreeClump(int index, S_VertexBatch& batch, int kind);  // the kind's last one takes its place
    static void UpdateClumpUVs(Vertices vertices, int frame, const S_Texture& look);

    int GetCount() const { return mTotalNumberClumps; }
    S_VertexBatch* GetFirst(int kind) const { return mBatchList[kind]; }

    // Calls visit(clump, its vertices, its index in its batch) for each of a kind.
    template <class Visit>
    void ForEachClump(int kind, Visit visit) const {
        for (S_VertexBatch* batch = mBatchList[kind]; batch; batch = batch->next) {
            for (int i = 0; i < batch->number_clumps; ++i) visit(batch->clumps[i], batch->VerticesOf(i), i);
        }
    }

private:
    static constexpr int kFree = kKinds;  // the list of the empty ones
    void MoveFirstBatch(int from, int to);

    S_VertexBatch m_batches[kBatches];
    S_VertexBatch* mBatchList[kKinds + 1] = {};
    int mTotalNumberClumps = 0;
};
