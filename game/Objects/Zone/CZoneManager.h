// Knows the active zone, and puts what is seen into a zone's world.
#pragma once

class CZone;
struct RpClump;

class CZoneManager {
public:
    static void Init();
    static CZoneManager* GetInstance() { return sZoneManager; }  // null before Init

    CZone* GetActiveZone() const { return mActiveZone; }  // null between zones
    void SetActiveZone(CZone* zone) { mActiveZone = zone; }
    void SetZoneHint(CZone* zone) { mZoneHint = zone; }  // that new entities belong to

    // Without a zone: into the one that new entities belong to.
    void Add(RpClump* clump, CZone* zone = nullptr);
    void Remove(RpClump* clump);  // out of whatever world it is in

private:
    static CZoneManager* sZoneManager;

    CZone *mZoneHint = nullptr, *mActiveZone = nullptr;
};
