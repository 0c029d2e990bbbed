// How everything that follows is drawn. A state takes effect when it is set and stays until somebody sets it anew.
// Those of textures count for immediate drawing only; objects bring their own.
#pragma once

#include "platform/rw/math/RwTypes.h"

enum RwRenderState {
    rwRENDERSTATETEXTURERASTER = 1,
    rwRENDERSTATETEXTUREADDRESS = 2,
    rwRENDERSTATETEXTUREADDRESSU = 3,
    rwRENDERSTATETEXTUREADDRESSV = 4,
    rwRENDERSTATEZTESTENABLE = 6,
    rwRENDERSTATEZWRITEENABLE = 8,
    rwRENDERSTATETEXTUREFILTER = 9,
    rwRENDERSTATESRCBLEND = 10,
    rwRENDERSTATEDESTBLEND = 11,
    rwRENDERSTATEVERTEXALPHAENABLE = 12,
    rwRENDERSTATEFOGENABLE = 14,
    rwRENDERSTATEFOGCOLOR = 15,  // 0xAARRGGBB
    rwRENDERSTATEFOGTYPE = 16,
    rwRENDERSTATECULLMODE = 20,
    rwRENDERSTATESTENCILENABLE = 21,
    rwRENDERSTATEALPHATESTFUNCTION = 29,
    rwRENDERSTATEALPHATESTFUNCTIONREF = 30,
    rwRENDERSTATECOUNT
};

enum RwCullMode { rwCULLMODECULLNONE = 1, rwCULLMODECULLBACK = 2, rwCULLMODECULLFRONT = 3 };
enum RwFogType { rwFOGTYPENAFOGTYPE = 0, rwFOGTYPELINEAR = 1 };
enum RwBlendFunction {
    rwBLENDZERO = 1,
    rwBLENDONE = 2,
    rwBLENDSRCCOLOR = 3,
    rwBLENDINVSRCCOLOR = 4,
    rwBLENDSRCALPHA = 5,
    rwBLENDINVSRCALPHA = 6,
    rwBLENDDESTALPHA = 7,
    rwBLENDINVDESTALPHA = 8,
    rwBLENDDESTCOLOR = 9,
    rwBLENDINVDESTCOLOR = 10,
};
enum RwAlphaTestFunction {
    rwALPHATESTFUNCTIONNEVER = 1,
    rwALPHATESTFUNCTIONLESS = 2,
    rwALPHATESTFUNCTIONEQUAL = 3,
    rwALPHATESTFUNCTIONLESSEQUAL = 4,
    rwALPHATESTFUNCTIONGREATER = 5,
    rwALPHATESTFUNCTIONNOTEQUAL = 6,
    rwALPHATESTFUNCTIONGREATEREQUAL = 7,
    rwALPHATESTFUNCTIONALWAYS = 8,
};

// The value is a number or an RwRaster*, in a pointer's room. False for a state that isn't known.
bool RwRenderStateSet(RwRenderState state, void* value);
bool RwRenderStateGet(RwRenderState state, void* value);  // writes a void*
void RwRenderStateSetDefaults();                          // all of them

inline bool RwRenderStateSet(RwRenderState state, RwInt32 value) {
    return RwRenderStateSet(state, reinterpret_cast<void*>(static_cast<intptr_t>(value)));
}
inline RwInt32 RwRenderStateGetInt(RwRenderState state) {
    void* value = nullptr;
    RwRenderStateGet(state, &value);
    return static_cast<RwInt32>(reinterpret_cast<intptr_t>(value));
}

// Remembers a state, or sets it, for as long as this lives; then the state is as it was before.
class RwRenderStateScope {
public:
    explicit RwRenderStateScope(RwRenderState state) : m_state(state) { RwRenderStateGet(state, &m_before); }
    RwRenderStateScope(RwRenderState state, RwInt32 value) : RwRenderStateScope(state) {
        RwRenderStateSet(state, value);
    }
    ~RwRenderStateScope() { RwRenderStateSet(m_state, m_before); }
    RwRenderStateScope(const RwRenderStateScope&) = delete;
    RwRenderStateScope& operator=(const RwRenderStateScope&) = delete;

private:
    RwRenderState m_state;
    void* m_before = nullptr;
};
