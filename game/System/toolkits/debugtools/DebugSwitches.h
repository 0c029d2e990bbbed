// The switches of the debug tools. Most are only remembered. game_debug alone has them.
#pragma once

namespace RWS::DebugSwitches {

enum enum_flags {
    m_enabled,      // shapes are accepted
    m_req_enabled,  // what m_enabled becomes after the next picture
    m_enable_printf,
    m_enable_metrics_printf,
    m_enable_collision_debug_info,
    m_enable_message_flow_debug_info,
    m_enable_displaysectors,
    m_enable_DirectorsCamera,
    m_enable_Metric_RwResourcesGetArenaUsage,
    m_enable_Metric_FramesPerSecond,
    m_enable_Metric_Triangles,
    m_enable_Metric_Processed_Triangles,
    m_enable_Metric_Vertices,
    m_enable_Metric_Size_Texture_Uploads,
    m_enable_Metric_Num_Texture_Uploads,
    m_enable_Metric_CPUTime,
    m_enable_Metric_PS2,
    m_last
};

inline bool _flags[m_last];

inline void SetSwitch(enum_flags flag, bool on) { _flags[flag] = on; }
inline bool GetSwitch(enum_flags flag) { return _flags[flag]; }

inline void Open() {
    for (bool& flag : _flags) flag = false;
    _flags[m_enabled] = _flags[m_req_enabled] = true;
}

}  // namespace RWS::DebugSwitches
