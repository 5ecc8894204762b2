/*
 * Declares and fills the tags that show columns of the current trip. Tables pair a tag with a
 * column and with a function that formats it; tripTags turns them into declarations, and
 * setTripTags walks the same tables to set values. Each value passes through shownToUser, which
 * applies the user's rights to plain text but leaves markup as it is. A formatter that returns
 * markup with data in it must therefore apply those rights itself.
 */
#include "documents/trips/trip_tags.h"

#include "documents/engine/tag_modifiers.h"
#include "documents/trips/trip_cells.h"
#include "hr/trips_module.h"
#include "personnel/personnel_module.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

namespace tripValue {

TagText text(const TField &value) { return value.AsString(); }
TagText textOrDots(const TField &value) { return FormatTextCell(value.AsString(), dottedCell); }
// The leading :: reaches the function for a TDateTime; without it the name would be looked up in
// this namespace first and find this function.
TagText dateCell(const TField &value) { return ::dateCell(value.AsDateTime()); }
TagText amount(const TField &value) { return FormatKwotaCell(value.AsCurrency()); }
TagText amountOrDots(const TField &value) { return FormatKwotaCell(value.AsCurrency(), dottedCell); }
TagText inWords(const TField &value) { return wordsCell(value.AsCurrency(), blankCell); }
TagText inWordsOrDots(const TField &value) { return wordsCell(value.AsCurrency(), dottedCell); }

} // namespace tripValue

namespace {

using namespace tripValue;

// Asks for the user's rights before the text becomes markup, because shownToUser skips markup and
// would let a hidden column through.
TagText lines(const TField &value) { return indentedLines(asUserMaySee(value)); }
TagText date(const TField &value) { return dateText(value.AsDateTime()); }

// Begins with a space, as it follows another value in the paper. A count of 0 or less gives an
// empty text.
TagText timesAmount(const TField &value) {
    const Money times = value.AsCurrency();
    return times > Money() ? u" (x %1)"_s.arg(currencyText(times)) : QString();
}
// For whole numbers: 3 gives " (x 3)", and 0 gives nothing.
TagText timesNumber(const TField &value) {
    const int times = value.AsInteger();
    return times > 0 ? u" (x %1)"_s.arg(times) : QString();
}

// Looks at the status of the current trip, not at the field being shown, so approver can depend on
// it while it formats another column.
bool isApproved() { return JDM->DelegacjeT[u"STATUS"].AsInteger() == approvedTrip; }
TagText approval(const TField &) { return isApproved() ? u"zatwierdzona"_s : QString(); }
// The name is withheld until the trip is approved, even if the column is filled already.
TagText approver(const TField &value) { return isApproved() ? value.AsString().trimmed() : QString(); }

// Two tags may share a column, as #D_Numer# and #Nr_delegacji# do. The table is constexpr, so it
// is ready when other files build their registrations at start-up.
constexpr TripTag ofPapers[] = {
    {u"#Srodek_lokomocji#", u"SRODEK_LOK",
     [](const TField &means) -> TagText { return means.DisplayText(); }},
    {u"#Rodzaj_biletu#", u"RODZAJ_BILETU", text},
    {u"#Data_zlecenia#", u"DATA_ZLECENIA", date},
    {u"#D_Numer#", u"NUMER", textOrDots},
    {u"#Nr_delegacji#", u"NUMER", textOrDots},
    {u"#Ilosc_zalacznikow#", u"IL_ZAL", textOrDots},
    {u"#Ilosc_ryczaltow_dojazd#", u"IL_RYCZ_DOJAZD", timesAmount},
    {u"#Ryczalt_dojazd#", u"RYCZ_DOJAZD", amount},
    {u"#Razem_przejazdy#", u"RAZEM_PRZEJAZDY", amount},
    {u"#Diety#", u"DIETY", amount},
    {u"#Noclegi_rachunki#", u"NOCLEGI_RACH", amount},
    {u"#Noclegi_ryczalt_ilosc#", u"IL_NOCLEGI_RYCZ", timesNumber},
    {u"#Noclegi_ryczalt#", u"NOCLEGI_RYCZ", amount},
    {u"#Inne_wydatki#", u"INNE_WYD", amount},
    {u"#Do_zaplaty#", u"DO_ZAPLATY", amount},
    {u"#Do_zaplaty_slownie#", u"DO_ZAPLATY", inWordsOrDots},
    {u"#Data_rachunku#", u"DATA_RACH", dateCell},
    {u"#D_Data_zatw.rachunku#", u"Data_zatw_rach", dateCell},
};

// Kept apart from ofPapers because the foreign bill shows #Ogolem_slownie# with dots and declares
// #D_Od#, #D_Do#, #D_Cel# and #D_Gdzie# without values.
constexpr TripTag ofOrders[] = {
    {u"#D_Od#", u"CZAS_OD", date},
    {u"#D_Do#", u"CZAS_DO", date},
    {u"#D_Gdzie#", u"GDZIE", lines},
    {u"#D_Cel#", u"W_CELU", lines},
    {u"#Ogolem#", u"OGOLEM", amount},
    {u"#Ogolem_slownie#", u"OGOLEM", inWords},
    {u"#D_Status#", u"STATUS", approval},
    {u"#D_ZatwierdzilWyjazd#", u"Zatwierdzil_wyjazd", approver},
    {u"#D_Data_wst.zatw.wyjazdu#", u"Data_wstepnie_zatw", dateCell},
    {u"#D_Data_zatw.wyjazdu#", u"Data_zatw", dateCell},
};

} // namespace

TagText shownToUser(const TField &value, ShownAs shown) {
    TagText text = shown(value);
    if (!text.isMarkup) // else the column is empty, or hidden already
        text.text = asUserMaySee(value, text.text);
    return text;
}

std::span<const TripTag> tagsOfTripPapers() { return ofPapers; }
std::span<const TripTag> tagsOfTripOrders() { return ofOrders; }

// Only declares names and reads no columns, so it can run before a trip is open. Tags in others
// have to be set by the paper itself, and so does #Przejazdy#.
std::vector<DocumentContent::Tag> tripTags(TripTags shown, std::initializer_list<QStringView> others) {
    std::vector<DocumentContent::Tag> tags = {{u"#Stanowisko#"}, {u"#Przejazdy#"}};
    for (const auto &table : shown)
        for (const TripTag &tag : table)
            tags.push_back({tag.tag});
    for (const QStringView tag : others)
        tags.push_back({tag});
    return tags;
}

void setTripTags(BuiltInDocument &document, TripTags shown) {
    // The post comes from the employee's table, not from the trip, so ZatrT must stand on the
    // traveller by now.
    document.set(u"#Stanowisko#", shownToUser(PDM->ZatrT[u"Stanowisko"], text));
    for (const auto &table : shown)
        for (const auto &[tag, column, shownAs] : table)
            document.set(tag, shownToUser(JDM->DelegacjeT->FieldByName(column), shownAs));
}
