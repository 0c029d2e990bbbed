// Where the AI reaches what it shares: the zone's navigation data, all controllers and their units, moving ground and
// pressure pads. While a zone is active it runs the AI, before anything else in a tick, and in real seconds: slow
// motion doesn't slow it. Without navigation data only the pads are looked after.
//
// Cells, portals and meshes live until the zone ends, also those that were taken away. Main thread only. Each section
// names its source file.
#pragma once

#include <cstdint>
#include <vector>

#include "game/AI/NavMeshEdgeSet.h"
#include "game/AI/PressurePadGroup.h"
#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "libs/VuxAI/NavMesh/AILocation.h"

struct AIHeader;
struct AIPortal;
struct RwMatrixTag;
namespace Characters {
class CAIController;
}
namespace Interaction {
class CMovingPlatform;
}
namespace RWS {
namespace MainLoop {
struct sUpdateData;
}
}  // namespace RWS

struct AIPortalPair {
    bool operator==(const AIPortalPair&) const = default;

    AIPortal *pPortalA = nullptr, *pPortalB = nullptr;
};

namespace AI {

class cAIUnit;
class cCustomNavFilter;
class DynamicPortalBuilder;
struct NavCellSelection;

class Manager final : public RWS::Entity<Manager, RWS::CEventHandler> {
public:
    using CAIController = Characters::CAIController;
    using CCharacterBehaviour = Characters::CCharacterBehaviour;
    using CPressurePad = Interaction::CPressurePad;
    static const RWS::ClassId pManagerClassID;

    // Its life and its tick: Manager.cpp. It exists while the main loop is open.
    static Manager* Create();
    static void Destroy();
    static Manager* Instance();  // null, with a report, when there is none
    static bool Exists();
    void Update(float seconds);

    // Every character has one controller, and every controller one unit. Both are given back before their user ends.
    void CreateAIController(CAIController*& controller, CCharacterBehaviour* owner);
    void ReleaseAIController(CAIController*& controller);
    const std::vector<CAIController*>& GetAIControllers() const { return mp_aiControllers; }
    void CreateAIUnit(cAIUnit*& unit, CAIController* owner, cCustomNavFilter* filter);
    void DestroyAIUnit(cAIUnit*& unit);  // leaves the pointer as it is

    // Whether they may think. Counted: each "false" needs its "true".
    void SetPlayersEnabled(bool enabled);
    void SetEnemiesEnabled(bool enabled);
    bool IsGloballyDisabled(const CAIController* controller) const;

    // Who is there, and who fights whom: ManagerTargets.cpp. A player is any hero; a human is one whom somebody holds.
    // Ranges are measured along the ground.
    CAIController* GetFocusPlayer() const { return m_focusPlayer; }  // of this tick, or null
    void UpdateFocusPlayer() { m_focusPlayer = SelectFocusPlayer(); }
    CAIController* SelectFocusPlayer() const;                                 // a human on a mesh, by chance
    CAIController* SelectClosestPlayer(const RwV3d& position) const;          // the one whose cell is nearest
    CAIController* GetNextPlayerController(const CAIController* from) const;  // in a circle; never `from`
    void RefreshPlayerFollowing();                                            // all choose their leaders anew
    bool InRangeOfHumanPlayer(const NVec3& position, float range) const;
    bool CharacterTypeInRange(const NVec3& position, float range, unsigned typeMask) const;
    int GetNumCharactersPerType(Characters::E_CharacterFilter mask) const;
    bool BossPresent() const { return m_bossPresent; }
    void SetBossPresent(bool present) { m_bossPresent = present; }
    static constexpr int kNoTarget = -1;
    int GetTargetPriority(const CAIController* seeker, const CAIController* candidate) const;  // 0 is the best
    CCharacterBehaviour* FindTarget(CCharacterBehaviour* owner) const;

    // The navigation data: ManagerNavigation.cpp. It is the zone's resource, and is put back as it was read.
    void SetAIData(AIHeader* data);  // null, with a warning, for a zone without
    void ClearAIData();              // at the end of a zone; paths, places and pauses end with it
    AIHeader* GetAIData() const;
    static void ProcessNavMesh(AIHeader* data);  // reports what is odd about it
    static int ValidatePortals(AIHeader* data);  // the number of jumps that nobody can make
    const NavMeshEdgeSet* FindEdgeSetForMesh(const AINavMesh* mesh) const;
    const std::vector<NavMeshEdgeSet>& GetEdgeSets() const { return m_edgeSets; }
    bool LineOfSight2d(const AINavMesh* mesh, const NVec3& from, const NVec3& to, float radius) const;  // past borders
    bool FindNearestHazardFreeLocation(CAIController* controller, AILocation& out) const;

