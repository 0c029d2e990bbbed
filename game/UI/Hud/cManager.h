// Shows the first screens after the start. There is none yet.
#pragma once

namespace WZQFrontEnd {

class cManager {
public:
    static bool Exists() { return false; }
    static cManager* GetInst() { return nullptr; }
    bool IsActive() const { return false; }
};

}  // namespace WZQFrontEnd
