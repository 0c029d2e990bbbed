#include "game/Objects/Cameras/CStaticCamera.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Camera {

static const RWS::ClassId s_classId = RWS::CClassFactory::Registrar<CStaticCamera>("CStaticCamera");

}  // namespace Camera
