// The run as text, for comparing it with an earlier one (--trace).
//
// One line, beginning with the frame's number, for each message sent, unless that name was also sent in the frame
// before, one for each assertion, and every 30 frames one for each body with its place and one for the camera with its
// place and direction. Two repeatable runs of the same program write the same lines.
#pragma once

#include <fstream>
#include <map>
#include <string>

namespace RWS {

struct CMsg;

class CTrace {
public:
    explicit CTrace(const std::string& file);
    ~CTrace();
    CTrace(const CTrace&) = delete;
    CTrace& operator=(const CTrace&) = delete;

    static void OnMsg(const CMsg& msg, const char* name);  // for whoever takes its place as the observer

private:
    static void OnAssert(const char* text);
    void WriteBodies();
    void WriteCamera();
    void WriteNumbers(const char* what, std::initializer_list<float> numbers);

    struct Sent {
        int frame = -2;      // the last one
        bool quiet = false;  // in it, because the message was sent in the frame before, too
    };

    static CTrace* s_running;

    std::string m_name;
    std::ofstream m_file;
    std::map<std::string, Sent> m_sent;  // by message
};

}  // namespace RWS
