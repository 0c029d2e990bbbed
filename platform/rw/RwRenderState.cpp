/*
 * Keeps one pointer for each render state and hands it back; setting one has no other effect.
 */
#include "platform/rw/RwRenderState.h"

static void* s_states[rwRENDERSTATECOUNT];

bool RwRenderStateSet(RwRenderState state, void* value) {
    if (state <= 0 || state >= rwRENDERSTATECOUNT) {
        return false;
    }
    s_states[state] = value;
    return true;
}

// Writes a whole pointer through value; a refused state leaves it untouched.
bool RwRenderStateGet(RwRenderState state, void* value) {
    if (state <= 0 || state >= rwRENDERSTATECOUNT) {
        return false;
    }
    *static_cast<void**>(value) = s_states[state];
    return true;
}
