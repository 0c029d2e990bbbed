// Walks through the words of a statement and checks each one for what it must be.
//
//     Words words(statement);                 // behind the first word
//     const std::string name = words.Text("a name");
//     while (!words.IsFinished()) {
//         if (words.Takes("at")) place = words.Vector();
//         else words.Refuse();
//     }
#pragma once

#include "platform/rw/math/RwTypes.h"
#include "tools/discgen/source/Statement.h"

namespace discgen {

class Words {
public:
    explicit Words(const Statement& statement, size_t first = 1) : m_statement(statement), m_next(first) {}

    bool IsFinished() const { return m_next >= m_statement.words.size(); }
    const std::string& Peek() const { return m_statement.words[m_next]; }  // not behind the last word
    bool IsNumber() const;                                                 // the next word
    bool Takes(std::string_view word);                                     // goes on when it is the next
    const std::string& Text(const char* what);                             // `what` is for the error: "a name"
    float Real();
    float Real(float lowest, float highest);
    int Int(int lowest, int highest);
    RwV3d Vector() { return {Real(), Real(), Real()}; }
    std::vector<float> Reals();  // as many as follow

    [[noreturn]] void Refuse() const;  // the next word, or that one is missing
    void End() const {
        if (!IsFinished()) Refuse();
    }

private:
    const Statement& m_statement;
    size_t m_next;
};

}  // namespace discgen