    // Portals by name. Of several the last counts; a mesh of null is any mesh, but not for a pair.
    AIPortal* FindPortalByName(const char* name, const AINavMesh* meshA, const AINavMesh* meshB) const;
    bool FindPortalPairByName(AIPortalPair& out, const char* name, const AINavMesh* meshA,
                              const AINavMesh* meshB) const;
    bool AiPortalPair_ProducePortals(const NavCellSelection& a, const NavCellSelection& b, unsigned flagsA,
                                     unsigned flagsB, const char* name);  // as CreateAIPortalPair
    // The mesh's pairs whose names begin so, and which lead to none of the selections' meshes.
    void AiPortalPair_DisableMissing(const AINavMesh* mesh, const std::vector<NavCellSelection>& selections,
                                     const char* prefix);

    // Ground that moves: ManagerMovingGround.cpp. The mesh is a rectangle of size.x by size.z at the height size.y in
    // the first box; its portals are jumps for heroes, to what lies around each of the boxes.
    void CreateDynamicNavMesh(AINavMesh*& mesh, const std::vector<RwMatrixTag>& boxes, const NVec3& size,
                              bool makePortals);
    void DestroyDynamicNavMesh(AINavMesh*& mesh);
    static RwMatrixTag GetSurroundings(const RwMatrixTag& box);  // in which it looks for them
    void RegisterPortalBuilder(DynamicPortalBuilder* builder);
    void UnRegisterPortalBuilder(DynamicPortalBuilder* builder);
    void RegisterMovingPlatform(Interaction::CMovingPlatform* platform) { m_movingPlatformArray.push_back(platform); }
    void UnRegisterMovingPlatform(Interaction::CMovingPlatform* platform);
    Interaction::CMovingPlatform* FindMovingPlatform(const AINavMesh* mesh) const;

    // Pressure pads: ManagerPressurePads.cpp. Once each human stands on another pad of one group, the other heroes are
    // sent to its free ones. A group that is found is good until the next pad is created.
    void PressurePadCreated(CPressurePad* pad);
    void PressurePadDestroyed(CPressurePad* pad);
    void PressurePadAddInteractor(CPressurePad* pad, CCharacterBehaviour* character);
    void PressurePadDelInteractor(CPressurePad* pad, CCharacterBehaviour* character);
    Interaction::PressurePadGroup* FindPressurePadGroup(const char* name);
    Interaction::PressurePadGroup* FindPressurePadGroup(const CPressurePad* pad);
    void ProcessPressurePads(float seconds);
    const std::vector<Interaction::PressurePadGroup>& GetPressurePadGroups() const { return m_pressurePadGroups; }
    const Interaction::PressurePadGroup* GetTriggeredPressurePadGroup() const { return m_pTriggeredPressurePadGroup; }

private:
    Manager();
    ~Manager() override;

    friend Entity;
    static const RWS::AttributeTable<Manager> kAttributes;
    void HearFrames(bool hear);
    void OnZoneActivate() { HearFrames(true); }
    void OnZoneDeactivate();
    void OnPause();
    void OnUnPause();
    void OnTick(const RWS::MainLoop::sUpdateData& frame);
    void OnPausedTick(const RWS::MainLoop::sUpdateData& frame);
    void OnRender();
    void UpdateCharacters(float seconds);
    void RefreshNextLineOfSight();

    int GetPriorityForPlayer(const CAIController& seeker, const CAIController& candidate, float range) const;
    int GetPriorityForEnemy(const CAIController& seeker, const CAIController& candidate, float range) const;

    void ForgetNavigation();
    void AddEdgeSet(AINavMesh* mesh);

    void AddPortalsAroundBoxes(AINavMesh* mesh, const std::vector<RwMatrixTag>& boxes);
    void RefreshDynamicPortals();

    Interaction::PressurePadStatus* FindPadStatus(const CPressurePad* pad);
    void SendNearestPartner(CPressurePad* pad);

    std::vector<CAIController*> mp_aiControllers;  // owned; the oldest first
    std::vector<cAIUnit*> mp_aiUnits;              // likewise
    uint32_t m_nextIndexForLOS = 0;
    CAIController* m_focusPlayer = nullptr;
    uint32_t m_numHumanPlayers = 0;  // as the tick began
    bool m_bossPresent = false;
    uint32_t m_playersDisabled = 0, m_enemiesDisabled = 0;

    std::vector<NavMeshEdgeSet> m_edgeSets;  // in the order of their meshes' addresses
    std::vector<DynamicPortalBuilder*> m_portalBuilders;
    uint32_t m_nextIndexForPortalBuilder = 0;
    std::vector<Interaction::CMovingPlatform*> m_movingPlatformArray;

    std::vector<Interaction::PressurePadGroup> m_pressurePadGroups;
    Interaction::PressurePadGroup* m_pTriggeredPressurePadGroup = nullptr;
};

// Two portals that are partners. A pair of this name between the same two meshes is moved instead, and gets the new
// flags. False when a selection is empty. The results may be null.
bool CreateAIPortalPair(const NavCellSelection& a, const NavCellSelection& b, unsigned flagsA, unsigned flagsB,
                        const char* name, AIPortal** outA, AIPortal** outB);

}  // namespace AI
