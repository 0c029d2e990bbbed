// What a main state asks of its character while it is current.
#pragma once

namespace StateTransition {

struct Properties {
    unsigned rootMotionExtraction : 1 = 0;  // the clip's root bone moves the character, not the pose
    unsigned movementDisabled : 1 = 0;
    unsigned turningDisabled : 1 = 0;
    unsigned flinchType : 2 = 0;
    unsigned flinchDisabled : 1 = 0;
    unsigned knockbackDisabled : 1 = 0;
    unsigned gravityDisabled : 1 = 0;
    unsigned fullAnimControl : 1 = 0;  // neither gravity nor walls hold the character
    unsigned ignoreGlobalTransitions : 1 = 0;
};

}  // namespace StateTransition
