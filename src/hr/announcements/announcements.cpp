#include "hr/announcements/announcements.h"

#include "hr/announcements/letters.h"
#include "payroll/definition_tables.h"
#include "tables/description/upkeep.h"

Announcements::Announcements() {
    bindLetters(*KomunikatyT, *KomPracownicyT);
    KomunikatyT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*KomunikatyT); };

    for (RADOTable *recipients : {KomPracownicyT, KomPracownikaT, KomunikatyPracT}) {
        recipients->BeforeOpen = [recipients](TDataSet &) { upkeep::addColumns(*recipients); };
        recipients->OnNewRecord = [](TDataSet &recipient) { recipient[u"PublTime"].SetAsDateTime(now()); };
        showAsMark((*recipients)[u"PRZECZYTANE"]);
    }
    for (RADOTable *named : {KomPracownicyT, KomPracownikaT})
        named->BeforeOpen = [upgrade = named->BeforeOpen,
                             showNames = namesOfAddressees(*named)](TDataSet &rows) {
            upgrade(rows);
            showNames();
        };
}
