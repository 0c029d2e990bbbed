// Small boxes of text over everything else. None opens yet.
#pragma once

namespace MessageBox {

inline bool IsOpen() { return false; }
inline void Render() {}

}  // namespace MessageBox
