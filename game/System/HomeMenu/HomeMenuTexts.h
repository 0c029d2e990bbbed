// The HOME menu's words. It belongs to the machine, not to the disc, and so speaks the machine's language.
#pragma once

#include "platform/host/host.h"

struct HomeMenuTexts {
    const char16_t* title;
    const char16_t* buttons[4];  // by CHomeMenu::eChoice
    const char16_t *on, *off;    // behind the one for the rumble
};

inline const HomeMenuTexts& GetHomeMenuTexts(host::Language language) {
    static constexpr HomeMenuTexts kTexts[] = {
        {u"System menu", {u"Continue", u"Rumble: ", u"Restart", u"Quit"}, u"on", u"off"},
        {u"Menu système", {u"Continuer", u"Vibrations : ", u"Redémarrer", u"Quitter"}, u"oui", u"non"},
        {u"Menu di sistema", {u"Continua", u"Vibrazione: ", u"Riavvia", u"Esci"}, u"sì", u"no"},
        {u"Systemmenü", {u"Weiter", u"Vibration: ", u"Neu starten", u"Beenden"}, u"an", u"aus"},
        {u"Menú del sistema", {u"Continuar", u"Vibración: ", u"Reiniciar", u"Salir"}, u"sí", u"no"},
        {u"Systeemmenu", {u"Doorgaan", u"Trillen: ", u"Opnieuw starten", u"Stoppen"}, u"aan", u"uit"},
    };
    return kTexts[static_cast<int>(language)];
}
