/*
 * Ties the tables AngazT and GrupaDNT to the lists POB_Lista and WDN_Lista, in which the place of
 * an entry is its bit in a component's code and gives its letter. The constructor sets up the
 * tables, which get their first rows when opened; the Refresh methods read the lists anew.
 */
#include "payroll/components/letter_lists.h"

#include "foundation/window_message_numbers.h"
#include "payroll/definition_tables.h"
#include "payroll/tables/component_codes.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int longestLetterName = 30;

constexpr QStringView firstEngagements[] = {u"Zasadniczy", u"Godzinowy"};
constexpr QStringView otherValueSources[] = {u"Dane do naliczeń płac", u"Inne ewidencje",
                                             u"Składniki okresowe", u"Angaż dynamiczny"};

// Has to agree with the alphabet by which typed letters are turned into bits: bit 0 is A, bit 25
// is Z.
QString letterOfBit(size_t bit) { return QChar(char16_t(u'A' + bit)); }

void readLetters(RADOTable &table, std::span<TSkladLista> list) {
    table.Reopen();
    // Without permission the list keeps what it held.
    if (table.PermissionDeny())
        return;
    const auto rows =
        selectRows(databaseOf(table), u"SELECT * FROM %1 ORDER BY [X_I]"_s.arg(table.TableName));
    // The bit follows the order of X_I, not its value. Rows beyond the list are ignored, and
    // entries beyond the rows are left as they were.
    for (size_t bit = 0; bit < list.size() && !rows->Eof(); ++bit, rows->Next())
        list[bit] = {letterOfBit(bit), (*rows)[u"Nazwa"].AsString().left(longestLetterName), 1,
                     (*rows)[u"Pokazywac"].AsBoolean()};
}

// Numbers start from 1: 1 gives "1.Zasadniczy", marked as shown; 3 gives just "3.", not shown.
SqlParameters firstEngagement(int number) {
    const bool named = number <= std::ssize(firstEngagements);
    return {{u"Nazwa"_s, u"%1.%2"_s.arg(QString::number(number), named ? firstEngagements[number - 1] : u"")},
            {u"Pokazywac"_s, named}};
}

} // namespace

LetterLists::LetterLists() {
    for (RADOTable *table : {&*AngazT, &*GrupaDNT}) {
        table->AfterScroll = tellsWindow(*table, letterScrolledMessage);
        showAsMark((*table)[u"Pokazywac"]);
    }
    limitToBits(*AngazT, mostEngagementKinds, u"angaży");
    AngazT->AfterOpen = [this](TDataSet &) { storeFirstRows(*AngazT, mostEngagementKinds, firstEngagement); };

    limitToBits(*GrupaDNT, mostCalculationGroups, u"grup");
    GrupaDNT->AfterOpen = [this](TDataSet &) {
        storeFirstRows(*GrupaDNT, mostCalculationGroups, [](int number) {
            return SqlParameters{{u"Nazwa"_s, u"%1."_s.arg(number)}};
        });
    };
    // A saved group changes WDN_Lista at once.
    GrupaDNT->AfterPost = handler(this, &LetterLists::RefreshGrupaDoNalicz);
}

void LetterLists::RefreshAngaz() {
    readLetters(*AngazT, std::span(POB_Lista).first(mostEngagementKinds));
    for (size_t i = 0; i < std::size(otherValueSources); ++i) {
        // These sources take the bits right after the engagements, so their order is part of what
        // stored codes mean.
        const size_t bit = mostEngagementKinds + i;
        POB_Lista[bit] = {letterOfBit(bit), otherValueSources[i].toString(), int(i) + 2, true};
    }
}

void LetterLists::RefreshGrupaDoNalicz() { readLetters(*GrupaDNT, WDN_Lista); }

bool LetterLists::readAnyGroupInUse() {
    return findValue(databaseOf(*GrupaDNT), u"SELECT [X_I] FROM GrupaDN WHERE [Pokazywac]=1"_s).has_value();
}
