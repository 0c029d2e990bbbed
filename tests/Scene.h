// A small world to draw: boxes and floors, lights, and a camera that looks along z.
#pragma once

#include <cmath>
#include <functional>

#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpWorld.h"

// Builds a world with one camera, and gives tests the parts to fill it: frames, materials,
// textures, meshes and lights. A mesh grows by squares, MakeGeometry joins it to a material, and
// Place puts it into the world as an atomic; AddSector gives a mesh to the world directly.
// References are handed on along this path, so a caller keeps nothing to release. What is in the
// world at the end goes with the scene, together with its frames.
class Scene {
public:
    // Geometry made with these flags is textured and lit, so its mesh needs texture coordinates
    // and normals; AddSquare supplies both.
    static constexpr RwUInt32 kPlain =
        rpGEOMETRYTEXTURED | rpGEOMETRYNORMALS | rpGEOMETRYLIGHT | rpGEOMETRYMODULATEMATERIALCOLOR;

    Scene() {
        const RwBBox box{{100, 100, 100}, {-100, -100, -100}};
        world = RpWorldCreate(&box);
        raster = RwRasterCreate(640, 480, 32, rwRASTERTYPECAMERA);
        camera = RwCameraCreate();
        camera->farPlane = 100;
        RwCameraSetRaster(camera, raster);
        RwCameraSetFrame(camera, RwFrameCreate());
        // In the raster's proportion, 640 : 480 = 1 : 0.75, so that a square facing the camera is
        // drawn as a square.
        const RwV2d window{1, 0.75f};
        RwCameraSetViewWindow(camera, &window);
        RpWorldAddCamera(world, camera);
    }

    // Each round reads the list's last entry anew, so the loops end only because destroying an
    // object also takes it out of the world. The world itself goes last, since the objects before
    // it still refer to it.
    ~Scene() {
        while (!world->atomics.empty()) Destroy(world->atomics.back(), RpAtomicDestroy);
        while (!world->lights.empty()) Destroy(world->lights.back(), RpLightDestroy);
        Destroy(camera, RwCameraDestroy);
        RwRasterDestroy(raster);
        RpWorldDestroy(world);
    }

    template <class Object>
    static void Destroy(Object* object, void (*destroy)(Object*)) {
        // Read first, as the object is gone after the next call. The frame dies with its object,
        // so two objects must not share one.
        RwFrame* frame = object->frame;
        destroy(object);
        RwFrameDestroy(frame);
    }

    static RwFrame* FrameAt(const RwV3d& place, RwReal yaw = 0, RwReal pitch = 0) {
        RwFrame* frame = RwFrameCreate();
        const RwV3d x{1, 0, 0}, y{0, 1, 0};
        // Each step is applied after those before it: pitch, then yaw, then the move. Moving last
        // keeps the object at `place` itself; a rotation after it would swing it around the
        // origin.
        RwFrameRotate(frame, &x, pitch, rwCOMBINEPOSTCONCAT);
        RwFrameRotate(frame, &y, yaw, rwCOMBINEPOSTCONCAT);
        RwFrameTranslate(frame, &place, rwCOMBINEPOSTCONCAT);
        return frame;
    }

    // The caller's reference goes to the material.
    static RpMaterial* MakeMaterial(const RwRGBA& color, RwTexture* texture = nullptr) {
        RpMaterial* material = RpMaterialCreate();
        RpMaterialSetColor(material, &color);
        RpMaterialSetTexture(material, texture);
        // The material holds its own reference by now, so this gives up only the caller's. Without
        // a texture, both calls get null.
        RwTextureDestroy(texture);
        return material;
    }

    static RwTexture* MakeTexture(int size, const std::function<RwRGBA(int x, int y)>& texel) {
        RwRaster* raster = RwRasterCreate(size, size, 32, rwRASTERTYPETEXTURE);
        RwRGBA* pixels = reinterpret_cast<RwRGBA*>(RwRasterLock(raster, 0, rwRASTERLOCKWRITE));
        // Row by row: with size 4, pixel 6 is x = 2, y = 1. This counts on rows without padding.
        for (int i = 0; i < size * size; ++i) pixels[i] = texel(i % size, i / size);
        RwRasterUnlock(raster);
        RwTexture* texture = RwTextureCreate(raster);
        // Without blending between neighbours, a drawn pixel shows a texel's exact colour.
        RwTextureSetFilterMode(texture, rwFILTERNEAREST);
        return texture;
    }

