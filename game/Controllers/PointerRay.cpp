/*
 * Builds a world ray from the selected camera, or from the fly camera while that is enabled,
 * through the point a remote covers on the screen.
 */
#include "game/Controllers/PointerRay.h"

#include "game/Controllers/PadMsgs.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/System/Types/VideoMode.h"

bool Cursor::GetPointerRay(NVec3& screen, NVec3& start, NVec3& end, float length, uint32_t port, NVec3* up,
                           NVec3* right) {
    const Camera::CCameraDirector& director = *Camera::CCameraDirector::Instance();
    const Camera::CBaseCamera* camera = director.GetSelectedCamera();
    if (!camera) return false;
    const bool flying = director.IsFlyCamEnabled();
    const RwMatrix& place = flying ? director.GetFlyCamMatrix() : *camera->GetMatrix();
    start = place.pos;
    // Set before the pointer is asked for, so that a false return below still leaves a usable ray
    // straight ahead.
    end = start + NVec3(place.at) * length;

    InputDevices::GetPointerPosition pointer{port};
    RWS::SendMsg(InputDevices::GetPointerPositionEvent, &pointer);
    screen = pointer.pos;
    // A record that no remote answers keeps its initial distance of -1 and ends here too.
    if (screen.z == -1) return false;

    RwMatrix view;
    if (!(flying ? camera->GenerateViewMatrix(view, place) : camera->GetViewMatrix(view))) return false;
    // Pixels become fractions of the picture: x = 320 in a width of 640 gives 0.5, the middle.
    end = Camera::UnProject(view, screen.x / static_cast<float>(gREVCurrentEFBWidth),
                            screen.y / static_cast<float>(gREVCurrentEFBHeight), length);
    if (up) *up = place.up;
    if (right) *right = place.right;
    return true;
}
