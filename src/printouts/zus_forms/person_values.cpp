/*
 * Reads the current employee and his address field by field, turning each into capitals or boxes
 * and masking the columns that are hidden from the user.
 */
#include "printouts/zus_forms/person_values.h"

#include "personnel/personnel_module.h"
#include "printouts/zus_forms/boxes.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

QString capitals(const TField &field) { return asUserMaySee(field, inCapitals(field.AsString())); }

PageValue dateBoxes(const TField &date) {
    // The right is checked first, as a date can't hold asterisks: a hidden one fills the eight
    // boxes for day, month and year with them.
    return isHiddenFromUser(date) ? characterBoxes(u"********"_s, 8) : dateBoxes(date.AsDateTime());
}

PageValues nameAndResidence() {
    const TDataSet &employee = *PDM->PracownikT, &address = *PDM->AdresT;
    // " Polska " becomes "POLSKA" and is left out. The asterisks of a hidden country don't match,
    // so they are printed.
    const QString country = capitals(address[u"Z_Kraj"]);
    return {{u"name", capitals(employee[u"Imie"])},
            {u"surname", capitals(employee[u"Nazwisko"])},
            {u"street", capitals(address[u"Z_Ulica"])},
            {u"house", capitals(address[u"Z_Nr_domu"])},
            {u"flat", capitals(address[u"Z_Nr_lokalu"])},
            {u"postcode", capitals(address[u"Z_Kod_pocztowy"])},
            {u"town", capitals(address[u"Z_Miejscowosc"])},
            {u"country", country.trimmed() == u"POLSKA" ? QString() : country},
            {u"telephone", capitals(address[u"Z_Telefon"])},
            {u"email", capitals(address[u"Z_E_mail"])}};
}