    // A square of four vertices around `center`, seen from where `u` x `v` points to.
    static void AddSquare(RpMesh& mesh, const RwV3d& center, const RwV3d& u, const RwV3d& v, int material = 0) {
        // Squares can share a mesh, so indices start at the vertices already there. They are 16
        // bits wide, which limits a mesh to 65536 vertices.
        const auto first = static_cast<RwUInt16>(mesh.vertices.size());
        mesh.texCoords.resize(1);
        // `u` and `v` reach from the center to the edges, so a side is twice as long. The corners
        // run counter-clockwise as seen from the normal's side, and the texture's top row lies
        // towards `v`.
        for (const auto& [x, y] : {std::pair{-1.f, -1.f}, {1.f, -1.f}, {1.f, 1.f}, {-1.f, 1.f}}) {
            mesh.vertices.push_back(center + u * x + v * y);
            mesh.normals.push_back(RwV3dNormalize(RwV3dCrossProduct(u, v)));
            mesh.texCoords[0].push_back({x * 0.5f + 0.5f, 0.5f - y * 0.5f});
        }
        // Two triangles fan out from the first corner: for a mesh's second square, 4 5 6 and 4 6
        // 7.
        for (int second : {1, 2}) {
            mesh.triangles.push_back(
                {{first, RwUInt16(first + second), RwUInt16(first + second + 1)}, static_cast<RwUInt16>(material)});
        }
    }

    // The caller's reference to the material goes to the geometry.
    static RpGeometry* MakeGeometry(RpMesh mesh, RpMaterial* material, RwUInt32 flags = kPlain) {
        RpGeometry* geometry = RpGeometryCreate(0, 0, flags);
        RpGeometryAddMaterial(geometry, material);
        RpMaterialDestroy(material);
        // The mesh is replaced as a whole, so everything is locked.
        RpGeometryLock(geometry, rpGEOMETRYLOCKALL);
        geometry->mesh = std::move(mesh);
        RpGeometryUnlock(geometry);
        return geometry;
    }

    static RpMesh BoxMesh(RwReal half) {
        RpMesh mesh;
        const RwV3d x{half, 0, 0}, y{0, half, 0}, z{0, 0, half};
        // In each call `u` x `v` points away from the box's middle; here -x x y = -z. Swapping the
        // two would turn the face inwards. Faces share no vertices, 24 in all, so that each keeps
        // its flat normal.
        AddSquare(mesh, -z, -x, y);
        AddSquare(mesh, z, x, y);
        AddSquare(mesh, x, -z, y);
        AddSquare(mesh, -x, z, y);
        AddSquare(mesh, y, x, -z);
        AddSquare(mesh, -y, x, z);
        return mesh;
    }

    // A square of half the given size that faces the camera.
    static RpMesh WallMesh(RwReal half) {
        RpMesh mesh;
        AddSquare(mesh, {0, 0, 0}, {-half, 0, 0}, {0, half, 0});
        return mesh;
    }

    // The caller's reference to the geometry goes to the atomic.
    RpAtomic* Place(RpGeometry* geometry, RwFrame* frame) {
        RpAtomic* atomic = RpAtomicCreate();
        RpAtomicSetFrame(atomic, frame);
        RpAtomicSetGeometry(atomic, geometry);
        RpGeometryDestroy(geometry);
        RpWorldAddAtomic(world, atomic);
        return atomic;
    }

    // The caller's reference to the material goes to the world.
    RpWorldSector* AddSector(RpMesh mesh, RpMaterial* material) {
        RpWorldAddMaterial(world, material);
        RpMaterialDestroy(material);
        return RpWorldAddSector(world, std::move(mesh));
    }

    // The default frame is made anew at each call, so lights don't share one.
    RpLight* Shine(RpLightType type, const RwRGBAReal& color, RwFrame* frame = RwFrameCreate()) {
        RpLight* light = RpLightCreate(type);
        RpLightSetColor(light, &color);
        RpLightSetFrame(light, frame);
        RpWorldAddLight(world, light);
        return light;
    }

    RpWorld* world;
    RwRaster* raster;
    RwCamera* camera;
};
