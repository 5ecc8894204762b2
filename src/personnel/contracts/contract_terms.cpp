/*
 * Selects the fields that a change of terms takes over, and the value to write for each. The
 * selection works by exclusion: termsOf walks all fields of the row, drops the dates by their type
 * and the other columns by a fixed list of names. A new column that belongs to one row alone must
 * therefore be added to that list, unless it is a date.
 */
#include "personnel/contracts/contract_terms.h"

#include "personnel/contracts/contract_kinds.h"
#include "personnel/contracts/pay_item_fields.h"
#include "platform/dataset/field_value.h"
#include "tables/rado_edit_support.h"

#include <QSet>

namespace {

// A column that is missing here passes from row to row.
QSet<QString> columnsOfRowItself() {
    constexpr QStringView record = u"X_IPracownik X_IAktZatrudnienie Typ_umowy X_ZmianaDoI Status "
                                   u"Zatwierdzil_wniosek X_Sym Signed ImpSap Numer X_Nr X_IRejestr X_Uklad "
                                   u"X_Wpisane";
    constexpr QStringView noticesAndEnd =
        u"Okres_wypow_war Przyczyny_wypow_war Sposob_ustania_stos_pracy Tryb_wypow_um Okres_wypow_um "
        u"Skr_okres_wypow_um Podst_prawna_wypow_um Przyczyny_wypow_um KodZusRW KodZusPodst KodZUSRP "
        u"KodWyrejestr LikwidacjaStanowiskaCOVID19";
    constexpr QStringView ofFirstDay = u"Kod_tytulu_ubezpieczenia"; // worked out for it
    constexpr QStringView pay = u"X_IAngaz X_AngDyn X_SkladnikCount";
    QSet<QString> columns;
    for (const QStringView names : {record, noticesAndEnd, ofFirstDay, pay})
        for (const QStringView name : names.tokenize(u' '))
            columns.insert(name.toString());
    // Three columns for each pay item. The loop has to reach mostPayItems, or the pay in the
    // higher items would be carried over as a term.
    for (int number = 1; number <= mostPayItems; ++number)
        for (const QStringView pattern : {u"X_ISkl%1", u"X_%1Zadany", u"X_%1Wyliczony"})
            columns.insert(numberedColumn(pattern, number));
    return columns;
}

} // namespace

std::vector<TField *> termsOf(const TDataSet &contract) {
    // Built once and shared by all calls, as it depends on constants only.
    static const QSet<QString> others = columnsOfRowItself();
    // In a row that ends the contract the end of work is its own statement; in the other kinds it
    // is a term like the rest.
    const bool hasOwnEnd = contract[u"Typ_umowy"].AsInteger() == tuZakonczenie;
    std::vector<TField *> terms;
    for (TField *field : contract.Fields()) {
        // All days but the contract's end are the row's own.
        const bool isTerm = isDateType(field->DataType())
                                ? field->FieldName == u"Data_zakonczenia_pracy" && !hasOwnEnd
                                : !others.contains(field->FieldName);
        if (isTerm && rado::isOwnData(*field) && field->Origin.isEmpty() && !RADOTable::IsSystemField(*field))
            terms.push_back(field);
    }
    return terms;
}

Variant valueOfTerm(const TField &term) {
    const TFieldType type = term.DataType();
    // Empty dates and blobs stay null. A 0 in a date field would be a real day, 30 December 1899.
    if (!term.IsNull() || isBlobType(type) || isDateType(type))
        return term.Value();
    return fieldValue(type, isTextType(type) ? Variant(QString()) : Variant(0));
}
