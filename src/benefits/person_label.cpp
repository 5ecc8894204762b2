#include "benefits/person_label.h"

#include "benefits/benefits_module.h"
#include "foundation/messages.h"
#include "main/data.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

QString GetName() {
    return ZDM->FromOwnerCalled ? u"Właściciel "_s + DM->OwnerT[u"NazwiskoImie"].AsString()
                                : u"Pracownik "_s + PDM->PracownikT[u"Nazwisko_Imie"].AsString();
}

void warnOfCard(const QString &warning) {
    if (!ZDM->HideKartZasInfoMsg)
        WarningMsg(GetName() + warning);
}
