// A zone with cameras that the test places and finds by their names.
#pragma once

#include "game/Objects/Cameras/CCameraDirector.h"
#include "tests/game/ZoneGame.h"

// Builds a zone from entity packets, opens the game in it and reaches its cameras by message.
// Placed gives a camera the messages for a cut, a blend and a query, and Find sends that query.
// Resources that packets refer to gather in m_resources until Begin writes them into the zone, so
// they must be added before it runs.
class CameraGame : public ZoneGame {
protected:
    static RwMatrix At(const RwV3d& place, const RwV3d& direction = {0, 0, 1}) {
        RwMatrix matrix;
        Camera::CBaseCamera::SetFacing(&matrix, &direction, nullptr);
        matrix.pos = place;
        return matrix;
    }
    // "NAME" cuts to it, "~NAME" blends.
    static Packet Placed(const char* className, const std::string& name, const RwMatrix& place, float degrees = 60) {
        Packet camera(className, assets::NameGUID(name));
        camera.Place(place).Section("CBaseCamera").Text(0, name).Text(1, "~" + name).Real(2, degrees);
        return camera.Text(4, "which " + name).Section(className);
    }
    static Packet Still(const char* name, const RwV3d& place, float degrees = 60) {
        return Placed("CStaticCamera", name, At(place), degrees);
    }
    static Camera::CBaseCamera* Find(const std::string& name) {
        // Stays null when no camera answers to the name.
        Camera::CBaseCamera* camera = nullptr;
        RWS::SendMsg(("which " + name).c_str(), &camera);
        return camera;
    }
    void Begin(std::initializer_list<Packet> entities, const RpMesh& mesh = Floor()) {
        Close();
        // Takes the gathered resources and leaves an empty writer, so that the next zone does not
        // carry the splines of this one.
        assets::StreamWriter stream = std::exchange(m_resources, {});
        stream.Embed(assets::NameGUID("world"), "world", "rwID_WORLD", WorldOf(mesh));
        for (const Packet& entity : entities) stream.Create(entity);
        PutFile("TestZone", stream.Write());
        Open();
        Enter("TestZone");
        Frames();
    }
    static Camera::CCameraDirector& Director() { return *Camera::CCameraDirector::Instance(); }
    static float Apart(const NVec3& a, const NVec3& b) { return (a - b).Length(); }

    assets::StreamWriter m_resources;  // for the next zone
};
