# The owl's brass feathers

effect Feather_SFX 30 {
    model owl_feather
    reach 8
    emitter ball 0 0.2 {
        rate 50; speed 0.2 0.8; size 0.2 0.36; life 8 11; turn 0 90
        particles Spark { colour plain straw clay@0; size 1 0.7 0.1; spin 300 }
    }
}
effect Feather_Burst_SFX 6 { use poof size=0.5 speed=3 colour=straw; use chips count=8 }
