/*
 * Grows tufts of grass on a square grid that travels with the player, and fades, burns, sways and
 * draws them. Tick moves the grid by whole cells, then asks the cells on its rim for ground that
 * can bear grass. A byte in mGrid tells what is known of a cell: 0 for not asked yet, kBare, or
 * the kind plus one, with kIgnite on top when fire reaches it. The tufts themselves lie in m_patch
 * and remember their cell, so both must change together. Swaying is left to the idle function,
 * which acts after a picture has been drawn.
 */
#include "game/Objects/Effects/Grass/CGrassClumpManager.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <utility>

#include "game/AI/Rand.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/Objects/Effects/SurfaceTags.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Graphics/Immediate3D.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/FastMath.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/console/os.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

// Each kind of grass has seven commands in a row, the first kind from 3 on. Command 14 gives 14 -
// 3 = 11, which is kind 1 and field 4, its height.
static constexpr uint32_t kFirstKindCommand = 3, kCommandsPerKind = 7;
// Kept as a square so that it can be compared with SquareDistance without a root.
static constexpr float kSquaredGrassReach = 9 * 9;  // of sight, and of a fire

const RWS::ClassId CGrassClumpManager::kClassId =
    RWS::CClassFactory::Registrar<CGrassClumpManager>("CGrassClumpManager");

// Commands 0 to 2 mean nothing to the program.
const RWS::AttributeTable<CGrassClumpManager> CGrassClumpManager::kAttributes = {
    {kFirstKindCommand, kFirstKindCommand + (GrassPatch::kKinds * kCommandsPerKind) - 1, &CGrassClumpManager::ReadKind},
    {RWS::iMsgRunningPostTick, &CGrassClumpManager::Tick},
    {ZoneMsg::ZoneActivate, &CGrassClumpManager::Activate},
    {ZoneMsg::ZoneDeactivate, &CGrassClumpManager::Deactivate},
};

CGrassClumpManager::CGrassClumpManager() {
    RWS_ASSERT(!msp_instance, "Multiple grass clump managers exist, supposed to be a singleton.");
    msp_instance = this;
    RWS::DebugMenu::CEntry* folder = RWS::DebugMenu::Add("Procedural Grass");
    RWS::DebugMenu::Add("Enabled", mEnabled, folder);
    RWS::DebugMenu::Add("Start Fire At Player", mStartFireAtPlayer, folder);
}

CGrassClumpManager::~CGrassClumpManager() {
    RWS_ASSERT(msp_instance, "Singleton pointer not correctly set for grass clump manager");
    msp_instance = nullptr;
    // The idle function was given a pointer to this object and must not run once it is gone.
    OSSetIdleFunction(nullptr, nullptr, nullptr, 0);
}

void CGrassClumpManager::ReadKind(const RWS::CAttributeCommand& command) {
    // In the order of the commands, since the value is the remainder of the command's index.
    enum { kName, kFrames, kRows, kWidth, kHeight, kSway, kFlammable };
    const uint32_t index = command.GetCommandId() - kFirstKindCommand, field = index % kCommandsPerKind;
    S_Texture& look = mTextures[index / kCommandsPerKind];
    // Cuts a name that is too long and still ends it with a zero.
    if (field == kName) std::snprintf(look.name, sizeof(look.name), "%s", command.GetAs_char_ptr());
    // At least one frame, so that the last frame's index in Burn can't fall below 0.
    if (field == kFrames) look.x_frames = std::max(command.GetAs_int(), 1);
    if (field == kWidth) look.grass_width = command.GetAs_float();
    if (field == kHeight) look.grass_height = command.GetAs_float();
    if (field == kSway) look.grass_sway = command.GetAs_float();
    if (field == kFlammable) look.flammable = command.GetAs_bool();
}

void CGrassClumpManager::PostCreate(const RWS::CAttributePacket*) {
    for (S_Texture& look : mTextures) {
        // Needs the names that ReadKind has stored. A kind without a texture stays null here, and
        // both Render and ProcessFire pass it over.
        look.texture = FindTexture(look.name, false);
        if (!look.texture) RWS_WARNING("Could not load texture!");
    }
    OSSetIdleFunction(S_GrassSwayThread, this, nullptr, 0);
}

void CGrassClumpManager::Activate() {
    // Sets the grid's centre to the player at once; without it the first Update would have to
    // shift the grid all the way.
    if (const auto* player = Characters::GetPlayerPointer()) mPlayerLocation = player->GetNVecPos();
    mEnabled = true;
}

