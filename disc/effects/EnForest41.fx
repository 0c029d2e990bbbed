# Around the flame of a lamp
effect Lamp_Glow_FX 30 {
    emitter point { rate 15; size 1.5; life 6; particles Glow adds { colour straw@0 straw straw@0 } }
    emitter point { rate 15; size 0.7; life 6; particles Glow adds { colour cream@0 cream cream@0 } }
}
