#include "hr/data_protection/consents.h"

#include "foundation/main_var.h"
#include "hr/announcements/letters.h"
#include "hr/data_protection/consent_codes.h"
#include "tables/description/upkeep.h"

using namespace Qt::StringLiterals;

Consents::Consents() {
    bindLetters(*ZgodyT, *ZgodPracownicyT);
    ZgodyT->BeforeOpen = [this](TDataSet &) {
        ZgodyT->CreateTable(false);
        upkeep::addColumns(*ZgodyT);
    };
    ZgodyT->OnNewRecord = [this](TDataSet &) { ZgodyT[u"DataKom"].SetAsDateTime(today()); };

    ZgodPracownicyT->BeforeOpen = [this, showNames = namesOfAddressees(*ZgodPracownicyT)](TDataSet &) {
        ZgodPracownicyT->CreateTable(false);
        showNames();
    };
    ZgodPracownikaT->BeforeOpen = [this, showNames = namesOfAddressees(*ZgodPracownikaT)](TDataSet &) {
        ZgodyT->Reopen();
        ZgodPracownikaT->CreateTable(false);
        showNames();
    };
    ZgodyPracT->BeforeOpen = handler(this, &Consents::ZgodyPracTBeforeOpen);
    // Without a window or a date of the host's own, the table would keep no history of this edit.
    ZgodyPracT->BeforeEdit = [this](TDataSet &) {
        if (ZgodyPracT->DllHistDate == 0)
            ZgodyPracT->DllHistDate = MainVar::mainCurDate;
    };
    for (RADOTable *answers : {ZgodPracownicyT, ZgodPracownikaT, ZgodyPracT})
        answers->OnNewRecord = [](TDataSet &answer) { answer[u"Zgoda"].SetAsInteger(consentUnanswered); };
}

// Whoever relied on a consent can prove that it was in force on his day.
void Consents::ZgodyPracTBeforeOpen() {
    ZgodyPracT->CreateTable(false);
    ZgodyPracT->DoHistory = ZgodyPracT->SilentHistory = true;
    ZgodyPracT->AddHistoryField(u"Zgoda"_s, 1);
    ZgodyPracT->AddFieldGroup(u"Zgoda"_s);
}