void CGrassClumpManager::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (mEnabled && frame.Player) Update(frame.Player->GetNVecPos(), frame.FrameTick);
}

// mPlayerLocation is the centre of the grid, not quite the player: it follows in steps of whole
// cells. A player 2.5 cells away moves it by 2, and the half is left for later. That keeps each
// tuft's cell in line with its place in the world.
void CGrassClumpManager::Update(const NVec3& player, float seconds) {
    constexpr float kFireStepsPerSecond = 30;
    const auto cells = [](float way) { return std::fabs(way) > kCellSize ? TruncToInt(way / kCellSize) : 0; };
    // The height follows without steps, as the cells have none and CreateClump looks for the
    // ground from here.
    mPlayerLocation.y = player.y;
    const int columns = cells(player.x - mPlayerLocation.x), rows = cells(player.z - mPlayerLocation.z);
    if (columns || rows) {
        // The cells and the centre must shift by the same amount, or the cells would stand for
        // other ground than their tufts.
        MoveClumps(columns, rows);
        mPlayerLocation += NVec3(static_cast<float>(columns), 0, static_cast<float>(rows)) * kCellSize;
    }
    Fade(player);
    ScanGridForNewClumps();
    if (std::exchange(mStartFireAtPlayer, false)) StartFire(mPlayerLocation);
    if (mBurntList.empty()) return;
    // Thirty steps a second, whatever the tick, with the rest carried over. From 0, a tick of 0.05
    // s adds 1.5: one step runs and 0.5 stays. The next makes it 2, and two steps run.
    for (m_fireSteps += seconds * kFireStepsPerSecond; m_fireSteps > 0.5f; --m_fireSteps) ProcessFire();
}

// Takes 64 bits so that callers can subtract a far jump from a cell without overflow.
bool CGrassClumpManager::IsInGrid(int64_t row, int64_t column) {
    return row >= 0 && row < kGridSize && column >= 0 && column < kGridSize;
}

// The marks of bare cells go too: they would stand for other ground now.
void CGrassClumpManager::MoveClumps(int columns, int rows) {
    // Cells that no surviving tuft claims below stay 0, and so will be asked again when they lie
    // on the rim.
    std::memset(mGrid, 0, sizeof(mGrid));
    for (int kind = 0; kind < GrassPatch::kKinds; ++kind) {
        // Backwards, so that the tuft which fills a hole has been moved already.
        for (GrassPatch::S_VertexBatch *batch = m_patch.GetFirst(kind), *next; batch; batch = next) {
            // Read before any tuft is freed, so that the loop doesn't need the batch afterwards.
            next = batch->next;
            for (int i = batch->number_clumps; i-- > 0;) {
                S_GrassClump& clump = batch->clumps[i];
                if (IsInGrid(int64_t{clump.grid_y} - rows, int64_t{clump.grid_x} - columns)) {
                    // When the player goes one cell along x, a tuft in column 5 comes to column 4.
                    // Its position in the world stays untouched.
                    clump.grid_y -= rows;
                    clump.grid_x -= columns;
                    mGrid[clump.grid_y][clump.grid_x] = static_cast<uint8_t>(kind + 1);
                } else {
                    m_patch.FreeClump(i, *batch, kind);
                }
            }
        }
    }
}

void CGrassClumpManager::Fade(const NVec3& player) {
    for (int kind = 0; kind < GrassPatch::kKinds; ++kind) {
        m_patch.ForEachClump(kind, [&](const S_GrassClump& clump, GrassPatch::Vertices vertices, int) {
            // Falls with the square of the distance: 255 at the player, about 191 at 4.5, and 0 at
            // 9.
            const uint8_t alpha = OSf32tou8(255 * (1 - clump.pos.SquareDistance(player) / kSquaredGrassReach));
            for (RwIm3DVertex& vertex : vertices) vertex.a = alpha;
        });
    }
}

