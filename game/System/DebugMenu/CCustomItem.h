// An entry of the debug menu with a text and actions of its own. The menu doesn't own it; its entries go with it.
#pragma once

namespace RWS::DebugMenu {

class CCustomItem {
public:
    CCustomItem() = default;
    CCustomItem(const CCustomItem&) = delete;
    CCustomItem& operator=(const CCustomItem&) = delete;
    virtual ~CCustomItem();

    virtual void TextFunc(char* text, int size);  // what stands behind the label
    virtual void EditFunc(int step);              // -1 to the left, 1 to the right
    virtual void SelectedFunc();                  // every frame while the entry is selected
};

}  // namespace RWS::DebugMenu
