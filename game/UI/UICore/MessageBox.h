// Questions and notices over everything else. None can be made yet.
#pragma once

#include <vector>

namespace MessageBox {

// A box frees itself once it is closed: it lives as long as the list holds it.
class CMsgBox {
public:
    void SetMinDisplayTime(float /*seconds*/) {}
    void Close(bool /*select*/) {}
};
inline std::vector<CMsgBox*> sMsgBoxList;

inline bool IsOpen() { return !sMsgBoxList.empty(); }
inline void Render() {}
// The texts are keys of the string table. Null when it can't be shown.
inline CMsgBox* Create(const char* /*text*/, const char* /*option*/, const char* /*event*/) { return nullptr; }

}  // namespace MessageBox