// The first row, the last column, the first column, the last row. Only cells that are asked for cost anything, and who
// runs would outpace the others.
void CGrassClumpManager::ScanGridForNewClumps() {
    // The corners belong to the rows, so the columns are two cells shorter. If kGridSize were 10,
    // the ring would have 36 places: 0 to 9 the first row, 10 to 17 the last column, 18 to 25 the
    // first column, 26 to 35 the last row.
    constexpr int kCellsPerTick = 32, kLast = kGridSize - 1, kSide = kGridSize - 2, kRing = 2 * (kGridSize + kSide);
    // Ends after one round or 32 asked cells. m_scanPosition outlasts the call, so the next tick
    // goes on where this one stopped.
    for (int left = kRing, asked = 0; left > 0 && asked < kCellsPerTick; --left) {
        const int onSides = m_scanPosition - kGridSize;
        if (onSides < 0) {
            asked += CreateClump(0, m_scanPosition);
        } else if (onSides < 2 * kSide) {
            asked += CreateClump(1 + onSides % kSide, onSides < kSide ? kLast : 0);
        } else {
            asked += CreateClump(kLast, onSides - 2 * kSide);
        }
        m_scanPosition = (m_scanPosition + 1) % kRing;
    }
}

// Returns whether the cell had to be asked, not whether grass grew: the scan counts these calls
// against its limit.
bool CGrassClumpManager::CreateClump(int row, int column) {
    constexpr float kScatter = 0.2f, kAbove = 10, kBelow = 5;
    uint8_t& cell = mGrid[row][column];
    if (cell) return false;
    // Marked before the tests, so that each early return below leaves the cell bare and it isn't
    // asked again until the grid moves.
    cell = kBare;
    NVec3 point =
        mPlayerLocation + NVec3(static_cast<float>(column - kCentre), 0, static_cast<float>(row - kCentre)) * kCellSize;
    if (InBurntArea(point)) return true;
    // Shifts the tuft off the cell's middle, so that the rows of the grid don't show. The ground
    // is then sought at the shifted point.
    point.x += AI::frand(-kScatter, kScatter);
    point.z += AI::frand(-kScatter, kScatter);
    cxIntersection hit;
    if (!CZoneCollision::FindGround(point, kAbove, kBelow, hit)) return true;
    if (hit.surfType < SurfaceTags::E_Grass2 || hit.surfType > SurfaceTags::E_Grass5) return true;
    point.y = hit.Position.y;
    // Two neighbouring tags share a kind: offsets 0 and 1 from E_Grass2 give 0, offsets 2 and 3
    // give 1.
    const int kind = (hit.surfType - SurfaceTags::E_Grass2) / 2;
    // If no tuft could be added, the cell goes back to 0 instead of bare, and a later scan tries
    // again.
    cell = m_patch.AddClump(point, row, column, kind, mTextures[kind]) ? static_cast<uint8_t>(kind + 1) : 0;
    return true;
}

// Keeps new grass away from the places where fires started. Tufts that already stand there aren't
// touched.
bool CGrassClumpManager::InBurntArea(const NVec3& point) const {
    return std::ranges::any_of(mBurntList,
                               [&](const NVec3& spot) { return spot.SquareDistance(point) < kSquaredGrassReach; });
}

void CGrassClumpManager::StartFire(const NVec3& point) {
    const int64_t column = int64_t{TruncToInt((point.x - mPlayerLocation.x) / kCellSize)} + kCentre;
    const int64_t row = int64_t{TruncToInt((point.z - mPlayerLocation.z) / kCellSize)} + kCentre;
    if (!mEnabled || !IsInGrid(row, column)) return;
    // Just a fire that takes hold is remembered. The entry also sets Update to running the fire
    // steps, which it skips while the list is empty.
    if (Ignite(static_cast<int>(row), static_cast<int>(column))) mBurntList.push_back(point);
}

// Leaves a mark in the grid and nothing more; Burn finds it when it comes to the tuft of that
// cell. An unasked cell holds 0, which makes the kind -1.
bool CGrassClumpManager::Ignite(int row, int column) {
    const int kind = (mGrid[row][column] & kKindMask) - 1;
    if (kind < 0 || !mTextures[kind].flammable) return false;
    mGrid[row][column] |= kIgnite;
    return true;
}

void CGrassClumpManager::IgniteAdjacentCells(int row, int column) {
    for (int y = row - 1; y <= row + 1; ++y) {
        for (int x = column - 1; x <= column + 1; ++x) {
            if ((y != row || x != column) && IsInGrid(y, x)) Ignite(y, x);
        }
    }
}

