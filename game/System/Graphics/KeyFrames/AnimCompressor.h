// Makes compressed skeletal animations (CompressedAnim.h, PackedAnim.h), for tools. Their schemes must be registered.
#pragma once

struct RtAnimAnimation;

// The smallest form that can hold the animation, which is destroyed then; else the animation itself.
RtAnimAnimation* CompressedAnimConvert(RtAnimAnimation* animation);

// Each makes a new animation, or null when the source is of another scheme or doesn't suit the form. None but the last
// takes translations or scales that spread over more than 500.
RtAnimAnimation* Compress_Std_V2(const RtAnimAnimation* source);  // up to 100 nodes and 10 s, from 3 keys a node on
RtAnimAnimation* Compress_Std_F(const RtAnimAnimation* source);   // up to 95 nodes, when it saves room
RtAnimAnimation* Compress_Full_F(const RtAnimAnimation* source);  // with a scale; up to 100 nodes, when it saves room
RtAnimAnimation* PackStreamAnim(const RtAnimAnimation* source);   // the plain form

// Counts it in, and tells the developer how much all have saved so far.
void AddLog(const RtAnimAnimation* source, const RtAnimAnimation* compressed);
