# The fluff is nothing but its three effects.
effect Fluff_Wakes_FX { model fluff; clip fluff_wakes }
effect Fluff_Rolls_FX { model fluff; clip fluff_rolls }
effect Fluff_Hugs_FX { model fluff; clip fluff_hugs }

# An owl's look: its lamps light up, the beam, and where that meets the ground.
effect Look_Lights_FX 8 { use sparks count=16 cone=120 }
effect Look_FX 30 {
    model look_beam
    reach 26
    emitter point { rate 120; speed 26; size 0.5 0.7; life 14; turn 0 90; particles Spark adds follows { colour straw; spin 300 } }
}
effect Look_Spot_FX 15 {
    emitter ball 0.1 0.3 {
        rate 60; speed 1 3; size 0.25 0.45; life 8 12; turn 0 90
        particles Spark { colour plain cream straw; size 1 0.8 0.5 0; spin 300; gravity -6 }
    }
}
