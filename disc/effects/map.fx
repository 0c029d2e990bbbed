# Whoever clicks the map's creature is splashed. The camera is 70 metres away.
effect user@example 12 {
    reach 14
    emitter rim 3.4 66 {
        burst 34; cone 24; speed 9 17; size 0.8 1.5; life 26 34
        particles Drop { gravity 20; size 1 1 1 0.8 0; height 1.7 1.2 1 1.2 1.5 }
    }
    emitter rim 3.2 40 {
        burst 14; speed 3 8; size 1.4 2.2; life 14 18; turn 0 360; picture 0 3
        particles Puffs 4 1 { colour plain cream~sky:50; size 0.8 1.2 1 0; drag 4; gravity 4 }
    }
    emitter point at 0 7 0 look 0 9 0 {
        burst 26; cone 70; speed 9 14; size 1 1.5; life 40 52; turn 0 360; picture 0 3
        particles Chips 4 1 { colour plain; gravity 10; drag 0.8; spin 360 }
    }
}
