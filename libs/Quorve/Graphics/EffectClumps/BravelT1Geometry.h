// Whether the colours of a geometry's materials change over time while its vertices have colours of their own.
#pragma once

struct RpGeometry;

bool BravelT1GeometryPluginAttach();

void BravelT1GeometryCheck(RpGeometry* geometry);  // looks at the materials anew; writing does it too
bool BravelT1GeometryHasAnimatedMaterials(const RpGeometry* geometry);
void BravelT1GeometrySetAlphaVertex(RpGeometry* geometry, bool alphaVertex);
