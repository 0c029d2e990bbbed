/*
 * Draws all live tables of decals in one additive pass. The constructor puts an object at the head
 * of a shared list and the destructor takes it out, so an owner just fills the table and keeps the
 * pointer.
 */
#include "game/Objects/Effects/Scenery/CDecalObject.h"

#include "game/System/Graphics/Immediate3D.h"
#include "game/misc/Chain.h"

OwnedPtr<CDecalObject> CDecalObject::Create(RwRaster* raster, int count) {
    constexpr int kFewest = 2, kMost = 256;
    // The range is checked before the constructor casts the count to size_t, where a negative one
    // would become a huge table.
    return OwnedPtr(count >= kFewest && count <= kMost ? new CDecalObject(raster, count) : nullptr);
}

CDecalObject::CDecalObject(RwRaster* raster, int count)
    : m_ListNext(std::exchange(s_List, this)), m_Table(static_cast<size_t>(count)), m_Raster(raster) {}

CDecalObject::~CDecalObject() { UnchainAndReverse(s_List, this, &CDecalObject::m_ListNext); }

void CDecalObject::RenderDecals(const RWS::MainLoop::sUpdateData&, bool) {
    if (!s_List) return;
    const Immediate3D::BlendingScope blending(rwBLENDSRCALPHA, rwBLENDONE);
    const RwRenderStateScope fog(rwRENDERSTATEFOGCOLOR, 0);  // far ones fade, and don't add the fog's colour
    for (const CDecalObject* object = s_List; object; object = object->m_ListNext) object->Render();
    RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTIONREF, 0);
}

void CDecalObject::Render() const {
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, m_Raster);
    Immediate3D::Quads<32> quads;
    for (const StDecal& decal : m_Table) {
        // A fresh table has alpha 0 throughout, so nothing shows until the owner fills a slot.
        if (decal.Color.alpha) quads.Add(decal.Corners, decal.Color, decal.UVs[0], decal.UVs[1]);
    }
}
