// Where a player is put back when the zone restarts: checkpoints tell it to the zone.
#pragma once

#include "platform/rw/math/RwMatrix.h"

struct SPlayerRestartData {
    SPlayerRestartData() = default;
    explicit SPlayerRestartData(const RwMatrix& transform) : m_playerNewTransform(transform) {}

    RwMatrix m_playerNewTransform;  // the identity until a checkpoint reports
};
