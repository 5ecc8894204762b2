#include "main/siblings/sibling_deletions.h"

#include "foundation/lib_text.h"
#include "foundation/messages.h"
#include "main/data.h"
#include "main/siblings/sibling_accounts.h"

using namespace Qt::StringLiterals;

void SiblingDeletions::DeleteThisFirm() {
    warnOfRow({.table = u"FIRM"_s, .ide = DM->firmaLastIde, .name = DM->firmaLastNazwa},
              u"Firma %1 nie została automatycznie usunięta z programu %2 (%3).\r"
              u"Uruchom program %2 i usuń w nim tę firmę."_s);
}

void SiblingDeletions::DeleteThisUser() {
    warnOfRow({.table = u"USERS"_s, .ide = DM->userLastIde, .name = DM->userLastNazwa},
              u"Użytkownik %1 nie został automatycznie usunięty z programu %2 (%3).\r"
              u"Uruchom program %2 i usuń w nim tego użytkownika."_s);
}

void SiblingDeletions::DeleteThisBankAcc() {
    warnOfRow({.table = u"BANKACC"_s,
               .ide = DM->bankaccLastIde,
               .name = DM->bankaccLastNazwa,
               .firm = DM->FirmT[u"X_I"].AsInteger()},
              u"Rachunek bankowy %1 nie został automatycznie usunięty z programu %2 (%3).\r"
              u"Uruchom program %2 i usuń w nim ten rachunek."_s);
}

void SiblingDeletions::warnOfRow(const siblings::SharedRow &row, const QString &warning) {
    forEachSibling([&](const QString &ProgramName, TADOConnection &sibling) {
        if (row.firm != 0 && !holdsFirm(sibling, row.firm))
            return; // the user would delete the account of another firm
        if (!siblings::findRow(sibling, row)->IsEmpty())
            WarningMsg(warning.arg(Lib::PLUpperCase(row.name), Lib::PLUpperCase(GetProgramName(ProgramName)),
                                   GetDatabaseName(ProgramName)));
    });
}
