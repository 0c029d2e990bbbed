/*
 * Checks four list containers by changing them in ways that could leave a pointer dangling:
 * removing elements during a walk, freeing one twice, deleting what was just unlinked. The
 * expected strings and pointers spell out the resulting order, so they also pin down at which end
 * each container adds.
 */
#include <gtest/gtest.h>

#include <string>

#include "game/QuorveFrameWork/Containers/CFreeList.h"
#include "game/QuorveFrameWork/Containers/CLinkedList.h"
#include "game/QuorveFrameWork/Containers/LinkList.h"
#include "game/QuorveFrameWork/Containers/STLList.h"

namespace {

struct Letters {
    char letters[6] = {'a', 'b', 'c', 'd', 'e', 'f'};
    // Holds addresses into letters, so an element is removed by the address of its array slot, not
    // by its character.
    ListUtils::STLList<char*> list;
    Letters() {
        for (char& letter : letters) list.AddBack(&letter);
    }
    std::string Text() const {
        std::string text;
        for (const char* letter : list) text += *letter;
        return text;
    }
};

}  // namespace

TEST(Containers, STLListSurvivesRemovalWhileWalking) {
    for (const bool forward : {true, false}) {
        Letters l;
        std::string seen;
        for (ListUtils::STLList<char*>::Iterator it(l.list, forward); !it.End(); ++it) {
            // Forward, 'b' takes out 'c' and itself, so the walk must go on at 'd'; backward it
            // takes out 'a' and itself and the walk must end.
            seen += **it;
            // Itself, together with the one that comes next; and one that was seen already.
            if (**it == 'b') l.list.Remove(&l.letters[forward ? 2 : 0]), l.list.Remove(&l.letters[1]);
            if (**it == 'e') l.list.Remove(&l.letters[forward ? 0 : 5]);
        }
        EXPECT_EQ(seen, forward ? "abdef" : "fedcb");
        EXPECT_EQ(l.Text(), forward ? "def" : "cde");
        EXPECT_EQ(l.list.GetSize(), 3);
    }
    Letters l;
    int seen = 0;
    for (char* letter : l.list) {
        ++seen;
        // Clearing drops the element the walk stands on. The same value added again is a new
        // element that must not be visited, or the loop would never end.
        l.list.Clear();
        l.list.AddBack(letter);
    }
    EXPECT_EQ(seen, 1);
    EXPECT_EQ(l.list.GetHead(), l.list.GetTail());
    EXPECT_FALSE(l.list.Remove(&l.letters[1]));
}

TEST(Containers, LinkListLetsGoOfTheCurrentElement) {
    struct Command : ListUtils::LinkListNode<Command> {
        int number = 0;
    };
    ListUtils::LinkList<Command> list;
    for (int i = 0; i < 4; ++i) {
        auto* command = new Command;
        command->number = i;
        // Odd numbers go to the front and even ones to the back: 0, then 10, 102 and 3102.
        i % 2 ? list.AddFront(command) : list.AddBack(command);
    }
    std::string order;
    for (Command* command : list) {
        order += std::to_string(command->number);
        list.Remove(command);
        // The node holds its own links, so the loop must have fetched the next one before this
        // delete.
        delete command;
    }
    EXPECT_EQ(order, "3102");
    EXPECT_EQ(list.GetHead(), nullptr);
    EXPECT_EQ(list.GetSize(), 0);
}

TEST(Containers, FreeListHandsOutWhatItHas) {
    ZTL::CFreeList<int> list;
    EXPECT_EQ(list.Alloc(), nullptr);
    list.Init(3);
    auto *a = list.Alloc(), *b = list.Alloc(), *c = list.Alloc();
    EXPECT_EQ(list.Alloc(), nullptr);
    list.Free(b);
    // A second Free of the same element must change nothing; linked in twice, it could later be
    // handed out twice.
    list.Free(b);
    EXPECT_EQ(list.GetFirstInUse(), a);
    EXPECT_EQ(a->GetNext(), c);
    EXPECT_EQ(list.Alloc(), b);
    // An element handed out again joins the end of those in use, behind c, and doesn't return to
    // its old place.
    EXPECT_EQ(c->GetNext(), b);
    list.FreeAll();
    EXPECT_EQ(list.GetFirstInUse(), nullptr);
    EXPECT_EQ(list.GetCountInUse(), 0);
    EXPECT_NE(list.Alloc(), nullptr);
}

TEST(Containers, LinkedListOwnsWhatItHolds) {
    using Element = ZTL::CListElement<int>;
    ZTL::CLinkedList<int> list;
    for (int i = 0; i < 3; ++i) list.Add(new Element(i));
    EXPECT_EQ(list.GetFirst()->m_data, 2);
    Element* middle = list.Find(1);
    // Remove unlinks without deleting, which leaves the element to the caller; the two others stay
    // with the list.
    list.Remove(middle);
    delete middle;
    EXPECT_EQ(list.Find(1), nullptr);
    EXPECT_EQ(list.GetFirst()->GetNext()->m_data, 0);
    EXPECT_EQ(list.NumberOfNodes(), 2);
}
