// An entry of the debug menu that leafs through the texts of the present language.
#pragma once

#include <cstddef>

#include "game/System/DebugMenu/CCustomItem.h"

class cStringTableDebugItem : public RWS::DebugMenu::CCustomItem {
public:
    void TextFunc(char* text, int size) override;
    void EditFunc(int step) override;

private:
    size_t m_index = 0;
};
