// Glowing marks on the ground and the walls: a table of quads with one picture, which their owner fills.
//
// They add light, so none can be dark. The raster must outlive the object. Main thread only.
#pragma once

#include <vector>

#include "platform/rw/core/OwnedPtr.h"
#include "platform/rw/math/RwTypes.h"

struct RwRaster;
namespace RWS::MainLoop {
struct sUpdateData;
}

class CDecalObject {
public:
    struct StDecal {
        RwV3d Corners[4];          // in the world
        RwV2d UVs[2];              // of the first and the third corner
        RwRGBA Color{0, 0, 0, 0};  // without alpha it isn't drawn
        RwV3d Normal;              // for the owner
    };

    static OwnedPtr<CDecalObject> Create(RwRaster* raster, int count);  // null unless it is 2 to 256
    ~CDecalObject();
    CDecalObject(const CDecalObject&) = delete;
    CDecalObject& operator=(const CDecalObject&) = delete;

    StDecal* GetTable() { return m_Table.data(); }
    int GetCount() const { return static_cast<int>(m_Table.size()); }

    static void RenderDecals(const RWS::MainLoop::sUpdateData& frame, bool);

private:
    CDecalObject(RwRaster* raster, int count);
    void Render() const;

    static inline CDecalObject* s_List = nullptr;
    CDecalObject* m_ListNext;
    std::vector<StDecal> m_Table;
    RwRaster* m_Raster;
};
