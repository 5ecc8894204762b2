#include "main/siblings/sibling_deletions.h"

#include "foundation/lib_text.h"
#include "foundation/messages.h"
#include "main/data.h"
#include "main/siblings/sibling_rows.h"

using namespace Qt::StringLiterals;

void SiblingDeletions::DeleteThisFirm() {
    warnOfRow(u"FIRM"_s, DM->firmaLastIde, DM->firmaLastNazwa,
              u"Firma %1 nie została automatycznie usunięta z programu %2 (%3).\r"
              u"Uruchom program %2 i usuń w nim tę firmę."_s);
}

void SiblingDeletions::DeleteThisUser() {
    warnOfRow(u"USERS"_s, DM->userLastIde, DM->userLastNazwa,
              u"Użytkownik %1 nie został automatycznie usunięty z programu %2 (%3).\r"
              u"Uruchom program %2 i usuń w nim tego użytkownika."_s);
}

void SiblingDeletions::DeleteThisBankAcc() {
    warnOfRow(u"BANKACC"_s, DM->bankaccLastIde, DM->bankaccLastNazwa,
              u"Rachunek bankowy %1 nie został automatycznie usunięty z programu %2 (%3).\r"
              u"Uruchom program %2 i usuń w nim ten rachunek."_s);
}

void SiblingDeletions::warnOfRow(const QString &table, int ide, const QString &name, const QString &warning) {
    forEachSibling([&](const QString &ProgramName, TADOConnection &sibling) {
        if (!siblings::findRow(sibling, {.table = table, .ide = ide, .name = name})->IsEmpty())
            WarningMsg(warning.arg(Lib::PLUpperCase(name), Lib::PLUpperCase(GetProgramName(ProgramName)),
                                   GetDatabaseName(ProgramName)));
    });
}