void CGrassClumpManager::ProcessFire() {
    for (int kind = 0; kind < GrassPatch::kKinds; ++kind) {
        const S_Texture& look = mTextures[kind];
        if (!look.texture || !look.flammable) continue;
        m_patch.ForEachClump(kind, [&](S_GrassClump& clump, auto vertices, int) { Burn(clump, vertices, look); });
    }
}

// One fire step for one tuft. Once lit, it waits 2 steps for frame 1 and then 3 for each further
// frame, so it reaches frame 3 and spreads after 2 + 3 + 3 = 8 steps. At the last frame it goes
// out and keeps that look.
void CGrassClumpManager::Burn(S_GrassClump& clump, GrassPatch::Vertices vertices, const S_Texture& look) {
    constexpr int kStepsToCatch = 2, kStepsPerFrame = 3, kSpreadingFrame = 3;
    uint8_t& cell = mGrid[clump.grid_y][clump.grid_x];
    if (!clump.on_fire) {
        if (!(cell & kIgnite)) return;
        // Takes the mark away but keeps the kind, which Ignite and MoveClumps' cells rely on.
        cell &= kKindMask;
        clump.on_fire = true;
        clump.anim_timer = kStepsToCatch;
    } else if (--clump.anim_timer == 0) {
        clump.anim_timer = kStepsPerFrame;
        clump.texture_frame = std::min(clump.texture_frame + 1, look.x_frames - 1);
        clump.on_fire = clump.texture_frame < look.x_frames - 1;
        GrassPatch::UpdateClumpUVs(vertices, clump.texture_frame, look);
        // The exchange stands last, so ignited_others is set just when the fire does spread, and
        // that happens once for a tuft. As the tuft must still burn at frame 3, its texture needs
        // at least five frames.
        if (clump.on_fire && clump.texture_frame >= kSpreadingFrame && !std::exchange(clump.ignited_others, true)) {
            IgniteAdjacentCells(clump.grid_y, clump.grid_x);
        }
    }
}

void CGrassClumpManager::Render() {
    if (!mEnabled || m_patch.GetCount() == 0) return;
    // The alpha that Fade writes into the vertices shows through this blending.
    const Immediate3D::BlendingScope blending(rwBLENDSRCALPHA, rwBLENDINVSRCALPHA);
    for (int kind = 0; kind < GrassPatch::kKinds; ++kind) {
        if (!mTextures[kind].texture) continue;
        RwRenderStateSet(rwRENDERSTATETEXTURERASTER, RwTextureGetRaster(mTextures[kind].texture));
        for (const GrassPatch::S_VertexBatch* batch = m_patch.GetFirst(kind); batch; batch = batch->next) {
            const auto count = static_cast<size_t>(GrassPatch::kVertices * batch->number_clumps);
            Immediate3D::Draw(rwPRIMTYPETRILIST, {batch->vertices, count});
        }
    }
    // Allows one sway for a drawn picture, however often the idle function is called in between.
    m_wasDrawn = true;
}

void CGrassClumpManager::S_GrassSwayThread(void* manager) {
    auto& self = *static_cast<CGrassClumpManager*>(manager);
    if (std::exchange(self.m_wasDrawn, false)) self.Sway(RWS::MainLoop::GetUpdateData()->ActualFrameTick);
}

void CGrassClumpManager::Sway(float seconds) {
    constexpr float kDegreesPerSecond = 60, kDegreesPerClump = 10, kReach = 0.2f;
    // Wrapped at 360, so the angle stays small and exact however long the game runs.
    m_swayDegrees = std::fmod(m_swayDegrees + kDegreesPerSecond * seconds, 360.0f);
    for (int kind = 0; kind < GrassPatch::kKinds; ++kind) {
        m_patch.ForEachClump(kind, [&](const S_GrassClump& clump, GrassPatch::Vertices vertices, int index) {
            // A tuft whose frame has changed by fire keeps the bend it had.
            if (clump.texture_frame != 0) return;
            // Ten degrees from one index to the next let the tufts sway one after another; 36 of
            // them make a full wave.
            const float angle = RWS::Utils::DegToRad(m_swayDegrees + kDegreesPerClump * static_cast<float>(index));
            const float bend = kReach * mTextures[kind].grass_sway * FastMath::TableSin(angle);
            // Counted from nx and not from the present x, so the bends don't add up. Vertices 1
            // and 4 stay where they are.
            for (const size_t upper : {0u, 2u, 3u, 5u}) vertices[upper].x = vertices[upper].nx + bend;
        });
    }
}
