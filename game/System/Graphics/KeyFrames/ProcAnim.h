// What is done to a skeletal animation when it has been read.
#pragma once

struct RtAnimAnimation;

// Two keys of a node within 2 ms are a camera's cut. They get the same time, with all keys of other nodes between them,
// so that no picture is taken half way.
void ProcAnim_ExtractCuts(RtAnimAnimation* animation);
