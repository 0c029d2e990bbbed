// The display of a level: health, scores, keepers' words and hints. There is none yet.
#pragma once

namespace UIComponents {

// Texts are keys of the string table, or null.
struct KeeperData {  // "MsgShowKeeper"
    const char *pTitleID, *pBodyID;
    float ScrollSpeed;
};
struct TutorialData {  // "MsgShowTutorialText"
    const char* p_textId;
};

class CUIHud {
public:
    static CUIHud* GetInstance() { return nullptr; }
    void SetVisible(int) {}
};

}  // namespace UIComponents
