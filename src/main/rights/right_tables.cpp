#include "main/rights/right_tables.h"

#include "foundation/lib_text.h"
#include "main/user_definitions/user_table_names.h"
#include "platform/ado/ado_query.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// A new table under rights: add its outward name here, and a row in right_columns.cpp when a right of the
// group governs it. Each group gets its row in TBRIGHTS when it is next edited.
constexpr QStringView managedTables[] = {
    u"PRACOWNICY",
    u"LISTY PŁAC",
    u"POZYCJE LISTY",
    u"PRZELEWY",
    u"FIRMY",
    u"DANE PERSONALNE",
    u"ADRESY",
    u"RACHUNKI BANKOWE PRACOWNIKÓW",
    u"CZŁONKOWIE RODZINY",
    u"WYKSZTAŁCENIE",
    u"OBOWIĄZEK OBRONY",
    u"BADANIA LEKARSKIE",
    u"KURSY BHP",
    u"NIEPEŁNOSPRAWNOŚĆ",
    u"UBEZPIECZENIA",
    u"SAMOCHÓD PRYWATNY",
    u"HISTORIA ZATRUDNIENIA",
    u"URZĘDY SKARBOWE PRACOWNIKÓW",
    u"REJESTRACJA ZUS",
    u"AKTUALNE ZATRUDNIENIE",
    u"DANE DO NALICZEŃ",
    u"ODLICZENIA OD PODATKU",
    u"BILANS OTWARCIA",
    u"UMOWY O PRACĘ",
    u"UMOWY ZLECENIA",
    u"UMOWY O DZIEŁO",
    u"UMOWY ORG.STANOWIĄCYCH",
    u"KARTA PRACY",
    u"KARTA URLOPOWA",
    u"KARTA ZASIŁKOWA",
    u"NIEOBECNOŚCI",
    u"EWIDENCJA KOSZTÓW",
    u"STRUKTURA KOSZTÓW",
    u"EWIDENCJA POTRĄCEŃ",
    u"ODDZIAŁY",
    u"DZIAŁY",
    u"ZESPOŁY",
    u"KALENDARZE",
    u"REJESTRY LIST PŁAC",
    u"RODZAJE LIST PŁAC",
    u"ZLECENIA",
    u"URZĘDY SKARBOWE",
    u"BANKI",
    u"ODBIORCY PRZELEWÓW",
    u"EWIDENCJA AKORDU",
    u"RYCZAŁTY I EKWIWALENTY",
    u"STANOWISKA",
    u"EWIDENCJA WYPOSAŻENIA",
    u"RODZAJE SZKOLEŃ",
    u"SZKOLENIA",
    u"EWIDENCJA SZKOLEŃ",
    u"DELEGACJE",
    u"KOMORNIK",
    u"KARY I NAGRODY",
    u"SKŁADNIKI WYPOSAŻENIA",
    u"RODZAJE ZADAŃ",
    u"SYMBOLE KONT",
    u"TRASY DELEGACJI",
    u"PARAMETRY PÓL SYSTEMOWYCH",
    u"EWIDENCJA CZASU PRACY",
    u"HARMONOGRAM CZASU PRACY",
    u"OCENY ROZWOJU",
    u"GRUPY PRACOWNIKÓW",
    u"SAMOCHODY SŁUŻBOWE",
    u"WALUTY",
    u"KRAJE DOCELOWE",
    u"REJESTRY UMÓW",
    u"KWALIFIKACJE",
    u"RODZAJE ZFŚS",
    u"EWIDENCJA ZFŚS",
    u"MAGAZYN WYPOSAŻENIA",
    u"CECHY",
    u"REJESTRY DELEGACJI",
    u"RODZAJE KURSÓW",
    u"RODZAJE SZKÓŁ",
    u"KURSY",
    u"SZKOŁY",
    u"EWIDENCJA WKŁADÓW",
    u"DEFINICJE LIST PŁAC",
    u"EWIDENCJA ZDARZEŃ",
    u"ZDARZENIA",
    u"REJESTRY PRACOWNIKÓW",
    u"UMOWY O PRAKTYKĘ ABSOLWENCKĄ",
    u"RATY DO UMOWY ZLECENIA",
    u"RATY DO UMOWY O DZIEŁO",
    u"POZYCJE SZKOLEŃ",
    u"PLANY PRACY",
    u"POZYCJE PLANÓW PRACY",
    u"PLANY URLOPU",
    u"POZYCJE PLANÓW URLOPU",
    u"SZABLON HARMONOGRAMU CZASU PRACY",
    u"RACHUNKI BANKOWE",
    u"SKŁADNIKI OKRESOWE",
    u"SKŁADNIKI",
    u"POLA SYSTEMOWE",
    u"GRUPY PRAW DOSTĘPU",
    u"PRAWA DOSTĘPU",
    u"UŻYTKOWNICY",
    u"PRZETWARZANIE RODO PRACOWNIKA",
    u"ZGODY RODO PRACOWNIKA",
    u"REKRUTACJA",
    u"KOMUNIKATY PRACOWNIKA",
    u"ZAŁĄCZNIKI PRACOWNIKA",
    u"EZLA PRACOWNIKA",
    u"PRACOWNICZE PLANY KAPITAŁOWE",
    u"UMOWA WSPÓŁPRACY",
    u"PACZKI PRZELEWÓW",
    u"PRACA ZDALNA",
};

// Templates aren't here: their SQL can only read (documents/engine/template_sql.h).
constexpr QStringView tablesThatDecideRights[] = {
    u"USERFIELDS",  u"USERTRIGGERS",   u"USERVIEWS", u"USERFUNCS", u"USERTABLES", u"OBIEGDOK",
    u"POZOBIEGDOK", u"ZESTAWIENIASQL", u"ACTZEST",   u"USERPRAC",  u"EWIDEXCEPT"};

constexpr QStringView tablesOfAdministrator[] = {u"VERSION", u"VERS", u"REFS", u"USERLOG", u"KODY"};

QStringList tablesOfUsers;

} // namespace

QStringList RightTables() {
    QStringList names;
    for (const QStringView name : managedTables)
        names += name.toString();
    return names + tablesOfUsers;
}

bool CheckPlaceRTb(QStringView Name) {
    return std::ranges::find(managedTables, Name) != std::end(managedTables) || tablesOfUsers.contains(Name);
}

void listTablesOfUsers() {
    tablesOfUsers.clear();
    for (const TDataSet &row :
         selectRows(commonDatabase, u"SELECT [X_I],[NAME] FROM USERTABLES WITH (NOLOCK)"_s)) {
        const QString name = Lib::PLUpperCase(row.FieldByName(u"NAME").AsString());
        RegisterTableOfUser(name);
        // It may have been renamed since its component was made, and its rights with it.
        if (RADOTable *table = userTableOfDefinition(row.FieldByName(u"X_I").AsInteger()))
            table->_OutTableName = name;
    }
}

void RegisterTableOfUser(const QString &outwardName) {
    if (!outwardName.isEmpty() && !CheckPlaceRTb(outwardName))
        tablesOfUsers += outwardName;
}

bool decidesRights(QStringView tableName) {
    return std::ranges::find(tablesThatDecideRights, tableName) != std::end(tablesThatDecideRights);
}

bool onlyAdministratorWrites(QStringView tableName) {
    return std::ranges::find(tablesOfAdministrator, tableName) != std::end(tablesOfAdministrator);
}
