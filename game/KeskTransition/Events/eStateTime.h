// When an event fires: as its state or clip begins, at its time, or at the end. Graphs hold the numbers.
#pragma once

namespace StateTransition {

enum eStateTime : int { eStart, eSpecified, eEnd, eNever };

}  // namespace StateTransition
