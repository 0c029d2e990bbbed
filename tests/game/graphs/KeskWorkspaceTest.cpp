/*
 * Loads binary graph files through KeskWorkspace and checks the tree of diagrams, nodes, anchors
 * and properties that comes out. GraphByHand() lays out a file of two diagrams byte by byte, and
 * Flaws lets a test spoil one number of it. ReadGraph() hands the bytes over and wraps the result,
 * so that it is released at the end of its scope. The tests read the sound graph, expect null for
 * the spoilt ones, and show that a graph read twice is shared until its last holder lets go.
 */
#include "game/KeskTransition/Workspace/KeskWorkspace.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>

#include "tools/assets/Bytes.h"
#include "tools/assets/motion/KeskWriter.h"

namespace {

using Workspace = std::unique_ptr<KeskWorkspace, decltype(&KeskWorkspace::ReleaseWorkspace)>;

// A refused file gives null, for which unique_ptr does not call the deleter.
Workspace ReadGraph(const std::vector<uint8_t>& bytes, const char* name = "graph") {
    return {KeskWorkspace::CreateWorkspace(bytes.data(), nullptr, name, static_cast<unsigned>(bytes.size())),
            KeskWorkspace::ReleaseWorkspace};
}

// What may be wrong with the graph below.
struct Flaws {
    // The defaults make a sound file. Apart from the version, the numbers in this row are indices
    // of diagrams, nodes or anchors, and -1 stands for none.
    int version = 1, rootParent = -1, parentNode = 0, subDiagram = 1, downlink = 0, farNode = 1, farAnchor = 0;
    int properties = 7;
    float speed = 2.5f;
};

// Two nodes, the first connected to the second and opening a diagram whose node leads back up.
std::vector<uint8_t> GraphByHand(const Flaws& flaws = {}) {
    assets::Bytes file;
    const auto text = [&](std::string_view text) -> assets::Bytes& {
        return file.U8(static_cast<uint8_t>(text.size())).Raw(text.data(), text.size());
    };
    file.Raw("twenty bytes unread.KESKBD", 26).I32(flaws.version).I32(0).I32(2);

    text("top"), text("State Graph").I32(3).I32(flaws.rootParent).I32(-1).I32(2);
    text("first"), text("Group State").I32(1);
    text("out").I32(flaws.downlink).I32(0).I32(1).I32(flaws.farNode).I32(flaws.farAnchor);
    file.I32(0).I32(1);
    text("settings"), text("Kind").I32(flaws.properties);
    text("flag").I32(5).U8(0xFF);
    text("speed").I32(1).Real(flaws.speed);
    text("pair").I32(3).I32(1).I32(2);
    text("strange").I32(9);
    text("choice").I32(7).I32(3);
    text("empty").I32(6).U8(0);
    // A length of 128 or more takes two bytes with seven bits each, the lowest first: 0xC8 gives
    // 72 and 0x01 gives 128, together 200. The helper above writes a single byte and suits shorter
    // texts.
    text("long").I32(6).U8(0xC8).U8(0x01).Raw(std::string(200, 'x').data(), 200);
    file.I32(flaws.subDiagram);
    text("second"), text("State").I32(1);
    text("in").I32(-1).I32(1).I32(0).I32(0).I32(0);
    file.I32(0).I32(0).I32(-1);

    text("inside"), text("State Graph").I32(3).I32(0).I32(flaws.parentNode).I32(1);
    text("exit"), text("Exit Group").I32(0).I32(1);
    text("up").I32(-1).I32(0).I32(1).I32(1).I32(0);
    return file.I32(0).I32(-1).Take();
}

TEST(KeskWorkspace, ReadsTheTree) {
    const Workspace workspace = ReadGraph(GraphByHand());
    ASSERT_TRUE(workspace);
    const KeskDiagram& top = *workspace->GetRootDiagram();
    const KeskNode *first = top.GetNode(0), *second = top.GetNode(1), *exit = workspace->GetDiagram(1)->GetNode(0);
    EXPECT_EQ(top.GetParentDiagram(), nullptr);
    EXPECT_EQ(top.GetNodeIndexByType("State"), 1);
    EXPECT_EQ(top.GetNodeIndexByType("state"), -1);
    EXPECT_EQ(first->GetSuccessor(), second);
    EXPECT_EQ(second->GetPredecessor(), first);
    EXPECT_EQ(first->GetAnchor(0)->GetDownlink(), exit);
    EXPECT_EQ(second->GetAnchor(0)->GetDownlink(), nullptr);
    EXPECT_EQ(exit->GetUplinkSuccessor(), second);
    EXPECT_EQ(exit->GetSuccessor(), nullptr);
    EXPECT_EQ(exit->GetDiagram()->GetParentNode(), first);
}

TEST(KeskWorkspace, PropertiesAnswerOnlyToTheirOwnType) {
    const Workspace workspace = ReadGraph(GraphByHand());
    const KeskNode& node = *workspace->GetRootDiagram()->GetNode(0);
    // A group is found by its name, "settings", not by its type.
    EXPECT_EQ(node.GetPropertyGroup("Kind"), nullptr);
    const KeskPropertyGroup& group = *node.GetPropertyGroup("settings");
    EXPECT_TRUE(group.GetSafePropertyAsBool("flag", false));
    EXPECT_EQ(group.GetSafePropertyAsFloat("speed", 0), 2.5f);
    EXPECT_EQ(group.GetSafePropertyAsEnum("choice", -1), 3);
    EXPECT_EQ(group.GetSafePropertyAsInt("choice", -1), -1);
    EXPECT_STREQ(group.GetSafePropertyAsText("empty", nullptr), "");
    EXPECT_EQ(group.GetSafePropertyAsText("long", ""), std::string(200, 'x'));
}

TEST(KeskWorkspace, RefusesWhatLeadsNowhereOrInCircles) {
    // With a root parent of 1 the two diagrams would be each other's parent. 0x10001 would pass
    // for node 1 if it were cut to 16 bits.
    const Flaws cases[] = {
        {.version = 2},
        {.rootParent = 1},
        {.rootParent = 2},
        {.parentNode = 2},
        {.subDiagram = 2},
        {.downlink = 1},
        {.farNode = 2},
        {.farNode = -1},
        {.farNode = 0x10001},
        {.farAnchor = 1},
        {.subDiagram = -1},
        {.properties = -1},
        {.properties = 0x7FFFFFFF},
        {.speed = INFINITY},
    };
    // The difference of the addresses prints the index of the case that failed.
    for (const Flaws& flaws : cases) EXPECT_FALSE(ReadGraph(GraphByHand(flaws))) << &flaws - cases;
}

TEST(KeskWorkspace, OneCopyForEachResource) {
    const std::string longName(300, 'n');
    assets::KeskWriter writer(longName, "State Graph");
    const std::vector<uint8_t> bytes = writer.Write();
    Workspace first = ReadGraph(bytes);
    const Workspace second = ReadGraph(bytes);
    EXPECT_EQ(first, second);
    EXPECT_NE(ReadGraph(bytes, "other"), first);
    // Gives up one of two holds; the shared copy must live on for the other.
    first.reset();
    EXPECT_EQ(second->GetRootDiagram()->GetName(), longName);
}

}  // namespace
