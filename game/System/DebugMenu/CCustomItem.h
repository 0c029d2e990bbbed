// An entry of the debug menu with a text and actions of its own. The menu doesn't own it; its entries go with it.
#pragma once

#include <cstddef>

#include "game/System/Core/ForDevelopers.h"

namespace RWS::DebugMenu {

FOR_DEVELOPERS(void,
               RemoveBoundTo(const void* object, size_t size));  // entries whose data lies in an object that is gone

class CCustomItem {
public:
    CCustomItem() = default;
    CCustomItem(const CCustomItem&) = delete;
    CCustomItem& operator=(const CCustomItem&) = delete;
    virtual ~CCustomItem() { RemoveBoundTo(this, sizeof *this); }

    virtual void TextFunc(char* /*text*/, int /*size*/) {}  // what stands behind the label
    virtual void EditFunc(int /*step*/) {}                  // -1 to the left, 1 to the right
    virtual void SelectedFunc() {}                          // every frame while the entry is selected
};

}  // namespace RWS::DebugMenu
