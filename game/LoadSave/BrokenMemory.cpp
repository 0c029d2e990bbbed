#include "game/LoadSave/BrokenMemory.h"

#include "platform/console/nand.h"
#include "platform/console/os.h"
#include "platform/console/sc.h"
#include "platform/host/host.h"

namespace LoadSave {

namespace {

// In the console's 8-bit Western character set.
struct Texts {
    host::Language language;
    const char *damaged, *unknown;
};
constexpr Texts kTexts[] = {
    {host::Language::English,
     "The Wii system memory has been damaged.\n"
     "Refer to the Wii Operations Manual for\n"
     "details.",
     "An error occurred while accessing Wii\n"
     "system memory. Refer to the Wii\n"
     "Operations Manual for details."},
    {host::Language::German,
     "Der Speicher der Wii-Konsole ist\n"
     "besch\344digt.\n"
     "Bitte lies die Wii-Bedienungsanleitung,\n"
     "um weitere Informationen zu erhalten.",
     "Beim Zugriff auf den Speicher der\n"
     "Wii-Konsole ist ein Fehler aufgetreten.\n"
     "Bitte lies die Wii-Bedienungsanleitung,\n"
     "um weitere Informationen zu erhalten."},
    {host::Language::French,
     "La m\351moire de la console Wii a \351t\351 \n"
     "endommag\351e. Veuillez vous r\351f\351rer au Mode\n"
     "d'emploi de la Wii pour plus de d\351tails.",
     "Une erreur est survenue pendant le\n"
     "processus de lecture ou d'\351criture dans\n"
     "la m\351moire de la console Wii.\n"
     "Veuillez vous r\351f\351rer au Mode d'emploi\n"
     "de la Wii pour plus de d\351tails."},
    {host::Language::Spanish,
     "La memoria de la consola Wii est\341 da\361ada. Consulta el manual de operaciones de la\n"
     "consola Wii para obtener m\341s informaci\363n.",
     "Se ha producido un error al intentar\n"
     "acceder a la memoria de la consola Wii.\n"
     "Consulta el manual de operaciones de la\n"
     "consola Wii para obtener m\341s informaci\363n."},
    {host::Language::Italian,
     "La memoria della console Wii \350 \n"
     "danneggiata. Per maggiori informazioni,\n"
     "consulta il manuale di istruzioni della\n"
     "console Wii.",
     "Si \350 verificato un errore durante la lettura o la modifica dei dati all'interno della\n"
     "memoria della console Wii. Per maggiori\n"
     "informazioni, consulta il manuale di\n"
     "istruzioni della console Wii."},
};

}  // namespace

void EndIfMemoryIsBroken(int32_t result) {
    if (result != NAND_RESULT_CORRUPT && result != NAND_RESULT_UNKNOWN) return;
    const Texts* texts = kTexts;  // the first is for every other language
    for (const Texts& candidate : kTexts) {
        if (candidate.language == SCGetLanguage()) texts = &candidate;
    }
    OSFatal(0xFFFFFFFF, 0x000000FF, result == NAND_RESULT_CORRUPT ? texts->damaged : texts->unknown);
}

}  // namespace LoadSave
