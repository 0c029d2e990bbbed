// Whatever can stand on navigation cells and close them to others.
#pragma once

namespace AI {

class cAIUnit;

class cAIBlocker {
public:
    virtual ~cAIBlocker() = default;
    virtual cAIUnit* GetAIUnit() { return nullptr; }  // null: a thing, not a character
};

}  // namespace AI
