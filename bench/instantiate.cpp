// What it costs to make a stream's entities once more, next to constructing and linking the same objects by hand: at
// most three times as much for 1,000 entities with 20 attributes each.
#include <cstdio>
#include <memory>
#include <string>
#include <vector>

#include "bench/Timing.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "tools/assets/StreamWriter.h"

namespace {

// Shaped as most entities of a level: two messages in, two out, the rest numbers, flags and texts.
class CBenchDoor : public CBaseBehaviour {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void Open() {}
    void Close() {}

    // The first two are messages the door listens to, the other two are ones it would send; only
    // the former have a method in the table.
    RWS::CEventId m_open, m_close, m_opened, m_closed;
    float m_seconds = 0, m_angle = 0, m_width = 0, m_height = 0;
    int m_floor = 0, m_kind = 0, m_key = 0, m_sides = 0;
    bool m_locked = false, m_visible = false, m_slow = false, m_solid = false;
    const char *m_sound = "", *m_effect = "", *m_bone = "", *m_state = "";

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CBenchDoor> kAttributes;
};

// Registers the class under the name that MakeStream writes into its packets, so both must stay
// equal. It runs before main, as part of initializing the statics.
const RWS::ClassId CBenchDoor::kClassId = RWS::CClassFactory::Registrar<CBenchDoor>("CBenchDoor");
// Ties each command number in a packet to a member. Reading attributes and answering messages both
// use it, so an entry with a method also says what to call when its message comes. Numbers and
// types must agree with what MakeStream writes.
const RWS::AttributeTable<CBenchDoor> CBenchDoor::kAttributes = {
    {0, &CBenchDoor::m_open, &CBenchDoor::Open},
    {1, &CBenchDoor::m_close, &CBenchDoor::Close},
    {2, &CBenchDoor::m_opened},
    {3, &CBenchDoor::m_closed},
    {4, &CBenchDoor::m_seconds},
    {5, &CBenchDoor::m_angle},
    {6, &CBenchDoor::m_width},
    {7, &CBenchDoor::m_height},
    {8, &CBenchDoor::m_floor},
    {9, &CBenchDoor::m_kind},
    {10, &CBenchDoor::m_key},
    {11, &CBenchDoor::m_sides},
    {12, &CBenchDoor::m_locked},
    {13, &CBenchDoor::m_visible},
    {14, &CBenchDoor::m_slow},
    {15, &CBenchDoor::m_solid},
    {16, &CBenchDoor::m_sound},
    {17, &CBenchDoor::m_effect},
    {18, &CBenchDoor::m_bone},
    {19, &CBenchDoor::m_state},
};

void CBenchDoor::HandleAttributes(const RWS::CAttributePacket& packet) {
    // The base class gets the whole packet first, then the table fills the door's own members.
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

// The same table serves here: a message equal to m_open leads to Open, one equal to m_close to
// Close.
void CBenchDoor::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsg(*this, msg, kAttributes); }

constexpr int kEntities = 1000;
// Only 100 different names of a kind, so ten doors share each message: 7, 107, 207 and so on all
// use Open7.
std::string Name(const char* what, int i) { return what + std::to_string(i % 100); }

std::vector<uint8_t> MakeStream() {
    assets::StreamWriter stream;
    for (int i = 0; i < kEntities; ++i) {
        // The index makes each door's id, so no two entities share one.
        assets::PacketWriter door("CBenchDoor", assets::NameGUID(std::to_string(i)));
        door.Place({}).Text(0, Name("Open", i)).Text(1, Name("Close", i));
        door.Text(2, Name("Opened", i)).Text(3, Name("Closed", i));
        for (uint32_t command = 4; command < 8; ++command) door.Real(command, 1.5f);
        // Covers the four whole numbers, 8 to 11, and also the four flags, 12 to 15.
        for (uint32_t command = 8; command < 16; ++command) door.U32(command, 1);
        for (uint32_t command = 16; command < 20; ++command) door.Text(command, "some text");
        stream.Create(door);
    }
    return stream.Write();
}

}  // namespace

int main() {
    constexpr int kRuns = 100;
    const std::vector<uint8_t> bytes = MakeStream();
    // The stream is read once, outside the timing; the runs below only make instances from the
    // list. The opened bytes live until this call returns.
    RWS::AssetTracker::CAssetList* cached = RWS::AssetTracker::LoadStream("Doors", RWS::OpenBytes(bytes).get(), true);
    cached->IncRefCount();

    // Built beforehand, so that joining strings isn't charged to the work by hand. The first index
    // follows the order of the list below: 0 is Open, 3 is Closed.
    std::vector<std::string> names[4];
    for (int i = 0; i < kEntities; ++i) {
        int n = 0;
        for (const char* what : {"Open", "Close", "Opened", "Closed"}) names[n++].push_back(Name(what, i));
    }
    std::vector<std::unique_ptr<CBenchDoor>> doors;
    // Makes, links and destroys the doors in each run, as the other side also deletes its
    // instance. Emptying the vector lets the next run start from none, with its storage already
    // grown.
    const double byHand = BestNanoseconds(kRuns, [&] {
        for (int i = 0; i < kEntities; ++i) {
            CBenchDoor& door = *doors.emplace_back(std::make_unique<CBenchDoor>());
            // Incoming messages are linked to the door, outgoing ones merely registered, as a door
            // doesn't listen to them.
            door.ReplaceLinkedMsg(door.m_open, names[0][i].c_str());
            door.ReplaceLinkedMsg(door.m_close, names[1][i].c_str());
            RWS::CEventHandler::RegisterMsg(door.m_opened, names[2][i].c_str());
            RWS::CEventHandler::RegisterMsg(door.m_closed, names[3][i].c_str());
        }
        while (!doors.empty()) doors.pop_back();
    });
    const double instantiated = BestNanoseconds(kRuns, [&] { delete cached->CreateInstance(); });
    delete cached;

    // Times are for the whole thousand: 3,000,000 ns print as 3000 us.
    std::printf("1,000 entities by hand %.0f us, from a cached stream %.0f us: ratio %.2f (at most 3)\n", byHand / 1000,
                instantiated / 1000, instantiated / byHand);
}
