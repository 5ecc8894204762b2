#include "main/firms/dictionaries.h"

#include "main/countries.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// What earlier versions left in the table; each opening adds what the next version brought.
constexpr int firstCountries = 198, withBosnia = 199;

// The table itself is counted: behind a filter it only looks empty. With any other count it is the users'.
std::span<const Country> missingCountries(QStringView hint) {
    const int stored =
        selectValue(commonDatabase, u"SELECT COUNT(*) FROM Kraje WITH (%1)"_s.arg(hint)).toInt();
    const std::span<const Country> all = countries();
    if (stored == firstCountries)
        return all.subspan(firstCountries, 1);
    return stored == 0 || stored == withBosnia ? all.subspan(size_t(stored)) : all.first(0);
}

} // namespace

Dictionaries::Dictionaries() {
    KrajT->AfterOpen = handler(this, &Dictionaries::KrajTAfterOpen);
    tblPOW->BeforeOpen = handler(this, &Dictionaries::tblPOWBeforeOpen);
    // Only this one: a table without its number of version is no older one, and must not pass for it.
    VersionT->BeforeOpen = [this](TDataSet &) { upkeep::addColumn(*VersionT, u"HELP"); };
    for (RADOTable *table : {ZawodT, LkZawodT})
        table->BeforeOpen = [table](TDataSet &) { upkeep::addColumns(*table); };
    for (RADOTable *table : {HelpSearchT, HelpSearchTmpT, FiltersT})
        table->BeforeOpen = [table](TDataSet &) { table->CreateTable(false); };
    UserLogT->OnNewRecord = [](TDataSet &entry) { entry[u"X_IFIRMA"].SetAsInteger(0); };
}

Variant Dictionaries::ideOfPoland() { return KrajT->Lookup(u"Nazwa"_s, u"Polska"_s, u"X_I"_s); }

void Dictionaries::KrajTAfterOpen() {
    if (KrajT->PermissionDeny() || missingCountries(u"NOLOCK").empty())
        return;
    // All or none, and by one program only: a table that was filled halfway or twice would stay so.
    inTransaction(commonDatabase, [] {
        for (const Country &country : missingCountries(u"UPDLOCK, HOLDLOCK"))
            changeRows(commonDatabase, u"INSERT INTO Kraje ([Kod], [Nazwa]) VALUES (:Code, :Name)"_s,
                       {{u"Code"_s, country.code}, {u"Name"_s, country.name}});
    });
    KrajT->Requery();
    KrajT->First();
}

void Dictionaries::tblPOWBeforeOpen() {
    if (upkeep::addColumn(*tblPOW, u"Tag"))
        changeRows(commonDatabase,
                   u"UPDATE POW SET [NPOW]=LOWER(LEFT([NPOW],1))+SUBSTRING([NPOW],2,LEN([NPOW]))"_s);
}
