// What messages to the display carry. Texts are keys of the string table, or null.
#pragma once

namespace UIComponents {

struct KeeperData {  // "MsgShowKeeper"
    const char *pTitleID, *pBodyID;
    float ScrollSpeed;  // all texts roll at one speed
};

struct TutorialData {  // "MsgShowTutorialText"
    const char* p_textId;
};

}  // namespace UIComponents
