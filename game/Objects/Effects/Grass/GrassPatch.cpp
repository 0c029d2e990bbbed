/*
 * Keeps a fixed pool of batches in linked lists, one per kind and one for the empty ones. Adding
 * and freeing work on the first batch of a kind's list, so the batches behind it stay full, and a
 * batch changes lists when it is first needed or has become empty. New tufts start with alpha 0.
 */
#include "game/Objects/Effects/Grass/GrassPatch.h"

#include <algorithm>
#include <utility>

#include "game/AI/Rand.h"

GrassPatch::GrassPatch() {
    for (S_VertexBatch& batch : m_batches) batch.next = std::exchange(mBatchList[kFree], &batch);
}

void GrassPatch::MoveFirstBatch(int from, int to) {
    S_VertexBatch* batch = mBatchList[from];
    mBatchList[from] = batch->next;
    batch->next = std::exchange(mBatchList[to], batch);
}

static void ShapeTuft(GrassPatch::Vertices vertices, const NVec3& ground, const S_Texture& look) {
    static constexpr RwV2d dirs[] = {{1, 0}, {0.9848f, 0.1736f}, {0.9397f, 0.342f}, {0.866f, 0.5f}, {0.766f, 0.6428f}};
    constexpr float kVariety = 0.1f, kDepth = 0.8f, kTipV = 1.8f;
    const float width = look.grass_width + AI::frand(0, kVariety);
    const float height = look.grass_height + AI::frand(0, kVariety);
    const RwV2d& dir = dirs[static_cast<size_t>(RWS::Rand()) % std::size(dirs)];
    const NVec3 top = ground + GLOBAL_UP_VECTOR * height, tip = ground - GLOBAL_UP_VECTOR * kDepth;
    const NVec3 along = NVec3(dir.x, 0, dir.y) * width, across = NVec3(-dir.y, 0, dir.x) * width;
    // Each three places form one triangle with the tip in the middle, which is why i % 3 == 1
    // picks the tip below.
    const NVec3 places[] = {top - along, tip, top + along, top - across, tip, top + across};
    for (size_t i = 0; i < vertices.size(); ++i) {
        const auto [x, y, z] = places[i];
        vertices[i] = {.x = x, .y = y, .z = z, .nx = x, .ny = y, .nz = z, .a = 0, .v = i % 3 == 1 ? kTipV : 0};
    }
}

bool GrassPatch::AddClump(const NVec3& ground, int row, int column, int kind, const S_Texture& look) {
    if (!mBatchList[kind] || mBatchList[kind]->number_clumps == kBatchSize) {
        if (!mBatchList[kFree]) return false;
        MoveFirstBatch(kFree, kind);
    }
    S_VertexBatch& batch = *mBatchList[kind];
    const int index = batch.number_clumps++;
    batch.clumps[index] = {.pos = ground, .grid_x = column, .grid_y = row};
    ShapeTuft(batch.VerticesOf(index), ground, look);
    UpdateClumpUVs(batch.VerticesOf(index), 0, look);
    ++mTotalNumberClumps;
    return true;
}

void GrassPatch::FreeClump(int index, S_VertexBatch& batch, int kind) {
    S_VertexBatch& newest = *mBatchList[kind];
    const int last = --newest.number_clumps;
    // The hole is filled with the newest tuft, so a caller that walks the batch must look at this
    // index again.
    if (&batch != &newest || index != last) {
        batch.clumps[index] = newest.clumps[last];
        std::ranges::copy(newest.VerticesOf(last), batch.VerticesOf(index).begin());
    }
    // This relinks the batch into the free list, so its old next pointer must be read before the
    // call.
    if (last == 0) MoveFirstBatch(kind, kFree);
    --mTotalNumberClumps;
}

void GrassPatch::UpdateClumpUVs(Vertices vertices, int frame, const S_Texture& look) {
    for (size_t i = 0; i < vertices.size(); ++i) {
        // With 4 frames, frame 1 spans u from 0.25 to 0.5, with the tip at 0.375.
        vertices[i].u =
            (static_cast<float>(frame) + 0.5f * static_cast<float>(i % 3)) / static_cast<float>(look.x_frames);
    }
}
