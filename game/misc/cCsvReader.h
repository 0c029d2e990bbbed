// Reads the cells of a table; who parses the text derives from it.
#pragma once

class cCsvReader {
public:
    static bool ReadBool(const char* text);    // "yes" or "1"
    static float ReadFloat(const char* text);  // 0 when there is no number
};
