// What a message costs next to plain virtual calls: to 100 handlers at most twice as much, without any allocation; to
// nobody at most 10 ns.
#include <cstdio>
#include <memory>
#include <vector>

#include "bench/Timing.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace {

// Two kinds, so that the compiler can't guess which function is called.
template <int kind>
class Counter : public RWS::CEventHandler {
public:
    // The sum grows by kind when the message carries data, as it does in the loops below, so the
    // call does a little work that depends on both the message and the handler.
    void HandleEvents(RWS::CMsg& msg) override { m_sum += msg.pData ? kind : 0; }
    uint64_t m_sum = 0;
};

}  // namespace

int main() {
    constexpr int kHandlers = 100, kSends = 10000, kRuns = 50;
    RWS::CEventId tick, silent;
    RWS::CEventHandler::RegisterMsg(tick, "Tick");
    RWS::CEventHandler::RegisterMsg(silent, "Silent");
    std::vector<std::unique_ptr<RWS::CEventHandler>> handlers;
    for (int i = 0; i < kHandlers; ++i) {
        // Odd handlers add 1 and even ones 2, so the target of the virtual call changes from one
        // handler to the next.
        if (i % 2) {
            handlers.push_back(std::make_unique<Counter<1>>());
        } else {
            handlers.push_back(std::make_unique<Counter<2>>());
        }
        handlers.back()->LinkMsg(tick);
    }

    // The yardstick builds a message per round, as a sender would have to, and calls the handlers
    // directly. Dividing by kSends gives the time for one message to 100 handlers: a run of
    // 2,000,000 ns comes to 200 ns.
    const double calls = BestNanoseconds(kRuns,
                                         [&] {
                                             for (int i = 0; i < kSends; ++i) {
                                                 RWS::CMsg msg(tick, &tick);
                                                 for (const auto& handler : handlers) handler->HandleEvents(msg);
                                             }
                                         }) /
                         kSends;
    // Read after the handlers are made and linked, so that their allocations don't count; the
    // second reading comes after both kinds of sending.
    const auto allocations = MemAllocationCount();
    const double sent = BestNanoseconds(kRuns,
                                        [&] {
                                            for (int i = 0; i < kSends; ++i) RWS::SendMsg(tick, &tick);
                                        }) /
                        kSends;
    // No handler is linked to silent, so what remains is the cost of finding that out.
    const double unheard = BestNanoseconds(kRuns,
                                           [&] {
                                               for (int i = 0; i < kSends; ++i) RWS::SendMsg(silent, &tick);
                                           }) /
                           kSends;
    const auto allocated = MemAllocationCount() - allocations;

    std::printf("100 virtual calls %.0f ns, a message to 100 handlers %.0f ns: ratio %.2f (at most 2)\n", calls, sent,
                sent / calls);
    std::printf("a message to nobody %.1f ns (at most 10)\n", unheard);
    std::printf("allocations while sending: %llu (none)\n", allocated);
}
